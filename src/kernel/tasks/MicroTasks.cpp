/*
 * Runs stored actions in the order they were added and hands a std::exception from them to the
 * error actions. A plain task does this within the call to Run, an asynchronous one on its own
 * thread, and a routine task through Drive, a routine hosted by a component. Then only stores an
 * action; Run sets it off. Lists are copied before they are walked, since an action may change or
 * end its task.
 */
#include "kernel/tasks/MicroTasks.h"

#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"

namespace Velmora {
namespace {

/// Lets a task run its routine on a component that knows nothing of it.
struct Host : Component {
    static RoutineHandle Start(Component& component, Routine routine)
    {
        // Naming the member through Host satisfies the access rule for protected members, while
        // the pointer still fits any Component.
        return (component.*&Host::StartRoutine)(std::move(routine));
    }
};

MicroTask::ErrorAction OrThrow(MicroTask::ErrorAction taskOnError)
{
    if (taskOnError) {
        return taskOnError;
    }
    // Thrown from within Fail, so it passes the handler that called Fail and the error actions
    // after it are not reached.
    return [](const std::exception&) { throw std::runtime_error("task failed"); };
}

// By value: an action may end the task that it belongs to.
void RunAll(std::vector<MicroTask::Action> actions)
{
    for (const MicroTask::Action& action : actions) {
        action();
    }
}

} // namespace

MicroTask::MicroTask(Action taskToRun, ErrorAction taskOnError)
{
    // An empty function is not stored, as calling it would throw std::bad_function_call.
    if (taskToRun) {
        _taskToRun.push_back(std::move(taskToRun));
    }
    if (taskOnError) {
        _taskOnError.push_back(std::move(taskOnError));
    }
}

Promise& MicroTask::Then(Action action)
{
    _taskToRun.push_back(std::move(action));
    return *this;
}

void MicroTask::Fail(const std::exception& exception) const
{
    for (const ErrorAction& action : std::vector(_taskOnError)) {
        action(exception);
    }
}

void MicroTask::SafeExecution()
{
    try {
        RunAll(_taskToRun);
    } catch (const std::exception& exception) {
        Fail(exception);
    }
    Dispose();
}

void MicroTask::Dispose()
{
    _taskToRun.clear();
    _taskOnError.clear();
}

void AsyncMicroTask::Run()
{
    // Assigning to a std::thread that is still joinable ends the process, so an earlier run is
    // joined first.
    Wait();
    _thread = std::thread([this] {
        try {
            SafeExecution();
        } catch (const std::exception& exception) {
            // Beyond its thread there is nobody to catch it.
            Log::Exception("An asynchronous task", exception);
        }
    });
}

void AsyncMicroTask::Wait()
{
    // Joining a thread that was never started or is already joined would throw; this makes
    // repeated calls harmless.
    if (_thread.joinable()) {
        _thread.join();
    }
}

// The flag setter goes to the base class so that it is the first error action: the caller's action
// may throw, and _fail must be set by then.
RoutineMicroTask::RoutineMicroTask(Component& component, Producer taskToRun, ErrorAction taskOnError)
    : MicroTask({}, [this](const std::exception&) { _fail = true; }),
      _host(&component),
      _producer(std::move(taskToRun))
{
    if (taskOnError) {
        _taskOnError.push_back(std::move(taskOnError));
    }
}

Promise& RoutineMicroTask::Then(Action action)
{
    // Kept apart from _taskToRun, which this class does not run: Drive calls these once the
    // routine has ended.
    _thenAction.push_back(std::move(action));
    return *this;
}

void RoutineMicroTask::SafeExecution()
{
    if (!_host || _running.IsRunning()) {
        return;
    }
    const Ref<RoutineMicroTask> task(this);
    // The routine may run up to its first wait within this call, and may end the task there. The
    // handle is stored only if the task still exists, otherwise the routine is stopped here.
    RoutineHandle running = Host::Start(*_host, Drive());
    if (task) {
        _running = running;
    } else {
        running.Stop();
    }
}

Routine RoutineMicroTask::Drive()
{
    // Who hears of an error may drop the task, while its routine still runs up to its next wait.
    const Ref<RoutineMicroTask> task(this);
    // The copy lives in this routine's frame: the work may use what the producer has captured,
    // even after the task and its member are gone.
    const Producer produce = _producer;
    try {
        const ErrorAction report = [task](const std::exception& exception) {
            if (task) {
                task->Fail(exception);
            }
        };
        Routine work = produce(report);
        co_await std::move(work);
    } catch (const std::exception& exception) {
        // One that has reported its error may have been ended by what answers it.
        if (!task || _fail) {
            Log::Exception("A routine of a task", exception);
        } else {
            Fail(exception);
        }
    }
    if (!task) {
        co_return;
    }
    const std::vector<Action> next = _fail ? std::vector<Action>() : _thenAction;
    // Comes before the follow-ups, because one of them may destroy the task; after this line only
    // the local list is used.
    Dispose();
    RunAll(next);
}

void RoutineMicroTask::Dispose()
{
    MicroTask::Dispose();
    // Without a host SafeExecution returns at once, so a finished task is not run again.
    _host = nullptr;
}

std::unique_ptr<MicroTask> MicroTaskFactory::CreateMicroTask(MicroTask::Action taskToRun,
                                                             MicroTask::ErrorAction taskOnError)
{
    return std::make_unique<MicroTask>(std::move(taskToRun), OrThrow(std::move(taskOnError)));
}

std::unique_ptr<AsyncMicroTask> MicroTaskFactory::CreateAsyncMicroTask(MicroTask::Action taskToRun,
                                                                       MicroTask::ErrorAction taskOnError)
{
    // The default error action throws on the new thread, where Run's handler logs it; the caller
    // of Run does not see it.
    return std::make_unique<AsyncMicroTask>(std::move(taskToRun), OrThrow(std::move(taskOnError)));
}

std::unique_ptr<RoutineMicroTask> MicroTaskFactory::CreateRoutineMicroTask(
    Component& component, RoutineMicroTask::Producer taskToRun, MicroTask::ErrorAction taskOnError)
{
    return std::make_unique<RoutineMicroTask>(component, std::move(taskToRun),
                                              OrThrow(std::move(taskOnError)));
}

} // namespace Velmora
