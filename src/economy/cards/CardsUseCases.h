#pragma once

#include <string>

#include "economy/cards/CardsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::PointerHint {
struct IContextualPointerHintSystem;
}

namespace Velmora::Cards {

/// What the player can do with cards. Nothing is true of an unknown one.
class CardsUseCases {
public:
    void Inject(Container& container);
    /// Whether both fragments and blueprints are enough.
    bool CanLevelUp(const std::string& cardId) const;
    /// Buys one level. Ignored when it can't be done.
    void LevelUp(const std::string& cardId);
    /// How many wait for their next level, which the player can pay.
    int GetCardsAmountThatCanLevelUp() const;
    /// Whether a found one waits to be looked at.
    bool AnyCardNotChecked() const;
    /// It can only be found in a later building.
    bool IsLockedByLevel(const std::string& cardId) const;
    /// Whether it lives in some apartment, of whatever building.
    bool HasApartmentAssociated(const std::string& cardId) const;

private:
    bool CanLevelUp(const ICardController& card) const;

    ICardsSystem* _cardsSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    PointerHint::IContextualPointerHintSystem* _contextualPointerHintSystem = nullptr;
};

} // namespace Velmora::Cards
