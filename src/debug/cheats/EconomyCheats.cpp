/*
 * Gives workers, wheelbarrows, pickups, currencies, card fragments and bonuses, and operates
 * generators at one press. The cheats follow one pattern: Inject fills the service pointers,
 * Describe exposes the editable fields where there are some, and OfferActions binds action names
 * to methods that read those fields when they run. Where a field holds an id from a known list,
 * ChoicesFor supplies that list. The cheats keep only field values and pointers; the changes
 * themselves are made by the game's own systems.
 */
#include <fmt/format.h>

#include <limits>

#include "data/tables/OstGameStaticModel.h"
#include "debug/cheats/Cheat.h"
#include "debug/cheats/CheatTypes.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/cards/CardsUseCases.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "kernel/enums/Enums.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/grid/GridUseCases.h"

namespace Velmora::Tools {
namespace {

/// Whatever the tables say.
constexpr int superLevel = 24;

// Labels the currency gifts of these cheats with one context. The item id stays "none" unless the
// caller names one, as the animated gift does with its currency.
Currencies::Transaction Gift(const std::string& itemId = "none")
{
    return {.itemType = "Game", .itemId = itemId, .context = "HACKS"};
}

/// Regular currencies first.
Cheat::Choices CurrencyChoices(const Currencies::ICurrenciesSystem* system)
{
    // Two lists keep the order of CurrencyTypes within each group. If A and C are premium and B is
    // regular, the ids A, B, C come out as B, A, C.
    Cheat::Choices regular, premium;
    // A null system counts as an empty list, so the choices can be asked for before Inject has
    // run. The conditional yields a vector by value, which the loop keeps alive until it ends.
    for (const std::string& id : system ? system->CurrencyTypes() : std::vector<std::string>()) {
        (system->IsPremium(id) ? premium : regular).push_back({id, id});
    }
    regular.insert(regular.end(), premium.begin(), premium.end());
    return regular;
}

/// Gives workers, without a price.
class WorkersHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("_level", _level); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_gridUseCases, _workersSystem);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("SpawnWorker", this, &WorkersHacks::SpawnWorker);
        actions("SpawnSuperWorker", this, &WorkersHacks::SpawnSuperWorker);
    }
    // Takes the level from the field, 1 unless it was edited. The super variant ignores the field
    // and asks for superLevel, 24.
    void SpawnWorker() { Spawn(_level); }
    void SpawnSuperWorker() { Spawn(superLevel); }
    void Spawn(int level)
    {
        // The position is asked for only once a free cell is certain; otherwise no worker is
        // created and the reason is told.
        if (_gridUseCases->CanSpawnElement()) {
            _workersSystem->CreateWorkerWithLevel(level, _gridUseCases->GetSpawnPosition());
        } else {
            Tell("No cell is free.");
        }
    }

    int _level = 1;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

/// Gives wheelbarrows. Without a free cell they stand on (0, 0).
class WheelbarrowsHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("_level", _level); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_useCases, _gridUseCases);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("SpawnWheelbarrow", this, &WheelbarrowsHacks::SpawnWheelbarrow);
        actions("SpawnSuperWheelbarrow", this, &WheelbarrowsHacks::SpawnSuperWheelbarrow);
    }
    void SpawnWheelbarrow() { Spawn(_level); }
    void SpawnSuperWheelbarrow() { Spawn(superLevel); }
    // Does not ask CanSpawnElement first, unlike the workers' cheat, so a wheelbarrow is requested
    // even on a full grid. Here the position comes before the level, the reverse of
    // CreateWorkerWithLevel.
    void Spawn(int level) { _useCases->SpawnWheelbarrowAtPosition(_gridUseCases->GetSpawnPosition(), level); }

    int _level = 1;
    Wheelbarrows::WheelbarrowsUseCases* _useCases = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
};

/// Lays something to collect on a cell.
class PickupsHacks : public Cheat {
public:
    void Describe(Fields& fields) override
    {
        fields("pickup", pickup)("pickupId", pickupId)("amount", amount)("coordinates", coordinates);
    }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_pickupsSystem);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("AddPickup", this, &PickupsHacks::AddPickup);
    }
    // The four fields make up one request. Left as they are, they ask for a RESOURCE pickup with
    // the id "TEST" and the amount 1.
    void AddPickup() { _pickupsSystem->CreatePickup(pickup, pickupId, amount, coordinates, ""); }

    ePickup pickup = ePickup::RESOURCE;
    std::string pickupId = "TEST";
    double amount = 1;
    Vec2Int coordinates;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
};

/// Gives money of any kind.
class CurrenciesHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("resource", resource)("amount", amount); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_currenciesSystem);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        // Only the resource has a list to choose from; any other field name gets an empty one.
        return field == "resource" ? CurrencyChoices(_currenciesSystem) : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("AddResource", this, &CurrenciesHacks::AddResource);
        actions("AddMaxMoney", this, &CurrenciesHacks::AddMaxMoney);
    }
    // Uses both fields as they stand at the press, so a currency has to be chosen first.
    void AddResource() { _currenciesSystem->Add(resource, amount, Gift()); }
    void AddMaxMoney()
    {
        // The largest 32-bit signed integer, 2,147,483,647, is added to the balance and does not
        // replace it, so a second press asks for the same sum again. The resource and amount
        // fields play no part.
        _currenciesSystem->Add(ToStaticId(eResource::MONEY), std::numeric_limits<std::int32_t>::max(),
                               Gift());
    }

    std::string resource;
    double amount = 10;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
};

/// Gives money that flies to its counter, from the middle of the screen.
class ParticleAnimationsShortcuts : public Cheat {
public:
    void Describe(Fields& fields) override { fields("_resource", _resource)("_amount", _amount); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        // The currencies system serves only the list of choices here; the gift itself goes through
        // the use cases, which also run the animation.
        container.Fill(_currenciesUseCases, _currenciesSystem);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        return field == "_resource" ? CurrencyChoices(_currenciesSystem) : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("AddCurrencyAnimated", this, &ParticleAnimationsShortcuts::AddCurrencyAnimated);
    }
    void AddCurrencyAnimated()
    {
        // The currency's id is used twice, as what is given and as the item id of the transaction.
        _currenciesUseCases->AddCurrency(_resource, _amount, Gift(_resource), {.showsAmount = true});
    }

    std::string _resource;
    double _amount = 1000;
    Currencies::CurrenciesParticleAnimationUseCases* _currenciesUseCases = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
};

/// Gives fragments and what else cards cost. Their levels have the ordinary price.
class CardsHacks : public Cheat {
public:
    void Describe(Fields& fields) override
    {
        fields("cardId", cardId)("fragmentsToAdd", fragmentsToAdd)("blueprintsToAdd", blueprintsToAdd);
    }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        // The card services do the work, the static model only supplies the ids to choose from,
        // and the currencies system is needed for blueprints alone.
        container.Fill(_cardsSystem, _cardsUseCases, _gameStaticModel, _currenciesSystem);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        // The && binds tighter than the ?:, so the table is read only for the right field and a
        // model that is already there.
        return field == "cardId" && _gameStaticModel ? KeysOf(_gameStaticModel->cards) : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("AddFragments", this, &CardsHacks::AddFragments);
        actions("AddBlueprints", this, &CardsHacks::AddBlueprints);
        actions("LevelUp", this, &CardsHacks::LevelUp)("PrintCards", this, &CardsHacks::PrintCards);
    }
    void AddFragments()
    {
        if (!_cardsSystem->Find(cardId)) {
            Tell(fmt::format("There is no card \"{}\".", cardId));
        }
        _cardsSystem->AddFragments(cardId, fragmentsToAdd);
    }
    void AddBlueprints()
    {
        // Blueprints are a currency and not part of a card, so they go through the currencies
        // system and do not depend on cardId.
        _currenciesSystem->Add(ToStaticId(eResource::BLUEPRINTS), blueprintsToAdd, Gift());
    }
    void LevelUp()
    {
        // The exception leaves the method before LevelUp is reached, so a card that cannot rise
        // stays as it was.
        if (!_cardsUseCases->CanLevelUp(cardId)) {
            throw std::runtime_error("#CARDS# Cannot level up card");
        }
        _cardsUseCases->LevelUp(cardId);
    }
    void PrintCards()
    {
        // Reads each card's model and says one line for it, whatever cardId holds.
        for (const Cards::ICardController* card : _cardsSystem->Cards()) {
            const Cards::CardModel& model = card->Model();
            Say(fmt::format("{} > fragments: {}, level: {}", model.Id(), model.Fragments, model.Level));
        }
    }

    std::string cardId;
    int fragmentsToAdd = 300;
    double blueprintsToAdd = 500;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Cards::CardsUseCases* _cardsUseCases = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
};

/// Doubles all profits, and tells what else runs out.
class BonusesHacks : public Cheat {
public:
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_bonusesSystem, _bonusX2UseCases);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("AddX2TimedBonus", this, &BonusesHacks::AddX2TimedBonus);
        actions("PrintTimedBonuses", this, &BonusesHacks::PrintTimedBonuses);
    }
    // Passes no arguments, so how long the bonus lasts is up to the use case and cannot be set
    // from this cheat.
    void AddX2TimedBonus() { _bonusX2UseCases->AddTimedBonus(); }
    void PrintTimedBonuses()
    {
        if (_bonusesSystem->GlobalTimedBonuses().empty()) {
            Tell("There is none.");
        }
        // One line for each global timed bonus, with its source, so that equal bonuses from
        // different sources can be told apart.
        for (const Bonuses::TimedBonusData& bonus : _bonusesSystem->GlobalTimedBonuses()) {
            Say(fmt::format("BonusId: {}, SourceId: {}, TimeRemaining: {}", bonus.bonusId, bonus.sourceId,
                            bonus.timeRemaining));
        }
    }

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    BonusX2::IBonusX2UseCases* _bonusX2UseCases = nullptr;
};

/// Does at one press what players do with a home, at the ordinary price.
class GeneratorsHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("generatorId", generatorId); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_uiSystem, _generatorsSystem, _generatorsUseCases);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        Choices choices;
        // Without the system, as before Inject, the list stays empty. The generator's id is both
        // the value and the label of its choice.
        if (field == "generatorId" && _generatorsSystem) {
            for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
                choices.push_back({generator->Model().Id, generator->Model().Id});
            }
        }
        return choices;
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        using Self = GeneratorsHacks;
        actions("ClaimStoredAmount", this, &Self::ClaimStoredAmount);
        actions("LevelUpGenerator", this, &Self::LevelUpGenerator);
        actions("AutomateGenerator", this, &Self::AutomateGenerator);
        actions("ShowTenantsMenu", this, &Self::ShowTenantsMenu);
    }
    /// Throws while none is chosen.
    const std::string& Chosen() const
    {
        // Asks the system instead of testing for an empty string, so an id that no generator has
        // throws as well. The result is a reference to the field itself, not a copy.
        if (!_generatorsSystem->Find(generatorId)) {
            throw std::runtime_error(fmt::format("There is no generator \"{}\"", generatorId));
        }
        return generatorId;
    }
    // Chosen runs before the outer Find and throws for an unknown id, so the result is
    // dereferenced only for an id that was found a moment earlier.
    void ClaimStoredAmount() { _generatorsSystem->Find(Chosen())->ClaimGeneration(); }
    void LevelUpGenerator()
    {
        // Chosen checks the id inside this test, which is why the call at the end can take
        // generatorId directly.
        if (!_generatorsUseCases->CanLevelUp(Chosen())) {
            Tell("It is at its highest level, or there is too little money.");
        }
        _generatorsUseCases->LevelUpGenerator(generatorId);
    }
    void AutomateGenerator()
    {
        // The id is checked here too, so an unknown generator ends in an exception before the use
        // cases see it.
        if (!_generatorsUseCases->CanAutomate(Chosen())) {
            Tell("The card of its main tenant has too low a level.");
        }
        _generatorsUseCases->Automate(generatorId);
    }
    void ShowTenantsMenu()
    {
        // Nothing happens if the menu's controller is not found, and then the id is not checked
        // either, since Chosen is called only inside. The data is set before ShowMenu so that the
        // menu opens on the chosen generator.
        if (auto* menu = _uiSystem->FindController<Cards::ITenantsMenu>("TENANTS")) {
            menu->SetData(Chosen(), false);
            _uiSystem->ShowMenu("TENANTS");
        }
    }

    std::string generatorId;
    UI::OstUISystem* _uiSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
};

} // namespace

void AddEconomyCheats(Types& types)
{
    // The classes above sit in an unnamed namespace, so no other source file can register them. A
    // new cheat written here has to be added to one of these two lists.
    types.Add<WorkersHacks, WheelbarrowsHacks, PickupsHacks, CurrenciesHacks, ParticleAnimationsShortcuts>();
    types.Add<CardsHacks, BonusesHacks, GeneratorsHacks>();
}

} // namespace Velmora::Tools
