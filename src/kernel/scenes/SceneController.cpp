/*
 * Runs a scene's enter or exit graph, at most one of them at a time, since Run stops both before
 * it starts either. A graph that isn't set counts as finished at once.
 */
#include "kernel/scenes/SceneController.h"

namespace Velmora {

void SceneController::Describe(Fields& fields)
{
    fields("enterTasks", enterTasks)("exitTasks", exitTasks);
}

void SceneController::StopTasks()
{
    for (const Ref<TaskManager>& tasks : {enterTasks, exitTasks}) {
        if (tasks) {
            tasks->StopTasks();
        }
    }
}

void SceneController::Run(const Ref<TaskManager>& tasks)
{
    StopTasks();
    if (tasks) {
        tasks->StartTasks();
    }
}

void SceneController::Enter()
{
    Run(enterTasks);
}

void SceneController::Exit()
{
    Run(exitTasks);
}

Routine SceneController::EnterAndWait()
{
    // This is no coroutine itself: the graph starts with the call, and only the waiting is left to
    // the returned routine.
    Enter();
    return Await(enterTasks);
}

Routine SceneController::ExitAndWait()
{
    Exit();
    return Await(exitTasks);
}

Routine SceneController::Await(Ref<TaskManager> tasks)
{
    while (tasks && tasks->IsBooting()) {
        co_await NextFrame{};
    }
}

} // namespace Velmora
