#pragma once

#include <functional>
#include <memory>
#include <thread>
#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {

/// Work that is done later, and what follows on it.
struct Promise {
    virtual ~Promise() = default;
    virtual void Run() = 0;
    /// Returns itself.
    virtual Promise& Then(std::function<void()> action) = 0;
};

/// A few actions to run once, one after the other, and others for the case that one fails. It needs no graph.
class MicroTask : public Promise {
public:
    using Action = std::function<void()>;
    using ErrorAction = std::function<void(const std::exception&)>;

    explicit MicroTask(Action taskToRun = {}, ErrorAction taskOnError = {});
    MicroTask(const MicroTask&) = delete;
    MicroTask& operator=(const MicroTask&) = delete;

    Promise& Then(Action action) override;
    /// A second time it does nothing.
    void Run() override { SafeExecution(); }

protected:
    /// What an error action throws reaches the caller.
    virtual void SafeExecution();
    virtual void Dispose();
    void Fail(const std::exception& exception) const;

    std::vector<Action> _taskToRun;
    std::vector<ErrorAction> _taskOnError;
};

/// Runs its actions on a thread of its own, and waits for it before it goes.
class AsyncMicroTask : public MicroTask {
public:
    using MicroTask::MicroTask;
    ~AsyncMicroTask() override { Wait(); }
    void Run() override;

private:
    void Wait();

    std::thread _thread;
};

/// Runs a routine on a component, then what follows on it, unless the routine has reported an error. The
/// routine ends with the task or with the component, whichever goes first.
class RoutineMicroTask : public MicroTask, public Tracked {
public:
    using Producer = std::function<Routine(ErrorAction)>;

    RoutineMicroTask(Component& component, Producer taskToRun, ErrorAction taskOnError);
    ~RoutineMicroTask() override { _running.Stop(); }
    Promise& Then(Action action) override;

protected:
    void SafeExecution() override;
    void Dispose() override;

private:
    Routine Drive();

    Ref<Component> _host;
    Producer _producer;
    std::vector<Action> _thenAction;
    bool _fail = false;
    RoutineHandle _running;
};

/// Makes them. Without an error action, a failure throws "task failed".
struct MicroTaskFactory {
    static std::unique_ptr<MicroTask> CreateMicroTask(MicroTask::Action taskToRun,
                                                      MicroTask::ErrorAction taskOnError = {});
    static std::unique_ptr<AsyncMicroTask> CreateAsyncMicroTask(MicroTask::Action taskToRun,
                                                                MicroTask::ErrorAction taskOnError = {});
    static std::unique_ptr<RoutineMicroTask> CreateRoutineMicroTask(Component& component,
                                                                    RoutineMicroTask::Producer taskToRun,
                                                                    MicroTask::ErrorAction taskOnError = {});
};

} // namespace Velmora
