/*
 * Runs CardsSystem in a container with a single double around it, which supplies the card table
 * and takes the events and bonuses. Both kinds of call go into one journal, so a test can check
 * their order as well as their content. Take returns the journal and empties it, which limits each
 * comparison to what happened since the last one.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "economy/cards/CardsPersistence.h"
#include "economy/cards/CardsSystem.h"
#include "engine/base/Container.h"

namespace Velmora::Cards {
namespace {

/// Everything around the cards, writing down what it is told.
struct Neighbours : ICardsRepository, ICardsEventsEmitter, ICardsBonusesService {
    std::vector<CardStaticModel> GetCardsStaticModels() override
    {
        // COOK asks 2, 3, 4 and 5 fragments for its levels but stops at the third, and its bonuses
        // are 10 and 20. GHOST has no bonus and must be left out. STATUE asks 1 fragment for its
        // first level and 0 for the second, which must not make that level free.
        return {{"COOK",
                 eBonus::WORKER_DPS,
                 eCardRarity::COMMON,
                 3,
                 1,
                 {2, 3, 4, 5},
                 {0, 5, 9},
                 {10, 20},
                 "",
                 "",
                 ""},
                {"GHOST", eBonus::NONE, eCardRarity::COMMON, 3, 1, {1}, {0}, {1}, "", "", ""},
                {"STATUE", eBonus::PROFITS, eCardRarity::RARE, 3, 1, {1, 0}, {0}, {1}, "", "", ""}};
    }
    void OnCardFragmentsAdded(const ICardController& card, int fragmentsAdded) override
    {
        journal += fmt::format("{} +{}; ", card.Model().Id(), fragmentsAdded);
    }
    void OnCardLevelUp(const ICardController& card) override
    {
        journal += fmt::format("level {}; ", card.Model().Level);
    }
    void AddBonus(const ICardController& card) override
    {
        journal += fmt::format("bonus {}; ", card.Model().BonusValue());
    }
    std::string journal;
};

class CardsSystemTest : public ::testing::Test {
protected:
    CardsSystemTest()
    {
        container.Instance<Neighbours, ICardsRepository, ICardsEventsEmitter, ICardsBonusesService>(
            neighbours);
        // The neighbours have to be injected before Initialize, which builds the cards from the
        // repository's table.
        container.Inject(cards);
        cards.Initialize();
    }
    std::string Take() { return std::exchange(neighbours.journal, {}); }

    Neighbours neighbours;
    Container container;
    CardsSystem cards;
};

TEST_F(CardsSystemTest, FragmentsFindACardAndTheLevelsAfterThatWaitForThePlayer)
{
    const CardModel& cook = cards.Find("COOK")->Model();
    struct Case {
        int fragments;
        const char* journal;
        int level, left;
        bool canLevelUp;
    };
    // The cases build on each other. Zero and negative amounts leave no trace, and the first
    // fragment waits because the card costs 2. The second completes the price, so level 1 comes by
    // itself, with the bonus told before the level. The next 3 would pay for level 2, but stay
    // until the player asks.
    for (const Case& c :
         {Case{0, "", 0, 0, false}, Case{-1, "", 0, 0, false}, Case{1, "COOK +1; ", 0, 1, false},
          Case{1, "COOK +1; bonus 10; level 1; ", 1, 0, false}, Case{3, "COOK +3; ", 1, 3, true}}) {
        cards.AddFragments("COOK", c.fragments);
        EXPECT_EQ(Take(), c.journal);
        EXPECT_EQ(cook.Level, c.level);
        EXPECT_EQ(cook.Fragments, c.left);
        EXPECT_EQ(cook.IsFound(), c.level + c.left > 0);
        EXPECT_EQ(cards.Find("COOK")->CanLevelUp(), c.canLevelUp);
    }
    EXPECT_TRUE(cards.TryLevelUp("COOK"));
    EXPECT_FALSE(cards.TryLevelUp("COOK"));
    // The third level takes 4 of the 100 fragments and leaves 96. No second bonus step is listed
    // for it, so 20 is given again.
    cards.AddFragments("COOK", 100);
    EXPECT_TRUE(cards.TryLevelUp("COOK"));
    EXPECT_EQ(Take(), "bonus 20; level 2; COOK +100; bonus 20; level 3; ") << "the last bonus repeats";
    EXPECT_FALSE(cards.TryLevelUp("COOK")) << "there is no higher level, whatever the table says";
    EXPECT_EQ(cook.Fragments, 96);
}

TEST_F(CardsSystemTest, WhatIsNoCardOrHasNoPriceNeverRises)
{
    EXPECT_EQ(cards.Cards().size(), 2u) << "without a bonus it is no card";
    EXPECT_EQ(cards.Find("GHOST"), nullptr);
    cards.AddFragments("GHOST", 5);
    EXPECT_FALSE(cards.TryLevelUp("GHOST"));
    EXPECT_EQ(Take(), "");
    // One fragment buys the first level and 4 stay over, yet the second cannot be bought, because
    // a price of 0 means there is none.
    cards.AddFragments("STATUE", 5);
    EXPECT_EQ(cards.Find("STATUE")->Model().Level, 1);
    EXPECT_FALSE(cards.TryLevelUp("STATUE"));
}

TEST_F(CardsSystemTest, ASaveBringsTheCollectionBackAndNothingThatCannotBe)
{
    // Two of the 3 fragments find the cook, so the save holds level 1 and one fragment.
    cards.AddFragments("COOK", 3);
    cards.Find("COOK")->SetCardChecked();
    const CardsSystemPersistentData saved = cards.GeneratePersistentData();
    // Initializing again empties the collection and Take drops the old entries, so what follows
    // can only come from the load. It gives the bonus again but reports no new level or fragments.
    cards.Initialize();
    Take();
    cards.LoadPersistentData(saved);
    EXPECT_EQ(Take(), "bonus 10; ");
    const CardModel& cook = cards.Find("COOK")->Model();
    EXPECT_EQ(cook.Level, 1);
    EXPECT_EQ(cook.Fragments, 1);
    EXPECT_TRUE(cook.CardChecked);
    EXPECT_FALSE(cards.Find("STATUE")->Model().IsFound());

    // Entries without a known card are skipped. COOK's level 99 is read as 3 and its -3 fragments
    // as 0, and the false does not clear the mark set earlier. STATUE's level -1 becomes 0, and it
    // stays there although 7 fragments would pay for the first level.
    cards.LoadPersistentData({{{"", 1}, {"GHOST", 2}, {"COOK", 99, -3, false}, {"STATUE", -1, 7}}});
    EXPECT_EQ(cook.Level, 3);
    // The saved level is kept beside the limited one, so writing the save again does not cut 99
    // down to 3.
    EXPECT_EQ(cards.GeneratePersistentData().models[0].level, 99) << "the tables may allow it again";
    EXPECT_EQ(cook.Fragments, 0);
    EXPECT_TRUE(cook.CardChecked) << "what was seen stays seen";
    EXPECT_EQ(cards.Find("STATUE")->Model().Level, 0) << "loading raises nothing";
    EXPECT_EQ(Take(), "bonus 20; ");
}

} // namespace
} // namespace Velmora::Cards
