/*
 * Checks when a mystery box comes, of which kind it is and what becomes of it, with one object in
 * place of all the services around the system. Time is passed in with Tick(), and that object
 * notes each spawn, claim and restore in a journal, which the tests read and empty as they go. A
 * claim is completed or given up by calling the callback that was kept from it. The probabilities
 * are 1 or 0, so the order of kinds can be foretold.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "data/tables/FeatureRecords.h"
#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "monetization/mysteryboxes/MysteryBoxesPersistence.h"
#include "monetization/mysteryboxes/MysteryBoxesSystem.h"

namespace Velmora::MysteryBoxes {
namespace {

using Kind = GameData::GameMysteryBoxStaticModel;

/// A floor with room for boxes, and tables. Whoever takes a box is asked for a video first, or gets it at
/// once.
struct Neighbours : IMysteryBoxesRepository,
                    IMysteryBoxesRewardsService,
                    IMysteryBoxesEventsEmitter,
                    IMysteryBoxesSpawnService,
                    IMysteryBoxesDataService {
    const GameData::GameMysteryBoxGroupStaticModel* GetMysteryBoxesGroupStaticModel() const override
    {
        return &group;
    }
    std::vector<const Kind*> GetMysteryBoxesStaticModels() const override
    {
        std::vector<const Kind*> all;
        for (const Kind& kind : kinds) {
            all.push_back(&kind);
        }
        return all;
    }
    double CalculateRewardAmount(const MysteryBoxModel& box) override
    {
        // The balance of amounts handed out and amounts returned by a canceled box; a box that is
        // lying there accounts for one.
        ++reserved;
        return box.StaticModel->max_base_amount;
    }
    void Claim(const MysteryBoxModel& box, Callback<void()> onComplete, Callback<void()> onCancel) override
    {
        journal += "claim " + box.StaticModel->id + " ";
        // Nothing is decided yet: the box stays until the test calls one of the two, as the end of
        // a video or the player's refusal would.
        onWatched = onComplete;
        onGivenUp = onCancel;
    }
    bool IsRewardAvailable(eMysteryBoxReward reward) const override { return reward != unavailable; }
    void OnMysteryBoxClaimed(const MysteryBoxModel&) override { journal += "claimed "; }
    void OnMysteryBoxCanceled(const MysteryBoxModel&) override
    {
        --reserved;
        journal += "canceled ";
    }
    bool CanSpawn() const override { return hasRoom; }
    void SpawnMysteryBox(IMysteryBoxController& box) override
    {
        // The place is set by the spawn and kept with the box; its x of 2 turns up again in the
        // journal when the box is restored.
        box.SetGridPosition({2, 3});
        journal += box.Model().StaticModel->id + " ";
    }
    void RestoreMysteryBox(IMysteryBoxController& box) override
    {
        journal += fmt::format("restored {}", box.Model().GridPosition.x);
    }
    float GetProbability(const Kind& kind, int step) const override
    {
        // The lists have three entries, so later steps use the last one.
        return kind.probability.at(static_cast<std::size_t>(std::min(step, 2)));
    }
    bool IsSystemActive() const override { return isActive; }

    // The first two boxes belong to step 0, the next three up to the fifth to step 1, and the rest
    // to step 2. That makes two SMALL, three PLANS and then HELP.
    GameData::GameMysteryBoxGroupStaticModel group{"", 60, 60, 0, "SMALL", 600, {2, 5}};
    std::vector<Kind> kinds{{"SMALL", eMysteryBoxReward::MONEY, {1, 0, 0}, false, 0, 45},
                            {"PLANS", eMysteryBoxReward::BLUEPRINTS, {0, 1, 0}, false, 0, 2},
                            {"HELP", eMysteryBoxReward::WORKER, {0, 0, 1}, false, 0, 3}};
    eMysteryBoxReward unavailable = eMysteryBoxReward::NONE;
    std::string journal;
    int reserved = 0;
    bool hasRoom = true, isActive = true;
    Callback<void()> onWatched, onGivenUp;
};

class MysteryBoxesSystemTest : public ::testing::Test {
protected:
    MysteryBoxesSystemTest()
    {
        container.Instance(random);
        container.Instance<Neighbours, IMysteryBoxesRepository, IMysteryBoxesRewardsService,
                           IMysteryBoxesEventsEmitter, IMysteryBoxesSpawnService, IMysteryBoxesDataService>(
            neighbours);
        container.Inject(boxes);
    }
    void StartGame()
    {
        // Tests call this several times on the same system; the count of boxes begins anew each
        // time.
        boxes.Initialize();
        boxes.SetCurrentLevel(1);
    }
    std::string Tick(float seconds, bool isTimeSkip = false)
    {
        boxes.Tick(seconds, isTimeSkip);
        return std::exchange(neighbours.journal, {});
    }
    std::string TakeBox()
    {
        // A box must be lying there. Its id is copied, so the argument doesn't depend on the box
        // that is about to go.
        boxes.Claim(std::string(boxes.MysteryBox()->Model().Id));
        // Taking the callback out before calling it leaves nothing behind that could complete the
        // same claim twice.
        std::exchange(neighbours.onWatched, {})();
        return std::exchange(neighbours.journal, {});
    }

    Random random{1};
    Neighbours neighbours;
    Container container;
    MysteryBoxesSystem boxes;
};

TEST_F(MysteryBoxesSystemTest, OneAfterTheOtherAsTimeAndRoomAllow)
{
    StartGame();
    EXPECT_EQ(Tick(59), "");
    neighbours.hasRoom = false;
    EXPECT_EQ(Tick(10), "");
    neighbours.hasRoom = true;
    // The wait was over while there was no room, so the box comes with the next tick and not after
    // another 60 seconds.
    EXPECT_EQ(Tick(0.1f), "SMALL ");
    EXPECT_EQ(Tick(1e6f), "") << "never two at a time";
    EXPECT_EQ(boxes.MysteryBox()->Model().Amount, 45);
    EXPECT_FALSE(boxes.Claim("another"));
    EXPECT_EQ(TakeBox(), "claim SMALL claimed ");
    EXPECT_EQ(Tick(59), "") << "the wait begins anew";
    EXPECT_EQ(Tick(7200, true), "SMALL ") << "a leap brings one, and only one";

    boxes.Claim(std::string(boxes.MysteryBox()->Model().Id));
    EXPECT_TRUE(boxes.HasMysteryBox()) << "while the player thinks about a video";
    neighbours.onGivenUp();
    EXPECT_FALSE(boxes.HasMysteryBox());
    // The journal still holds the claim and the refusal from before this tick. The refused box
    // counts like a taken one: this is the third, so PLANS comes.
    EXPECT_EQ(Tick(60), "claim SMALL canceled PLANS ");

    boxes.SetCurrentLevel(2);
    EXPECT_FALSE(boxes.HasMysteryBox()) << "it stays behind in the last building";
    neighbours.isActive = false;
    EXPECT_EQ(Tick(1e6f), "");
    // The level begins while the system is inactive, so no wait is started, and becoming active
    // later doesn't make up for it.
    boxes.SetCurrentLevel(1);
    neighbours.isActive = true;
    EXPECT_EQ(Tick(1e6f), "") << "none was on its way when the level began";
}

TEST_F(MysteryBoxesSystemTest, WhatComesDependsOnHowManyThereWere)
{
    struct Case {
        const char* name;
        int maxBoxes, cooldown;
        eMysteryBoxReward unavailable;
        const char* kinds;
    };
    // A limit of 0 means none. With a limit of 3 and a cooldown of 150, the fourth box is the
    // consoling SMALL; the next ones come 60, 120 and 180 seconds after it, so the seventh is past
    // the 150 and counts as the first again. When MONEY can't be had there is no consolation, and
    // the steps go on despite the limit.
    for (const Case& c :
         {Case{"by steps", 0, 600, eMysteryBoxReward::NONE, "SMALL SMALL PLANS PLANS PLANS HELP HELP HELP "},
          Case{"enough for now, and from the beginning after a while", 3, 150, eMysteryBoxReward::NONE,
               "SMALL SMALL PLANS SMALL SMALL SMALL SMALL SMALL "},
          Case{"no time to wait", 3, 0, eMysteryBoxReward::NONE,
               "SMALL SMALL PLANS SMALL SMALL PLANS SMALL SMALL "},
          Case{"what can't be had is left out", 0, 600, eMysteryBoxReward::BLUEPRINTS,
               "SMALL SMALL HELP HELP HELP HELP HELP HELP "},
          Case{"nor does it console", 3, 600, eMysteryBoxReward::MONEY,
               "HELP HELP PLANS PLANS PLANS HELP HELP HELP "}}) {
        SCOPED_TRACE(c.name);
        neighbours.group.max_boxes = c.maxBoxes;
        neighbours.group.consolation_cooldown = c.cooldown;
        neighbours.unavailable = c.unavailable;
        StartGame();
        std::string kinds;
        for (int i = 0; i < 8; ++i) {
            kinds += Tick(60);
            TakeBox();
        }
        EXPECT_EQ(kinds, c.kinds);
    }
}

TEST_F(MysteryBoxesSystemTest, OnlyPlayedTimeBringsBetterBoxesBack)
{
    neighbours.group.max_boxes = 2;
    neighbours.group.spin_steps = {1};
    StartGame();
    std::string kinds;
    // The third box is the first that consoles, and the cooldown of 600 runs from there. The two
    // leaps bring boxes but don't shorten it; the last 600 played seconds do, so the sixth box
    // counts as the first and the one after the loop, as the second, is PLANS.
    for (const bool isTimeSkip : {false, false, false, true, true, false}) {
        kinds += Tick(600, isTimeSkip);
        TakeBox();
    }
    EXPECT_EQ(kinds, "SMALL PLANS SMALL SMALL SMALL SMALL ");
    EXPECT_EQ(Tick(600), "PLANS ");
}

TEST_F(MysteryBoxesSystemTest, TheSameBoxLiesThereAfterARestart)
{
    StartGame();
    Tick(60);
    boxes.ResetMysteryBox(neighbours.kinds[2]);
    // The new box took an amount, which makes 2, and canceling the old one gave its own back.
    EXPECT_EQ(neighbours.reserved, 1) << "the place of the first is free again";
    MysteryBoxesSystemPersistentData saved = boxes.GeneratePersistentData();
    neighbours.journal.clear();
    StartGame();
    boxes.LoadPersistentData(saved);
    EXPECT_EQ(std::exchange(neighbours.journal, {}), "restored 2");
    EXPECT_EQ(boxes.MysteryBox()->Model().Id, saved.currentMysteryBox->id);
    EXPECT_EQ(boxes.MysteryBox()->Model().Amount, 3);
    // Still 1: the restored box keeps the amount from the save and doesn't ask for another.
    EXPECT_EQ(neighbours.reserved, 1);

    // No table knows this kind any more, so the box is dropped, but the saved wait of 90 seconds
    // still holds against the usual 60.
    saved.currentMysteryBox->staticModelId = "OLD";
    saved.timeUntilNextSpawn = 90;
    StartGame();
    boxes.LoadPersistentData(saved);
    EXPECT_FALSE(boxes.HasMysteryBox());
    EXPECT_EQ(Tick(89), "") << "the longer wait counts";
    EXPECT_EQ(Tick(1), "SMALL ");
}

} // namespace
} // namespace Velmora::MysteryBoxes
