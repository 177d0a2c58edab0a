/*
 * Runs the game from its first frame through the splash screen to the building and checks what the
 * player sees when that goes wrong or is interrupted. Load begins a start and IsPlaying tells when
 * it is over. Errors are sent as events over the global message bus, or provoked by a server that
 * does not answer and a save that cannot be loaded. Several tests leave for a long pause or press
 * a popup's button, and then follow the new start until the game can be played again.
 */
#include "data/save/SavePorts.h"
#include "engine/Device.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "kernel/settings/GameSettings.h"
#include "server/profile/ProfilePorts.h"
#include "server/settings/ErrorCodes.h"
#include "support/GameTest.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/splash/SplashScreen.h"

namespace Velmora::Splash {
namespace {

using Server::ErrorCodes;

/// The start of the whole game, as the player sees it.
class SplashTest : public GameTest {
protected:
    SplashTest() { line.size = {108, 192}; }

    /// Runs a frame and looks at the screen in three places.
    void RunFrameThatIsNotEmpty()
    {
        // A failed ASSERT only leaves this helper, so callers wrap it in ASSERT_NO_FATAL_FAILURE
        // to stop as well.
        engine->RunFrame();
        engine->Draw();
        // Near two opposite corners and in the middle of the 108 x 192 screen.
        for (const Vec2Int pixel : {Vec2Int{2, 2}, {54, 96}, {105, 189}}) {
            const Color color = engine->GetScreen().ColorAt(pixel);
            ASSERT_GT(color.r + color.g + color.b, 0.2f);
        }
    }
    // Only asks whether the scenes find an object of that name, not whether something covers it.
    bool IsSeen(std::string_view object) const { return engine->GetScenes().Find(object) != nullptr; }
    /// Whoever was away, if only for seconds, may be greeted first.
    bool IsPlaying() const
    {
        return !IsSeen("Splash") && (IsSeen("HireWorkerButton") || IsSeen("ClaimRentButton"));
    }
    void AwaitGame()
    {
        player->WaitUntil([&] { return IsPlaying(); }, 10, "the game");
    }
    std::string TextOf(std::string_view label) const
    {
        return engine->GetScenes().Find(label)->Get<Label>()->Text();
    }
    template <class E>
    void Notify(const E& event)
    {
        engine->GetContainer().Get<IMessageBusGlobalSubscriber>().Notify(event);
    }
    // Reports a failed login the way a listener on the bus would hear it, with no server involved.
    void Fail(int errorCode) { Notify(Server::LoginErrorEvent(0, errorCode)); }
};

TEST_F(SplashTest, NoFrameIsEmptyFromTheFirstOneToTheBuilding)
{
    Load();
    std::string tip;
    // The limit of 600 frames turns a start that never ends into a failure instead of an endless
    // loop.
    for (int frame = 0; !IsPlaying(); ++frame) {
        ASSERT_NO_FATAL_FAILURE(RunFrameThatIsNotEmpty()) << "frame " << frame;
        ASSERT_LT(frame, 600);
        if (frame == 0) {
            EXPECT_TRUE(IsSeen("ProgressBar"));
            EXPECT_FALSE(TextOf("Version").empty());
            // Remembered from the first frame and compared for as long as the splash is there.
            tip = TextOf("TipText");
            EXPECT_FALSE(tip.empty());
        }
        if (IsSeen("Splash")) {
            ASSERT_EQ(TextOf("TipText"), tip) << "nobody reads one that another takes the place of at once";
        }
    }
}

TEST_F(SplashTest, WhoeverLeavesWhileTheSplashComesOrGoesFindsAWholeNewStart)
{
    for (const bool isGoing : {false, true}) {
        SCOPED_TRACE(isGoing);
        Load();
        const auto& splash = *engine->GetScenes().FindAny<SplashScreen>();
        // While the splash changes, not yet visible means that it is coming and still visible
        // means that it is going; each round waits for one of the two.
        player->WaitUntil([&] { return splash.IsTransitioning() && splash.IsVisible() == isGoing; }, 10,
                          "the moment");
        player->Wait(0.2);
        player->Pause(LongPause());
        // At least 60 frames are looked at, even if the game can be played at once, so that the
        // frames right after the return are not skipped.
        for (int frame = 0; frame < 60 || !IsPlaying(); ++frame) {
            ASSERT_NO_FATAL_FAILURE(RunFrameThatIsNotEmpty()) << "frame " << frame;
            ASSERT_LT(frame, 600);
        }
    }
}

TEST_F(SplashTest, ANewLanguageAlsoReachesWhatOutlivesTheBuilding)
{
    Load();
    AwaitGame();
    player->Tap("SettingsButton");
    player->Wait(0.5);
    player->Tap("NextLanguageButton");
    // The store is changed in place by the new language, while the splash below is built anew and
    // must use it from the start. One press leads from English to German.
    const SceneObject& store = *engine->GetScenes().Find("Store");
    EXPECT_EQ(store.FindBelow("StoreCancelButton/Text")->Get<Label>()->Text(), "Abbrechen");
    player->Pause(LongPause());
    player->WaitUntil([&] { return IsSeen("Splash"); }, 1, "the new start");
    EXPECT_EQ(TextOf("LoadingText"), "Wird geladen …");
}

TEST_F(SplashTest, WithoutAServerThePlayerReadsWhyAndTriesAgain)
{
    line.server = "http://127.0.0.1:9/";
    Load();
    // The second round proves that the button really tries again: the popup has to go and then
    // come back with the same code.
    for (int attempt = 0; attempt < 2; ++attempt) {
        player->WaitUntil([&] { return IsSeen("LoginErrorPopup"); }, 60, "the popup");
        EXPECT_EQ(TextOf("Code"), "Code 4");
        player->Wait(0.5);
        player->Tap("TryAgainButton");
        player->Wait(0.25);
        EXPECT_FALSE(IsSeen("LoginErrorPopup"));
    }
}

TEST_F(SplashTest, ProgressThatCannotBeLoadedIsNeitherPlayedNorWrittenOver)
{
    isNewcomer = true; // nobody may write to the save
    const std::filesystem::path file = folder.Path() / "Save/LocalSave.json";
    // This is well-formed JSON, so what stops it from being loaded is its content, not its syntax.
    const std::string save = R"({"timestamp":2000000000,"levels":{"level":99}})";
    isNewcomer = true; // nobody adds lessons to it
    WriteFile(file, save);
    Load();
    player->WaitUntil([&] { return IsSeen("ProgressNotLoadedPopup"); }, 10, "the popup");
    player->Wait(3);
    EXPECT_TRUE(IsSeen("Splash"));
    player->Pause(LongPause()); // with the popup open
    player->Wait(3);
    EXPECT_TRUE(IsSeen("ProgressNotLoadedPopup"));
    // The game is stopped before the file is compared, so anything written on leaving would show
    // as well.
    Stop();
    EXPECT_EQ(ReadFile(file), save);
}

TEST_F(SplashTest, OverTheRunningGameAPopupLeadsToANewStart)
{
    Load();
    AwaitGame();
    // An event without an error must not open a popup.
    Fail(ErrorCodes::None);
    player->Wait(0.1);
    EXPECT_FALSE(IsSeen("LoginErrorPopup"));

    const std::function<void()> fail[] = {[&] { Fail(ErrorCodes::ResultSessionAnotherDevice); },
                                          [&] { Notify(Save::ProgressNotLoadedEvent()); }};
    engine->GetContainer().Get<Localization>().SwitchTo("DE");
    for (const auto& happen : fail) {
        // The same trouble is reported twice at once and again while its popup is open; one tap
        // must still be enough to get to a new start.
        happen();
        happen();
        player->Wait(0.5);
        EXPECT_EQ(TextOf("TryAgainButton/Face/Text"), "Nochmal versuchen");
        happen();
        // As the end of a level does, which goes on below.
        engine->GetContainer().Get<InputFilter::FilteredInputModule>().Lock();
        player->Wait(0.1);
        player->Tap("TryAgainButton");
        player->WaitUntil([&] { return IsSeen("Splash"); }, 1, "the new start");
        AwaitGame();
        // No second popup may be waiting after the new start.
        EXPECT_FALSE(IsSeen("TryAgainButton"));
    }
}

TEST_F(SplashTest, TheBackKeyBelongsToThePopupAboveTheGame)
{
    Load();
    AwaitGame();
    player->Tap("SettingsButton");
    player->Wait(0.5);
    Fail(ErrorCodes::ClientVersionRequireUpdate);
    player->Wait(0.5);
    player->Back();
    player->Wait(0.5);
    EXPECT_TRUE(IsSeen("NewVersionPopup") && IsSeen("Settings")) << "there is no way back to an old game";

    // This popup comes on top of the one that cannot be closed. Here the back key does lead on, to
    // a new start, and the settings underneath are still there a moment later, so the key did not
    // reach them.
    Fail(ErrorCodes::ResultSessionAnotherDevice);
    player->Wait(0.5);
    player->Back();
    player->Wait(0.1);
    EXPECT_TRUE(IsSeen("Settings"));
    player->WaitUntil([&] { return IsSeen("Splash"); }, 1, "the new start");
    AwaitGame();
    EXPECT_FALSE(IsSeen("NewVersionPopup") || IsSeen("LoginErrorPopup"));
}

TEST_F(SplashTest, WhoseGameIsTooOldFindsTheStore)
{
    Load();
    AwaitGame();
    Fail(ErrorCodes::ClientVersionRequireUpdate);
    player->Wait(0.5);
    player->Tap("DownloadButton");
    // Compares the whole list, so a link opened twice would fail too.
    EXPECT_EQ(engine->GetContainer().Get<Device>().OpenedLinks(),
              std::vector{engine->GetContainer().Get<GameSettings>().URL_GOOGLE_PLAY});
}

} // namespace
} // namespace Velmora::Splash
