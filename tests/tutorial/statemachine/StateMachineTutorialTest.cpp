/*
 * Tests tutorials built as state machines against a server that keeps their progress. The first
 * fixture registers a player, builds a machine from a few lines of JSON and drives it with Enable
 * and taps; saved values are read after AwaitAnswers. Progress decides where a machine goes on,
 * and the touch filter and the player's running flag must be released when it stops. The second
 * fixture plays a whole tour in the developers' scene.
 */
#include "data/player/GameDynamicModel.h"
#include "debug/DeveloperProgram.h"
#include "engine/scene/Scenes.h"
#include "kernel/tasks/TaskManager.h"
#include "server/account/LoginCalls.h"
#include "server/profile/UserModel.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "tutorial/statemachine/StateMachineTutorialsInstaller.h"
#include "tutorial/statemachine/TutorialController.h"
#include "ui/audio/AudioPorts.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/clickfilter/FilteredInputModule.h"

namespace Velmora::Core::Tutorial {
namespace {

/// Goes on as long as the server knows of no later step.
class Step : public ResumableTutorialStep {
public:
    // With progress 1, step 1 is done (1 < 1 is false) and step 2 is still due. A player without
    // progress has -1, so step 1 is due as well.
    bool ShouldResume() override { return Controller().GetProgress() < tutorialStep; }
    void SkipTutorialStep() override { skipped += std::to_string(tutorialStep); }
    static inline std::string skipped;
};

/// A machine and the server that keeps its progress.
class StateMachineTutorialTest : public ServerTest {
protected:
    void SetUp() override
    {
        // The types come first, because Start and the scenes name them in JSON. Progress belongs
        // to an account, so a player is registered with example values and the answer awaited
        // before a test begins.
        AddTypes<StateMachine, MachineState, Step>();
        InputFilter::AddInputFilterTypes(GetEngine().GetTypes());
        AddStateMachineTutorialTypes(GetEngine().GetTypes());
        Start(R"({ "FilteredInputModule": {}, "DIEventSystemInstaller": {} })");
        const auto call = Create<Server::CallUserRegister>();
        for (Server::AnyParameter* parameter : call->Parameters()) {
            parameter->SetExample();
        }
        call->Call();
        AwaitAnswers();
    }
    TutorialController& Open(const std::string& states)
    {
        ServerTest::Open(
            R"({ "name": "Tutorial", "StateMachine": {}, "TutorialController": { "tutorialId": "t" }, "children": [)" +
            states + "] }");
        return Find<TutorialController>("Tutorial");
    }
    std::string State()
    {
        // An empty string means that the machine is in no state, as after its end or a stop.
        const MachineState* state = Find<StateMachine>("Tutorial").Current();
        return state ? state->Object().Name() : "";
    }
};

TEST_F(StateMachineTutorialTest, ProgressOnlyRises)
{
    TutorialController& tutorial = Open("");
    EXPECT_EQ(tutorial.GetProgress(), -1);
    // Each row holds the level asked for, whether it is sent and what is kept. After 7 neither 5
    // nor 7 is sent; 100000 is accepted but 100001 is not, and from then on the tutorial can't be
    // enabled.
    for (const auto& [level, isSent, kept] : {std::tuple(7, true, 7),
                                              {5, false, 7},
                                              {7, false, 7},
                                              {100000, true, 100000},
                                              {100001, false, 100000},
                                              {100000, false, 100000}}) {
        EXPECT_EQ(tutorial.SetProgress(level), isSent) << level;
        AwaitAnswers();
        EXPECT_EQ(tutorial.GetProgress(), kept) << level;
    }
    EXPECT_FALSE(tutorial.CanBeEnabled());
    EXPECT_TRUE(tutorial.SetTrackingProgress(2));
    AwaitAnswers();
    EXPECT_FALSE(tutorial.SetTrackingProgress(2));
    EXPECT_EQ(tutorial.GetTrackingProgress(), 2);
}

TEST_F(StateMachineTutorialTest, ItGoesOnWhereTheServerSaysAndFreesTheTouchesAtItsEnd)
{
    TutorialController& tutorial = Open(R"(
        { "name": "One", "MachineState": { "on": { "FINISHED": "Wait" } }, "Step": { "tutorialStep": 1 } },
        { "name": "Wait", "MachineState": { "on": { "OnTouchUnhandled": "Two" } }, "FilterInput": {} },
        { "name": "Two", "MachineState": { "on": { "FINISHED": "Last" } }, "Step": { "tutorialStep": 2 } },
        { "name": "Last", "MachineState": { "on": { "OnTouchUnhandled": "Done" } }, "SetTutorialProgress": { "progressLevel": 1 }, "TrackTutorialStep": { "tutorialStep": 2 } },
        { "name": "Done", "MachineState": { "on": { "FINISHED": "End" } }, "SetTutorialProgress": { "progressLevel": 100000 } },
        { "name": "End", "MachineState": {}, "FinishTutorial": {} })");
    int ends = 0;
    tutorial.finishCallback = {&tutorial, [&] { ++ends; }};
    auto& player = The<Server::UserModel>();
    auto& filter = The<InputFilter::FilteredInputModule>();
    tutorial.Enable();
    // One finishes by itself and hands over to Wait, which needs a touch. The tap then leads
    // through Two, which also finishes at once, to Last, where progress 1 and tracking step 2 are
    // saved.
    EXPECT_EQ(State(), "Wait");
    EXPECT_EQ(player.currentTutorialId, "t");
    Tap();
    AwaitAnswers();
    EXPECT_EQ(State(), "Last");
    EXPECT_EQ(tutorial.GetTrackingProgress(), 2);

    tutorial.Disable();
    EXPECT_FALSE(player.isTutorialRunning);
    EXPECT_FALSE(filter.isFilterEnabled()) << "a tutorial that was stopped locks nothing";
    // With progress 1 the machine begins at Two, since step 1 no longer asks to be resumed, and
    // runs on to Last. Beginning at One would have left it in Wait.
    tutorial.Enable();
    EXPECT_EQ(State(), "Last") << "the first step is done";
    // Wait was passed over this time, and Last has no FilterInput, so the test itself turns the
    // unhandled touch into the event that Last listens for.
    filter.onTouchUnhandled = {&tutorial,
                               [&] { Find<StateMachine>("Tutorial").SendEvent("OnTouchUnhandled"); }};
    Tap();
    AwaitAnswers();
    EXPECT_EQ(State(), "");
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(tutorial.IsTutorialCompleted());
    EXPECT_FALSE(player.isTutorialRunning);
    tutorial.Enable();
    EXPECT_EQ(ends, 2) << "nothing is left: it ends at once";
}

TEST_F(StateMachineTutorialTest, SkippingEndsWhatIsLeft)
{
    TutorialController& tutorial = Open(R"(
        { "name": "One", "MachineState": { "on": { "FINISHED": "Wait" } }, "Step": { "tutorialStep": 1 } },
        { "name": "Wait", "MachineState": {}, "FilterInput": {} },
        { "name": "Two", "MachineState": {}, "Step": { "tutorialStep": 2 } },
        { "name": "End", "MachineState": {}, "FinishTutorial": {} })");
    tutorial.Enable();
    tutorial.SkipTutorial();
    // Both steps are skipped in their order, also One, which the machine has already left: the
    // server still has no progress.
    EXPECT_EQ(Step::skipped, "12");
    EXPECT_EQ(State(), "");
    EXPECT_FALSE(The<InputFilter::FilteredInputModule>().isFilterEnabled());

    // At progress 2 neither step is due, 2 < 1 and 2 < 2 both being false, so there is nothing to
    // skip and the log says so.
    tutorial.SetProgress(2);
    AwaitAnswers();
    tutorial.SkipTutorial();
    EXPECT_NE(TakeLog().find("can't be skipped"), std::string::npos);
}

TEST_F(StateMachineTutorialTest, ATaskWaitsForItsTutorialAndAnotherStopsThemAll)
{
    ServerTest::Open(R"(
        { "name": "Tutorial", "StateMachine": {}, "TutorialController": { "tutorialId": "t" },
          "children": [{ "name": "Wait", "MachineState": {}, "Step": { "tutorialStep": 1 } }] },
        { "name": "Begin", "TaskManager": {}, "TaskInitTutorial": { "tutorial": "Tutorial" } },
        { "name": "Stop", "TaskManager": {}, "TaskStopAllTutorials": {} })");
    Find<TaskManager>("Begin").StartTasks();
    EXPECT_EQ(State(), "Wait");
    EXPECT_FALSE(Find<Task>("Begin").IsCompleted());
    Find<TaskManager>("Stop").StartTasks();
    EXPECT_EQ(State(), "");
    EXPECT_TRUE(Find<Task>("Stop").IsCompleted());
    EXPECT_FALSE(The<Server::UserModel>().isTutorialRunning);
}

/// The developers' scene, as they play it.
class MachinesTest : public GameTest {
protected:
    // Calling this again within a test loads the scene anew, as after a restart.
    void Enter()
    {
        program = DeveloperProgram();
        line.scene = "Machines";
        Load();
        player->WaitUntil(
            [&] { return engine->GetScenes().Find("Town") && !engine->GetScenes().Find("Splash"); }, 20,
            "the town");
    }
    int Progress()
    {
        return engine->GetContainer().Get<GameData::GameDynamicModel>().GetProgressLevel("tutorial_tour");
    }
    void Visit(const std::string& house, int progress)
    {
        player->WaitUntil([&] { return engine->GetScenes().Find("At" + house) != nullptr; }, 5,
                          "the flight to " + house);
        // The cottage is tapped first as the wrong house: the object that marks the arrival at the
        // right one must still be there afterwards. Only then is the right house tapped and the
        // progress awaited.
        player->Tap("Cottage");
        EXPECT_TRUE(engine->GetScenes().Find("At" + house)) << "another house is not asked for";
        player->Tap(house);
        player->WaitUntil([&] { return Progress() == progress; }, 5, "the server's answer");
    }
};

TEST_F(MachinesTest, TheTourGoesOnAfterARestartAndEndsForGood)
{
    Enter();
    Visit("Bakery", 1);
    Enter();
    Visit("School", 2);
    Visit("Mill", 100000);
    Enter();
    // The progress of 100000 is final: two seconds after a restart there is no machine state to be
    // found.
    player->Wait(2);
    EXPECT_FALSE(engine->GetScenes().FindAny<MachineState>());

    const SceneObject& camera = *engine->GetScenes().Find("Camera");
    const Vec3 before = camera.Position();
    player->Tap("Otto");
    player->Wait(2);
    EXPECT_GT((camera.Position() - before).Length(), 1) << "the camera follows whom the player taps";
}

} // namespace
} // namespace Velmora::Core::Tutorial
