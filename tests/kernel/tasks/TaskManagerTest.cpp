/*
 * Builds small task graphs from JSON, starts them and steps frames to check start order, boot
 * progress, restarts, failures and the editing of dependencies. The test tasks write their names
 * into a static journal as they start, and reading the journal empties it. Types have to be
 * registered before a scene that names them is opened, and a graph does nothing until StartTasks
 * is called.
 */
#include "kernel/KernelTypes.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/tasks/LoadingEvents.h"
#include "kernel/tasks/TaskManager.h"
#include "support/EngineTest.h"
#include "support/TestTask.h"

namespace Velmora {
namespace {

class TaskManagerTest : public EngineTest {
protected:
    TaskManagerTest()
    {
        AddKernelTypes(GetEngine().GetTypes());
        GetEngine().GetTypes().Add<TestTask>();
        Open(R"({ "DIMessageBusInstaller": {}, "DITaskManagerInstaller": {} })");
        // The journal is static and outlives a single test, so whatever an earlier one left is
        // thrown away here.
        TestTask::TakeJournal();
    }
    // The manager sits on the root object and belongs to the opened scene, so the reference is
    // good only as long as that scene is.
    TaskManager& OpenGraph(const std::string& tasks)
    {
        Scene& scene = Open(R"({ "name": "Graph", "TaskManager": {}, "children": [)" + tasks + "] }");
        return *scene.Root(0).Get<TaskManager>();
    }
    static std::string Journal() { return TestTask::TakeJournal(); }
    // Dereferences both lookups, so the name must be that of an object in the scene that has a
    // task.
    Task& Find(const char* name) { return *GetEngine().GetScenes().Find(name)->Get<Task>(); }
};

// "late" comes first but waits for two others. "a" completes at once, which lets "b" start within
// the same call, ahead of "slow". The inactive "off" never shows up in the journal.
TEST_F(TaskManagerTest, TasksStartInTheOrderOfTheHierarchyAsSoonAsTheirDependenciesAreDone)
{
    TaskManager& graph = OpenGraph(R"(
        { "name": "late", "TestTask": { "dependencies": ["slow", "a"] } },
        { "name": "a", "TestTask": {}, "children": [{ "name": "b", "TestTask": { "dependencies": ["a"] } }] },
        { "name": "slow", "TestTask": { "frames": 3, "isBoot": true } },
        { "name": "off", "active": false, "TestTask": {} })");
    graph.StartTasks();
    EXPECT_EQ(Journal(), "a b slow ");
    Frames(3);
    EXPECT_EQ(Journal(), "");
    Frames(2);
    EXPECT_EQ(Journal(), "late ");
    EXPECT_TRUE(graph.BootCompleted());
}

struct Ear : Tracked {
    void OnStart(const LoadingStartEvent&) { heard += "start "; }
    void OnEnd(const LoadingEndEvent& event)
    {
        heard += "end of " + event.scene + " ";
        // The delta is about one frame at 60 frames a second, not the whole time spent loading.
        EXPECT_NEAR(event.delta, 1 / 60.0f, 0.001f);
    }
    std::string heard;
};

// Progress reaches 1 within StartTasks, yet boot counts as completed only some frames later,
// together with the end event. The listeners subscribe before the start, or they would miss the
// first event.
TEST_F(TaskManagerTest, EvenAGraphThatIsDoneAtOnceEndsOneIntervalLater)
{
    Ear ear;
    IMessageBus& bus = GetEngine().GetContainer().Get<IMessageBus>();
    bus.Subscribe<LoadingStartEvent>({&ear, &Ear::OnStart});
    bus.Subscribe<LoadingEndEvent>({&ear, &Ear::OnEnd});
    TaskManager& graph = OpenGraph(R"({ "TestTask": { "isBoot": true } })");
    graph.StartTasks();
    EXPECT_EQ(graph.GetBootProgress(), 1);
    EXPECT_FALSE(graph.BootCompleted());
    Frames(3);
    EXPECT_TRUE(graph.BootCompleted());
    EXPECT_EQ(ear.heard, "start end of Scene1 ");
}

// Completes within its own start, so no frames need to pass. The count is static and is therefore
// set to zero before the graph is opened.
struct Visit : TaskCacheable {
    void DoStartCache() override
    {
        ++count;
        Complete();
    }
    static inline int count = 0;
};

TEST_F(TaskManagerTest, WorkThatIsKeptIsDoneOnceHoweverOftenItsGraphRuns)
{
    GetEngine().GetTypes().Add<Visit>();
    Visit::count = 0;
    TaskManager& graph = OpenGraph(R"({ "name": "visit", "Visit": {} })");
    graph.StartTasks();
    graph.StartTasks();
    EXPECT_EQ(Visit::count, 1);
    EXPECT_TRUE(Find("visit").IsCompleted());
}

// Progress is the mean over boot tasks: (1 + 0) / 2 = 0.5 after the start, then (1 + 2/4) / 2 =
// 0.75 two frames later. "endless" never finishes but isn't a boot task, so it holds up nothing.
// Stopping sets progress back to 0 but leaves boot completed.
TEST_F(TaskManagerTest, OnlyBootTasksCountForProgressAndBoot)
{
    TaskManager& graph = OpenGraph(R"(
        { "name": "a", "TestTask": { "isBoot": true } }, { "name": "b", "TestTask": { "frames": 4, "isBoot": true } },
        { "name": "endless", "TestTask": { "hangs": true } })");
    EXPECT_EQ(graph.GetBootProgress(), 0);
    graph.StartTasks();
    EXPECT_EQ(graph.GetBootProgress(), 0.5f);
    Frames(2);
    EXPECT_EQ(graph.GetBootProgress(), 0.75f);
    Frames(4);
    EXPECT_TRUE(graph.BootCompleted());
    graph.StopTasks();
    EXPECT_TRUE(graph.BootCompleted());
    EXPECT_EQ(graph.GetBootProgress(), 0);
}

// "slow" needs three frames and is restarted after two. Two frames later its first run would be
// over, but the second isn't, so the task must still be open. "once" keeps its completion across
// the restart and therefore appears once in the journal.
TEST_F(TaskManagerTest, AnotherStartRunsEverythingAgainExceptWhatIsDoneOncePerProcess)
{
    TaskManager& graph = OpenGraph(R"(
        { "name": "once", "TestTask": { "isOnce": true } }, { "name": "slow", "TestTask": { "frames": 3 } },
        { "name": "last", "TestTask": { "dependencies": ["slow", "once"] } })");
    graph.StartTasks();
    Frames(2);
    graph.StartTasks();
    EXPECT_EQ(Journal(), "once slow slow ");
    Frames(2);
    EXPECT_FALSE(Find("slow").IsCompleted()) << "its first run must not complete the second one";
    Frames(3);
    EXPECT_EQ(Journal(), "last ");
    graph.StopTasks();
    EXPECT_FALSE(Find("last").IsCompleted());
}

// A failing task is journalled, because it did start, but it never completes, so "after" stays
// out. "weakLater" fails in a later frame rather than within StartTasks and is logged in the same
// way. Boot depends on "slow" alone.
TEST_F(TaskManagerTest, AFailingTaskIsNamedAndKeepsNobodyButItsDependantsFromStarting)
{
    TaskManager& graph = OpenGraph(R"(
        { "name": "weak", "TestTask": { "fails": true } },
        { "name": "weakLater", "TestTask": { "fails": true, "dependencies": ["slow"] } },
        { "name": "after", "TestTask": { "dependencies": ["weak"] } },
        { "name": "slow", "TestTask": { "frames": 1, "isBoot": true } })");
    graph.StartTasks();
    EXPECT_EQ(Journal(), "weak slow ");
    Frames(5);
    EXPECT_EQ(Journal(), "weakLater ");
    EXPECT_TRUE(graph.BootCompleted());
    EXPECT_FALSE(Find("weak").IsCompleted());
    EXPECT_EQ(
        TakeLog(),
        "The task weak failed to start: no strength\nThe task weakLater failed to start: no strength\n");
}

// Adding a dependency twice, or removing one that isn't there, returns false, changes nothing and
// logs a line.
TEST_F(TaskManagerTest, DependenciesCanBeEdited)
{
    OpenGraph(R"({ "name": "a", "TestTask": {} }, { "name": "b", "TestTask": {} })");
    Task& a = Find("a");
    Task& b = Find("b");
    EXPECT_TRUE(a.AddDependency(b));
    EXPECT_FALSE(a.AddDependency(b));
    EXPECT_TRUE(a.HasDependency(b));
    EXPECT_TRUE(a.RemoveDependency(b));
    EXPECT_FALSE(a.RemoveDependency(b));
    EXPECT_EQ(TakeLog(),
              "#Tasks Editor# Task a already depends on b. Ignoring dependency addition\n"
              "#Tasks Editor# Task a does not depend on b. Ignoring remove.\n");
}

} // namespace
} // namespace Velmora
