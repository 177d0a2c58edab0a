/*
 * Plays the prize wheel by taps and compares three things that change at different times: where
 * the disc stops, what the player owns, and what the counters still hold back. The fixture writes
 * a save at level 2 before it starts the game, so the wheel's button is there at once. The tests
 * choose the prize through the weights in the game data, then wait until a chosen moment before,
 * within or after the turn.
 */
#include <cmath>

#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPersistence.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "support/GameTest.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::SpinningWheel {
namespace {

/// A player in the building from which on there is a wheel.
class SpinningWheelTest : public GameTest {
protected:
    SpinningWheelTest()
    {
        WriteFile(folder.Path() / "Save/LocalSave.json", R"({ "timestamp": 5, "levels": { "level": 2 } })");
        Start();
    }
    ISpinningWheelSystem& Wheel() { return Get<ISpinningWheelSystem>(); }
    void Open()
    {
        player->Tap("SpinningWheelButton");
        player->Wait(1);
    }
    /// The only field that can come up from now on.
    void Fix(const std::string& id)
    {
        for (const auto& [other, reward] : Get<GameData::OstGameStaticModel>().spinningWheelRewards) {
            // The bool becomes a weight of 1 for the chosen field and 0 for the rest. It changes
            // the loaded tables, so it is done anew after a restart.
            reward->weight = other == id;
        }
    }
    double Has(const char* currency) { return Get<Currencies::ICurrenciesSystem>().GetAmount(currency); }
    bool IsThere(const char* name) const { return engine->GetScenes().Find(name) != nullptr; }
    /// The number of the field under the pointer.
    int Shown() const
    {
        const double angle = engine->GetScenes().Find("Disc")->LocalAngles().z / -45;
        EXPECT_NEAR(angle, std::round(angle), 0.01);
        // Full turns add up in negative angles: on field 6 after five of them z is -2070, which
        // makes 46, and 46 % 8 is 6. A positive z could not give fields 1 to 7, as the remainder
        // keeps its sign.
        return static_cast<int>(std::lround(angle)) % 8;
    }
};

TEST_F(SpinningWheelTest, EachPrizeStopsUnderThePointerAndIsShownThen)
{
    const auto& held = Get<UI::IResourcesCacheService>();
    Open();
    // Workers first, before the house is full. Most ways are shorter than the one before.
    for (const int field : {6, 2, 7, 5, 4, 3, 1, 0}) {
        const auto& reward = *Wheel().Rewards()[static_cast<std::size_t>(field)].StaticModel;
        SCOPED_TRACE(reward.id);
        Fix(reward.id);
        // Takes back the use of the free turn, so that one running game can try all eight fields
        // without videos; the rest of the data goes in as it came out.
        SpinningWheelPersistentModel turns = Wheel().GeneratePersistentData();
        turns.lastDailySpinTimestamp = -1;
        Wheel().LoadPersistentData(turns);
        player->Wait(0.1);
        const double gems = Has("gems"), plans = Has("blueprints");
        player->Tap("TurnWheelButton");
        player->Wait(2);
        EXPECT_FALSE(IsThere("TurnWheelButton"));
        EXPECT_FALSE(IsThere("BackButton"));
        player->Back();
        player->Wait(1.6);
        EXPECT_EQ(Shown(), field);
        EXPECT_EQ(Has("gems"), gems + (reward.reward == "GEMS" ? reward.amount : 0));
        // At least, not equal: a worker won earlier in the loop may still be pending. For the
        // other fields this asks for 0 or more.
        EXPECT_GE(Get<Workers::IWorkersSystem>().PendingWorkersCount(), reward.reward == "WORKER");
        EXPECT_EQ(Has("blueprints"), plans + (reward.reward == "BLUEPRINTS" ? reward.amount : 0));
        // On a gem field the whole prize is owned and held back at this moment; elsewhere both
        // sides are 0.
        EXPECT_EQ(held.GetCachedAmount("gems"), Has("gems") - gems) << "it is not to be seen yet";
        player->Wait(5);
        EXPECT_EQ(held.GetCachedAmount("gems"), 0);
        EXPECT_EQ(Get<TimeTravels::ITimeTravelsSystem>().GetAmount(reward.reward), 0) << "used at once";
        EXPECT_TRUE(IsThere("BackButton"));
    }
}

TEST_F(SpinningWheelTest, WhoClosesItWhileThePrizeIsShownHasThePrize)
{
    Fix("BLUEPRINTS");
    Open();
    player->Tap("TurnWheelButton");
    player->Wait(5.4);
    Get<UI::OstUISystem>().HideTopMostMenu();
    player->Wait(1.5);
    EXPECT_EQ(Get<UI::OstUISystem>().TopMostMenu()->Id(), "MAIN_MENU");
    EXPECT_EQ(Has("blueprints"), 3);
}

TEST_F(SpinningWheelTest, AfterTheFreeTurnThereAreThreeForVideos)
{
    Fix("BLUEPRINTS");
    EXPECT_TRUE(IsThere("SpinningWheelBadge"));
    Open();
    player->Tap("TurnWheelButton");
    player->Wait(7);
    for (int left = 3; left > 0; --left) {
        EXPECT_EQ(Wheel().AvailableAdSpins(), left);
        EXPECT_EQ(IsThere("NextSpin"), left < 3);
        WatchVideo();
        player->Wait(7);
    }
    // One free turn and three for videos, at 3 blueprints each, make 12.
    EXPECT_EQ(Has("blueprints"), 12);
    EXPECT_FALSE(IsThere("WatchVideoButton"));
    EXPECT_TRUE(IsThere("NextSpin"));
    player->Back();
    player->Wait(1);
    EXPECT_EQ(Get<UI::OstUISystem>().TopMostMenu()->Id(), "MAIN_MENU");
    EXPECT_FALSE(IsThere("SpinningWheelBadge"));
}

TEST_F(SpinningWheelTest, WhoeverEndsTheGameWhileItTurnsHasThePrizeOnce)
{
    const auto copy = [](const std::filesystem::path& from, const std::filesystem::path& to) {
        std::filesystem::remove_all(to);
        std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    };
    const TemporaryFolder before, killed;
    Start();
    copy(folder.Path(), before.Path());
    const double gems = Has("gems");
    for (const double pause : {0.03, 1.5, 4.0}) { // before it turns, while it does, while the prize is shown
        SCOPED_TRACE(pause);
        Stop();
        copy(before.Path(), folder.Path());
        Start();
        Fix("GEMS_100");
        Open();
        player->Tap("TurnWheelButton");
        player->Wait(pause);
        // Copied while the game still runs and put back after Stop(), so that nothing written on
        // the way out can reach the next start.
        copy(folder.Path(), killed.Path());
        Stop();
        copy(killed.Path(), folder.Path());
        Start();
        // After 0.03 s the save has neither the prize nor the used turn, after 1.5 s and 4 s it
        // has both: the two must be written together.
        const bool hasTurned = pause > 1;
        EXPECT_EQ(Has("gems"), gems + (hasTurned ? 100 : 0));
        EXPECT_EQ(Wheel().HasDailyFreeSpin(), !hasTurned);
    }
}

} // namespace
} // namespace Velmora::SpinningWheel
