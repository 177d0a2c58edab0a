#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/cards/CardsPorts.h"
#include "engine/base/Enum.h"
#include "ui/framework/ResourceWidget.h"

namespace Velmora {
class Assets;
class Container;
class Cultures;
class FormatUtils;
class Localization;
class Sprite;
struct CardSettings;
} // namespace Velmora
namespace Velmora::UI {
class UIAvailabilityUseCases;
}

namespace Velmora::Cards {

class CardsUseCases;

/// All that menus show of one card, as it is at the moment of asking.
class CardWidgetModel {
public:
    enum class eState { LOCKED, NOT_FOUND, AVAILABLE, MAX };
    /// Small ones only tell whether the card counts already.
    enum class eMiniState { AVAILABLE, DISABLE };

    explicit CardWidgetModel(const ICardController& card) : _card(card) {}
    virtual ~CardWidgetModel() = default;
    void Inject(Container& container);

    const CardModel& Card() const { return _card.Model(); }
    const std::string& Id() const { return Card().Id(); }
    eState State() const;
    eMiniState MiniState() const { return Card().Level > 0 ? eMiniState::AVAILABLE : eMiniState::DISABLE; }

    // Who it is.
    std::string Name() const;
    std::string Description() const;
    std::string CardType() const;
    std::string Rarity() const;
    std::string Tag() const;
    /// Only for those who live in the house.
    bool TagIcon() const { return Card().StaticModel->CardType == "TENANT"; }
    std::shared_ptr<Sprite> Icon() const;
    /// The frame of its rarity.
    std::shared_ptr<Sprite> Background() const;

    // How far it is.
    std::string Level() const { return LevelText(Card().Level); }
    std::string LevelNumber() const { return Number(Card().Level); }
    std::string UnlockLevel() const;
    float Progress() const;
    /// "7/10"
    std::string ProgressLabel() const;
    bool HasEnoughFragments() const { return _card.CanLevelUp(); }
    /// Fragments and blueprints.
    bool CanUpgrade() const;
    std::vector<UI::ResourceCost> ResourcesCost() const;
    /// What is missing for a level, or the card itself, can be bought there.
    bool IsShopAvailable() const;

    // What it makes better.
    std::string BonusName() const;
    std::shared_ptr<Sprite> BonusIcon() const;
    std::string CurrentBonus() const { return Bonus(Card().Level); }
    std::string NextBonus() const { return Bonus(Card().Level + 1); }
    /// Whether the next level is what the player can go for.
    virtual bool OffersNextBonus() const { return !Card().IsAtMaxLevel(); }

protected:
    std::string LevelText(int level) const;

private:
    std::string Number(int value) const;
    std::string Bonus(int level) const;

    const ICardController& _card;
    const CardsUseCases* _cardsUseCases = nullptr;
    const UI::UIAvailabilityUseCases* _availability = nullptr;
    const Cultures* _cultures = nullptr;
    const FormatUtils* _formatUtils = nullptr;
    const Localization* _localization = nullptr;
    Assets* _assets = nullptr;
};

EnumNames NamesOf(CardWidgetModel::eState);
EnumNames NamesOf(CardWidgetModel::eMiniState);

} // namespace Velmora::Cards
