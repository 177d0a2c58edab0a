/*
 * Answers questions about cards from live card, currency, level and table data, and runs the paid
 * level-up. Both public checks and purchases pass through the same private test, so what is
 * offered and what is bought follow one rule. Inject has to run first, as the methods use its
 * pointers unchecked.
 */
#include "economy/cards/CardsUseCases.h"

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Cards {

void CardsUseCases::Inject(Container& container)
{
    container.Fill(_cardsSystem, _currenciesSystem, _levelsSystem, _gameStaticModel,
                   _contextualPointerHintSystem);
}

bool CardsUseCases::CanLevelUp(const std::string& cardId) const
{
    const ICardController* card = _cardsSystem->Find(cardId);
    return card && CanLevelUp(*card);
}

bool CardsUseCases::CanLevelUp(const ICardController& card) const
{
    const double price = card.Model().BlueprintsToLevelUp();
    return card.CanLevelUp() && (price <= 0 || _currenciesSystem->HasEnough("blueprints", price));
}

void CardsUseCases::LevelUp(const std::string& cardId)
{
    if (!CanLevelUp(cardId)) {
        return;
    }
    // The id is captured by value, so the callback does not depend on the caller's string. The
    // hint check sees the card before its level rises.
    const Callback<void()> onPaid([this, cardId] {
        _contextualPointerHintSystem->CheckCurrentHintAvailabilty();
        _cardsSystem->TryLevelUp(cardId);
    });
    // Find needs no null check here: CanLevelUp has already turned unknown ids away.
    const double price = _cardsSystem->Find(cardId)->Model().BlueprintsToLevelUp();
    if (price <= 0) {
        onPaid();
        return;
    }
    _currenciesSystem->Spend("blueprints", price, {"CARD_LEVEL_UP", cardId, "CARD_LEVEL_UP"}, onPaid);
}

int CardsUseCases::GetCardsAmountThatCanLevelUp() const
{
    // Each card is measured against the whole balance: with 10 blueprints, two ready cards at 8
    // each count as 2, though only one can be paid.
    return static_cast<int>(std::ranges::count_if(
        _cardsSystem->Cards(), [this](const ICardController* card) { return CanLevelUp(*card); }));
}

bool CardsUseCases::AnyCardNotChecked() const
{
    return std::ranges::any_of(_cardsSystem->Cards(), [](const ICardController* card) {
        return card->Model().IsFound() && !card->Model().CardChecked;
    });
}

bool CardsUseCases::IsLockedByLevel(const std::string& cardId) const
{
    const ICardController* card = _cardsSystem->Find(cardId);
    // Reaching the level is enough: with UnlockAtLevel 5, level 4 is locked and level 5 is not.
    return card && _levelsSystem->Model().CurrentLevel < card->Model().StaticModel->UnlockAtLevel;
}

bool CardsUseCases::HasApartmentAssociated(const std::string& cardId) const
{
    return std::ranges::any_of(_gameStaticModel->generators, [&](const auto& row) {
        return std::ranges::count(row.second->cards, cardId) > 0;
    });
}

} // namespace Velmora::Cards
