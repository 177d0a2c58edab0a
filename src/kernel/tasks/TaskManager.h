#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {

class Clock;
class IMessageBus;
class Scenes;
class Task;
class TaskManagerSettings;

/// A graph of tasks that can be run as a whole, any number of times.
struct ITaskManager {
    virtual ~ITaskManager() = default;
    /// Whether no boot task of the last start is still at work.
    virtual bool BootCompleted() const = 0;
    virtual void StartTasks() = 0;
    virtual void StopTasks() = 0;
    /// 0 to 1.
    virtual float GetBootProgress() const = 0;
};

/// Runs a graph of tasks: starts them all at once, so that each waits for those it depends on, and announces
/// on the message bus when the boot tasks among them have completed.
class TaskManager : public Component, public ITaskManager {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

    bool BootCompleted() const override { return _bootCompleted; }
    void StartTasks() override;
    void StopTasks() override;
    float GetBootProgress() const override;

    /// Started, and neither done with the boot tasks nor stopped.
    bool IsBooting() const { return _bootWatch.IsRunning(); }
    float StartTime() const { return _startTime; }
    float RealTime() const;
    const TaskManagerSettings& Settings() const { return *_settings; }

protected:
    virtual void OnBootTasksCompleted() {}

private:
    void CollectTasks();
    Routine WatchBoot();
    bool IsBootRunning() const;

    /// The tasks below it are run, in the order of the hierarchy. Without it and without `tasks`: those below
    /// the manager's own object.
    Ref<SceneObject> taskContainer;
    std::vector<Ref<Task>> tasks;

    IMessageBus* _bus = nullptr;
    Clock* _clock = nullptr;
    Scenes* _scenes = nullptr;
    TaskManagerSettings* _settings = nullptr;
    float _startTime = 0;
    int _startCount = 0;
    bool _bootCompleted = false;
    RoutineHandle _bootWatch;
};

} // namespace Velmora
