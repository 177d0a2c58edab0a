/*
 * Restarts a whole game and checks that it ends in the game scene with nothing left over or
 * doubled. The scene brings a service that counts its living instances and hears events, and a
 * component whose routine takes a step each frame, so a leftover shows up as a count above one.
 * The restart itself is a graph of tasks that leaves the scene, unloads it and starts the kernel
 * again. Other tests cover what triggers a restart and the daily report of an awake game.
 */
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Routine.h"
#include "server/profile/ProfilePorts.h"
#include "support/KernelTest.h"

namespace Velmora {
namespace {

struct Beat : IMessageBusEvent {};

// Global, since the container and the scene create the counted objects and a restart replaces
// them.
int livingWorlds = 0;
int beats = 0;
int steps = 0;

/// A service of the game's scene, which hears events until it is disposed of.
class World : public IDisposable {
public:
    World() { ++livingWorlds; }
    ~World() override { --livingWorlds; }
    void Inject(Container& container)
    {
        container.Fill(_bus);
        _bus->Subscribe<Beat>({this, &World::OnBeat});
    }
    // Builds an equal handler anew to unsubscribe. Without this the bus would keep a subscription
    // of a World that is about to go.
    void Dispose() override { _bus->UnSubscribe<Beat>({this, &World::OnBeat}); }
    void OnBeat(const Beat&) { ++beats; }

private:
    IMessageBus* _bus = nullptr;
};

class WorldInstaller : public Installer {
public:
    // Created at once, as nobody in the scene asks for a World and it would otherwise not come to
    // life.
    void InstallBindings(Container& container) override { container.SingleAtOnce<World>(); }
};

/// Walks for ever.
class Walker : public Component {
public:
    void OnFirstUpdate() override { StartRoutine(Walk()); }

private:
    static Routine Walk()
    {
        // Has no end of its own, so it stops only when its owner is gone; each Walker alive adds
        // one step per frame.
        while (true) {
            ++steps;
            co_await NextFrame{};
        }
    }
};

// Each task depends on the one before, which makes the graph a chain. Game is unloaded only after
// the initial scene has been entered, and the kernel starts last.
constexpr const char* restartGraph = R"(
    { "name": "Stop", "TaskStopKernel": {} },
    { "name": "Calls", "TaskStopWebCallEngine": { "dependencies": ["Stop"] } },
    { "name": "Leave", "TaskEnterInitialScene": { "dependencies": ["Calls"] } },
    { "name": "Unload", "TaskUnloadScene": { "sceneName": "Game", "dependencies": ["Leave"] } },
    { "name": "Start", "TaskStartKernel": { "dependencies": ["Unload"] } })";

class RestartTest : public KernelTest {
protected:
    RestartTest()
    {
        AddTypes<WorldInstaller, Walker>();
        WriteScene("Game", R"({ "name": "enterGame", "TestTask": { "frames": 2, "isBoot": true } })",
                   R"({ "name": "exitGame", "TestTask": {} })", R"({ "WorldInstaller": {}, "Walker": {} })");
        Boot(R"({ "TaskEnterScene": { "sceneName": "Game" } })", restartGraph);
    }
    // Counts root objects only, and a scene that isn't loaded adds nothing.
    int CountObjects()
    {
        int count = 0;
        for (const char* name : {"Boot", "Game"}) {
            Scene* scene = GetEngine().GetScenes().Get(name);
            count += scene ? static_cast<int>(scene->RootCount()) : 0;
        }
        return count;
    }
    std::size_t CountRoutines() { return GetEngine().GetContainer().Get<Routines>().Count(); }
};

TEST_F(RestartTest, NothingOfTheOldGameIsLeftBehind)
{
    // Enough frames to arrive in the game; the counts taken now are the measure for those after
    // three restarts.
    Frames(20);
    const int objects = CountObjects();
    const std::size_t routines = CountRoutines();
    const Ref<Scene> oldGame = GetEngine().GetScenes().Get("Game");
    // Drops the entries of the first start, so that the loop sees only those of its own restart.
    TestTask::TakeJournal();
    for (int i = 0; i < 3; ++i) {
        GetRestartManager().Restart();
        Frames(40);
        EXPECT_EQ(TestTask::TakeJournal(), "exitGame boot enterGame ");
    }
    EXPECT_FALSE(oldGame);
    EXPECT_TRUE(calls.isStopped);
    EXPECT_EQ(Current(), "Game");
    EXPECT_EQ(CountObjects(), objects);
    EXPECT_EQ(CountRoutines(), routines);
    EXPECT_EQ(livingWorlds, 1);
    // Reset after the restarts, so that one event and one frame give exactly 1 each if a single
    // World and a single Walker are left.
    beats = steps = 0;
    GetEngine().GetContainer().Get<IMessageBus>().Notify(Beat{});
    Frames(1);
    EXPECT_EQ(beats, 1);
    EXPECT_EQ(steps, 1);
}

TEST_F(RestartTest, ARestartAtAnyMomentEndsInTheGame)
{
    // Waits 1, 2 and up to 39 frames between restarts, so that a new one falls into many different
    // stages of the one before.
    for (int frame = 1; frame < 40; ++frame) {
        GetRestartManager().Restart();
        Frames(frame);
    }
    Frames(40);
    EXPECT_EQ(Current(), "Game");
    EXPECT_TRUE(IsLoaded("Game"));
    EXPECT_FALSE(GetKernel().ChangingMainScene());
    EXPECT_EQ(livingWorlds, 1);
}

TEST_F(RestartTest, AnErrorOfSynchronisationRestartsAlsoTwiceInAFrame)
{
    Frames(20);
    TestTask::TakeJournal();
    IMessageBusGlobalSubscriber& bus = GetEngine().GetContainer().Get<IMessageBusGlobalSubscriber>();
    bus.Notify(Server::SyncErrorEvent{});
    bus.Notify(Server::SyncErrorEvent{});
    // Both events are logged, but the journal below shows a single restart.
    EXPECT_EQ(TakeLog(), "Sync Error event received\nSync Error event received\n");
    Frames(40);
    EXPECT_EQ(TestTask::TakeJournal(), "exitGame boot enterGame ");
}

TEST_F(RestartTest, OnlyEnablingTheChecksCountsAsATouch)
{
    RestartManager& manager = GetRestartManager();
    EXPECT_TRUE(manager.IsInactivityCheckDisabled() && !manager.IsMinimizedCheckDisabled());
    Frames(6);
    manager.DisableRestart();
    EXPECT_TRUE(manager.IsInactivityCheckDisabled() && manager.IsMinimizedCheckDisabled());
    // Six frames have passed and the time is still 0, so neither they nor DisableRestart count as
    // a touch.
    EXPECT_EQ(manager.LastTouchTime(), 0);
    manager.EnableRestart();
    EXPECT_FALSE(manager.IsInactivityCheckDisabled() || manager.IsMinimizedCheckDisabled());
    // Six frames at 60 per second make 0.1 seconds, the moment of EnableRestart.
    EXPECT_NEAR(manager.LastTouchTime(), 0.1f, 0.001f);
}

TEST_F(RestartTest, AnAwakeGameIsReportedOncePerDay)
{
    GetEngine().GetClock().SetUtc(1700000000000, std::chrono::seconds(0));
    Frames(1);
    double time = 0;
    // Drives the routines with a time of its own and leaves the engine's clock alone, so waiting
    // and the change of day can be tested apart.
    const auto pass = [&](double seconds) {
        time += seconds;
        Routines& routines = GetEngine().GetContainer().Get<Routines>();
        routines.BeginFrame(time, time);
        routines.Update();
    };
    // Not yet long enough for a report; the next pass brings the total to 180 seconds and the
    // first one is sent.
    pass(89);
    EXPECT_TRUE(analytics.sent.empty());
    for (int i = 0; i < 3; ++i) {
        pass(91);
        EXPECT_EQ(analytics.sent, std::vector<std::string>{"AWAKE"});
    }
    // Only a day on the clock allows a second report, which still needs a further pass to be sent.
    GetEngine().GetClock().Skip(24 * 3600);
    pass(91);
    EXPECT_EQ(analytics.sent.size(), 2u);
}

} // namespace
} // namespace Velmora
