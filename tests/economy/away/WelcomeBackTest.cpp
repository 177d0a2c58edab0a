/*
 * Closes the game, lets time pass and opens it again, then compares the money paid with the
 * seconds away times an income measured once in the constructor. ComeBackAfter loads the save and
 * moves the clock. A test then acts on the greeting and ends the round with Stop, or drops the
 * engine to see what survives without it. The save carries over from round to round, so the order
 * of cases matters. Amounts are compared within a margin of some seconds of income, because the
 * game also runs while the test waits.
 */
#include "data/save/SavePorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/scene/Scenes.h"
#include "kernel/scenes/SceneController.h"
#include "monetization/videos/OstVideoWidget.h"
#include "monetization/videos/VideosPorts.h"
#include "support/GameTest.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Away {
namespace {

/// A house with a shed that earns by itself, closed for a while.
class WelcomeBackTest : public GameTest {
protected:
    WelcomeBackTest()
    {
        Start();
        Get<Generators::IGeneratorsSystem>().Generators().at(0)->LevelUp(9);
        player->Wait(1);
        // An average over 1000 simulated seconds, so that the moment at which a single payment
        // falls hardly matters.
        perSecond = Get<Generators::IGeneratorsSystem>().SimulateTick(1000) / 1000;
        // Read last, when nothing more changes the balance before the game is closed.
        left = Money();
        Stop();
    }
    double Money() { return Get<Currencies::ICurrenciesSystem>().GetAmount("money"); }
    /// Every start begins at the device's time, so the next one needs all that was skipped before.
    void ComeBackAfter(double seconds)
    {
        // Two absences of 3600 skip 3600 and then 7200 from the device's time, which makes the
        // second one an hour long again.
        skipped += seconds;
        Load();
        engine->GetClock().Skip(skipped);
        player->Wait(5);
    }
    bool IsGreeted() { return engine->GetScenes().Find("ClaimRentButton") != nullptr; }

    double perSecond = 0;
    double left = 0;
    double skipped = 0;
};

TEST_F(WelcomeBackTest, OnlyWhoWasAwayIsGreeted)
{
    // The balance is compared only in the rounds without a greeting. Both start from the same sum,
    // since the few seconds played in the first round fit into the margin. The last case is more
    // than three years long and checks that a huge absence still ends in a greeting.
    struct Case {
        double seconds;
        bool isGreeted;
    };
    // Time without a window goes faster than the device's clock: the first start comes before the last save.
    for (const Case& c : {Case{0, false}, Case{300, false}, Case{3600, true}, Case{1e8, true}}) {
        ComeBackAfter(c.seconds);
        EXPECT_EQ(IsGreeted(), c.isGreeted) << c.seconds;
        if (!c.isGreeted) {
            EXPECT_NEAR(Money(), left + c.seconds * perSecond, 20 * perSecond) << "and loses nothing";
        }
        Stop();
    }
}

TEST_F(WelcomeBackTest, TheMoneyIsPaidOnceHoweverTheMenuCloses)
{
    // The first way claims and then also goes back, so a payment tied to both the button and the
    // closing would show up as 7200 seconds of income instead of 3600.
    const std::function<void()> ways[]{
        [&] {
            player->Tap("ClaimRentButton");
            player->Back();
        },
        [&] { player->Back(); },
        [&] { Get<UI::OstUISystem>().HideAll(true); },
    };
    for (const auto& close : ways) {
        ComeBackAfter(3600);
        ASSERT_TRUE(IsGreeted());
        // Taken with the greeting already open, so the difference holds what the closing pays and
        // not what was earned before.
        const double before = Money();
        close();
        player->Wait(2);
        EXPECT_FALSE(IsGreeted());
        EXPECT_NEAR(Money() - before, 3600 * perSecond, 20 * perSecond);
        EXPECT_NE(engine->GetScenes().Find("SpawnWorker"), nullptr) << "the main bar comes by itself";
        Stop();
    }
}

TEST_F(WelcomeBackTest, TheViewIsTheOneForWhatIsLeftToDo)
{
    Start();
    for (Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
        // Clearing the rows below 7 leaves row 7 as the next work, and the worker placed there
        // removes one more obstacle during the absence.
        if (obstacle->Model().GridPosition.y < 7) {
            obstacle->MarkAsDestroyed();
        }
    }
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(10, {3, 7})->SetWorkingOn("OBSTACLE_4_7");
    Stop();
    ComeBackAfter(3600);
    // The obstacle fell while the game was closed, so the view must follow the state after the
    // absence was worked off, not the saved one.
    ASSERT_TRUE(Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_4_7")->Model().IsDestroyed());
    // The place of a fixed cell on the screen stands for the camera. If LookAtWork does not move
    // it, the view was already right.
    const Vec2 place = player->PositionOf("Cell_8_0");
    Get<Checkpoints::CheckpointsUseCases>().LookAtWork();
    player->Wait(1);
    EXPECT_EQ(player->PositionOf("Cell_8_0"), place);
}

TEST_F(WelcomeBackTest, WhoHasTenantsWithoutKeysReadsWhyTheyPaidNothing)
{
    Start();
    Generators::IGeneratorController& home = *Get<Generators::IGeneratorsSystem>().Generators().at(1);
    home.LevelUp(1);
    Stop();
    ComeBackAfter(3600);
    EXPECT_NE(engine->GetScenes().Find("KeysHint"), nullptr);
    player->Tap("ClaimRentButton");
    player->Wait(1);
    // The controller is looked up anew, because the reference taken above belongs to a game that
    // has been stopped since.
    Get<Generators::IGeneratorsSystem>().Generators().at(1)->Automate();
    Stop();
    ComeBackAfter(3600);
    EXPECT_TRUE(IsGreeted());
    EXPECT_EQ(engine->GetScenes().Find("KeysHint"), nullptr);
}

TEST_F(WelcomeBackTest, AVideoOrTheRemovalOfAdvertsDoublesTheMoneyOnce)
{
    const std::function<void()> ways[]{
        [&] {
            auto* video = engine->GetScenes().Find("DoubleRentButton")->Get<Videos::OstVideoWidget>();
            // The callback is called by hand, and twice, since a second report of the same video
            // must not raise the payment beyond double.
            video->onVideoWatched();
            video->onVideoWatched();
        },
        [&] {
            // The offer is opened above the greeting, so the removal of adverts has to reach a
            // menu that lies underneath. Back then closes the offer, and the Back after the loop's
            // checks closes the greeting.
            Get<UI::OstUISystem>().ShowMenu("NOADS_OFFER");
            player->Wait(1);
            Get<Videos::IVideoSystem>().EnableNoAds();
            player->Back();
        },
    };
    for (const auto& deed : ways) {
        ComeBackAfter(3600);
        const double before = Money();
        deed();
        player->Wait(1);
        EXPECT_EQ(engine->GetScenes().Find("DoubleRentButton"), nullptr);
        player->Back();
        player->Wait(2);
        // Doubling an hour gives 2 * 3600 = 7200 seconds of income. The margin of 20 seconds is
        // far too small to hide a missing or a third share.
        EXPECT_NEAR(Money() - before, 2 * 3600 * perSecond, 20 * perSecond);
        Stop();
    }
}

/// Nothing is saved while the greeting waits, and the shop is out of reach. But adverts may be removed.
TEST_F(WelcomeBackTest, WhatIsBoughtAboveTheGreetingIsKept)
{
    // Lists the fragments in the order of the cards, so two moments can be compared as whole
    // vectors.
    const auto cards = [this] {
        std::vector<int> pieces;
        for (const Cards::ICardController* card : Get<Cards::ICardsSystem>().Cards()) {
            pieces.push_back(card->Model().Fragments);
        }
        return pieces;
    };
    Start();
    Get<Levels::ILevelsSystem>().StartLevel(2); // from there on something is offered
    Get<Generators::IGeneratorsSystem>().Generators().at(0)->LevelUp(9);
    Stop();
    ComeBackAfter(3600);
    EXPECT_EQ(engine->GetScenes().Find("GetMoreGemsButton"), nullptr);
    const std::vector<int> before = cards();
    player->Tap("RemoveAdsButton");
    player->Wait(1);
    player->Tap("BuyNoAdsButton");
    player->Wait(0.5);
    player->Tap("StoreBuyButton");
    // The button is waited for but not tapped, so the cards and the money must be counted as soon
    // as the chest is shown.
    player->WaitUntil([&] { return engine->GetScenes().Find("GoOnButton") != nullptr; }, 10, "the chest");
    const std::vector<int> after = cards();
    const double money = Money();
    EXPECT_GT(money, 2 * 3600 * perSecond);
    EXPECT_NE(after, before);
    // Neither Stop nor Quit is called here. What the next start finds must have been saved by the
    // purchase itself.
    player.reset(); // without a word
    engine.reset();
    Start();
    EXPECT_EQ(cards(), after);
    EXPECT_NEAR(Money(), money, 60 * perSecond);
    EXPECT_EQ(engine->GetScenes().Find("GoOnButton"), nullptr) << "it is not given once more";
}

TEST_F(WelcomeBackTest, WhoLeavesBeforeTheMoneyIsPaidFindsTheWholeAbsenceAgain)
{
    // Neither way of leaving touches the greeting, so nothing is claimed in these two rounds and
    // their hours must stay owed.
    for (const auto& leave : {std::function<void()>([&] { engine->Quit(); }), {[&] { engine->Pause(); }}}) {
        ComeBackAfter(3600);
        ASSERT_TRUE(IsGreeted());
        leave();
        player.reset();
        engine.reset();
    }
    ComeBackAfter(3600);
    const double before = Money();
    player->Tap("ClaimRentButton");
    player->Wait(2);
    // Two unpaid hours and the last one make 3 * 3600 = 10800 seconds. The margin is wider because
    // three rounds of waiting add up.
    EXPECT_NEAR(Money() - before, 3 * 3600 * perSecond, 60 * perSecond);
}

TEST_F(WelcomeBackTest, WhoEntersTheSameSceneAgainIsPaidForTheNewAbsenceAlone)
{
    ComeBackAfter(3600);
    player->Tap("ClaimRentButton");
    player->Wait(2);
    auto& scene = *engine->GetScenes().Find("GameController")->Get<SceneController>();
    const double before = Money();
    scene.Exit();
    player->Wait(0.5);
    // The clock moves between Exit and Enter in the same running engine, so these 100 seconds are
    // the whole new absence. Paying the claimed hour again would miss the expected sum by 3600
    // seconds of income.
    engine->GetClock().Skip(100);
    scene.Enter();
    player->Wait(2);
    EXPECT_NEAR(Money() - before, 100 * perSecond, 20 * perSecond);
}

TEST_F(WelcomeBackTest, ALongPauseCountsThoughSomethingIsSavedBeforeTheGameBeginsAnew)
{
    Start();
    engine->Pause();
    engine->GetClock().Skip(7200);
    engine->Resume();
    // Saving directly after Resume, before any waiting, must not move the moment from which the
    // two hours of absence are counted.
    Get<Save::ISaveService>().Save(nullptr);
    player->Wait(5);
    EXPECT_TRUE(IsGreeted());
}

} // namespace
} // namespace Velmora::Away
