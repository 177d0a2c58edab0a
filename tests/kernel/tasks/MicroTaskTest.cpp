/*
 * Drives micro tasks of three kinds (plain, on another thread and on a routine) and checks when
 * their actions, follow-ups and error handlers run. The actions append words to one string in the
 * fixture, so the order of the words is the order of execution. Taking the string empties it, so
 * an expectation covers just what ran since the last one.
 */
#include <thread>

#include "engine/scene/SceneObject.h"
#include "kernel/tasks/MicroTasks.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class Host : public Component {};

class MicroTaskTest : public EngineTest {
protected:
    MicroTask::Action Say(std::string word)
    {
        return [this, word] { said += word + " "; };
    }
    MicroTask::ErrorAction Hear()
    {
        return [this](const std::exception& exception) { said += std::string(exception.what()) + " "; };
    }
    std::string Take() { return std::exchange(said, {}); }
    std::string said;
};

TEST_F(MicroTaskTest, RunsItsActionsOnceUntilOneFails)
{
    // Without a handler the exception leaves Run; with one it goes there instead, and the
    // follow-up "two" is skipped.
    const auto fail = [] { throw std::runtime_error("broken"); };
    const auto task = MicroTaskFactory::CreateMicroTask(Say("one"), Hear());
    task->Then(Say("two"));
    task->Run();
    task->Run();
    EXPECT_EQ(Take(), "one two ");
    const auto failing = MicroTaskFactory::CreateMicroTask(fail, Hear());
    failing->Then(Say("two"));
    failing->Run();
    EXPECT_EQ(Take(), "broken ");
    EXPECT_THROW(MicroTaskFactory::CreateMicroTask(fail)->Run(), std::runtime_error);

    std::thread::id thread;
    MicroTaskFactory::CreateAsyncMicroTask([&] { thread = std::this_thread::get_id(); })->Run();
    // The id is read right after Run without a join, so Run must block until the other thread has
    // written it.
    EXPECT_NE(thread, std::this_thread::get_id()) << "it has waited for it";
    EXPECT_NE(thread, std::thread::id());
    MicroTaskFactory::CreateAsyncMicroTask(fail)->Run();
    EXPECT_NE(TakeLog().find("task failed"), std::string::npos);
}

TEST_F(MicroTaskTest, WhatFollowsOnARoutineWaitsForIt)
{
    Component& host = Open(R"({ "name": "Top" })").AddObject("Host").Add<Host>();
    // A routine reads its captures from the lambda, not from its own frame, so the lambda has to
    // outlive the wait for the next frame.
    const auto work = [this](bool fails) {
        return [this, fails](MicroTask::ErrorAction report) -> Routine {
            said += "begin ";
            co_await NextFrame{};
            if (fails) {
                report(std::runtime_error("late"));
            }
            said += "end ";
        };
    };
    const auto task = MicroTaskFactory::CreateRoutineMicroTask(host, work(false), Hear());
    task->Then(Say("next"));
    task->Run();
    EXPECT_EQ(Take(), "begin ");
    Frames(2);
    task->Run();
    EXPECT_EQ(Take(), "end next ");

    // Reporting an error to a handler doesn't end the routine: "end" still follows "late", but
    // "next" is dropped.
    const auto failing = MicroTaskFactory::CreateRoutineMicroTask(host, work(true), Hear());
    failing->Then(Say("next"));
    failing->Run();
    Frames(2);
    EXPECT_EQ(Take(), "begin late end ");

    // With no handler the routine stops at the report, so "end" is missing and the failure goes to
    // the log.
    const auto unheard = MicroTaskFactory::CreateRoutineMicroTask(host, work(true));
    unheard->Then(Say("next"));
    unheard->Run();
    Frames(2);
    EXPECT_EQ(Take(), "begin ");
    EXPECT_NE(TakeLog().find("task failed"), std::string::npos);

    // The task is a temporary that dies at the end of this statement, while its routine is still
    // waiting.
    MicroTaskFactory::CreateRoutineMicroTask(host, work(false), Hear())->Run();
    Frames(2);
    EXPECT_EQ(Take(), "begin ") << "it ends with the task";
}

TEST_F(MicroTaskTest, WhateverARoutineLeadsToMayDropItsTask)
{
    Component& host = Open(R"({ "name": "Top" })").AddObject("Host").Add<Host>();
    for (const auto& [waits, fails] : {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
        std::unique_ptr<RoutineMicroTask> task;
        // Destroys the task from inside one of its own callbacks.
        const auto drop = [&] {
            task.reset();
            said += "dropped ";
        };
        const auto work = [this, waits, fails](MicroTask::ErrorAction report) -> Routine {
            if (waits) {
                co_await NextFrame{};
            }
            if (fails) {
                report(std::runtime_error("broken"));
            }
            said += "end ";
        };
        task = MicroTaskFactory::CreateRoutineMicroTask(host, work, [&](const std::exception&) { drop(); });
        task->Then(drop);
        task->Run();
        Frames(2);
        // A handler runs within the report, before "end"; a follow-up runs after the routine. One
        // "dropped" per case also shows that a failure skips the follow-up.
        EXPECT_EQ(Take(), fails ? "dropped end " : "end dropped ") << waits;
    }
}

} // namespace
} // namespace Velmora
