/*
 * Checks when a home can be handed over to its tenant and what becomes of the rent stored there.
 * CanAutomate asks for the level the card has now, while CouldAutomate also counts the levels that
 * could be paid for at this moment.
 */
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPersistence.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/files/Files.h"
#include "support/GameTest.h"

namespace Velmora::Generators {
namespace {

using GeneratorAutomationTest = GameTest;

TEST_F(GeneratorAutomationTest, ItTakesTheCardsLevelAndIsInReachOnceAllMissingLevelsAreAffordable)
{
    // The third building wants cards of level 3. They cost 1, 2 and 4 fragments, 0, 5 and 10 blueprints.
    WriteFile(folder.Path() / "Save/LocalSave.json", R"({"timestamp":5,"levels":{"level":3}})");
    Start();
    auto& cards = Get<Cards::ICardsSystem>();
    auto& useCases = Get<GeneratorsUseCases>();
    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    const std::string id = "GENERATOR_0_6";
    // Leaves GENERATOR_4_14 with a tenant whose card does not exist. Initialize runs again so that
    // the card system takes over the changed table.
    Get<GameData::OstGameStaticModel>().cards.Remove("BANKER");
    cards.Initialize();
    struct Case {
        int level, fragments;
        double blueprints;
        bool can, could;
    };
    // From level 0 to 3 it takes 1 + 2 + 4 = 7 fragments and 0 + 5 + 10 = 15 blueprints, and one
    // less of either is too little. The cases that may automate come last, because nothing in the
    // loop takes the automation back.
    for (const Case& c :
         {Case{0, 7, 15, false, true}, Case{0, 6, 15, false, false}, Case{0, 7, 14, false, false},
          Case{2, 4, 10, false, true}, Case{2, 3, 10, false, false}, Case{3, 0, 0, true, true},
          Case{4, 0, 0, true, true}}) {
        // Loading sets level and fragments exactly, whereas AddFragments would raise a card from
        // level 0 by itself.
        cards.LoadPersistentData({{{"TEACHER", c.level, c.fragments}}});
        currencies.ResetToInitial("blueprints");
        currencies.Add("blueprints", c.blueprints, {});
        EXPECT_EQ(useCases.CanAutomate(id), c.can) << c.level;
        EXPECT_EQ(useCases.CouldAutomate(id), c.could) << c.level << ", " << c.fragments;
        EXPECT_FALSE(useCases.CouldAutomate("GENERATOR_4_14")) << "nobody knows its card";
        useCases.Automate(id);
        EXPECT_EQ(Get<IGeneratorsSystem>().Find(id)->Model().IsAutomated, c.can) << c.level;
    }
    EXPECT_FALSE(useCases.CouldAutomate("GENERATOR_99_99"));
}

TEST_F(GeneratorAutomationTest, WhoGetsTheKeysHandsOverTheRentThatLiesThere)
{
    Start();
    Get<Cards::ICardsSystem>().LoadPersistentData({{{"TEACHER", 1, 0}}});
    IGeneratorController& home = *Get<IGeneratorsSystem>().Find("GENERATOR_0_6");
    home.LevelUp(1);
    // Only the generators move on by a minute, so rent piles up while the purse stays as it is.
    Get<IGeneratorsSystem>().Tick(60);
    const double rent = home.Model().AmountStored;
    ASSERT_GT(rent, 0);
    const auto& currencies = Get<Currencies::ICurrenciesSystem>();
    const double before = currencies.GetAmount("money");
    Get<GeneratorsUseCases>().Automate("GENERATOR_0_6");
    EXPECT_EQ(currencies.GetAmount("money"), before + rent);
    EXPECT_EQ(home.Model().AmountStored, 0);
}

} // namespace
} // namespace Velmora::Generators
