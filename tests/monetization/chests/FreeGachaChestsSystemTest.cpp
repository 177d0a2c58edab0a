/*
 * Checks the queue of free chests on its own, with small tables and a counter in place of the
 * menus. Time comes in through Tick(), SkipCooldown() brings a chest at once, and
 * DequeueFreeGachaChest() takes the front one. The tests watch how these three change the chests
 * waiting, the time elapsed and the right to skip, which chest has its turn, and how a saved state
 * is taken up again.
 */
#include <gtest/gtest.h>

#include <functional>
#include <utility>

#include "data/globals/GlobalsSystem.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/files/Json.h"
#include "monetization/chests/ChestsPersistence.h"
#include "monetization/chests/FreeGachaChestsSystem.h"

namespace Velmora::GachaChests {
namespace {

// Counts the notifications, so that a step can be checked for one too many as well as for one
// missing.
struct Menus : IGachaChestEventsEmitter {
    void OnFreeGachaChestsUpdated() override { ++updates; }
    int updates = 0;
};

/// An hour between chests, two at most. Every third one is B, every fifth one C.
class FreeGachaChestsSystemTest : public ::testing::Test {
protected:
    FreeGachaChestsSystemTest()
    {
        // A free_cycle of -1 keeps SOLD out of the free chests, and 0 makes A the one that comes
        // when no other has its turn.
        ReadJson(R"({ "globals": { "FREE_CHEST_MAX_STACK": { "int_value": 2 },
                                   "FREE_CHEST_COOLDOWN": { "int_value": 3600 } },
                      "gachaChests": { "SOLD": { "free_cycle": -1 }, "A": { "free_cycle": 0 },
                                       "B": { "free_cycle": 3 }, "C": { "free_cycle": 5 } } })",
                 tables);
        container.Instance(tables);
        container.Instance<Menus, IGachaChestEventsEmitter>(menus);
        container.Single<Globals::GlobalsSystem, Globals::IGlobalsSystem>();
        // Tables, menus and globals have to be in the container before the system is injected, and
        // Initialize() comes after that.
        container.Inject(chests);
        chests.Initialize();
    }

    GameData::OstGameStaticModel tables;
    Menus menus;
    Container container;
    FreeGachaChestsSystem chests;
};

TEST_F(FreeGachaChestsSystemTest, OneComesEachHourAndAVideoSkipsOneWait)
{
    const auto wait = [this](float seconds) { return [this, seconds] { chests.Tick(seconds); }; };
    const auto claim = [this] { chests.DequeueFreeGachaChest(); };
    struct Step {
        const char* name;
        std::function<void()> deed;
        int waiting;
        float elapsed;
        bool canBeSkipped;
        int updates;
    };
    // What Initialize() may have reported doesn't belong to the first step.
    menus.updates = 0;
    // The steps build on each other, so their order matters. After 5000 seconds one chest has come
    // and 5000 - 3600 = 1400 remain. With two waiting the rest is dropped: 10 + 7200 seconds bring
    // two chests, and the last 10 are lost. A claim leaves the elapsed time as it is, while a
    // video sets it to 0.
    for (const Step& step : {
             Step{"a new player has one", [] {}, 1, 0, true, 0},
             {"half an hour", wait(1800), 1, 1800, true, 0},
             {"claimed", claim, 0, 1800, true, 1},
             {"there is none to claim", claim, 0, 1800, true, 0},
             {"a video", [this] { chests.SkipCooldown(); }, 1, 0, false, 1},
             {"its chest claimed", claim, 0, 0, false, 1},
             {"the next comes by itself, and may be skipped again", wait(5000), 1, 1400, true, 1},
             {"a day: no more than two", wait(86400), 2, 0, true, 1},
             {"time stands still then", wait(1000), 2, 0, true, 0},
             {"and runs again", claim, 1, 0, true, 1},
             {"from nothing", wait(10), 1, 10, true, 0},
             {"both", claim, 0, 10, true, 1},
             {"two at once", wait(7200), 2, 0, true, 2},
         }) {
        SCOPED_TRACE(step.name);
        step.deed();
        EXPECT_EQ(chests.AvailableDequeues(), step.waiting);
        EXPECT_EQ(chests.HasAvailableFreeGachaChests(), step.waiting > 0);
        EXPECT_EQ(chests.TimeElapsed(), step.elapsed);
        EXPECT_EQ(chests.NextTime(), 3600 - step.elapsed);
        EXPECT_EQ(chests.CanBeSkipped(), step.canBeSkipped);
        // Resetting the counter here makes the expected number count for one step alone.
        EXPECT_EQ(std::exchange(menus.updates, 0), step.updates);
    }
}

TEST_F(FreeGachaChestsSystemTest, ShortFramesAddUpToTheWholeWait)
{
    chests.DequeueFreeGachaChest();
    // Near 3599 a float has steps of about 0.00024, so adding 1/120 in plain floats over these
    // 431880 frames would drift by seconds. The tolerance of 0.01 doesn't allow that.
    for (int frame = 0; frame < 3599 * 120; ++frame) {
        chests.Tick(1.0f / 120);
    }
    EXPECT_EQ(chests.AvailableDequeues(), 0);
    EXPECT_NEAR(chests.NextTime(), 1, 0.01);
}

TEST_F(FreeGachaChestsSystemTest, TheBetterOnesTakeTheirTurns)
{
    std::string given;
    for (int i = 0; i < 16; ++i) {
        chests.SkipCooldown();
        // The result is dereferenced, so a chest must be waiting: there is one from the start, and
        // each round adds another before it takes one. Turns 3, 6, 9 and 12 give B, 5 and 10 give
        // C, and 15 is a turn of both, which is why 16 letters come from 15 turns.
        given += *chests.DequeueFreeGachaChest();
    }
    EXPECT_EQ(given, "AABACBAABCABAABC") << "the fifteenth turn brings two";
}

TEST_F(FreeGachaChestsSystemTest, SurvivesARestartAndATableThatHasChanged)
{
    chests.SkipCooldown();
    chests.DequeueFreeGachaChest();
    chests.DequeueFreeGachaChest();
    chests.Tick(600);
    const auto saved = chests.GeneratePersistentData();

    FreeGachaChestsSystem next;
    container.Inject(next);
    next.Initialize();
    next.LoadPersistentData({});
    EXPECT_EQ(next.AvailableDequeues(), 1) << "a new player keeps the first one";
    next.LoadPersistentData(saved);
    EXPECT_EQ(next.AvailableDequeues(), 0);
    EXPECT_EQ(next.TimeElapsed(), 600);
    EXPECT_FALSE(next.CanBeSkipped());
    // The queue also holds the chest that is still to come: none can be claimed yet, but the third
    // turn, B, is already at the front.
    EXPECT_EQ(next.AvailableFreeGachaChests().front(), "B");

    using Queue = std::deque<std::string>;
    // The empty name and the one that is in no table are dropped, and B stays.
    next.LoadPersistentData(FreeGachaChestsPersistentModel{3, 1, 0, true, {"B", "", "GONE"}});
    EXPECT_EQ(next.AvailableFreeGachaChests(), Queue{"B"});
    // Here nothing is left after dropping, so the queue is filled again: four turns are over, and
    // the fifth is C.
    next.LoadPersistentData(FreeGachaChestsPersistentModel{4, 1, 5000, true, {"GONE"}});
    EXPECT_EQ(next.AvailableFreeGachaChests(), Queue{"C"}) << "else nobody could ever claim one";
}

} // namespace
} // namespace Velmora::GachaChests
