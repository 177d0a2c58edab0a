#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {

class TaskManager;

/// One step of starting, leaving or restarting something. It starts as soon as the tasks it depends on have
/// completed. A task overrides `DoStart` and calls `Complete` when its work is done, at once or frames later;
/// until then those that depend on it wait. Starting its manager again runs it again.
///
/// Overrides of `Describe` begin with the one of this class.
class Task : public Component {
public:
    void Describe(Fields& fields) override;

    /// Back to the beginning: starts once the dependencies have completed, which may be within this call.
    void WaitDependencies();
    void StopTask();
    void TryStart();
    virtual void Complete();

    bool IsCompleted() const { return _completed; }
    bool IsBoot() const { return isBoot; }
    float Progress() const { return _valueProgress; }
    void SetProgress(float progress) { _valueProgress = progress; }
    float MaxProgress() const { return _valueMaxProgress; }
    void SetMaxProgress(float maxProgress) { _valueMaxProgress = maxProgress; }
    /// The one that started it last.
    void SetTaskManager(TaskManager& manager);
    virtual std::string ToString() const;

    using Dependencies = std::vector<Ref<Task>>;
    /// What is empty or gone counts as completed.
    bool HasAllDependenciesCompleted(const Dependencies& list) const;
    bool HasDependency(const Task& task) const;
    bool AddDependency(Task& task);
    bool RemoveDependency(const Task& task);

protected:
    virtual void DoStart() { Complete(); }
    /// Undoes or abandons the work. Also called before every start.
    virtual void DoStop() {}

    /// Set in `DoStart` by a task whose work is done once per process: later starts complete it at once.
    bool dontRunAgain = false;

private:
    Routine StartAfterDependencies();
    /// Runs a step of the task: its failure must not keep other tasks from starting.
    void Attempt(std::string_view deed, void (Task::*step)());
    void Trace(const std::string& line) const;

    Dependencies dependencies;
    bool isBoot = false;
    Ref<TaskManager> _taskManager;
    float _startTime = 0;
    bool _completed = false;
    float _valueProgress = 0;
    float _valueMaxProgress = 1;
};

/// A task that does its work once per object, however often its graph runs.
class TaskCacheable : public Task {
public:
    void Complete() override;

protected:
    void DoStart() final;
    virtual void DoStartCache() {}

private:
    bool _alreadyCompleted = false;
};

} // namespace Velmora
