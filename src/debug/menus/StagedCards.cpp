/*
 * Supplies the card menus with data: it reads the game tables, binds itself as the services around
 * the cards and lets the game's own installers build the card system on top. Deal then loads a
 * fixed set of cards into that system, and SetHome describes the single apartment they live in.
 * InstallBindings has to come first, as the card system passed to Deal is made from its bindings.
 */
#include "debug/menus/StagedCards.h"

#include "data/tables/TablesCheck.h"
#include "economy/cards/CardsInstaller.h"
#include "economy/cards/CardsPersistence.h"
#include "economy/conversors/ConversorsInstaller.h"
#include "economy/generators/GeneratorsPersistence.h"
#include "engine/base/Container.h"
#include "engine/scene/Assets.h"

namespace Velmora::MenuStage {

void StagedCards::InstallBindings(Container& container)
{
    GameData::ReadTables(container.Get<Assets>(),
                         {"cards", "conversors", "gachaChests", "generators", "inApps", "inGames", "offers",
                          "resources", "spinningWheelRewards", "spinningWheelTables", "timeTravels"},
                         _tables);
    // Bound only after ReadTables has filled it.
    container.Instance(_tables);
    container.Instance<StagedCards, Cards::ICardsBonusesService, Cards::ICardsEventsEmitter,
                       Generators::IGeneratorsSystem, Levels::ILevelsSystem,
                       PointerHint::IContextualPointerHintSystem>(*this);
    Cards::CardsDomainInstaller::InstallBindings(container);
    Conversors::ConversorsModuleInstaller::InstallBindings(container);
    SetHome(3, false);
}

std::vector<std::string> StagedCards::Deal(Cards::ICardsSystem& cards)
{
    // The system is initialized before the saved state is loaded into it.
    cards.Initialize();
    cards.LoadPersistentData({{{"TEACHER", 2, 1, true},
                               {"BANKER", 1, 2, true},
                               {"STUDENT", 1, 0, false},
                               {"RECRUITER", 5, 0, true},
                               {"DETECTIVE", 3, 5, true},
                               {"TECHNICIAN", 2, 3, true}}});
    std::vector<std::string> ids;
    // Goes through what the system holds and not through the list above, so cards that were not
    // dealt are included if it has them.
    for (const Cards::ICardController* card : cards.Cards()) {
        ids.push_back(card->Model().Id());
    }
    return ids;
}

// Rewrites the same home in place, so pointers to it stay valid and a later call fully replaces
// the level and the automation.
void StagedCards::SetHome(int automationLevel, bool isAutomated)
{
    _home.rules.Tag = _home.rules.PrimaryCard = "TEACHER";
    _home.rules.Cards = {"STUDENT", "TEACHER"};
    _home.rules.AutomationLevel = automationLevel;
    _home.model.Id = home;
    // Points into this very object, so a copy of StagedCards would still refer to the home of the
    // first one.
    _home.model.StaticModel = &_home.rules;
    _home.model.IsAutomated = isAutomated;
}

Generators::GeneratorsSystemPersistentData StagedCards::GeneratePersistentData() const
{
    return {};
}

} // namespace Velmora::MenuStage
