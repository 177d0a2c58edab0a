/*
 * Puts what the shop sells on screen and passes the player's clicks back. A section gets widgets
 * paired with models through SetPurchaseWidgets, binds each widget to its model and to the current
 * listener, and passes every Refresh on to them while it is visible. A buy click goes the other
 * way, through OnBuyClicked to that listener. A widget holds only a bare pointer to its model, so
 * it needs SetData before the first refresh, and the model must outlive its use. The time travel
 * purchase and the chest section also talk to a service of their own, which Inject must supply
 * before SetData.
 */
#include "monetization/shop/ShopWidgets.h"

#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "monetization/chests/ChestWidgets.h"
#include "monetization/shop/ShopInstaller.h"
#include "monetization/shop/ShopSettings.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/ElementVisibilityComponent.h"

namespace Velmora::Shop {

// ---- things for sale

void PurchaseWidget::Describe(Fields& fields)
{
    // RefreshInternal uses both without a null check, so neither may be left out.
    fields.Required("_title", _title).Required("_icon", _icon);
}

void PurchaseWidget::RefreshInternal()
{
    _title->SetText(_model->Title());
    _icon->SetSprite(_model->Icon());
}

void PurchaseWidget::OnBuyClicked()
{
    // Without a listener a click does nothing. The listener gets the model and not the widget, so
    // the model alone has to tell it what is wanted.
    if (_listener) {
        _listener->OnBuyButtonClicked(*_model);
    }
}

void InAppPurchaseWidget::Describe(Fields& fields)
{
    PurchaseWidget::Describe(fields);
    fields.Required("_price", _price).Required("_button", _button);
}

const IInAppPurchaseWidgetModel* InAppPurchaseWidget::InAppModel() const
{
    // The cast is not checked at run time. Whoever pairs widgets with models must go by Type(): an
    // IN_APP widget given any other kind of model would be undefined behaviour here.
    return static_cast<const IInAppPurchaseWidgetModel*>(_model);
}

void InAppPurchaseWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    // OnBuyClicked is a protected member of the base, so its address can be taken only by naming
    // the derived class.
    on(_button, &UI::BaseButton::onClick, {this, &InAppPurchaseWidget::OnBuyClicked});
}

void InAppPurchaseWidget::RefreshInternal()
{
    // An empty price means that there is nothing to sell now: the whole object is switched off and
    // its title, icon and price stay as they were. A later refresh with a price, say "4.99",
    // switches it on again and fills in all three.
    const std::string price = InAppModel()->Price();
    Object().SetActive(!price.empty());
    if (!price.empty()) {
        PurchaseWidget::RefreshInternal();
        _price->SetText(price);
    }
}

void InGamePurchaseWidget::Describe(Fields& fields)
{
    PurchaseWidget::Describe(fields);
    fields.Required("_buyButton", _buyButton);
}

const IInGamePurchaseWidgetModel* InGamePurchaseWidget::InGameModel() const
{
    return static_cast<const IInGamePurchaseWidgetModel*>(_model);
}

void InGamePurchaseWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_buyButton, &UI::BaseButton::onClick, {this, &InGamePurchaseWidget::OnBuyClicked});
    // Both clicks end in the same OnBuyClicked, so the listener can't tell from the call whether
    // the player has enough and must find that out itself.
    on(_buyButton, &UI::BuyButton::onClickNoResources, {this, &InGamePurchaseWidget::OnBuyClicked});
}

void InGamePurchaseWidget::RefreshInternal()
{
    PurchaseWidget::RefreshInternal();
    // The button's model is asked for anew at each refresh, so a changed price shows up only after
    // Refresh.
    _buyButton->SetData(InGameModel()->PriceButtonModel());
}

// ---- sections

std::string ShopSectionWidgetModel::Title() const
{
    // For the id "GEMS" the key is "GEMS_TITLE", looked up in "SHOP". If there is no such text, or
    // the model was made without a localization, the title is the bare id "GEMS".
    const std::string key = _id + "_TITLE";
    return _localization && _localization->Has(key, "SHOP") ? _localization->Text(key, "SHOP") : _id;
}

void ShopSectionWidget::Describe(Fields& fields)
{
    // These two may be missing: RefreshInternal skips an absent label, and ScrollPoint falls back
    // to the section's own object. The content below has no such fallback.
    fields("_titleLabel", _titleLabel)("_scrollPoint", _scrollPoint);
    fields.Required("_purchasesContent", _purchasesContent);
}

SceneObject& ShopSectionWidget::ScrollPoint() const
{
    return _scrollPoint ? *_scrollPoint : Object();
}

SceneObject& ShopSectionWidget::PurchasesContent() const
{
    return *_purchasesContent;
}

bool ShopSectionWidget::IsVisible() const
{
    // A section without the component counts as visible. Otherwise this only reads the component's
    // state; RefreshVisibility is what brings it up to date.
    return !_conditionsWidget || _conditionsWidget->IsVisible();
}

void ShopSectionWidget::RefreshVisibility()
{
    if (_conditionsWidget) {
        _conditionsWidget->RefreshVisibility();
    }
}

void ShopSectionWidget::SetPurchaseWidgets(std::vector<Purchase> purchaseWidgets)
{
    // The models live in this vector and the widgets get bare pointers to them. Binding therefore
    // comes after the move, and the vector has to keep a model for as long as its widget may use
    // it.
    _purchaseWidgets = std::move(purchaseWidgets);
    for (const Purchase& purchase : _purchaseWidgets) {
        _owned.Add(*purchase.widget);
        purchase.widget->SetData(purchase.model.get());
        // Gives new widgets the listener that the section has now. One that is set later reaches
        // them through SetListenerInternal, so the two calls may come in either order.
        purchase.widget->SetListener(_listener);
    }
}

void ShopSectionWidget::InitializeInternal()
{
    // Looked up once and kept; a component that is added to the object later goes unnoticed until
    // the next initialization.
    _conditionsWidget = Object().Get<UI::ElementVisibilityComponent>();
    _purchaseWidgets.clear();
}

void ShopSectionWidget::SetListenerInternal(IPurchaseWidgetEventsListener* listener)
{
    for (const Purchase& purchase : _purchaseWidgets) {
        purchase.widget->SetListener(listener);
    }
}

void ShopSectionWidget::RefreshInternal()
{
    // A hidden section does no work, so its contents may be out of date when it appears. Call
    // RefreshVisibility first and Refresh after it.
    if (!IsVisible()) {
        return;
    }
    if (_titleLabel) {
        _titleLabel->SetText(_model.Title());
    }
    for (const Purchase& purchase : _purchaseWidgets) {
        purchase.widget->Refresh();
    }
}

namespace {

/// A leap through time. One that the player has already can be used here, and nowhere else.
class TimeTravelInGameWidget : public InGamePurchaseWidget {
public:
    void Describe(Fields& fields) override
    {
        InGamePurchaseWidget::Describe(fields);
        fields.Required("_inGameContent", _inGameContent).Required("_inventoryContent", _inventoryContent);
        fields.Required("_inventoryTitle", _inventoryTitle).Required("_inventoryIcon", _inventoryIcon);
        fields.Required("_amountLabel", _amountLabel).Required("_useButton", _useButton);
    }
    void Inject(Container& container) override { container.Fill(_uiService); }

protected:
    void SetDataInternal(const IPurchaseWidgetModel* const& model) override
    {
        InGamePurchaseWidget::SetDataInternal(model);
        // The time travel is found by the resource type of the purchase, so _model must already
        // hold the new purchase when this line runs.
        _timeTravelModel = _uiService->GetTimeTravelInGameWidgetModel(InGameModel()->ResourceType());
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        InGamePurchaseWidget::SubscribeToEventsInternal(on);
        on(_useButton, &UI::BaseButton::onClick, {this, &TimeTravelInGameWidget::OnUseClicked});
    }
    void RefreshInternal() override
    {
        InGamePurchaseWidget::RefreshInternal();
        _inventoryTitle->SetText(_model->Title());
        _inventoryIcon->SetSprite(_model->Icon());
        _amountLabel->SetText(_timeTravelModel->Amount());
        // Just one of the two halves is active. With some in the inventory the player sees the
        // amount and the use button; with none he sees the offer to buy. Both are filled in either
        // case, so switching needs no other step.
        _inGameContent->SetActive(!_timeTravelModel->HasInventory());
        _inventoryContent->SetActive(_timeTravelModel->HasInventory());
    }

private:
    // Using goes straight to the service; the shop's listener hears only of buying.
    void OnUseClicked() { _uiService->UseTimeTravel(_timeTravelModel->Id()); }

    TimeTravels::ITimeTravelsUIService* _uiService = nullptr;
    Ref<SceneObject> _inGameContent;
    Ref<SceneObject> _inventoryContent;
    Ref<Label> _inventoryTitle;
    Ref<Image> _inventoryIcon;
    Ref<Label> _amountLabel;
    Ref<UI::BaseButton> _useButton;
    std::unique_ptr<TimeTravels::ITimeTravelInGameWidgetModel> _timeTravelModel;
};

/// What costs real money is there once the store has said what it sells.
class StoreVisibilityCondition : public Component, public UI::IElementVisibilityCondition {
public:
    void Inject(Container& container) override { container.Fill(_nativeInAppSystem); }
    // Keeps no state of its own: each call asks the store system again.
    bool MeetsCondition() const override { return _nativeInAppSystem->AreNativeInAppsLoaded(); }

private:
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
};

/// Chests, the free one among them.
class GachaChestsShopSection : public ShopSectionWidget, public GachaChests::IFreeChestWidgetEventsListener {
public:
    void Describe(Fields& fields) override
    {
        ShopSectionWidget::Describe(fields);
        fields.Required("_freeChestWidget", _freeChestWidget);
    }
    void Inject(Container& container) override { container.Fill(_chestsUIService); }

    // _freeChest is set by then, because the section becomes the widget's listener only at the end
    // of SetDataInternal.
    void OnMainButtonClicked() override { _chestsUIService->ShowPurchaseChestsMenu(_freeChest->Id(), ""); }
    void OnClaimFreeClicked() override { _chestsUIService->ClaimFreeGachaChest(); }
    void OnVideoWatched() override { _chestsUIService->SkipFreeGachaChestCooldown(); }

protected:
    void SetDataInternal(const ShopSectionWidgetModel& model) override
    {
        ShopSectionWidget::SetDataInternal(model);
        // The section owns this model and the widget gets a bare pointer, so a new model must be
        // handed on as soon as it replaces the old one.
        _freeChest = _chestsUIService->GetFreeChestWidgetModel();
        _freeChestWidget->SetData(_freeChest.get());
        _freeChestWidget->SetListener(this);
    }
    void RefreshInternal() override
    {
        // The base returns early for a hidden section, but that ends only its own part; the free
        // chest is refreshed even then.
        ShopSectionWidget::RefreshInternal();
        _freeChestWidget->Refresh();
    }

private:
    GachaChests::IGachaChestsUIService* _chestsUIService = nullptr;
    Ref<GachaChests::FreeChestWidget> _freeChestWidget;
    std::unique_ptr<GachaChests::IFreeChestWidgetModel> _freeChest;
};

} // namespace

void AddShopTypes(Types& types)
{
    // PurchaseWidget is not in the list because it is abstract. Three of these classes are in the
    // unnamed namespace above, so they can be named only in this file.
    types.Add<GachaChestsShopSection, InAppPurchaseWidget, InGamePurchaseWidget, ShopSectionWidget,
              StoreVisibilityCondition, TimeTravelInGameWidget>();
    types.Add<ShopSettings, UIShopSettings>();
    AddShopMenuTypes(types);
    AddPurchaseInGameTypes(types);
}

} // namespace Velmora::Shop
