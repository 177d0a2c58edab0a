#pragma once

#include <memory>
#include <string>
#include <vector>

#include "monetization/shop/ShopPorts.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora {
class Image;
class Label;
class Localization;
} // namespace Velmora
namespace Velmora::UI {
class BaseButton;
class BuyButton;
class ElementVisibilityComponent;
} // namespace Velmora::UI

namespace Velmora::Shop {

/// Hears what the player wants to buy.
struct IPurchaseWidgetEventsListener {
    virtual ~IPurchaseWidgetEventsListener() = default;
    virtual void OnBuyButtonClicked(const IPurchaseWidgetModel& model) = 0;
};

/// Something for sale: what it is, and what it costs.
class PurchaseWidget : public UI::ListenedWidget<const IPurchaseWidgetModel*, IPurchaseWidgetEventsListener> {
public:
    /// What its model must be.
    virtual Purchases::ePurchaseType Type() const = 0;

    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;
    void OnBuyClicked();

private:
    Ref<Label> _title;
    Ref<Image> _icon;
};

/// For real money. Hidden while the store doesn't sell it.
class InAppPurchaseWidget : public PurchaseWidget {
public:
    Purchases::ePurchaseType Type() const override { return Purchases::ePurchaseType::IN_APP; }
    const IInAppPurchaseWidgetModel* InAppModel() const;

    void Describe(Fields& fields) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void RefreshInternal() override;

private:
    Ref<Label> _price;
    Ref<UI::BaseButton> _button;
};

/// For a currency of the game. It can be clicked without enough of it: then the way there is shown.
class InGamePurchaseWidget : public PurchaseWidget {
public:
    Purchases::ePurchaseType Type() const override { return Purchases::ePurchaseType::IN_GAME; }
    const IInGamePurchaseWidgetModel* InGameModel() const;

    void Describe(Fields& fields) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void RefreshInternal() override;

private:
    Ref<UI::BuyButton> _buyButton;
};

/// What a section is called. Whoever owns the id may leave the title out.
class ShopSectionWidgetModel {
public:
    ShopSectionWidgetModel() = default;
    ShopSectionWidgetModel(std::string id, const Localization& localization)
        : _id(std::move(id)), _localization(&localization)
    {}
    const std::string& Id() const { return _id; }
    std::string Title() const;

private:
    std::string _id;
    const Localization* _localization = nullptr;
};

/// A part of the shop's page: its name, and what is for sale there. With an `ElementVisibilityComponent`
/// beside it, it is there only while that says so. Special sections derive from it; their own widgets tell
/// them, the purchases tell the shop.
class ShopSectionWidget : public UI::ListenedWidget<ShopSectionWidgetModel, IPurchaseWidgetEventsListener> {
public:
    struct Purchase {
        Ref<PurchaseWidget> widget;
        std::unique_ptr<IPurchaseWidgetModel> model;
    };

    /// What comes to the top when the page is scrolled to the section.
    SceneObject& ScrollPoint() const;
    SceneObject& PurchasesContent() const;
    /// As of the last time that somebody looked.
    bool IsVisible() const;
    void RefreshVisibility();
    const std::vector<Purchase>& PurchaseWidgets() const { return _purchaseWidgets; }
    void SetPurchaseWidgets(std::vector<Purchase> purchaseWidgets);

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;
    void SetListenerInternal(IPurchaseWidgetEventsListener* listener) override;
    void RefreshInternal() override;

private:
    Ref<Label> _titleLabel;
    Ref<SceneObject> _purchasesContent;
    Ref<SceneObject> _scrollPoint;
    Ref<UI::ElementVisibilityComponent> _conditionsWidget;
    std::vector<Purchase> _purchaseWidgets;
};

} // namespace Velmora::Shop
