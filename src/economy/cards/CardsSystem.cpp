/*
 * Keeps the cards, looks them up by id and lets each `CardController` change its own state.
 * `Inject` comes first, then `Initialize`, then loading: saved entries find no card before the
 * cards are built. The controllers share the system's neighbours by reference, so they must not
 * outlive it.
 */
#include "economy/cards/CardsSystem.h"

#include <algorithm>
#include <limits>

#include "economy/cards/CardsPersistence.h"
#include "engine/base/Container.h"

namespace Velmora::Cards {

bool CardController::CanLevelUp() const
{
    const int needed = _model.FragmentsToLevelUp();
    // A price of 0 or less means no level to buy, not a free one.
    return !_model.IsAtMaxLevel() && needed > 0 && _model.Fragments >= needed;
}

void CardController::LevelUp()
{
    if (!CanLevelUp()) {
        return;
    }
    // Paid before the level rises, because the price is read for `Level + 1`: at level 2 with 12
    // fragments and a price of 10, 2 remain.
    _model.Fragments -= _model.FragmentsToLevelUp();
    ++_model.Level;
    RefreshBonus();
    _neighbours.eventsEmitter->OnCardLevelUp(*this);
}

void CardController::AddFragments(int amount)
{
    if (amount <= 0) {
        return;
    }
    // Adds only what still fits in an int, which relies on the count never being negative.
    _model.Fragments += std::min(amount, std::numeric_limits<int>::max() - _model.Fragments);
    _neighbours.eventsEmitter->OnCardFragmentsAdded(*this, amount);
    // One level at most: 25 fragments at a price of 10 give level 1 and leave 15.
    if (_model.Level <= 0) {
        LevelUp(); // being found is free; all further levels wait for the player
    }
}

void CardController::RefreshBonus() const
{
    if (_model.Level > 0) {
        _neighbours.bonusesService->AddBonus(*this);
    }
}

CardPersistentModel CardController::Save() const
{
    // With a saved level of 12 and a maximum of 10, the card plays at 10 and saves 12 again.
    return {_model.Id(), std::max(_model.Level, _savedLevel), _model.Fragments, _model.CardChecked};
}

void CardController::Load(const CardPersistentModel& saved)
{
    _savedLevel = saved.level;
    // The inner max keeps the upper bound from falling below 0, which `std::clamp` doesn't allow.
    _model.Level = std::clamp(saved.level, 0, std::max(_staticModel.MaxLevel, 0));
    _model.Fragments = std::max(saved.fragments, 0);
    _model.CardChecked = _model.CardChecked || saved.cardChecked;
    RefreshBonus();
}

void CardsSystem::Inject(Container& container)
{
    container.Fill(_neighbours.eventsEmitter, _neighbours.bonusesService, _repository);
}

void CardsSystem::Initialize()
{
    // Starting again rebuilds the cards at level 0 instead of doubling them.
    Dispose();
    for (CardStaticModel& staticModel : _repository->GetCardsStaticModels()) {
        if (staticModel.BonusId != eBonus::NONE) {
            _all.push_back(
                _cards.emplace_back(std::make_unique<CardController>(std::move(staticModel), _neighbours))
                    .get());
        }
    }
}

void CardsSystem::Dispose()
{
    // Pointers handed out by `Cards` or `Find` are invalid from here on; bonuses already granted
    // aren't withdrawn.
    _all.clear();
    _cards.clear();
}

CardController* CardsSystem::FindCard(const std::string& cardId) const
{
    const auto found =
        std::ranges::find_if(_cards, [&](const auto& card) { return card->Model().Id() == cardId; });
    return found == _cards.end() ? nullptr : found->get();
}

void CardsSystem::RefreshBonuses()
{
    for (const auto& card : _cards) {
        card->RefreshBonus();
    }
}

void CardsSystem::AddFragments(const std::string& cardId, int fragments)
{
    if (CardController* card = FindCard(cardId)) {
        card->AddFragments(fragments);
    }
}

bool CardsSystem::TryLevelUp(const std::string& cardId)
{
    CardController* card = FindCard(cardId);
    if (!card || !card->CanLevelUp()) {
        return false;
    }
    card->LevelUp();
    return true;
}

CardsSystemPersistentData CardsSystem::GeneratePersistentData() const
{
    CardsSystemPersistentData data;
    for (const auto& card : _cards) {
        data.models.push_back(card->Save());
    }
    return data;
}

void CardsSystem::LoadPersistentData(const CardsSystemPersistentData& data)
{
    // Unknown ids are skipped; cards without an entry keep their state.
    for (const CardPersistentModel& saved : data.models) {
        if (CardController* card = FindCard(saved.id)) {
            card->Load(saved);
        }
    }
}

} // namespace Velmora::Cards
