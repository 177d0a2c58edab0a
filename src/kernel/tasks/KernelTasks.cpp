/*
 * Wraps actions of the kernel, the restart manager, the scenes and the web calls as tasks for a
 * graph. Each DoStart either acts and calls Complete at once, or starts a routine that calls it
 * when the work is done. Complete at once means that the action was requested, not that it has
 * finished: a kernel start or a scene change goes on after its task.
 */
#include "kernel/tasks/KernelTasks.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/InjectionSystem.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "server/calls/WebCallPorts.h"

namespace Velmora {

void KernelTask::Inject(Container& container)
{
    container.Fill(_kernel);
}

void TaskStartKernel::DoStart()
{
    _kernel->StartTasks();
    Complete();
}

void TaskStopKernel::DoStart()
{
    _kernel->StopTasks();
    Complete();
}

void TaskEnterInitialScene::Inject(Container& container)
{
    // Fills _kernel as well, because the base version isn't called.
    container.Fill(_kernel, _settings);
}

void TaskEnterInitialScene::DoStart()
{
    StartRoutine(Enter());
}

Routine TaskEnterInitialScene::Enter()
{
    // The kernel refuses a request while another scene is loading, so a running change is waited
    // out first. The second wait is for the change requested here, as EnterScene only starts it.
    while (_kernel->ChangingMainScene()) {
        co_await NextFrame{};
    }
    _kernel->EnterScene(_settings->initialSceneId);
    while (_kernel->ChangingMainScene()) {
        co_await NextFrame{};
    }
    Complete();
}

void TaskEnterScene::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields("sceneId", sceneId)("sceneName", sceneName);
}

void TaskEnterScene::Inject(Container& container)
{
    container.Fill(_kernel, _settings);
}

void TaskEnterScene::DoStart()
{
    // A name takes precedence over the id. An unknown name is logged and the task still completes,
    // so the graph isn't held up.
    if (sceneName.empty()) {
        _kernel->EnterScene(sceneId);
    } else if (SceneModel* scene = _settings->GetSceneByName(sceneName)) {
        _kernel->EnterScene(*scene);
    } else {
        Log::Error("The scene doesn't exist, name: {}", sceneName);
    }
    Complete();
}

void TaskUnloadScene::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields("sceneName", sceneName);
}

void TaskUnloadScene::Inject(Container& container)
{
    container.Fill(_settings, _scenes, _assets);
}

void TaskUnloadScene::DoStart()
{
    const SceneModel* game = _settings->GetSceneById(_settings->gameSceneId);
    // Falls back to the game scene only if no name is set and the settings know that scene.
    const std::string& name = sceneName.empty() && game ? game->sceneName : sceneName;
    if (_scenes->IsLoaded(name)) {
        StartRoutine(Unload(name));
    } else {
        Complete();
    }
}

// Takes the name by value, since the routine goes on after DoStart has returned.
Routine TaskUnloadScene::Unload(std::string name)
{
    const std::shared_ptr<SceneOperation> operation = _scenes->UnloadInBackground(name);
    while (!operation->isDone) {
        co_await NextFrame{};
    }
    // A routine of its own, so that the task completes without waiting for the end of the frame,
    // when the assets are released.
    StartRoutine(CleanUp());
    Complete();
}

Routine TaskUnloadScene::CleanUp()
{
    co_await EndOfFrame{};
    _assets->ReleaseUnused();
}

void TaskWait::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields("secondsToWait", secondsToWait);
}

void TaskWait::DoStart()
{
    StartRoutine(Wait());
}

Routine TaskWait::Wait()
{
    const Seconds wait{secondsToWait};
    co_await wait;
    Complete();
}

void TaskStopWebCallEngine::Inject(Container& container)
{
    container.Fill(_webEngine);
}

void TaskStopWebCallEngine::DoStart()
{
    StartRoutine(StopWhenIdle());
}

Routine TaskStopWebCallEngine::StopWhenIdle()
{
    const Seconds interval{0.1f};
    do {
        // Waits before the first look, so even an idle engine is stopped no sooner than after 0.1
        // seconds.
        co_await interval;
    } while (!_webEngine->IsLazy());
    _webEngine->Stop();
    Complete();
}

void TaskRestart::Inject(Container& container)
{
    container.Fill(_restartManager);
}

void TaskRestart::DoStart()
{
    _restartManager->Restart();
    Complete();
}

void TaskEnableInactivityCheck::Inject(Container& container)
{
    container.Fill(_restartManager);
}

void TaskEnableInactivityCheck::DoStart()
{
    // Also renews the last touch time, so inactivity is measured from this task on.
    _restartManager->SetInactivityCheckDisabled(false);
    Complete();
}

void TaskSetSceneContext::Inject(Container& container)
{
    container.Fill(_injectionSystem);
}

void TaskSetSceneContext::DoStart()
{
    // The scene is that of the object carrying this task, whichever scene the kernel holds as
    // current.
    _injectionSystem->UpdateContext(Object().GetScene());
    Complete();
}

} // namespace Velmora
