/*
 * Turns one card's state and rules into what widgets can show directly: translated texts, numbers
 * in the player's culture, sprites and a state to choose the look by. Apart from the services it
 * was given, the model keeps nothing but a reference to the card's controller, so answers are
 * worked out anew at each call and follow a level-up without being told. Inject has to run before
 * the texts, sprites or costs are asked for, because the service pointers are null until then.
 */
#include "economy/cards/CardWidgetModel.h"

#include "data/looks/VisualSettings.h"
#include "economy/cards/CardsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "kernel/texts/FormatUtils.h"
#include "ui/shell/UIAvailabilityUseCases.h"

namespace Velmora::Cards {

EnumNames NamesOf(CardWidgetModel::eState)
{
    // The numbers follow the order of the enumerators in the header, so a new state has to be
    // added in both places.
    static constexpr EnumName names[] = {{"LOCKED", 0}, {"NOT_FOUND", 1}, {"AVAILABLE", 2}, {"MAX", 3}};
    return names;
}

EnumNames NamesOf(CardWidgetModel::eMiniState)
{
    static constexpr EnumName names[] = {{"AVAILABLE", 0}, {"DISABLE", 1}};
    return names;
}

void CardWidgetModel::Inject(Container& container)
{
    _cardsUseCases = &container.Get<CardsUseCases>();
    _availability = &container.Get<UI::UIAvailabilityUseCases>();
    _cultures = &container.Get<Cultures>();
    _formatUtils = &container.Get<FormatUtils>();
    _localization = &container.Get<Localization>();
    container.Fill(_assets);
}

// The order decides: a card that passes both of the first tests counts as MAX. The level lock is
// asked about only for a card that isn't found, so a found card never shows as LOCKED.
CardWidgetModel::eState CardWidgetModel::State() const
{
    if (Card().IsAtMaxLevel()) {
        return eState::MAX;
    }
    if (Card().IsFound()) {
        return eState::AVAILABLE;
    }
    return _cardsUseCases->IsLockedByLevel(Id()) ? eState::LOCKED : eState::NOT_FOUND;
}

// ---- who it is

std::string CardWidgetModel::Name() const
{
    return _localization->Text(Id(), "CARDS");
}

std::string CardWidgetModel::Description() const
{
    return _localization->Text(Id() + "_DESC", "CARDS");
}

std::string CardWidgetModel::CardType() const
{
    return _localization->Text("CARD_TYPE_" + Card().StaticModel->CardType, "CARDS");
}

std::string CardWidgetModel::Rarity() const
{
    return _localization->Text("UI_RARITY_" + EnumText(Card().StaticModel->Rarity));
}

std::string CardWidgetModel::Tag() const
{
    return _localization->Text("UI_TAG_" + Card().StaticModel->Tag);
}

std::shared_ptr<Sprite> CardWidgetModel::Icon() const
{
    return _assets->Load<Sprite>(Card().StaticModel->Icon);
}

// Gives null when the settings, or a look for this rarity, are missing.
std::shared_ptr<Sprite> CardWidgetModel::Background() const
{
    const auto settings = CardsSettings::GetSettings(*_assets);
    const CardSettings* looks = settings ? settings->GetCardSettings(Card().StaticModel->Rarity) : nullptr;
    return looks ? looks->background : nullptr;
}

// ---- how far it is

std::string CardWidgetModel::Number(int value) const
{
    return _cultures->Current().Format(value, "N0");
}

std::string CardWidgetModel::LevelText(int level) const
{
    return _localization->Format("UI_LEVEL_X", "UI", {Number(level)});
}

std::string CardWidgetModel::UnlockLevel() const
{
    return _localization->Format("UI_FLOOR_X", "UI", {Number(Card().StaticModel->UnlockAtLevel)});
}

float CardWidgetModel::Progress() const
{
    const int needed = Card().FragmentsToLevelUp();
    // Without a need for fragments the answer is 0, which also avoids dividing by zero. It isn't
    // capped: 7 of 10 give 0.7, and 12 of 10 give 1.2, so a full bar has to be tested with >= 1.
    return needed > 0 ? static_cast<float>(Card().Fragments) / static_cast<float>(needed) : 0;
}

std::string CardWidgetModel::ProgressLabel() const
{
    return Number(Card().Fragments) + '/' + Number(Card().FragmentsToLevelUp());
}

bool CardWidgetModel::CanUpgrade() const
{
    return _cardsUseCases->CanLevelUp(Id());
}

std::vector<UI::ResourceCost> CardWidgetModel::ResourcesCost() const
{
    // There is one entry even when the amount is 0; CardUpgradeButton takes the front of this list
    // without looking whether it is empty.
    return {{"blueprints", Card().BlueprintsToLevelUp()}};
}

bool CardWidgetModel::IsShopAvailable() const
{
    return _availability->IsShopHeaderButtonsAvailable();
}

// ---- what it makes better

std::string CardWidgetModel::BonusName() const
{
    return _localization->Text(EnumText(Card().StaticModel->BonusId) + "_TITLE", "BONUSES");
}

std::shared_ptr<Sprite> CardWidgetModel::BonusIcon() const
{
    const auto settings = CardsSettings::GetSettings(*_assets);
    const CardBonusSettings* looks =
        settings ? settings->GetCardBonusSettings(Card().StaticModel->BonusId) : nullptr;
    return looks ? looks->icon : nullptr;
}

std::string CardWidgetModel::Bonus(int level) const
{
    const CardStaticModel& card = *Card().StaticModel;
    return _formatUtils->ToBonusValue(GetByLevel(card.Bonuses, level), card.BonusId);
}

} // namespace Velmora::Cards
