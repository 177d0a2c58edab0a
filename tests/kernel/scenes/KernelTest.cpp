/*
 * Follows the kernel through the boot and through changes of the main scene. The old scene's exit
 * tasks run first, then the new scene is loaded and its enter tasks run; a loading screen may
 * cover all of it. Test tasks write their names to a journal, which shows what ran and in what
 * order. Further cases start a change during another one, abandon a load, ask for scenes that
 * can't be opened, or load a scene beside the main one.
 */
#include "support/KernelTest.h"

#include "engine/Application.h"
#include "kernel/scenes/InjectionSystem.h"

namespace Velmora {
namespace {

// Also empties the journal, so each call returns what was written since the last; some tests call
// it just to discard earlier entries.
std::string Journal()
{
    return TestTask::TakeJournal();
}

// Stands in for a real loading screen and records how the kernel uses it. Both sequences are
// empty, so showing and hiding take no time of their own.
struct LoadingScreen : Tracked, Older::ILoadingScreen {
    explicit LoadingScreen(Kernel& owner) : kernel(owner) {}
    bool IsVisible() const override { return isVisible; }
    Sequence Show() override
    {
        isVisible = true;
        ++showCount;
        // A quick screen reports at once that it covers everything; otherwise the test has to do
        // so, and the change waits for it.
        if (isQuick) {
            kernel.MarksLoadingScreenAsShown();
        }
        return {};
    }
    Sequence Hide() override
    {
        isVisible = false;
        return {};
    }
    void SetProgress(float value) override
    {
        // Notes only changes, so the list doesn't depend on how many frames a value lasts.
        if (progress.empty() || progress.back() != value) {
            progress.push_back(value);
        }
    }

    Kernel& kernel;
    bool isQuick = true;
    bool isVisible = false;
    int showCount = 0;
    std::vector<float> progress;
};

TEST_F(KernelTest, TheBootRunsItsGraphThenTheScenesAndThoseEnterTheGame)
{
    WriteScene("Game", R"({ "name": "enterGame", "TestTask": { "frames": 2, "isBoot": true } })");
    Boot(R"({ "name": "enterBoot", "TestTask": {} }, { "TaskEnterScene": { "sceneName": "Game" } })");
    // Boot only prepares; nothing runs before the first frame.
    EXPECT_EQ(Journal(), "");
    Frames(1);
    EXPECT_EQ(GetEngine().GetApplication().TargetFrameRate(), 60);
    EXPECT_EQ(Journal(), "boot ");
    Frames(10);
    EXPECT_EQ(Journal(), "enterBoot enterGame ") << "each once";
    EXPECT_EQ(Current(), "Game");
    EXPECT_FALSE(GetKernel().ChangingMainScene());
    EXPECT_TRUE(IsLoaded("Boot"));
}

TEST_F(KernelTest, AGraphCanWaitLetInactivityCountAndRestartTheGame)
{
    WriteScene("Game", R"({ "name": "wait", "TaskWait": { "secondsToWait": 0.5 } },
        { "name": "count", "TaskEnableInactivityCheck": { "dependencies": ["wait"] } },
        { "TaskRestart": { "dependencies": ["count"] } })");
    Boot(R"({ "TaskEnterScene": { "sceneName": "Game" } })", R"({ "name": "restarted", "TestTask": {} })");
    // Shorter than the wait of 0.5 seconds; the second call brings the total to 0.8, past its end.
    Seconds(0.4);
    EXPECT_EQ(Journal(), "boot ");
    EXPECT_EQ(GetRestartManager().LastTouchTime(), 0);
    Seconds(0.4);
    // Written by the second graph given to Boot, which is the one a restart runs.
    EXPECT_EQ(Journal(), "restarted ");
    EXPECT_GT(GetRestartManager().LastTouchTime(), 0.5f);
}

TEST_F(KernelTest, AChangeRunsTheOldScenesExitTasksThenTheNewOnesEnterTasks)
{
    WriteScene("Game", R"({ "name": "enterGame", "TestTask": {} })",
               R"({ "name": "exitGame", "TestTask": { "frames": 3, "isBoot": true } })");
    WriteScene("Other", R"({ "name": "enterOther", "TestTask": {} })");
    Boot();
    Frames(10);
    Journal();
    GetKernel().EnterScene(2);
    // The exit task needs 3 frames, so after 2 the new scene must not be loaded yet.
    Frames(2);
    EXPECT_FALSE(IsLoaded("Other"));
    Frames(8);
    EXPECT_EQ(Journal(), "exitGame enterOther ");
    // Game was never unloaded, so it isn't loaded again, but its enter tasks run once more.
    GetKernel().EnterScene(1);
    Frames(3);
    EXPECT_EQ(Journal(), "enterGame ") << "a scene that is open is entered as it stands";
    GetKernel().EnterScene(Record("Boot"));
    Frames(6);
    EXPECT_EQ(Journal(), "exitGame ") << "only the boot enters the initial scene";
}

TEST_F(KernelTest, TheLoadingScreenCoversTheWholeChange)
{
    WriteScene("Game", R"({ "TestTask": { "frames": 3, "isBoot": true } })");
    Boot("{}");
    Frames(3);
    LoadingScreen screen(GetKernel());
    screen.isQuick = false;
    GetKernel().EnterScene(1, &screen);
    Frames(5);
    EXPECT_FALSE(IsLoaded("Game")) << "the change waits until the screen covers everything";
    GetKernel().MarksLoadingScreenAsShown();
    Frames(5);
    EXPECT_EQ(screen.progress, (std::vector<float>{0, 0.5f, 1}));
    EXPECT_TRUE(screen.isVisible) << "the scene is still being entered";
    Frames(6);
    EXPECT_FALSE(screen.isVisible);
    // Set back after the change, so that a later load doesn't begin with the old value.
    EXPECT_EQ(Record("Game").loadProgress, 0);
}

TEST_F(KernelTest, ASecondChangeIsRefusedDuringTheLoadAndReplacesTheFirstAfterIt)
{
    // The enter task never ends, which holds the change in the stage after the load.
    WriteScene("Game", R"({ "name": "enterGame", "TestTask": { "hangs": true, "isBoot": true } })");
    WriteScene("Other", R"({ "name": "enterOther", "TestTask": {} })");
    Boot("{}");
    Frames(3);
    Journal();
    LoadingScreen screen(GetKernel());
    GetKernel().EnterScene(1, &screen);
    // Still loading, so this call is refused with a log line and the first change goes on.
    GetKernel().EnterScene(2);
    EXPECT_EQ(TakeLog(), "EnterScene ignored, already changing scene\n");
    Frames(5);
    EXPECT_EQ(Journal(), "enterGame ");
    // The scene is loaded and only its enter tasks are pending, so now the new change wins, and
    // the current scene switches within the call.
    GetKernel().EnterScene(2);
    EXPECT_EQ(Current(), "Other");
    Frames(5);
    EXPECT_EQ(Journal(), "enterOther ");
    // The second change brought no screen, yet the first one's screen must not stay behind.
    EXPECT_EQ(screen.showCount, 1);
    EXPECT_FALSE(screen.isVisible || GetKernel().ChangingMainScene());
}

TEST_F(KernelTest, AnAbandonedLoadOpensNothingAndLocksNothing)
{
    WriteScene("Game", R"({ "name": "enterGame", "TestTask": {} })");
    Boot("{}");
    Frames(3);
    GetKernel().EnterScene(1);
    // Comes before the load of Game has had a single frame, and the kernel falls back to the scene
    // it is in.
    GetKernel().RestartScene();
    EXPECT_EQ(Current(), "Boot");
    Frames(5);
    EXPECT_FALSE(IsLoaded("Game") || GetKernel().ChangingMainScene());
    // The same scene again, to show that the abandoned load doesn't block a later one.
    GetKernel().EnterScene(1);
    Frames(5);
    EXPECT_TRUE(IsLoaded("Game"));
}

TEST_F(KernelTest, AFailedChangeLeavesTheGameWhereItWas)
{
    WriteScene("Other", "{}");
    Boot("{}");
    Frames(3);
    LoadingScreen screen(GetKernel());
    // Id 3 is known to the settings as Missing, but its file was not written, so the load itself
    // fails. Id 77 isn't known at all and fails at the lookup.
    GetKernel().EnterScene(3, &screen);
    GetKernel().EnterScene(77);
    Frames(4);
    EXPECT_EQ(Current(), "Boot");
    EXPECT_FALSE(screen.isVisible || GetKernel().ChangingMainScene());
    // An unknown id gives index 0 and not a negative number, so the index alone doesn't tell that
    // the id was wrong.
    EXPECT_EQ(GetEngine().GetContainer().Get<KernelSettings>().GetSceneIndexById(77), 0);
    const std::string log = TakeLog();
    EXPECT_NE(log.find("The scene doesn't exist, id: 77"), std::string::npos);
    EXPECT_NE(log.find("Entering the scene Missing failed"), std::string::npos);
    GetKernel().EnterScene(2);
    Frames(3);
    EXPECT_EQ(Current(), "Other");
}

TEST_F(KernelTest, ASceneThatAsksForAnotherWhileItIsEnteredGivesWayToIt)
{
    // The request comes from an enter task of Other, so it arrives while the change to Other is
    // still under way.
    WriteScene("Other", R"({ "name": "enterOther", "TaskEnterScene": { "sceneId": 1 } })");
    WriteScene("Game", R"({ "name": "enterGame", "TestTask": {} })");
    Boot("{}");
    Frames(3);
    Journal();
    GetKernel().EnterScene(2);
    Frames(8);
    EXPECT_EQ(Current(), "Game");
    EXPECT_EQ(Journal(), "enterGame ");
    EXPECT_FALSE(GetKernel().ChangingMainScene());
}

TEST_F(KernelTest, ASceneWithoutControllerIsLoadedBesideTheMainOne)
{
    // Written by hand with objects alone, so that it has no controller and no tasks.
    Write("scenes/Beside.jsonc", R"({ "objects": [{}] })");
    Boot("{}");
    Frames(3);
    GetKernel().EnterScene(4);
    // Checked before a frame passes: such a load doesn't count as a change of the main scene, even
    // while it runs.
    EXPECT_FALSE(GetKernel().ChangingMainScene());
    Frames(3);
    EXPECT_TRUE(IsLoaded("Beside"));
    EXPECT_EQ(Current(), "Boot");
}

TEST_F(KernelTest, TheCurrentContainerIsThatOfTheSceneThatSaidSoAndGoesWithIt)
{
    WriteScene("Game", R"({ "TaskSetSceneContext": {} })");
    Boot();
    Frames(10);
    const InjectionSystem& system = GetEngine().GetContainer().Get<InjectionSystem>();
    EXPECT_EQ(system.CurrentContainer(), &GetEngine().GetScenes().Get("Game")->GetContainer());
    // The container belongs to the scene and goes with it, so the system has to answer null
    // afterwards instead of keeping a dead pointer.
    GetEngine().GetScenes().UnloadInBackground("Game");
    Frames(1);
    EXPECT_EQ(system.CurrentContainer(), nullptr);
}

} // namespace
} // namespace Velmora
