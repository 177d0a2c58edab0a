/*
 * Fills the card widgets from a CardWidgetModel and plays their level-up effects. Data reaches a
 * widget in two steps: SetData says which card it is, and a refresh reads the card's present state
 * and writes it to labels, icons and animators. Widgets that celebrate a level keep a LevelWatch
 * of their own, which is reset with new data and asked at each refresh. References described as
 * Required are used unchecked, while the optional single ones are tested first.
 */
#include "economy/cards/CardWidgets.h"

#include "economy/cards/CardLevelStage.h"
#include "economy/cards/CardsInstaller.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/UISystem.h"

namespace Velmora::Cards {

// Asking also stores the level, so a rise is reported once. After Forget, level 3 gives false,
// then 4 gives true, and 4 again gives false. That is why widgets can't share a watch: the first
// to ask would take the news from the others.
bool LevelWatch::HasRisen(const CardWidgetModel& model)
{
    const int before = std::exchange(_level, model.Card().Level);
    return before != unknown && before < _level;
}

// ---- fragments

void FragmentsBarWidget::Describe(Fields& fields)
{
    fields("_fragmentsAmount", _fragmentsAmount).Required("_fragmentsSlider", _fragmentsSlider);
    fields.Required("_fragmentsIcon", _fragmentsIcon).Required("_upgradeIcon", _upgradeIcon);
    fields.Required("_upgradeAnimator", _upgradeAnimator).Required("_sliderFill", _sliderFill);
    fields("_fullColor", _fullColor)("_regularColor", _regularColor);
}

void FragmentsBarWidget::RefreshInternal()
{
    const float progress = _model->Progress();
    // Full means enough fragments, and no more than that. The animator below goes by CanUpgrade,
    // so a bar at 12 of 10 can show the upgrade icon and still be at rest while the upgrade can't
    // be paid.
    const bool isFull = progress >= 1;
    _fragmentsSlider->SetValue(progress);
    if (_fragmentsAmount) {
        _fragmentsAmount->SetText(_model->ProgressLabel());
    }
    _sliderFill->SetColor(isFull ? _fullColor : _regularColor);
    _upgradeIcon->SetActive(isFull);
    _fragmentsIcon->SetActive(!isFull);
    _upgradeAnimator->SetBool("active", _model->CanUpgrade());
}

// ---- cards

void CardBaseState::Describe(Fields& fields)
{
    fields("_state", _state).Required("_background", _background).Required("_icon", _icon);
    fields.Required("_cardNameLabel", _cardNameLabel);
    fields("_tagIcon", _tagIcon)("_tagLabel", _tagLabel)("_levelLabel", _levelLabel);
    fields("_fragmentsBarwidget", _fragmentsBarwidget)("_newTab", _newTab);
    fields("_upgradeBadge", _upgradeBadge)("_unlockLevel", _unlockLevel);
}

void CardBaseState::RefreshInternal()
{
    _background->SetSprite(_model->Background());
    _icon->SetSprite(_model->Icon());
    _cardNameLabel->SetText(_model->Name());
    if (_tagIcon) {
        _tagIcon->SetActive(_model->TagIcon());
    }
    if (_tagLabel) {
        _tagLabel->SetText(_model->Tag());
    }
    if (_levelLabel) {
        _levelLabel->SetText(_model->Level());
    }
    if (_fragmentsBarwidget) {
        // The bar holds a model pointer of its own, so it gets the current card before it is
        // refreshed; otherwise it could go on showing an earlier one.
        _fragmentsBarwidget->SetData(_model);
        _fragmentsBarwidget->Refresh();
    }
    if (_newTab) {
        _newTab->SetActive(!_model->Card().CardChecked);
    }
    if (_upgradeBadge) {
        _upgradeBadge->SetActive(_model->CanUpgrade());
    }
    if (_unlockLevel) {
        _unlockLevel->SetText(_model->UnlockLevel());
    }
}

void CardWidget::Describe(Fields& fields)
{
    fields.Required("_button", _button)("_animator", _animator);
}

void CardWidget::SetDataInternal(const CardWidgetModel* const& model)
{
    WidgetWithStates::SetDataInternal(model);
    Object().SetName("CardWidget_" + model->Id());
    // A widget may be given another card. Without this, going from a card of level 2 to one of
    // level 5 would look like a rise.
    _levels.Forget();
}

void CardWidget::RefreshInternal()
{
    WidgetWithStates::RefreshInternal();
    _button->SetInteractable(_listener && _model->State() != CardWidgetModel::eState::LOCKED);
    // The watch is asked before the animator is tested, so it learns the new level even where
    // there is nothing to animate.
    if (_levels.HasRisen(*_model) && _animator) {
        _animator->SetTrigger("levelUp");
    }
}

void CardWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    // OnClicked uses the listener without a check, so the click is bound only when there is one.
    // The listener therefore has to be set before the events are subscribed to.
    if (_listener) {
        on(_button, &UI::BaseButton::onClick, {this, &CardWidget::OnClicked});
    }
}

void CardMiniBaseState::Describe(Fields& fields)
{
    fields("_state", _state).Required("_icon", _icon)("_levelLabel", _levelLabel);
}

void CardMiniBaseState::RefreshInternal()
{
    _icon->SetSprite(_model->Icon());
    if (_levelLabel) {
        _levelLabel->SetText(_model->LevelNumber());
    }
}

// ---- bonus

void CardBonusWidget::Describe(Fields& fields)
{
    fields.Required("_bonusLabel", _bonusLabel)("_bonusIcons", _bonusIcons);
    fields.Required("_currentTab", _currentTab).Required("_currentLabel", _currentLabel);
    fields.Required("_nextTab", _nextTab).Required("_nextLabel", _nextLabel).Required("_arrow", _arrow);
    fields("_animator", _animator);
}

void CardBonusWidget::RefreshInternal()
{
    // At level 0 there is no current bonus, so only the next one can show; without a next one on
    // offer, only the current one can. The arrow needs both. OffersNextBonus is virtual, so a
    // derived model can hide the next bonus below the top level, too.
    const bool showCurrent = _model->Card().Level > 0;
    const bool showNext = _model->OffersNextBonus();
    _currentTab->SetActive(showCurrent);
    _nextTab->SetActive(showNext);
    _arrow->SetActive(showCurrent && showNext);
    _currentLabel->SetText(_model->CurrentBonus());
    _nextLabel->SetText(_model->NextBonus());
    _bonusLabel->SetText(_model->BonusName());
    for (const Ref<Image>& icon : _bonusIcons) {
        icon->SetSprite(_model->BonusIcon());
    }
    if (_levels.HasRisen(*_model) && _animator) {
        _animator->SetTrigger("levelUp");
    }
}

// ---- a new level

void CardLevelStage::Describe(Fields& fields)
{
    fields.Required("_button", _button).Required("_card", _card).Required("_level", _level);
    fields.Required("_bonus", _bonus).Required("_before", _before).Required("_after", _after);
}

void CardLevelStage::Offer(Operations& operations)
{
    operations("Leave", this, &CardLevelStage::Leave);
}

void CardLevelStage::SetDataInternal(const CardWidgetModel* const& model)
{
    _card->SetData(model);
    // The first refresh after this only takes note of level and bonus. So the bonus text left from
    // the card before is never presented as the former one.
    _levels.Forget();
    Leave(); // the menu may have been closed over it
}

void CardLevelStage::RefreshInternal()
{
    // Once the card has risen, the model can tell only the new bonus. The old text is therefore
    // kept from the refresh before and swapped at each refresh, risen or not.
    const std::string formerBonus = std::exchange(_shownBonus, _model->CurrentBonus());
    // Its first level is celebrated where it is found.
    if (_levels.HasRisen(*_model) && _model->Card().Level > 1) {
        Present(formerBonus);
    }
}

// Fills in the texts first and shows the object last, so that it doesn't appear with those of an
// earlier level.
void CardLevelStage::Present(const std::string& formerBonus)
{
    _card->Refresh();
    _level->SetText(_model->Level());
    _bonus->SetText(_model->BonusName());
    _before->SetText(formerBonus);
    _after->SetText(_shownBonus);
    Object().SetActive(true);
}

void CardLevelStage::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_button, &UI::BaseButton::onClick, {this, &CardLevelStage::Leave});
}

void CardLevelStage::Leave()
{
    Object().SetActive(false);
}

// ---- next level

void CardUpgradeButton::Describe(Fields& fields)
{
    BuyButton::Describe(fields);
    fields.Required("_resourceWidget", _resourceWidget).Required("_fragmentsLabel", _fragmentsLabel);
    fields("_enoughFragmentsLabelColor", _enoughFragmentsLabelColor);
    fields("_notEnoughFragmentsLabelColor", _notEnoughFragmentsLabelColor);
    fields.Required("_fragmentsIcon", _fragmentsIcon);
    fields("_notEnoughFragmentsMaterial", _notEnoughFragmentsMaterial);
}

void CardUpgradeButton::SetData(const CardWidgetModel* model)
{
    _upgradeModel = model;
    Refresh();
}

void CardUpgradeButton::Refresh()
{
    if (!_upgradeModel) {
        return;
    }
    const std::vector<UI::ResourceCost> costs = _upgradeModel->ResourcesCost();
    // The base class has to be named here, because the SetData of this class hides the one that
    // takes costs.
    BuyButton::SetData(costs);
    // A level that costs no blueprints shows no price, rather than a zero.
    _resourceWidget->Object().SetActive(costs.front().amount > 0);
    _resourceWidget->SetData(costs.front());
    _resourceWidget->Refresh();
    _fragmentsLabel->SetText(_upgradeModel->ProgressLabel());
    const bool hasEnough = _upgradeModel->HasEnoughFragments();
    _fragmentsLabel->SetColor(hasEnough ? _enoughFragmentsLabelColor : _notEnoughFragmentsLabelColor);
    _fragmentsIcon->SetMaterial(hasEnough ? nullptr : _notEnoughFragmentsMaterial);
    // What is missing can be bought with what the shop sells.
    SetInteractable(_upgradeModel->CanUpgrade() || _upgradeModel->IsShopAvailable());
}

bool CardUpgradeButton::HasEnoughResources() const
{
    // The base class was given only the blueprints as cost, so the fragments are tested here.
    // Without a card the answer is false.
    return BuyButton::HasEnoughResources() && _upgradeModel && _upgradeModel->HasEnoughFragments();
}

void ShowPurchaseResourcesMenu(UI::UISystem& menus, const std::string& cardId)
{
    constexpr const char* menuId = "NOT_ENOUGHT_RESOURCES";
    // Where there is no such menu, nothing happens. The card is handed over before the menu is
    // shown, so that it opens for the right one.
    if (auto* menu = menus.FindController<INotEnoughtResourcesMenu>(menuId)) {
        menu->SetData(cardId);
        menus.ShowMenu(menuId);
    }
}

void AddCardWidgetTypes(Types& types)
{
    // A new widget class of these files needs an entry here before content can name it.
    types.Add<CardBaseState, CardBonusWidget, CardLevelStage, CardMiniBaseState, CardMiniWidget,
              CardMiniWidgetPool, CardUpgradeButton, CardWidget, CardWidgetPool, FragmentsBarWidget>();
}

} // namespace Velmora::Cards
