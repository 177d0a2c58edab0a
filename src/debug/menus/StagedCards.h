/*
 * Stands in for the parts of the game that surround the cards: bonuses, events, generators, levels
 * and hints. One object implements all five interfaces with fixed or empty answers, and the single
 * home it owns is what the generator lookups return. Real data comes only from the tables and from
 * the cards that Deal loads.
 */
#pragma once

#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::MenuStage {

/// An apartment with a main tenant and another one.
struct StagedHome : Generators::IGeneratorController {
    const Generators::GeneratorModel& Model() const override { return model; }
    // There is no view, so code that uses this home has to cope with null.
    Generators::IGeneratorView* View() const override { return nullptr; }
    void LevelUp(int) override {}
    void ClaimGeneration() override {}
    double GetGenerationWithBonuses() const override { return 0; }
    // One and not zero, so that dividing the generation by its duration stays defined and gives 0.
    float GetGenerationDurationWithBonuses() const override { return 1; }
    void Automate() override {}

    Generators::GeneratorStaticModel rules;
    Generators::GeneratorModel model;
};

/// The game's own cards, dealt so that some are in every state, in a building that has nothing else.
class StagedCards : public Cards::ICardsBonusesService,
                    public Cards::ICardsEventsEmitter,
                    public Generators::IGeneratorsSystem,
                    public Levels::ILevelsSystem,
                    public PointerHint::IContextualPointerHintSystem {
public:
    // The id that SetHome gives the apartment and that the tenants menu is asked to show.
    static constexpr const char* home = "HOME";

    void InstallBindings(Container& container);
    /// Returns the ids of all cards.
    static std::vector<std::string> Deal(Cards::ICardsSystem& cards);
    // Has to run before the home's model is read, since it also links the model to its rules;
    // InstallBindings does so with level 3 and no automation.
    void SetHome(int automationLevel, bool isAutomated);

private:
    void AddBonus(const Cards::ICardController&) override {}
    void OnCardFragmentsAdded(const Cards::ICardController&, int) override {}
    void OnCardLevelUp(const Cards::ICardController&) override {}

    const std::vector<Generators::IGeneratorController*>& Generators() const override { return _homes; }
    // Together with the 0 from SimulateTick, this keeps the building from earning anything while
    // menus are open.
    bool IsPaused() const override { return true; }
    double SimulateTick(float) override { return 0; }
    // Any name finds the one home, even an unknown one, so the result is never null; the lookup by
    // position does the same.
    Generators::IGeneratorController* Find(const std::string&) const override { return _homes.front(); }
    Generators::IGeneratorController* Find(Vec2Int) const override { return _homes.front(); }
    Generators::IGeneratorController* CreateGeneratorController(const std::string&, Vec2Int) override
    {
        // Nothing can be built here, so the list of homes keeps its one entry.
        return nullptr;
    }
    Generators::GeneratorsSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const Generators::GeneratorsSystemPersistentData&) override {}

    const Levels::LevelsModel& Model() const override { return _level; }
    void SetLastVisitedTimestamp(std::int32_t) override {}
    bool IsLevelActive() const override { return true; }
    void StartLevel(int) override {}
    void EndLevel() override {}
    bool ExistLevel(int) const override { return true; }

    bool IsHintVisible() const override { return false; }
    void OnActionPerformed(PointerHint::eContextualPointerHintActionId) override {}
    void CheckCurrentHintAvailabilty() override {}

    // One empty body serves each base interface that declares this function, and the same goes for
    // the two below.
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}

    GameData::OstGameStaticModel _tables;
    StagedHome _home;
    // Holds the address of the member above, so the list is never empty, and the object must stay
    // where it is.
    std::vector<Generators::IGeneratorController*> _homes{&_home};
    Levels::LevelsModel _level{2, 0, {}};
};

} // namespace Velmora::MenuStage
