#pragma once

#include <string>

#include "engine/tweens/Sequence.h"
#include "ui/framework/BaseWidget.h"

namespace Velmora {
class Assets;
class Cultures;
class Image;
class Label;
} // namespace Velmora
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Shop {
struct IShopMenuService;
}

namespace Velmora::UI {

class BaseButton;
class OstUISystem;
class UIAvailabilityUseCases;
struct INumberFormatService;
struct IResourcesCacheService;

/// Counts one currency. It never runs ahead of the coins that still fly to it.
class CurrencyWidget : public BaseWidget {
public:
    const std::string& CurrencyType() const { return _currencyType; }
    SceneObject* ParticleTarget() const;
    void Refresh();
    void RefreshAmountLabel();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;
    void TickInternal(float) override { RefreshAmountLabel(); }

private:
    void OnGetMoreClicked();
    /// Icon and number answer each coin that arrives.
    void Jump();

    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    IResourcesCacheService* _resourcesCacheService = nullptr;
    INumberFormatService* _numberFormatService = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
    OstUISystem* _uiSystem = nullptr;
    Shop::IShopMenuService* _shopMenuService = nullptr;

    std::string _currencyType;
    Ref<Image> _icon;
    Ref<Label> _amountLabel;
    /// Leads to the shop; a counter may have none.
    Ref<BaseButton> _buttonGetMore;
    double _shownAmount = -1;
    double _flyingAmount = 0;
    SequenceSlot _jump;
};

} // namespace Velmora::UI
