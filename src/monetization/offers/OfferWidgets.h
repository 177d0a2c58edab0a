#pragma once

#include <string>
#include <vector>

#include "monetization/offers/OffersPorts.h"
#include "ui/framework/ModelWidget.h"
#include "ui/framework/WidgetPool.h"

namespace Velmora {
class Assets;
class Label;
class Localization;
} // namespace Velmora
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Rewards {
class RewardWidget;
}
namespace Velmora::UI {
class BaseButton;
class ResourceWidget;
} // namespace Velmora::UI
namespace Velmora::Videos {
struct IVideoUIService;
}

namespace Velmora::Offers {

/// The card of an offer: what is in it, what it costs and how long it lasts.
class OfferWidget : public UI::ListenedWidget<IOffersUIService::Model, IOfferWidgetEventsListener> {
public:
    /// Whether the model is of the same offer.
    bool Shows(const IOffersUIService::Model& model) const { return _model && _model->Id() == model->Id(); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void DisposeInternal() override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void TickInternal(float deltaTime) override;
    void SetDataInternal(const IOffersUIService::Model& model) override;
    void RefreshInternal() override;
    void SetListenerInternal(IOfferWidgetEventsListener* listener) override;

    Localization* _localization = nullptr;
    Ref<Label> _title;

private:
    void BuildRewards();
    void AddReward(const Rewards::RewardUIModel& reward, const Ref<SceneObject>& holder);
    void RemoveRewards();
    void OnBuyClicked();

    Assets* _assets = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;

    /// What the content is worth, where anybody says so.
    Ref<SceneObject> _valueTab;
    Ref<Label> _valueLabel;
    /// An offer that is always there has none.
    Ref<SceneObject> _timeTab;
    Ref<Label> _timeLeft;
    /// Up to three rewards lie in the middle. Of more, what can be counted lies to the right.
    Ref<SceneObject> _rightRewardsTransform, _leftRewardsTransform, _centerRewardsTransform;
    Ref<UI::BaseButton> _buyButton;
    Ref<UI::ResourceWidget> _inGamePrice;
    Ref<Label> _inAppPrice;

    std::string _shownId, _shownLanguage;
    std::vector<Rewards::RewardUIModel> _rewards; // the widgets point to them
    std::vector<Ref<Rewards::RewardWidget>> _rewardWidgets;
    UI::OwnedWidgets _ownedRewards;
};

class OffersWidgetPool
    : public UI::WidgetPool<OfferWidget, IOffersUIService::Model, IOfferWidgetEventsListener> {};

/// The card of the offer that removes the adverts, which is gone as soon as they are.
class NoAdsOfferInAppWidget : public OfferWidget {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void RefreshInternal() override;

private:
    void OnInfoClicked();

    Videos::IVideoUIService* _videosService = nullptr;
    /// Tells what is in the chest that comes with it.
    Ref<UI::BaseButton> _infoButton;
};

} // namespace Velmora::Offers
