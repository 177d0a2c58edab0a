/*
 * Asks the player to confirm one purchase that is paid in a currency of the game. The caller sets
 * an id before the menu opens; the controller turns it into a model of texts plus the shop's own
 * widget model, and the view copies that model into its labels, picture and price button. Clicks
 * on the button come back to the controller through the listener, which hides this menu and only
 * then goes on in the shop's service, to buy or to open another section.
 */
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "monetization/shop/ShopInstaller.h"
#include "monetization/shop/ShopPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/UISystem.h"

namespace Velmora::Shop {
namespace {

struct PurchaseInGameMenuModel {
    std::string Title;
    /// Empty when there is nothing more to say.
    std::string ExtraLabel;
    /// What a leap through time brings; empty for everything else.
    std::string Money;
    std::unique_ptr<IInGamePurchaseWidgetModel> InGameModel;
};

struct IPurchaseInGameMenuViewEventsListener {
    virtual ~IPurchaseInGameMenuViewEventsListener() = default;
    virtual void OnBuyButtonClicked() = 0;
    virtual void OnBuyButtonNoResourcesClicked() = 0;
};

class PurchaseInGameMenuView
    : public UI::OstMenuView<PurchaseInGameMenuModel, IPurchaseInGameMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_title", _title).Required("_name", _name).Required("_extraLabel", _extraLabel);
        fields.Required("_money", _money).Required("_icon", _icon).Required("_buyButton", _buyButton);
    }
    void Refresh() override
    {
        _title->SetText(_model->Title);
        _name->SetText(_model->InGameModel->Title());
        _icon->SetSprite(_model->InGameModel->Icon());
        // An empty text switches the label's whole object off, so that it leaves no blank line
        // with its decoration; the same goes for the money below.
        _extraLabel->Object().SetActive(!_model->ExtraLabel.empty());
        _extraLabel->SetText(_model->ExtraLabel);
        _money->Object().SetActive(!_model->Money.empty());
        _money->SetText(_model->Money);
        // The costs are an empty list when the tables don't know the id.
        _buyButton->SetData(_model->InGameModel->PriceButtonModel());
    }

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        using Listener = IPurchaseInGameMenuViewEventsListener;
        on(_buyButton, &UI::BaseButton::onClick, {_listener, &Listener::OnBuyButtonClicked});
        on(_buyButton, &UI::BuyButton::onClickNoResources,
           {_listener, &Listener::OnBuyButtonNoResourcesClicked});
    }

private:
    Ref<Label> _title;
    Ref<Label> _name;
    Ref<Label> _extraLabel;
    Ref<Label> _money;
    Ref<Image> _icon;
    Ref<UI::BuyButton> _buyButton;
};

/// Closes before anything else happens: "LOADING" and the shop need the place.
class PurchaseInGameMenuController
    : public UI::OstMenuController<PurchaseInGameMenuView, PurchaseInGameMenuModel,
                                   IPurchaseInGameMenuViewEventsListener>,
      public IPurchaseInGameMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_gameStaticModel, _localization, _shopMenuService, _timeTravelsUIService, _uiSystem);
    }
    // CreateModel() and the buy click both read this id. Set it before the model is made: a later
    // change would leave the old item on show while the click buys the new one.
    void SetInGame(const std::string& inGameId) override { _inGameId = inGameId; }

    void OnBuyButtonClicked() override
    {
        // The id is copied into the callback, so a SetInGame() call while the menu is still hiding
        // can't change what is bought.
        const auto buy = [this, id = _inGameId] { _shopMenuService->PurchaseInGame(id); };
        _uiSystem->HideMenu(*this).OnComplete({this, buy});
    }
    void OnBuyButtonNoResourcesClicked() override
    {
        // Leads to the gems whichever resource the price is in.
        const auto showGems = [this] { _shopMenuService->OpenShop(eShopSection::GEMS); };
        _uiSystem->HideMenu(*this).OnComplete({this, showGems});
    }

protected:
    std::unique_ptr<PurchaseInGameMenuModel> CreateModel() override
    {
        auto model = std::make_unique<PurchaseInGameMenuModel>();
        model->InGameModel = _shopMenuService->CreateInGamePurchaseWidgetModel(_inGameId);
        // The key is the id with a suffix: "LEAP_1" asks for "LEAP_1_GET". CheckShop() looks for
        // the same key, so change both together.
        model->Title = _localization->Text(_inGameId + "_GET", "SHOP");
        // An id that is also a key of the time travel table gets two more texts. For other ids
        // both stay empty, and Refresh() hides their labels.
        if (_gameStaticModel->timeTravels.Has(_inGameId)) {
            model->ExtraLabel = _localization->Text("TIME_TRAVELS_AUTO_USE", "SHOP");
            model->Money = _timeTravelsUIService->GetTimeTravelMoneyText(_inGameId);
        }
        return model;
    }

private:
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Localization* _localization = nullptr;
    IShopMenuService* _shopMenuService = nullptr;
    TimeTravels::ITimeTravelsUIService* _timeTravelsUIService = nullptr;
    UI::UISystem* _uiSystem = nullptr;
    std::string _inGameId;
};

} // namespace

void AddPurchaseInGameTypes(Types& types)
{
    types.Add<PurchaseInGameMenuController, PurchaseInGameMenuView>();
}

} // namespace Velmora::Shop
