/*
 * Fills and animates the widgets that each show one reward, and keeps one copy of a template for
 * each kind. A widget starts inactive; the caller sets a model, refreshes it and plays Show, and
 * Hide ends with it inactive again. The special kinds refresh the common part first and then add
 * their own, so a widget shared by several rewards is filled anew for each.
 */
#include "monetization/rewards/RewardWidgets.h"

#include <algorithm>

#include "economy/cards/CardWidgets.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "monetization/rewards/RewardsInstaller.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora::Rewards {

void RewardWidget::Describe(Fields& fields)
{
    fields("_icon", _icon)("_name", _name)("_amount", _amount);
    fields.Required("_uiVisibilityAnimation", _uiVisibilityAnimation)("_infoButton", _infoButton);
    fields("_playSoundFX", _playSoundFX)("_showSoundFX", _showSoundFX);
}

void RewardWidget::Inject(Container& container)
{
    container.Fill(_soundService);
}

void RewardWidget::InitializeInternal()
{
    _uiVisibilityAnimation->Initialize();
    Object().SetActive(false);
}

void RewardWidget::DisposeInternal()
{
    _uiVisibilityAnimation->Dispose();
}

void RewardWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    // Without a listener nothing is subscribed, since a click goes straight to the listener.
    if (_listener) {
        on(_infoButton, &UI::BaseButton::onClick, {this, &RewardWidget::OnInfoClicked});
    }
}

void RewardWidget::RefreshInternal()
{
    if (_icon) {
        _icon->SetSprite(_model->Icon);
    }
    if (_name) {
        _name->SetText(_model->Name);
    }
    if (_amount) {
        _amount->SetText(_model->AmountLabel);
    }
}

Sequence RewardWidget::Show()
{
    const auto start = [this] {
        Object().SetActive(true);
        if (_playSoundFX) {
            _soundService->Play(_showSoundFX);
        }
    };
    // The object becomes active as the first step and not when Show is called, so a sequence that
    // is put behind others stays hidden and silent until its turn.
    return GetTweens().Create().AppendCallback({this, start}).Append(_uiVisibilityAnimation->Show());
}

Sequence RewardWidget::Hide()
{
    // Inactive only after the animation has run, or there would be nothing to see of it.
    return GetTweens().Create().Append(_uiVisibilityAnimation->Hide()).AppendCallback({this, [this] {
                                                                                           Object().SetActive(
                                                                                               false);
                                                                                       }});
}

// ---- kinds

void CardRewardWidget::Describe(Fields& fields)
{
    RewardWidget::Describe(fields);
    fields.Required("_card", _card)("_newTab", _newTab);
}

void CardRewardWidget::RefreshInternal()
{
    RewardWidget::RefreshInternal();
    if (_model->Card) {
        // The model keeps ownership of the card; the widget gets a plain pointer to it.
        _card->SetData(_model->Card.get());
        _card->Refresh();
    }
    if (_newTab) {
        _newTab->SetActive(_model->IsNew);
    }
}

void ResourceRewardWidget::Describe(Fields& fields)
{
    RewardWidget::Describe(fields);
    fields("_background", _background);
}

void ResourceRewardWidget::Inject(Container& container)
{
    RewardWidget::Inject(container);
    container.Fill(_assets);
}

void ResourceRewardWidget::RefreshInternal()
{
    RewardWidget::RefreshInternal();
    const auto settings = CurrencyUISettings::GetSettings(*_assets);
    const auto* looks = settings ? settings->GetUISettings(_model->Id) : nullptr;
    // Without settings or an entry for this id the background keeps the colour it has.
    if (_background && looks) {
        _background->SetColor(looks->rewardCardColor);
    }
}

void TimeTravelRewardWidget::Describe(Fields& fields)
{
    RewardWidget::Describe(fields);
    fields("_earnedTab", _earnedTab)("_earnedLabel", _earnedLabel);
}

void TimeTravelRewardWidget::RefreshInternal()
{
    RewardWidget::RefreshInternal();
    // Both parts are needed; a template that lacks one shows the plain amount from the common
    // refresh.
    if (!_earnedTab || !_earnedLabel) {
        return;
    }
    _earnedTab->SetActive(_model->ShowMoneyEarned);
    _earnedLabel->SetText(_model->MoneyEarned);
    // The common refresh has just written the amount, so it is emptied after that and comes back
    // with the next reward that shows no earnings.
    if (_model->ShowMoneyEarned && _amount) {
        _amount->SetText({});
    }
}

// ---- one of each

const RewardWidget* FindRewardTemplate(Assets& assets, eRewardType type)
{
    const auto settings = RewardsUISettings::GetSettings(assets);
    const Ref<SceneObject> original = settings ? settings->GetRewardTemplate(type) : nullptr;
    return original ? original->Get<RewardWidget>() : nullptr;
}

void RewardWidgetCache::Initialize(Assets& assets, SceneObject& parent, UI::OwnedWidgets& owner)
{
    _assets = &assets;
    _parent = &parent;
    _owner = &owner;
}

RewardWidget& RewardWidgetCache::Get(eRewardType type)
{
    const auto found = std::ranges::find(_widgets, type, &Entry::type);
    if (found != _widgets.end()) {
        return *found->widget;
    }
    // The kind must have a template here; the rewards menu drops rewards without one before they
    // get this far.
    RewardWidget& widget = _parent->AddCopy(*FindRewardTemplate(*_assets, type));
    _owner->Add(widget);
    _widgets.push_back({type, &widget});
    return widget;
}

void RewardWidgetCache::HideAll()
{
    // The copies stay in the list and are used again when their kind is next asked for.
    for (const Entry& entry : _widgets) {
        entry.widget->Object().SetActive(false);
    }
}

void AddRewardWidgetTypes(Types& types)
{
    types.Add<CardRewardWidget, ResourceRewardWidget, RewardWidget, TimeTravelRewardWidget>();
}

} // namespace Velmora::Rewards
