#pragma once

#include "engine/scene/Component.h"
#include "kernel/tasks/TaskManager.h"
#include "ui/older/LoadingScreenPorts.h"

namespace Velmora {

class Application;
class Assets;
class KernelSettings;
class Scenes;
struct SceneModel;

/// Boots the game and changes its main scene. It belongs to the first scene, which stays: the scenes of the
/// game are loaded beside it. A scene without a controller, loaded beside the main one, is no change of
/// scene.
class Kernel : public Component {
public:
    static constexpr int FRAME_RATE = 60;
    using LoadingScreen = Older::ILoadingScreen;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;

    /// Runs the boot graph, then the enter graph of the current scene.
    void StartTasks();
    /// Stops these graphs.
    void StopTasks();

    /// Refused while the new scene of another change is still loading.
    void EnterScene(int sceneId, LoadingScreen* loadingScreen = nullptr);
    void EnterScene(SceneModel& scene, LoadingScreen* loadingScreen = nullptr);
    /// Enters the previous scene again, also in the middle of a change.
    void RestartScene();
    void MarksLoadingScreenAsShown() { _hasLoadingScreenFinishedShowing = true; }

    SceneModel* CurrentScene() const { return _currentScene; }
    bool ChangingMainScene() const { return _changingMainScene; }

private:
    Routine Boot();
    Routine LoadBeside(SceneModel* scene);
    void EnterCurrentScene();
    Routine ChangeScene(SceneModel* next);
    Routine ShowLoadingScreen();
    Routine Leave(SceneModel* previous);
    Routine Load(SceneModel* scene, Ref<LoadingScreen> loadingScreen);
    void FinishChange();

    /// The boot graph: the task manager of the same object, unless the scene names another.
    Ref<TaskManager> tasks;
    KernelSettings* _settings = nullptr;
    Scenes* _scenes = nullptr;
    Assets* _assets = nullptr;
    Application* _application = nullptr;

    SceneModel* _currentScene = nullptr;
    SceneModel* _previousScene = nullptr;
    bool _changingMainScene = false;
    bool _enterMainSceneLocked = false;
    bool _hasLoadingScreenFinishedShowing = false;
    /// The screen of the running change. A change that replaces it takes the screen over, so that it is
    /// hidden in the end.
    Ref<LoadingScreen> _loadingScreen;
    RoutineHandle _sceneChange;
    int _changeCount = 0;
    RoutineHandle _boot;
};

} // namespace Velmora
