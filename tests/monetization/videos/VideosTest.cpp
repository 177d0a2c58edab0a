/*
 * Watches how videos affect the running game, with the time left of a boost as the clock.
 * OpenBoost starts the game, gives it a first boost and opens the menu, after which taps begin and
 * close a video. The tests cover the reward and the standstill during a video, adverts that fail
 * to load or show, and a player without adverts.
 */
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/videos/VideosPorts.h"
#include "support/GameTest.h"

namespace Velmora::Videos {
namespace {

/// A player at the menu of the boost, which a video makes three hours longer. What is left of it also tells
/// how far the game has moved on.
class VideosTest : public GameTest {
protected:
    VideosTest()
    {
        // Written before OpenBoost calls Start, so that the game loads this save instead of
        // beginning a new one.
        WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
    }
    void OpenBoost()
    {
        Start();
        // Without a boost already running there would be no time left to measure the standstill
        // by.
        Get<BonusX2::IBonusX2UseCases>().AddTimedBonus();
        player->Tap("BonusX2Button");
        player->Wait(1);
    }
    int TimeLeft() { return Get<BonusX2::IBonusX2UseCases>().GetTimeLeft(); }
    bool Sees(const char* object) { return engine->GetScenes().Find(object) != nullptr; }
};

TEST_F(VideosTest, TheGameStandsStillUnderAVideoAndMovesOnAfterTheRewardByItsTimeOnce)
{
    OpenBoost();
    struct Case {
        const char* what;
        double watched;
        double away;
        bool byBackKey;
        int reward;
    };
    const Case cases[] = {
        {"watched to the end", 9, 0, false, 10800},
        {"closed early", 3, 0, false, 0},
        {"the back key closes it as well, and nothing else", 3, 0, true, 0},
        {"in the background for longer than what restarts the game", 9, LongPause(), false, 10800},
    };
    for (const Case& way : cases) {
        SCOPED_TRACE(way.what);
        const int before = TimeLeft();
        player->Tap("WatchVideoButton");
        player->Wait(way.watched / 2);
        // Half of the video has passed, yet the boost must not have run down: the game is held.
        EXPECT_NEAR(TimeLeft(), before, 1);
        if (way.away > 0) {
            player->Pause(way.away);
        }
        player->Wait(way.watched / 2);
        if (way.byBackKey) {
            player->Back();
        } else {
            player->Tap("AdvertCloseButton");
        }
        player->Wait(0.1);
        EXPECT_FALSE(Sees("AdvertCloseButton"));
        // The time held back is taken off once the video closes. Watched to the end that gives
        // 10800 - 9 = 10791 more than before, closed early 3 less, and time in the background is
        // taken off as well.
        EXPECT_NEAR(TimeLeft(), before + way.reward - way.watched - way.away, 2);
        player->Wait(1.5);
        EXPECT_TRUE(Sees("WatchVideoButton")) << "ready for the next";
    }
    // Of the four cases only the two watched to the end count.
    EXPECT_EQ(Get<IVideoSystem>().TotalVideosWatched(), 2);
    const int before = TimeLeft();
    player->Pause(30);
    player->Wait(2);
    EXPECT_NEAR(TimeLeft(), before - 32, 2) << "all goes its usual way again";
}

TEST_F(VideosTest, AdvertsThatFailPayNothingAndHoldNobodyUp)
{
    const auto file = folder.Path() / "adverts.json";
    WriteFile(file, R"({ "loads": false })");
    OpenBoost();
    player->Wait(3);
    EXPECT_FALSE(Sees("WatchVideoButton"));
    // Replaced while the game runs with its menu open: videos now load but fail to show, so the
    // button has to appear without a restart.
    WriteFile(file, R"({ "shows": false, "loadSeconds": 0.5, "posters": ["moonJar"] })");
    player->WaitUntil([this] { return Sees("WatchVideoButton"); }, 20, "a video, with the menu open");
    const int before = TimeLeft();
    player->Tap("WatchVideoButton");
    player->Wait(2);
    EXPECT_FALSE(Sees("AdvertCloseButton"));
    // The 2 seconds waited are simply gone, so the game was neither held nor paid a reward.
    EXPECT_NEAR(TimeLeft(), before - 2, 1);
    EXPECT_TRUE(Sees("WatchVideoButton"));
}

TEST_F(VideosTest, WhoBoughtTheAdvertsAwayGetsTheRewardAtOnceAndForGood)
{
    OpenBoost();
    Get<IVideoSystem>().EnableNoAds();
    int rewards = 0;
    const auto watch = [&] {
        Get<IVideoSystem>().ShowVideo("TEST", Callback<void()>([&] { ++rewards; }), {});
        EXPECT_FALSE(Sees("AdvertCloseButton"));
    };
    watch();
    player->Wait(0.5);
    // The purchase has to survive a new start; the second call then pays at once too, and neither
    // counts as a video watched.
    Start();
    EXPECT_TRUE(Get<IVideoSystem>().HasNoAds());
    watch();
    EXPECT_EQ(rewards, 2);
    EXPECT_EQ(Get<IVideoSystem>().TotalVideosWatched(), 0);
}

} // namespace
} // namespace Velmora::Videos
