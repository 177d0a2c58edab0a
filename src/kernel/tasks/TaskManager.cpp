/*
 * Starts a graph of tasks and watches its boot tasks. StartTasks announces the start, gathers the
 * tasks and sets each one waiting for its dependencies; WatchBoot then polls until no boot task is
 * incomplete and announces the end. A new start replaces the old watch.
 */
#include "kernel/tasks/TaskManager.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/scene/Scenes.h"
#include "kernel/tasks/LoadingEvents.h"
#include "kernel/tasks/Task.h"
#include "kernel/tasks/TaskManagerSettings.h"

namespace Velmora {

void TaskManager::Describe(Fields& fields)
{
    fields("taskContainer", taskContainer)("tasks", tasks);
}

void TaskManager::Inject(Container& container)
{
    container.Fill(_bus, _clock, _scenes, _settings);
}

float TaskManager::RealTime() const
{
    return static_cast<float>(_clock->RealTime());
}

void TaskManager::StartTasks()
{
    _bootCompleted = false;
    _startTime = RealTime();
    LoadingStartEvent event;
    event.startTime = _startTime;
    _bus->Notify(event);
    CollectTasks();
    // Marks this run. If a task calls StartTasks from within run 1, the count becomes 2; the outer
    // loop then sees 1 != 2 and leaves the rest, and the watch, to run 2.
    const int start = ++_startCount;
    // A copy, because a nested start may refill the list during the loop.
    for (const Ref<Task>& task : std::vector(tasks)) {
        if (task) {
            task->SetTaskManager(*this);
            task->WaitDependencies();
        }
        if (start != _startCount) {
            return; // the task has started this graph anew
        }
    }
    _bootWatch.Stop();
    _bootWatch = StartRoutine(WatchBoot());
}

void TaskManager::CollectTasks()
{
    if (!taskContainer && tasks.empty()) {
        taskContainer = &Object();
    }
    // The container takes precedence: tasks listed by hand are replaced by those found below it,
    // afresh at each start.
    if (taskContainer) {
        const std::vector<Task*> found = taskContainer->GetAllBelow<Task>();
        tasks.assign(found.begin(), found.end());
    }
}

bool TaskManager::IsBootRunning() const
{
    return std::any_of(tasks.begin(), tasks.end(),
                       [](const Ref<Task>& task) { return task && task->IsBoot() && !task->IsCompleted(); });
}

Routine TaskManager::WatchBoot()
{
    const Seconds interval{_settings->checkCompletedTaskInterval};
    do {
        // Waits before the first look, so the end is announced at least one wait after the start,
        // even without boot tasks.
        co_await interval;
    } while (IsBootRunning());
    // Set before the event is sent, so that listeners asking BootCompleted get true.
    _bootCompleted = true;
    LoadingEndEvent event;
    event.endTime = RealTime();
    event.delta = event.endTime - _startTime;
    event.scene = _scenes->Active().Name();
    _bus->Notify(event);
    OnBootTasksCompleted();
}

void TaskManager::StopTasks()
{
    // With the watch stopped first, a stopped graph does not announce its end.
    _bootWatch.Stop();
    for (const Ref<Task>& task : std::vector(tasks)) {
        if (task) {
            task->StopTask();
        }
    }
}

float TaskManager::GetBootProgress() const
{
    float progress = 0;
    float maxProgress = 0;
    for (const Ref<Task>& task : tasks) {
        if (task && task->IsBoot()) {
            progress += task->Progress();
            maxProgress += task->MaxProgress();
        }
    }
    // Avoids 0 / 0 when there are no boot tasks. With progress 1 of 1 and 0.5 of 1 the result is
    // 0.75.
    return progress == 0 ? 0 : progress / maxProgress;
}

} // namespace Velmora
