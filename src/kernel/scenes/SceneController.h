#pragma once

#include "engine/scene/Component.h"
#include "kernel/tasks/TaskManager.h"

namespace Velmora {

/// What a scene does when the game enters and when it leaves it: a task graph each, or none.
class SceneController : public Component {
public:
    void Describe(Fields& fields) override;

    void Enter();
    void Exit();
    /// Ends once the graph's boot tasks have completed, or the graph was stopped.
    Routine EnterAndWait();
    Routine ExitAndWait();
    void StopTasks();

private:
    void Run(const Ref<TaskManager>& tasks);
    /// Needs no controller while it waits: that may go with its scene.
    static Routine Await(Ref<TaskManager> tasks);

    Ref<TaskManager> enterTasks;
    Ref<TaskManager> exitTasks;
};

} // namespace Velmora
