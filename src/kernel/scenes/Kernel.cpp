/*
 * Boots the game and then moves it from scene to scene with routines. A change shows the loading
 * screen, runs the old scene's exit graph, loads the new scene and runs its enter graph, in that
 * order. Two flags guide it: one says that a change is running, the other refuses further requests
 * until the new scene is loaded. A change that is stopped halfway doesn't clean up after itself,
 * so its successor takes over the flags and the loading screen, and FinishChange resets them at
 * the end.
 */
#include "kernel/scenes/Kernel.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/Application.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Scenes.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/scenes/SceneController.h"

namespace Velmora {
namespace {

/// A load in the background that is given up when its routine is stopped, or the scene would open all the
/// same.
class BackgroundLoad {
public:
    explicit BackgroundLoad(std::shared_ptr<SceneOperation> operation) : _operation(std::move(operation)) {}
    // Runs when the routine's frame is destroyed, and also after a normal end, when the load is
    // already done.
    ~BackgroundLoad() { _operation->isCancelled = true; }
    BackgroundLoad(const BackgroundLoad&) = delete;
    BackgroundLoad& operator=(const BackgroundLoad&) = delete;
    const SceneOperation& operator*() const { return *_operation; }

private:
    std::shared_ptr<SceneOperation> _operation;
};

} // namespace

void Kernel::Describe(Fields& fields)
{
    fields("tasks", tasks);
}

void Kernel::Inject(Container& container)
{
    container.Fill(_settings, _scenes, _assets, _application);
}

void Kernel::OnFirstUpdate()
{
    // Not before everything that the boot tasks may use has been initialized.
    _application->SetTargetFrameRate(FRAME_RATE);
    if (!tasks) {
        tasks = Object().Get<TaskManager>();
    }
    // Has to precede StartTasks, since the boot ends by entering this scene. With an unknown scene
    // the boot graph still runs, but EnterCurrentScene can then only warn.
    _currentScene = _settings->GetSceneByName(_scenes->Active().Name());
    if (!_currentScene) {
        Log::Warning("The initial scene isn't defined in KernelSettings. Add it to fix the error.");
    }
    StartTasks();
}

void Kernel::StartTasks()
{
    if (!tasks) {
        throw std::logic_error("the kernel has no task manager to boot with");
    }
    Log::Info("#Kernel# Kernel initialized. Start tasks can now be started.");
    // A boot still waiting from an earlier start would otherwise enter the scene a second time.
    _boot.Stop();
    _boot = StartRoutine(Boot());
}

Routine Kernel::Boot()
{
    Log::Info("#Kernel# Starting kernel initial tasks.");
    tasks->StartTasks();
    while (!tasks->BootCompleted()) {
        co_await NextFrame{};
    }
    EnterCurrentScene();
}

void Kernel::EnterCurrentScene()
{
    try {
        SceneController* controller = _currentScene ? _currentScene->FindController(*_scenes) : nullptr;
        // Thrown just to reach the warning below, so a missing controller and a failing enter
        // graph are reported alike and neither ends the boot routine with an exception.
        if (!controller) {
            throw std::logic_error("it has no scene controller");
        }
        controller->Enter();
    } catch (const std::exception& exception) {
        Log::Warning("Unable to enter current scene from kernel: {}", exception.what());
    }
}

void Kernel::StopTasks()
{
    // The waiting routine goes first, as it could take a stopped graph for a completed one and
    // enter the scene after all.
    _boot.Stop();
    if (tasks) {
        tasks->StopTasks();
    }
    SceneController* controller = _currentScene ? _currentScene->FindController(*_scenes) : nullptr;
    if (controller) {
        controller->StopTasks();
    }
}

void Kernel::EnterScene(int sceneId, LoadingScreen* loadingScreen)
{
    if (SceneModel* scene = _settings->GetSceneById(sceneId)) {
        EnterScene(*scene, loadingScreen);
    } else {
        Log::Error("The scene doesn't exist, id: {}", sceneId);
    }
}

void Kernel::EnterScene(SceneModel& scene, LoadingScreen* loadingScreen)
{
    // Such a scene bypasses the lock, the loading screen and the current and previous scene, so it
    // can load while a main change is running.
    if (scene.sceneControllerName.empty() && scene.IsAdditive()) {
        StartRoutine(LoadBeside(&scene));
        return;
    }
    if (_enterMainSceneLocked) {
        Log::Error("EnterScene ignored, already changing scene");
        return;
    }
    // Past the lock, a running change can at most be waiting for its enter graph. That graph is
    // stopped later, when Leave makes the controller exit.
    _sceneChange.Stop();
    if (loadingScreen) {
        _loadingScreen = loadingScreen;
    }
    // The new change may run far enough inside StartRoutine to call EnterScene again. Say this
    // call takes number 5 and the nested one 6: the numbers differ, so _sceneChange keeps the
    // nested handle and the outer routine is stopped.
    const int change = ++_changeCount;
    RoutineHandle started = StartRoutine(ChangeScene(&scene));
    if (change == _changeCount) {
        _sceneChange = started;
    } else {
        started.Stop(); // the new scene has already asked for another one
    }
}

Routine Kernel::LoadBeside(SceneModel* scene)
{
    try {
        co_await Load(scene, nullptr);
    } catch (const std::exception& exception) {
        Log::Exception(fmt::format("Loading the scene {} failed", scene->sceneName), exception);
    }
}

void Kernel::RestartScene()
{
    // The lock has to be lifted by hand, because the stopped routine no longer reaches
    // FinishChange and EnterScene would refuse the request.
    if (_changingMainScene) {
        _sceneChange.Stop();
        _changingMainScene = false;
        _enterMainSceneLocked = false;
    }
    if (_previousScene) {
        EnterScene(*_previousScene);
    } else {
        Log::Error("There is no previous scene to enter again");
    }
}

Routine Kernel::ChangeScene(SceneModel* next)
{
    _changingMainScene = true;
    _enterMainSceneLocked = true;
    SceneModel* const beforePrevious = _previousScene;
    // Going from A to B with Z before A, this gives current B and previous A, while beforePrevious
    // keeps Z for a failure.
    _previousScene = std::exchange(_currentScene, next);
    try {
        co_await ShowLoadingScreen();
        // Leaving comes before loading, because a load that replaces the open scenes would take
        // the old controller away before its exit graph has run.
        co_await Leave(_previousScene);
        if (!_scenes->IsLoaded(next->sceneName)) {
            co_await Load(next, _loadingScreen);
        }
        // Unlocked before the enter graph runs, so that its tasks may ask for yet another scene.
        _enterMainSceneLocked = false;
        // The boot enters the initial scene.
        SceneController* controller =
            next->id == _settings->initialSceneId ? nullptr : next->FindController(*_scenes);
        if (controller) {
            co_await controller->EnterAndWait();
        }
    } catch (const std::exception& exception) {
        Log::Exception(fmt::format("Entering the scene {} failed", next->sceneName), exception);
        // Still locked means that the new scene never finished loading, so A is current and Z
        // previous again. If only the enter graph failed, the new scene is open and stays current.
        if (_enterMainSceneLocked) {
            _currentScene = std::exchange(_previousScene, beforePrevious);
        }
    }
    next->loadProgress = 0;
    FinishChange();
}

void Kernel::FinishChange()
{
    _enterMainSceneLocked = false;
    _changingMainScene = false;
    _hasLoadingScreenFinishedShowing = false;
    // The field is emptied and the flags are reset before Hide, so anything that Hide sets off
    // finds no change running.
    const Ref<LoadingScreen> loadingScreen = std::exchange(_loadingScreen, nullptr);
    if (loadingScreen) {
        loadingScreen->Hide();
    }
}

Routine Kernel::ShowLoadingScreen()
{
    if (!_loadingScreen || _loadingScreen->IsVisible()) {
        co_return;
    }
    // Cleared before Show, since a screen that reports itself shown from within Show would
    // otherwise be waited for without end.
    _hasLoadingScreenFinishedShowing = false;
    _loadingScreen->Show();
    // Ends also when the reference becomes empty, so a screen that disappears doesn't hold up the
    // change.
    while (_loadingScreen && !_hasLoadingScreenFinishedShowing) {
        co_await NextFrame{};
    }
}

Routine Kernel::Leave(SceneModel* previous)
{
    if (previous) {
        previous->loadProgress = 0;
        if (SceneController* controller = previous->FindController(*_scenes)) {
            co_await controller->ExitAndWait();
        }
    }
    // Runs even without a previous scene, and before the next load, so that the old scene's
    // leftovers needn't share memory with the new one.
    _assets->ReleaseUnused();
}

Routine Kernel::Load(SceneModel* scene, Ref<LoadingScreen> loadingScreen)
{
    // Progress goes to the scene model in any case and to the screen only if there is one; a scene
    // loaded beside the main one has none.
    const auto report = [scene, &loadingScreen](float progress) {
        scene->loadProgress = progress;
        if (loadingScreen) {
            loadingScreen->SetProgress(progress);
        }
    };
    const LoadMode mode = scene->IsAdditive() ? LoadMode::Add : LoadMode::Replace;
    if (scene->IsAsync()) {
        const BackgroundLoad load(_scenes->LoadInBackground(scene->sceneName, mode));
        while (!(*load).isDone) {
            report((*load).progress);
            co_await NextFrame{};
        }
        if (!(*load).error.empty()) {
            // Passed on as an exception, which ChangeScene and LoadBeside catch and log with the
            // scene's name.
            throw std::runtime_error((*load).error);
        }
    } else {
        _scenes->Load(scene->sceneName, mode);
    }
    report(1);
}

} // namespace Velmora
