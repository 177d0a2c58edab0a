#include "economy/cards/CardsPersistence.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/files/Files.h"
#include "support/GameTest.h"

namespace Velmora::Generators {
namespace {

/// A collection with a single card, the janitor. Its levels cost 2, 4 and 8 fragments, 0, 10 and 20
/// blueprints.
struct JanitorOnly : Cards::ICardsSystem, Cards::ICardController {
    const Cards::CardModel& Model() const override { return card; }
    void Initialize() override {}
    void Dispose() override {}
    const ICardController* Find(const std::string& id) const override
    {
        return id == "JANITOR" ? this : nullptr;
    }
    void RefreshBonuses() override {}
    Cards::CardsSystemPersistentData GeneratePersistentData() const override { return {}; }
    void LoadPersistentData(const Cards::CardsSystemPersistentData&) override {}

    Cards::CardStaticModel kind{{2, 4, 8}, {0, 10, 20}};
    Cards::CardModel card{&kind};
};

using GeneratorAutomationTest = GameTest;

TEST_F(GeneratorAutomationTest, ItTakesTheCardsLevelAndIsInReachOnceAllMissingLevelsAreAffordable)
{
    // The third building wants cards of level 3.
    WriteFile(folder.Path() / "Save/LocalSave.json", R"({"timestamp":5,"levels":{"level":3}})");
    Start();
    JanitorOnly cards;
    Container container(&Building());
    container.Instance<JanitorOnly, Cards::ICardsSystem>(cards);
    const auto useCases = container.Make<GeneratorsUseCases>();
    IGeneratorController *janitors = nullptr, *gardeners = nullptr;
    for (IGeneratorController* generator : Get<IGeneratorsSystem>().Generators()) {
        const std::string& card = generator->Model().StaticModel->PrimaryCard;
        (card == "JANITOR" ? janitors : gardeners) = generator;
    }
    ASSERT_TRUE(janitors && gardeners);
    const std::string id = janitors->Model().Id;

    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    struct Case {
        int level, fragments;
        double blueprints;
        bool can, could;
    };
    for (const Case& c :
         {Case{0, 14, 30, false, true}, Case{0, 13, 30, false, false}, Case{0, 14, 29, false, false},
          Case{2, 8, 20, false, true}, Case{2, 7, 20, false, false}, Case{3, 0, 0, true, true},
          Case{4, 0, 0, true, true}}) {
        cards.card.Level = c.level;
        cards.card.Fragments = c.fragments;
        currencies.ResetToInitial("blueprints");
        currencies.Add("blueprints", c.blueprints, {});
        EXPECT_EQ(useCases->CanAutomate(id), c.can) << c.level;
        EXPECT_EQ(useCases->CouldAutomate(id), c.could) << c.level << ", " << c.fragments;
        EXPECT_FALSE(useCases->CouldAutomate(gardeners->Model().Id)) << "nobody knows its card";
        useCases->Automate(id);
        EXPECT_EQ(janitors->Model().IsAutomated, c.can) << c.level;
    }
    EXPECT_FALSE(useCases->CouldAutomate("GENERATOR_99_99"));
}

} // namespace
} // namespace Velmora::Generators
