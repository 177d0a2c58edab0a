#include <fmt/format.h>
#include <gtest/gtest.h>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "monetization/wheel/SpinningWheelPersistence.h"
#include "monetization/wheel/SpinningWheelSystem.h"

namespace Velmora::SpinningWheel {
namespace {

using Reward = GameData::GameSpinningWheelRewardStaticModel;

/// A house whose next worker is of some level, if there is room for one. It writes down what it is asked for.
struct Neighbours : ISpinningWheelDataProvider,
                    ISpinningWheelRewardsService,
                    ISpinningWheelEventsEmitter,
                    Save::ISaveService {
    std::int32_t Time() const override { return time; }
    // Only workers need room; the other rewards can be claimed at any time.
    bool CanClaimReward(const Reward& reward) const override { return hasRoom || reward.reward != "WORKER"; }
    std::string GetSpinningWheelTableId() const override { return "DEFAULT"; }
    void ClaimReward(const SpinningWheelRewardModel& reward) override
    {
        journal += fmt::format("{} {}, ", reward.Amount, reward.StaticModel->id);
        // Goes up with each claim, whichever reward it was, so a worker's amount changes after
        // every won turn.
        ++nextWorker;
    }
    int GetRewardAmount(const Reward& reward) const override
    {
        // A worker's worth moves with the next level: HELP has 2 in the table and begins at 2 + 4
        // = 6.
        return reward.amount + (reward.reward == "WORKER" ? nextWorker : 0);
    }
    void OnSpinGenerated() override { journal += "more turns, "; }

    void HoldSaves() override { journal += "hold, "; }
    void ReleaseSaves() override { journal += "release, "; }
    void Save(Save::ISaveDataEventListener*) override { journal += "save, "; }
    void Initialize() override {}
    void Dispose() override {}
    void Load(Save::ISaveDataEventListener*) override {}
    void ForceSaveInRemote(Save::ISaveDataEventListener*) override {}
    Save::GamePersistentModelBase* GetPersistentModel() override { return nullptr; }
    Save::GamePersistentModelBase* GetLastSerializedModel() override { return nullptr; }
    void ResetPersistentModel() override {}
    void EnableSave() override {}
    void DisableSave() override {}
    void SaveForGood() override {}
    void OnPlayed(float) override {}

    std::int32_t time = 1'700'000'000;
    bool hasRoom = true;
    int nextWorker = 4;
    std::string journal;
};

class SpinningWheelSystemTest : public ::testing::Test {
protected:
    SpinningWheelSystemTest()
    {
        // The weights 5, 0 and 15 give GEMS a quarter of the turns, HELP three quarters and PLANS
        // none.
        ReadJson(R"({ "spinningWheelRewards": {
                "GEMS": { "reward": "GEMS", "amount": 10, "weight": 5 },
                "PLANS": { "reward": "BLUEPRINTS", "amount": 3, "weight": 0 },
                "HELP": { "reward": "WORKER", "amount": 2, "weight": 15 } },
            "spinningWheelTables": {
                "DEFAULT": { "ad_spin_cooldown": 3600, "max_ad_spins": 3, "rewards": ["GEMS", "PLANS", "HELP"] } } })",
                 tables);
        // The wheel keeps seeing this very object, so a test can change the tables later and call
        // Initialize again.
        container.Instance(tables);
        container.Instance(random);
        container.Instance<Neighbours, ISpinningWheelDataProvider, ISpinningWheelRewardsService,
                           ISpinningWheelEventsEmitter, Save::ISaveService>(neighbours);
        // Initialize needs what is injected here, so the order matters.
        container.Inject(wheel);
        wheel.Initialize();
    }
    /// What was won; empty when nothing was.
    std::string Spin()
    {
        std::string won;
        int answers = 0;
        wheel.LaunchSpinningWheel(
            Callback<void(const SpinningWheelRewardModel&)>([&](const SpinningWheelRewardModel& reward) {
                ++answers;
                won = reward.StaticModel->id;
            }),
            Callback<void()>([&] { ++answers; }));
        // Exactly one of the two callbacks has to answer, and before the launch returns, because
        // both write to locals of this method.
        EXPECT_EQ(answers, 1);
        return won;
    }
    std::string Turns() const
    {
        return fmt::format("{}{} of {}, {}", wheel.HasDailyFreeSpin() ? "free, " : "",
                           wheel.AvailableAdSpins(), wheel.MaxAdSpins(),
                           wheel.HasCooldown() ? std::to_string(wheel.GetSecondsUntilNextAdSpin()) : "full");
    }
    std::string Fields() const
    {
        std::string fields;
        for (const SpinningWheelRewardModel& reward : wheel.Rewards()) {
            fields += fmt::format("{} {}, ", reward.Amount, reward.StaticModel->id);
        }
        return fields;
    }

    // Members are destroyed in reverse order, so the wheel goes before the container and the
    // objects it was given.
    GameData::OstGameStaticModel tables;
    Neighbours neighbours;
    Random random{1};
    Container container;
    SpinningWheelSystem wheel;
};

TEST_F(SpinningWheelSystemTest, TheFreeTurnComesBackAfterADayAndThoseForVideosOneByOne)
{
    const std::int32_t start = neighbours.time;
    enum Deed { Look, Turn, Restart };
    struct Moment {
        int second;
        Deed deed;
        const char* turns;
    };
    // The wait for a video turn runs on from the first one used: a turn at 100 leaves 3500, not
    // 3600. Turns come back singly, so three used at 8000 return at 11600, 15200 and 18800, which
    // leaves 3550 at 15250. With the clock put back to -5000 the wait for 7200 grows to 12200.
    // Loading at 200'000 a save from far ahead starts both waits anew, so the free turn returns at
    // 286'400.
    for (const Moment& moment : {
             Moment{0, Look, "free, 3 of 3, full"},
             {0, Turn, "3 of 3, full"},
             {0, Turn, "2 of 3, 3600"},
             {100, Turn, "1 of 3, 3500"},
             {3599, Look, "1 of 3, 1"},
             {3600, Look, "2 of 3, 3600"},
             {3700, Restart, "2 of 3, 3500"},
             {-5000, Look, "2 of 3, 12200"}, // the clock was put back
             {7199, Look, "2 of 3, 1"},
             {7200, Look, "3 of 3, full"},
             {8000, Turn, "2 of 3, 3600"},
             {8000, Turn, "1 of 3, 3600"},
             {8000, Turn, "0 of 3, 3600"},
             {15250, Look, "2 of 3, 3550"}, // what has passed of the next wait counts
             {86399, Restart, "3 of 3, full"},
             {86400, Look, "free, 3 of 3, full"},
             {90000, Turn, "3 of 3, full"},
             {176399, Look, "3 of 3, full"},
             {176400, Look, "free, 3 of 3, full"},
             {3'000'000, Turn, "3 of 3, full"}, // the clock ran ahead
             {3'000'000, Turn, "2 of 3, 3600"},
             {200'000, Restart, "2 of 3, 3600"},
             {203'600, Look, "3 of 3, full"},
             {286'400, Look, "free, 3 of 3, full"},
         }) {
        SCOPED_TRACE(moment.second);
        neighbours.time = start + moment.second;
        if (moment.deed == Restart) {
            // The data must be taken before Dispose and loaded after Initialize, as in a real
            // restart.
            const SpinningWheelPersistentModel saved = wheel.GeneratePersistentData();
            wheel.Dispose();
            wheel.Initialize();
            wheel.LoadPersistentData(saved);
        }
        // Tick hands out the turns that have become due, so it has to run after the clock is set
        // and before a spin.
        wheel.Tick(0);
        // The spin happens only for Turn, because the right side stops early for the other deeds,
        // where both sides are false.
        EXPECT_EQ(moment.deed == Turn, moment.deed == Turn && !Spin().empty());
        EXPECT_EQ(Turns(), moment.turns);
    }
}

TEST_F(SpinningWheelSystemTest, ATurnAndItsPrizeAreSavedTogether)
{
    neighbours.hasRoom = false;
    EXPECT_EQ(Spin(), "GEMS") << "nobody fits in, and the plans weigh nothing";
    // The claim and the save lie between hold and release, so the prize cannot be saved apart from
    // the used turn.
    EXPECT_EQ(neighbours.journal, "hold, 10 GEMS, save, release, ");

    neighbours.hasRoom = true;
    std::map<std::string, int> won;
    for (int i = 0; i < 1000; ++i) {
        // Each round gets back the free turn and no video turns, so exactly one spin is possible.
        wheel.LoadPersistentData({-1, 0, 0, false, "DEFAULT", {}});
        ++won[Spin()];
    }
    EXPECT_EQ(won["GEMS"] + won["HELP"], 1000);
    // 5 of a total weight of 20 makes 250 in 1000. The generator has a fixed seed, so the result
    // does not vary between runs.
    EXPECT_NEAR(won["GEMS"], 250, 50);

    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& message) { log += message + "\n"; });
    EXPECT_EQ(Spin(), "");
    // HELP is the only field and there is no room for a worker, so nothing can be rolled. The turn
    // is used and saved, but the journal has no claim.
    wheel.LoadPersistentData({-1, 0, 0, false, "DEFAULT", {{"HELP", 6}}});
    neighbours.hasRoom = false;
    neighbours.journal.clear();
    EXPECT_EQ(Spin(), "");
    EXPECT_EQ(neighbours.journal, "hold, save, release, ");
    EXPECT_EQ(Turns(), "0 of 3, full") << "the turn is gone all the same";
    EXPECT_EQ(log,
              "#SPINNING_WHEEL# Attempted to spin with no available spins.\n"
              "#SPINNING_WHEEL# Unable to roll reward.\n");
}

TEST_F(SpinningWheelSystemTest, FieldsKeepTheirWorthUntilTheNextTurn)
{
    EXPECT_EQ(Fields(), "10 GEMS, 3 PLANS, 6 HELP, ");
    // The next level alone must not change what the player sees on the wheel.
    neighbours.nextWorker = 7;
    EXPECT_EQ(Fields(), "10 GEMS, 3 PLANS, 6 HELP, ");
    // Before the first turn the fields may be worked out again, which gives 2 + 7 = 9.
    wheel.PrepareRewards();
    EXPECT_EQ(Fields(), "10 GEMS, 3 PLANS, 9 HELP, ") << "nobody has turned it yet";
    // The claim raises the next level to 8 before the new fields are made, so HELP becomes 2 + 8 =
    // 10.
    Spin();
    EXPECT_EQ(Fields(), "10 GEMS, 3 PLANS, 10 HELP, ");
    neighbours.nextWorker = 9;
    // After a turn the fields are fixed: the level of 9 would give 11, but 10 stays.
    wheel.PrepareRewards();
    EXPECT_EQ(Fields(), "10 GEMS, 3 PLANS, 10 HELP, ");
}

TEST_F(SpinningWheelSystemTest, WhatTheTablesLackIsReplacedButStaysInTheSave)
{
    // PLANS keeps the saved 8 instead of the 3 in the table. Entries that the tables do not know
    // are not shown, but all three go back into the save.
    wheel.LoadPersistentData({5, 1, 0, false, "OLD", {{"GONE", 1}, {"PLANS", 8}, {"", 1}}});
    EXPECT_EQ(Fields(), "8 PLANS, ");
    const SpinningWheelPersistentModel saved = wheel.GeneratePersistentData();
    EXPECT_EQ(saved.rewardTableId, "OLD");
    ASSERT_EQ(saved.rewards.size(), 3u);
    EXPECT_EQ(saved.rewards[0].rewardStaticId, "GONE");
    EXPECT_EQ(saved.rewards[1].rewardStaticId, "PLANS");
    EXPECT_EQ(Turns(), "free, 1 of 3, full");
    wheel.Initialize();
    // None of the saved fields is known here, so the wheel falls back to the default table. The
    // negative number of turns is read as 0.
    wheel.LoadPersistentData({5, -1, 0, false, "OLD", {{"GONE", 1}}});
    EXPECT_EQ(Fields(), "10 GEMS, 3 PLANS, 6 HELP, ");
    EXPECT_EQ(wheel.AvailableAdSpins(), 0);

    GameData::OstGameStaticModel nothing;
    // Swapping empties the tables in place. The wheel then has no fields, yet the saved table id
    // and the 2 turns must come through Initialize, loading and Tick unchanged.
    std::swap(tables.spinningWheelTables, nothing.spinningWheelTables);
    wheel.Initialize();
    wheel.LoadPersistentData({5, 2, 0, true, "DEFAULT", {}});
    wheel.Tick(0);
    EXPECT_EQ(Fields(), "");
    EXPECT_EQ(wheel.GeneratePersistentData().rewardTableId, "DEFAULT");
    EXPECT_EQ(wheel.GeneratePersistentData().availableAdSpins, 2);
}

} // namespace
} // namespace Velmora::SpinningWheel
