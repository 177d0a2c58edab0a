/*
 * Links the cards to the tables, the bonuses, the screen, the sounds and the save. The repository
 * turns table rows into card definitions when the card system starts. On each new level a card
 * first has its bonus granted here and then raises the event, so the screens and the save are
 * dealt with after the bonus. The installers bind these classes to the ports through which the
 * card system reaches them.
 */
#include <algorithm>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsInstaller.h"
#include "economy/cards/CardsSystem.h"
#include "economy/cards/CardsUseCases.h"
#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Container.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Cards {
namespace {

class CardsRepository : public ICardsRepository {
public:
    void Inject(Container& container) { container.Fill(_gameStaticModel); }
    std::vector<CardStaticModel> GetCardsStaticModels() override;

private:
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
};

std::vector<CardStaticModel> CardsRepository::GetCardsStaticModels()
{
    std::vector<CardStaticModel> cards;
    for (const auto& [id, row] : _gameStaticModel->cards) {
        // Filled by position: the order must match the fields of `CardStaticModel`, and two
        // swapped values of the same type would still compile.
        cards.push_back({id, row->bonus_id, row->rarity, row->max_level, row->unlock_at_level,
                         row->level_up_fragments, row->level_up_blueprints, row->bonuses, row->tag,
                         row->card_type, row->icon});
    }
    return cards;
}

/// Shows, sounds and saves a new level.
class CardsEventsEmitter : public ICardsEventsEmitter {
public:
    void Inject(Container& container)
    {
        container.Fill(_gameElementsWidget, _uiSystem, _soundService, _saveService);
    }
    void OnCardFragmentsAdded(const ICardController&, int) override {}
    // Runs for the free first level too, not just for those the player buys. Loading a save
    // doesn't come through here.
    void OnCardLevelUp(const ICardController&) override
    {
        _gameElementsWidget->Refresh();
        _uiSystem->RefreshMainMenu();
        _soundService->PlaySound(Music::OstSounds::CardLevelUp);
        _saveService->Save(nullptr);
    }

private:
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Save::ISaveService* _saveService = nullptr;
};

/// Knows which bonus of the game each card grants.
class CardsBonusesService : public ICardsBonusesService {
public:
    void Inject(Container& container)
    {
        container.Fill(_bonusesSystem, _generatorsSystem, _checkpointsUseCases);
    }
    void AddBonus(const ICardController& card) override;

private:
    void AddToHome(const std::string& cardId, float value);

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
};

// Expects level 1 or more, where the bonus list begins; `CardController::RefreshBonus` holds back
// the rest.
void CardsBonusesService::AddBonus(const ICardController& card)
{
    const std::string& cardId = card.Model().Id();
    const eBonus bonus = card.Model().StaticModel->BonusId;
    const float value = card.Model().BonusValue();
    // Fixed at the time of the call: 0.5 with 3 checkpoints gives 1.5, and a fourth counts only
    // once the bonus is granted again.
    const float valueByCheckpoint = value * static_cast<float>(_checkpointsUseCases->CheckpointsUnlocked());
    const auto addForAll = [&](eBonus stat, float amount) {
        _bonusesSystem->AddOrUpdateGlobalBonus(EnumText(stat), cardId, amount, 0);
    };
    switch (bonus) {
        case eBonus::PROFITS:
            AddToHome(cardId, value);
            break;
        case eBonus::GLOBAL_PROFITS:
            addForAll(eBonus::PROFITS, value);
            break;
        case eBonus::PROFITS_BY_CHECKPOINT:
            // Never below 1: 0.25 with 2 checkpoints is 0.5 and becomes 1, while 0.5 with 4 stays
            // 2.
            addForAll(eBonus::PROFITS, std::max(valueByCheckpoint, 1.0f));
            break;
        case eBonus::WORKER_PRICE_BY_CHECKPOINT:
            addForAll(eBonus::WORKER_PRICE, valueByCheckpoint);
            break;
        default:
            // The bonus is itself the stat here. `NONE` doesn't arrive from the card system, as
            // `CardsSystem::Initialize` leaves such cards out.
            addForAll(bonus, value);
            break;
    }
}

/// The home may be one of another building: then there is nothing to make better now.
void CardsBonusesService::AddToHome(const std::string& cardId, float value)
{
    for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
        const Generators::GeneratorModel& model = generator->Model();
        // The first generator that lists the card gets the bonus, and the search ends there.
        if (std::ranges::count(model.StaticModel->Cards, cardId) > 0) {
            _bonusesSystem->AddOrUpdateLocalBonus(model.Id, "PROFITS", cardId, value);
            return;
        }
    }
}

} // namespace

void CardsModuleInstaller::InstallBindings(Container& container)
{
    CardsDomainInstaller::InstallBindings(container);
    container.Single<CardsEventsEmitter, ICardsEventsEmitter>();
    container.Single<CardsBonusesService, ICardsBonusesService>();
}

// Whoever installs this alone must also bind `ICardsEventsEmitter` and `ICardsBonusesService`,
// which `CardsSystem` asks the container for.
void CardsDomainInstaller::InstallBindings(Container& container)
{
    container.Single<CardsSystem, ICardsSystem>();
    container.Single<CardsRepository, ICardsRepository>();
    container.Single<CardsUseCases>();
}

} // namespace Velmora::Cards
