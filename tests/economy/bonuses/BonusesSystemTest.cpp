/*
 * Checks the arithmetic and the clock of BonusesSystem on its own, without an engine. A bonus is
 * stored under a stat and a source, for everybody or for one owner, and the reader chooses at the
 * query whether the values are summed or multiplied. A global bonus also takes a duration in
 * seconds: 0 means it does not run out, while a positive one is counted down by Tick and dropped
 * at its end.
 */
#include <gtest/gtest.h>

#include "economy/bonuses/BonusesPersistence.h"
#include "economy/bonuses/BonusesSystem.h"

namespace Velmora::Bonuses {
namespace {

constexpr auto sum = eStatType::ADDITIVE;
constexpr auto product = eStatType::MULTIPLICATIVE;

TEST(BonusesSystemTest, TheReaderDecidesHowABonusIsAddedUp)
{
    BonusesSystem bonuses;
    // Without bonuses the answer is neutral for its kind, 0 for a sum and 1 for a product, so it
    // can be applied without asking whether there is one.
    EXPECT_EQ(bonuses.GetGlobalBonus("PROFITS", sum), 0);
    EXPECT_EQ(bonuses.GetGlobalBonus("PROFITS", product), 1);
    bonuses.AddOrUpdateGlobalBonus("PROFITS", "card", 2, 0);
    bonuses.AddOrUpdateGlobalBonus("PROFITS", "checkpoint", 5, 0);
    // The checkpoint's 3 replaces its 5, which leaves 2 + 3 = 5 and 2 * 3 = 6.
    bonuses.AddOrUpdateGlobalBonus("PROFITS", "checkpoint", 3, 0);
    EXPECT_EQ(bonuses.GetGlobalBonus("PROFITS", sum), 5) << "each source counts once, with its last value";
    EXPECT_EQ(bonuses.GetGlobalBonus("PROFITS", product), 6);
    // The shed's own 4 joins the global values: 5 + 4 = 9 and 6 * 4 = 24. The flat has none and
    // keeps the global 6.
    bonuses.AddOrUpdateLocalBonus("shed", "PROFITS", "card", 4);
    EXPECT_EQ(bonuses.GetLocalAndGlobalBonus("shed", "PROFITS", sum), 9);
    EXPECT_EQ(bonuses.GetLocalAndGlobalBonus("shed", "PROFITS", product), 24);
    EXPECT_EQ(bonuses.GetLocalAndGlobalBonus("flat", "PROFITS", product), 6);
    EXPECT_EQ(bonuses.GetLocalBonus("shed", "PROFITS", sum), 4);
    EXPECT_EQ(bonuses.GetLocalBonus("flat", "PROFITS", product), 1);
    bonuses.ClearLocalBonuses();
    EXPECT_EQ(bonuses.GetLocalAndGlobalBonus("shed", "PROFITS", sum), 5);
}

TEST(BonusesSystemTest, AModifierIsReadTheWayItCounts)
{
    // The first entry is written out as a tuple because the element type of the list is deduced
    // from it. The others convert to that type.
    for (const auto& [value, type, text] : {std::tuple(2.0f, sum, "+2"),
                                            {0, sum, "0"},
                                            {-1.5f, sum, "-1.5"},
                                            {2, product, "x2"},
                                            {0.5f, product, "x0.5"}}) {
        EXPECT_EQ(ModifierText(value, type), text);
    }
}

TEST(BonusesSystemTest, WhatIsTakenFromOneOwnerStaysWithTheOthers)
{
    BonusesSystem bonuses;
    for (const std::string owner : {"shed", "flat"}) {
        bonuses.AddOrUpdateLocalBonus(owner, "PROFITS", "card", 4);
        bonuses.AddOrUpdateLocalBonus(owner, "PROFITS", "tenant", 3);
    }
    bonuses.RemoveLocalBonus("shed", "PROFITS", "card");
    // An owner without bonuses may be named here, and nothing changes for the others.
    bonuses.RemoveLocalBonus("nobody", "PROFITS", "card");
    EXPECT_EQ(bonuses.GetLocalBonus("shed", "PROFITS", sum), 3);
    bonuses.Remove("shed");
    EXPECT_EQ(bonuses.GetLocalBonus("shed", "PROFITS", sum), 0);
    EXPECT_EQ(bonuses.GetLocalBonus("flat", "PROFITS", sum), 7);
}

TEST(BonusesSystemTest, ALongBonusLosesNoPartOfShortFrames)
{
    BonusesSystem bonuses;
    // A float near 43'200 moves in steps of 1/256, so taking 1/240 from it each frame would lose
    // only about 56 of these 60 seconds. The narrow tolerance demands that the small parts are
    // kept.
    bonuses.AddOrUpdateGlobalBonus("PROFITS", "BONUS_X2", 2, 43'200);
    for (int frame = 0; frame < 240 * 60; ++frame) {
        bonuses.Tick(1.0f / 240);
    }
    EXPECT_NEAR(bonuses.GlobalTimedBonuses().at(0).timeRemaining, 43'140, 0.01);
}

TEST(BonusesSystemTest, ATimedBonusEndsOnTimeAlsoAfterALoad)
{
    BonusesSystem first;
    first.AddOrUpdateGlobalBonus("PROFITS", "BONUS_X2", 2, 60);
    // Adding a running bonus again extends it: 60 + 40 - 30 = 70 seconds are left, while its value
    // stays 2.
    first.AddOrUpdateGlobalBonus("PROFITS", "BONUS_X2", 2, 40);
    first.Tick(30);
    BonusesSystem loaded;
    loaded.Initialize();
    loaded.LoadPersistentData(first.GeneratePersistentData());
    EXPECT_EQ(loaded.GlobalTimedBonuses().at(0).timeRemaining, 70);
    loaded.Tick(69.5f);
    EXPECT_EQ(loaded.GetGlobalBonus("PROFITS", product), 2);
    // Half a second is left, and a single step of a whole day must end the bonus without leaving a
    // negative rest.
    loaded.Tick(86'400);
    EXPECT_EQ(loaded.GetGlobalBonus("PROFITS", product), 1);
    EXPECT_TRUE(loaded.GlobalTimedBonuses().empty());
    // Zero seconds left must be read as finished, although a duration of 0 means endless when a
    // bonus is added.
    loaded.LoadPersistentData({{{"PROFITS", "BONUS_X2", 0}}});
    EXPECT_EQ(loaded.GetGlobalBonus("PROFITS", product), 1) << "saved at its very end";
    loaded.AddOrUpdateGlobalBonus("PROFITS", "BONUS_X2", 2, 60);
    // The duration of 0 turns the running minute into a lasting bonus, so 61 seconds later it
    // still counts.
    loaded.AddOrUpdateGlobalBonus("PROFITS", "BONUS_X2", 2, 0);
    loaded.Tick(61);
    EXPECT_EQ(loaded.GetGlobalBonus("PROFITS", product), 2) << "for good by now";
}

} // namespace
} // namespace Velmora::Bonuses
