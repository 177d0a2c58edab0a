/*
 * Takes a task from waiting to completed. WaitDependencies resets it and starts a routine that
 * polls the dependencies, then calls DoStart through TryStart; the derived task's call to Complete
 * sets the flag that dependents poll for. The manager must be set beforehand, as it supplies the
 * polling interval, the clock and the log switch. Failures in starting or stopping are logged and
 * go no further.
 */
#include "kernel/tasks/Task.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "kernel/tasks/TaskManager.h"
#include "kernel/tasks/TaskManagerSettings.h"

namespace Velmora {

void Task::Describe(Fields& fields)
{
    fields("dependencies", dependencies)("isBoot", isBoot);
}

std::string Task::ToString() const
{
    return Object().Name();
}

void Task::Trace(const std::string& line) const
{
    if (_taskManager && _taskManager->Settings().enableTaskLogs) {
        Log::Info("#Tasks# {}", line);
    }
}

void Task::Attempt(std::string_view deed, void (Task::*step)())
{
    // The step is called through a member pointer, which still picks the override of a virtual
    // method such as DoStop.
    try {
        (this->*step)();
    } catch (const std::exception& exception) {
        // A task whose start fails before it calls Complete stays incomplete, so its dependents go
        // on waiting.
        Log::Exception(fmt::format("The task {} failed to {}", ToString(), deed), exception);
    }
}

void Task::SetTaskManager(TaskManager& manager)
{
    _taskManager = &manager;
}

void Task::WaitDependencies()
{
    if (!_taskManager) {
        throw std::logic_error("a task is started by a task manager");
    }
    Trace(fmt::format("Task {} is now waiting for its dependencies to complete.", ToString()));
    // Has to come before StartRoutine: StopRoutines would end the new wait as well.
    StopTask();
    StartRoutine(StartAfterDependencies());
}

void Task::StopTask()
{
    _valueProgress = 0;
    _completed = false;
    StopRoutines();
    Attempt("stop", &Task::DoStop);
}

Routine Task::StartAfterDependencies()
{
    // Read once per start, so a changed interval takes effect at the next one.
    const Seconds interval{_taskManager->Settings().checkCompletedTaskInterval};
    if (!HasAllDependenciesCompleted(dependencies)) {
        Trace(fmt::format("Task {} can't start because some dependencies have not completed.", ToString()));
        do {
            co_await interval;
        } while (!HasAllDependenciesCompleted(dependencies));
    }
    Trace(fmt::format("Dependencies for task {} have completed and now can start.", ToString()));
    _startTime = _taskManager->RealTime();
    Attempt("start", &Task::TryStart);
}

bool Task::HasAllDependenciesCompleted(const Dependencies& list) const
{
    // Empty references are passed over, and an empty list has nothing missing. Only the first
    // unfinished dependency is named in the log.
    const auto missing = std::find_if(list.begin(), list.end(), [](const Ref<Task>& dependency) {
        return dependency && !dependency->IsCompleted();
    });
    if (missing == list.end()) {
        return true;
    }
    Trace(fmt::format("Task {} has not yet finished, and is a dependency for task {}", (*missing)->ToString(),
                      ToString()));
    return false;
}

void Task::TryStart()
{
    Trace(fmt::format("{} started at {}", ToString(), _startTime));
    if (dontRunAgain) {
        Complete();
    } else {
        DoStart();
    }
}

void Task::Complete()
{
    _valueProgress = 1;
    _completed = true;
    if (_taskManager) {
        const float now = _taskManager->RealTime();
        // If the manager started at 10, this task at 12, and it completes at 15, the duration is 3
        // and the total duration 5.
        Trace(fmt::format("{} completed. Start: {} Duration:{} IsBoot: {} Total duration: {}", ToString(),
                          _startTime, now - _startTime, isBoot ? "True" : "False",
                          now - _taskManager->StartTime()));
    }
}

bool Task::HasDependency(const Task& task) const
{
    return std::find(dependencies.begin(), dependencies.end(), &task) != dependencies.end();
}

bool Task::AddDependency(Task& task)
{
    // Keeps a dependency from being entered twice; RemoveDependency erases just the first match.
    if (HasDependency(task)) {
        Log::Warning("#Tasks Editor# Task {} already depends on {}. Ignoring dependency addition", ToString(),
                     task.ToString());
        return false;
    }
    dependencies.push_back(&task);
    Log::Info("#Tasks# Task {} now depends on {}", ToString(), task.ToString());
    return true;
}

bool Task::RemoveDependency(const Task& task)
{
    const auto place = std::find(dependencies.begin(), dependencies.end(), &task);
    if (place == dependencies.end()) {
        Log::Warning("#Tasks Editor# Task {} does not depend on {}. Ignoring remove.", ToString(),
                     task.ToString());
        return false;
    }
    dependencies.erase(place);
    Log::Info("#Tasks# Task {} no longer depends on {}", ToString(), task.ToString());
    return true;
}

void TaskCacheable::DoStart()
{
    if (_alreadyCompleted) {
        // Called by its class name, so that overrides of Complete do not run again for work
        // already done.
        Task::Complete();
    } else {
        DoStartCache();
    }
}

void TaskCacheable::Complete()
{
    // StopTask does not clear this flag, so after a restart DoStart completes the task without
    // DoStartCache.
    _alreadyCompleted = true;
    Task::Complete();
}

} // namespace Velmora
