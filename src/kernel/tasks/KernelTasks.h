#pragma once

#include <string>

#include "kernel/tasks/Task.h"

namespace Velmora {

class Assets;
class InjectionSystem;
class Kernel;
class KernelSettings;
class RestartManager;
class Scenes;

namespace Server {
struct IWebCallEngine;
}

/// Base of the tasks that have the kernel do something.
class KernelTask : public Task {
public:
    void Inject(Container& container) override;

protected:
    Kernel* _kernel = nullptr;
};

/// Runs the boot graph and then the enter graph of the current scene.
class TaskStartKernel : public KernelTask {
protected:
    void DoStart() override;
};

/// Stops what `TaskStartKernel` starts.
class TaskStopKernel : public KernelTask {
protected:
    void DoStart() override;
};

/// Enters the scene that the boot starts in, after any running change of scene, and waits until it is there.
class TaskEnterInitialScene : public KernelTask {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    Routine Enter();

    KernelSettings* _settings = nullptr;
};

/// Enters a scene, given by name or else by id, without waiting for it.
class TaskEnterScene : public KernelTask {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    int sceneId = 0;
    std::string sceneName;
    KernelSettings* _settings = nullptr;
};

/// Closes a scene and then lets go of what only it has used: the one that the boot leads to, unless it names
/// another.
class TaskUnloadScene : public Task {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    Routine Unload(std::string name);
    Routine CleanUp();

    std::string sceneName;
    KernelSettings* _settings = nullptr;
    Scenes* _scenes = nullptr;
    Assets* _assets = nullptr;
};

/// Lets some game time pass.
class TaskWait : public Task {
public:
    void Describe(Fields& fields) override;

protected:
    void DoStart() override;

private:
    Routine Wait();

    float secondsToWait = 0;
};

/// Waits until no call to the server is under way, then stops the calls.
class TaskStopWebCallEngine : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    Routine StopWhenIdle();

    Server::IWebCallEngine* _webEngine = nullptr;
};

/// Makes its graph restart the game.
class TaskRestart : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    RestartManager* _restartManager = nullptr;
};

/// From here on the player's inactivity counts.
class TaskEnableInactivityCheck : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    RestartManager* _restartManager = nullptr;
};

/// Makes the container of its scene the current one.
class TaskSetSceneContext : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    InjectionSystem* _injectionSystem = nullptr;
};

} // namespace Velmora
