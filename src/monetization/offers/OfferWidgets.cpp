/*
 * Fills the card of an offer from its model, builds widgets for the rewards in it and turns a
 * click on the buy button into a call to the listener. SetDataInternal decides whether the reward
 * widgets can stay, RefreshInternal writes the texts and shows or hides the parts, and
 * TickInternal keeps the time left up to date. An empty _shownId is the sign that rewards have
 * still to be built. The card that removes the adverts builds on this with its own title, an info
 * button and a rule for when it is visible.
 */
#include "monetization/offers/OfferWidgets.h"

#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "monetization/offers/OffersInstaller.h"
#include "monetization/rewards/RewardWidgets.h"
#include "monetization/videos/VideosPorts.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/ResourceWidget.h"

namespace Velmora::Offers {

using Purchases::ePurchaseType;

void OfferWidget::Describe(Fields& fields)
{
    fields.Required("title", _title)("valueTab", _valueTab)("valueLabel", _valueLabel);
    // A layout may lack these two, as well as the value tab and its label, so they are checked for
    // null before use.
    fields("timeTab", _timeTab)("timeLeft", _timeLeft);
    fields.Required("rightRewardsTransform", _rightRewardsTransform)
        .Required("leftRewardsTransform", _leftRewardsTransform)
        .Required("centerRewardsTransform", _centerRewardsTransform)
        .Required("buyButton", _buyButton)
        .Required("inGamePrice", _inGamePrice)
        .Required("inAppPrice", _inAppPrice);
}

void OfferWidget::Inject(Container& container)
{
    container.Fill(_assets, _currenciesSystem, _localization);
}

void OfferWidget::DisposeInternal()
{
    RemoveRewards();
}

void OfferWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_buyButton, &UI::BaseButton::onClick, {this, &OfferWidget::OnBuyClicked});
}

void OfferWidget::TickInternal(float deltaTime)
{
    if (_timeLeft && _model && _model->OfferType() != eOfferType::PERMANENT) {
        _timeLeft->SetText(_model->TimeLeft());
    }
    _ownedRewards.Tick(deltaTime);
}

void OfferWidget::SetListenerInternal(IOfferWidgetEventsListener* listener)
{
    // Widgets that are built later get the listener in AddReward.
    for (const Ref<Rewards::RewardWidget>& widget : _rewardWidgets) {
        widget->SetListener(listener);
    }
}

void OfferWidget::SetDataInternal(const IOffersUIService::Model& model)
{
    // The same offer in the same language keeps its widgets. Another language needs new ones, as
    // the reward models contain finished texts.
    if (!model || model->Id() != _shownId || _localization->Language() != _shownLanguage) {
        RemoveRewards();
    }
    if (!model) {
        return;
    }
    const bool isInGame = model->Type() == ePurchaseType::IN_GAME;
    _inGamePrice->Object().SetActive(isInGame);
    _inAppPrice->Object().SetActive(!isInGame);
    if (isInGame) {
        _inGamePrice->SetData(model->InGamePrice());
    }
    // True for the first model and after RemoveRewards. BuildRewards reads _model, so that must
    // already be the new one.
    if (_shownId.empty()) {
        _shownId = model->Id();
        _shownLanguage = _localization->Language();
        BuildRewards();
    }
}

void OfferWidget::RefreshInternal()
{
    if (!_model) {
        return;
    }
    _title->SetText(_model->Title());
    _inAppPrice->SetText(_model->InAppPrice());
    // Without a price, as when the store does not list the product, the button goes and the rest
    // of the card stays.
    _buyButton->Object().SetActive(_model->HasPrice());
    if (_model->Type() == ePurchaseType::IN_GAME) {
        _inGamePrice->Refresh();
    }
    if (_timeTab) {
        _timeTab->SetActive(_model->OfferType() != eOfferType::PERMANENT);
    }
    if (_valueTab && _valueLabel) {
        _valueTab->SetActive(_model->ShowValueTab());
        _valueLabel->SetText(_model->XValue());
    }
    // Fills in the time left now instead of at the next tick.
    TickInternal(0);
    for (const Ref<Rewards::RewardWidget>& widget : _rewardWidgets) {
        widget->Refresh();
    }
}

// ---- rewards

void OfferWidget::BuildRewards()
{
    constexpr std::size_t inTheMiddle = 3;
    // The old widgets point into this list, so they must be gone before it is replaced.
    // SetDataInternal sees to that with RemoveRewards.
    _rewards = _model->Rewards();
    for (const Rewards::RewardUIModel& reward : _rewards) {
        // Two resources, a card and a chest make four rewards: the resources go to the right, the
        // other two to the left. Without the chest there are three, and they share the middle.
        const bool isCounted =
            reward.Type == eRewardType::RESOURCE || reward.Type == eRewardType::TIME_TRAVEL;
        AddReward(reward, _rewards.size() <= inTheMiddle ? _centerRewardsTransform
                          : isCounted                    ? _rightRewardsTransform
                                                         : _leftRewardsTransform);
    }
}

void OfferWidget::AddReward(const Rewards::RewardUIModel& reward, const Ref<SceneObject>& holder)
{
    const auto settings = RewardsUISettings::GetSettings(*_assets);
    const Ref<SceneObject> original = settings ? settings->GetOfferTemplate(reward.Type) : nullptr;
    // A reward type without a usable template is left out, and the others still appear.
    if (!original || !original->Get<Rewards::RewardWidget>()) {
        return;
    }
    Rewards::RewardWidget& widget = *holder->AddCopy(*original).Get<Rewards::RewardWidget>();
    // In the middle a copy stands straight, whatever angle its template has.
    if (holder == _centerRewardsTransform) {
        widget.Object().SetLocalAngles({});
    }
    // Two lists hold the widget: _ownedRewards ticks and disposes of it, _rewardWidgets serves the
    // listener, the refresh and the removal of its scene object.
    _ownedRewards.Add(widget);
    widget.SetListener(_listener);
    widget.SetData(&reward);
    widget.Refresh();
    widget.Show().Complete();
    _rewardWidgets.emplace_back(&widget);
}

void OfferWidget::RemoveRewards()
{
    _shownId.clear();
    _ownedRewards.Dispose();
    // The list is empty before the first object is destroyed. A reference may have lost its widget
    // by then, hence the check.
    for (const Ref<Rewards::RewardWidget>& widget : std::exchange(_rewardWidgets, {})) {
        if (widget) {
            widget->Object().Destroy();
        }
    }
}

void OfferWidget::OnBuyClicked()
{
    if (!_listener || !_model) {
        return;
    }
    // A copy, so that the id stays valid even if the listener's answer replaces the model.
    const std::string id = _model->Id();
    if (_model->Type() == ePurchaseType::IN_APP) {
        _listener->PurchaseOffer(id);
        return;
    }
    const UI::ResourceCost price = _model->InGamePrice();
    // Spending a currency is confirmed in a menu first, while an in-app purchase above goes
    // straight to the listener.
    if (_currenciesSystem->HasEnough(price.id, price.amount)) {
        _listener->ShowPurchaseOfferIngameMenu(id);
    } else {
        _listener->ShowNotEnoughResources(price);
    }
}

// ---- no more adverts

void NoAdsOfferInAppWidget::Describe(Fields& fields)
{
    OfferWidget::Describe(fields);
    fields("infoButton", _infoButton);
}

void NoAdsOfferInAppWidget::Inject(Container& container)
{
    OfferWidget::Inject(container);
    container.Fill(_videosService);
}

void NoAdsOfferInAppWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    OfferWidget::SubscribeToEventsInternal(on);
    on(_infoButton, &UI::BaseButton::onClick, {this, &NoAdsOfferInAppWidget::OnInfoClicked});
}

void NoAdsOfferInAppWidget::RefreshInternal()
{
    OfferWidget::RefreshInternal();
    // Must follow the base class, which has just written the offer's own title.
    _title->SetText(_localization->Text("UI_REMOVE_ADS"));
    Object().SetActive(_videosService->IsNoAdsVisible());
}

void NoAdsOfferInAppWidget::OnInfoClicked()
{
    if (_listener) {
        // Takes the same way as a click on a chest among the rewards, which OffersUIService
        // answers with the menu CHEST_INFO.
        _listener->OnButtonClicked(eRewardType::CHEST, "GACHA_CHEST_MYTHICAL");
    }
}

void AddOfferWidgetTypes(Types& types)
{
    types.Add<NoAdsOfferInAppWidget, OffersWidgetPool, OfferWidget>();
}

} // namespace Velmora::Offers
