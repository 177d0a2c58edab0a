#include <gtest/gtest.h>

#include <map>

#include "data/globals/GlobalsSystem.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPersistence.h"
#include "economy/cards/CardsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "monetization/chests/GachaChestSystem.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::GachaChests {
namespace {

// The model points to the rules in the same object, so a copied Card would still refer to the
// rules of the first.
struct Card : Cards::ICardController {
    const Cards::CardModel& Model() const override { return model; }
    bool CanLevelUp() const override { return false; }
    void SetCardChecked() override {}
    Cards::CardStaticModel rules;
    Cards::CardModel model{&rules};
};

/// Five common cards, two uncommon ones, and a rare one that is found from the third building on.
struct Neighbours : Cards::ICardsSystem, Levels::ILevelsSystem {
    Neighbours()
    {
        // Cards of one rarity don't lie together here, so the dealing has to pick them out by
        // their rarity.
        const std::pair<const char*, eCardRarity> all[] = {
            {"C1", eCardRarity::COMMON}, {"U1", eCardRarity::UNCOMMON}, {"C2", eCardRarity::COMMON},
            {"C3", eCardRarity::COMMON}, {"U2", eCardRarity::UNCOMMON}, {"C4", eCardRarity::COMMON},
            {"C5", eCardRarity::COMMON}, {"R1", eCardRarity::RARE}};
        for (const auto& [id, rarity] : all) {
            // Each card has its own place on the heap, so the plain pointers in the other list
            // stay valid while both lists grow.
            Card& card = *owned.emplace_back(new Card);
            card.rules.Id = id;
            card.rules.Rarity = rarity;
            // The id is a plain character pointer; comparing it with a bare literal would compare
            // addresses.
            card.rules.UnlockAtLevel = id == std::string("R1") ? 3 : 1;
            cards.push_back(&card);
        }
    }
    const std::vector<Cards::ICardController*>& Cards() const override { return cards; }
    Cards::ICardController* Find(const std::string&) const override { return nullptr; }
    void RefreshBonuses() override {}
    void AddFragments(const std::string&, int) override {}
    bool TryLevelUp(const std::string&) override { return false; }
    Cards::CardsSystemPersistentData GeneratePersistentData() const override { return {}; }
    void LoadPersistentData(const Cards::CardsSystemPersistentData&) override {}

    const Levels::LevelsModel& Model() const override { return level; }
    void SetLastVisitedTimestamp(std::int32_t) override {}
    bool IsLevelActive() const override { return true; }
    void StartLevel(int) override {}
    void EndLevel() override {}
    bool ExistLevel(int) const override { return true; }
    void Initialize() override {}
    void Dispose() override {}

    std::vector<std::unique_ptr<Card>> owned;
    std::vector<Cards::ICardController*> cards;
    // The tests set CurrentLevel in here directly, and the chest system sees it through Model().
    Levels::LevelsModel level;
};

class GachaChestSystemTest : public ::testing::Test {
protected:
    GachaChestSystemTest()
    {
        ReadJson(R"({ "globals": { "GACHA_CHEST_ROUND_PROBABILITY": { "float_value": 0.3 },
                                   "GACHA_CHEST_ROUND_TRESHOLD": { "float_value": 0.5 } } })",
                 tables);
        container.Instance(tables);
        container.Instance(random);
        // One object answers for both interfaces, so cards and building come from the same place.
        container.Instance<Neighbours, Cards::ICardsSystem, Levels::ILevelsSystem>(neighbours);
        container.Single<Globals::GlobalsSystem, Globals::IGlobalsSystem>();
        container.Inject(chests);
    }
    /// With as many fragments of cards as the total says.
    void SetChest(const std::string& rewards, const std::string& amounts, const std::string& cards)
    {
        // Without this the chest of the case before would still be in the table when the next one
        // is read.
        tables.gachaChests.Clear();
        ReadJson(R"({ "gachaChests": { "CHEST": { "rewards": )" + rewards + ", " + amounts + ", " + cards +
                     " } } }",
                 tables);
    }
    // The first letter of an id tells the rarity. Fragments are summed under that letter and cards
    // are counted under the letter with " cards": 5 fragments of U1 give U = 5 and "U cards" = 1.
    std::map<std::string, double> DrawByRarity()
    {
        std::map<std::string, double> drawn;
        for (const GachaRewardModel& reward : chests.LaunchGachaChest("CHEST")) {
            // A card that gets no fragments must not be listed at all.
            EXPECT_GE(reward.Value, 1);
            drawn[reward.Reward.substr(0, 1)] += reward.Value;
            drawn[reward.Reward.substr(0, 1) + " cards"] += 1;
        }
        return drawn;
    }

    GameData::OstGameStaticModel tables;
    Random random{1};
    Neighbours neighbours;
    Container container;
    GachaChestSystem chests;
};

TEST_F(GachaChestSystemTest, AmountsGrowWithTheBuilding)
{
    SetChest(R"(["MONEY", "BLUEPRINTS"])",
             R"("min_factor": [[2, 4], []], "max_factor": [[3, 6], [1]],
                "min_constant": [[10], [1]], "max_constant": [[20], [2]])",
             R"("icon": "icon")");
    // An end of the range is constant + factor * building, and past the end of the factor list its
    // last entry holds. MONEY in building 1 goes from 10 + 2 * 1 = 12 to 20 + 3 * 1 = 23, in
    // building 5 from 10 + 4 * 5 = 30 to 20 + 6 * 5 = 50. An empty factor list counts as 0, so
    // BLUEPRINTS start at 1 in both.
    for (const auto& [level, min, max] : {std::tuple(1, 12, 23), std::tuple(5, 30, 50)}) {
        neighbours.level.CurrentLevel = level;
        const auto ranges = *chests.GetGachaChestRewardsAmounts("CHEST");
        EXPECT_EQ(ranges.at("MONEY").min, min);
        EXPECT_EQ(ranges.at("MONEY").max, max);
        EXPECT_EQ(ranges.at("BLUEPRINTS").min, 1);
        EXPECT_EQ(ranges.at("BLUEPRINTS").max, level + 2);
        const auto drawn = chests.LaunchGachaChest("CHEST");
        ASSERT_EQ(drawn.size(), 2u);
        EXPECT_EQ(drawn[0].Reward, "MONEY") << "in the order of the table";
        // The upper end is not part of what can be drawn.
        EXPECT_TRUE(drawn[0].Value >= min && drawn[0].Value < max) << drawn[0].Value;
    }
}

TEST_F(GachaChestSystemTest, FragmentsAreDealtByRarity)
{
    struct Case {
        const char* total;
        const char* cards;
        int level;
        std::map<std::string, double> drawn;
    };
    // Each rarity gets total * probability, rounded, and shares it among as many cards as
    // total_cards says: 20 * 0.75 = 15 for two common ones. With a total of 5, the common share of
    // 2.5 becomes 2, the even number, but the uncommon 0.5 becomes 1, since its probability of 0.1
    // lies below 0.3.
    const Case cases[] = {
        {"20",
         R"("total_cards": [2, 1], "cards_probabilities": [0.75, 0.25])",
         1,
         {{"C", 15}, {"C cards", 2}, {"U", 5}, {"U cards", 1}}},
        // Halves go to the even number, unless the share is below the threshold of 0.3.
        {"20.5", R"("total_cards": [1], "cards_probabilities": [1])", 1, {{"C", 20}, {"C cards", 1}}},
        {"21.5", R"("total_cards": [1], "cards_probabilities": [1])", 1, {{"C", 22}, {"C cards", 1}}},
        {"5",
         R"("total_cards": [1, 1], "cards_probabilities": [0.5, 0.1])",
         1,
         {{"C", 2}, {"C cards", 1}, {"U", 1}, {"U cards", 1}}},
        // What nobody can get yet is lost; what a later building unlocks is there.
        {"10",
         R"("total_cards": [3, 0, 1], "cards_probabilities": [0.5, 0, 0.5])",
         2,
         {{"C", 5}, {"C cards", 3}}},
        {"10",
         R"("total_cards": [3, 0, 1], "cards_probabilities": [0.5, 0, 0.5])",
         3,
         {{"C", 5}, {"C cards", 3}, {"R", 5}, {"R cards", 1}}},
        // Fewer fragments than cards.
        {"2", R"("total_cards": [3], "cards_probabilities": [1])", 1, {{"C", 2}, {"C cards", 2}}},
        {"0.4", R"("total_cards": [3], "cards_probabilities": [1])", 1, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.total) + " " + c.cards);
        // Least and most are the same and the factors are empty, so the total is fixed, and only
        // the choice of cards is left to chance.
        const std::string total = "[[" + std::string(c.total) + "]]";
        SetChest(R"(["CARDS"])",
                 R"("min_factor": [[]], "max_factor": [[]], "min_constant": )" + total +
                     R"(, "max_constant": )" + total,
                 c.cards);
        neighbours.level.CurrentLevel = c.level;
        // Repeated because each draw may pick other cards, while the sums must come out the same.
        for (int i = 0; i < 20; ++i) {
            EXPECT_EQ(DrawByRarity(), c.drawn);
        }
    }
}

TEST_F(GachaChestSystemTest, WhatTheTablesLackIsSaidAndTheRestComesOut)
{
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& message) { log += message + "\n"; });
    // The shortest list decides: max_factor has one entry, so only MONEY can be drawn and GEMS are
    // left out.
    SetChest(R"(["MONEY", "GEMS"])",
             R"("min_factor": [[], []], "max_factor": [[]], "min_constant": [[3]], "max_constant": [[3]])",
             R"("icon": "icon")");
    EXPECT_EQ(chests.LaunchGachaChest("CHEST").size(), 1u);
    EXPECT_TRUE(chests.LaunchGachaChest("NONE").empty());
    EXPECT_FALSE(chests.GetGachaChestRewardsAmounts("NONE"));
    EXPECT_EQ(chests.GetIcon("NONE"), "");
    // Three calls ask for NONE, yet only two lines come of it.
    EXPECT_EQ(log,
              "#GACHA CHEST# CHEST has amounts for 1 of its 2 rewards only\n"
              "#GACHA CHEST# Cannot find gacha chest static model for NONE\n"
              "#GACHA CHEST# Cannot find gacha chest static model for NONE\n");
}

} // namespace
} // namespace Velmora::GachaChests
