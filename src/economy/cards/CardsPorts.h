#pragma once

#include <string>

namespace Velmora::Cards {

struct CardsSystemPersistentData;

/// The player's collection of cards, which make generators better.
struct ICardsSystem {
    virtual ~ICardsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// 0 for a card that was never found.
    virtual int GetLevel(const std::string& cardId) const = 0;
    /// Grants the bonuses of all cards again, as a new level needs it.
    virtual void RefreshBonuses() = 0;
    virtual CardsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const CardsSystemPersistentData& data) = 0;
};

/// What the player can do with the cards now.
struct ICardsUseCases {
    virtual ~ICardsUseCases() = default;
    virtual int GetCardsAmountThatCanLevelUp() const = 0;
};

} // namespace Velmora::Cards
