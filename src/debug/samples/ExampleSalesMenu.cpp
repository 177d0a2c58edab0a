/*
 * Lists a button for each sale in the warehouse and buys the sale whose button is clicked. The
 * menu takes the buttons from a pool, ties each to a sale's id and remembers them in _buttons.
 * Each show gives the old ones back and builds a new set. When a purchase ends, well or badly, the
 * button says so over the message bus, and the subscribed menu adds new buttons while the used
 * ones keep showing their outcome.
 */
#include "data/warehouses/DataWarehouse.h"
#include "debug/samples/SamplesParts.h"
#include "engine/base/Container.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/pools/ObjectPool.h"
#include "template/sales/SalesSystem.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/Menu.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Samples {
namespace {

/// Buys a sale, and then shows whether that went well.
class SaleButton : public Component {
public:
    /// Somebody tried to buy, with success or not.
    struct SaleCompletedEvent : IMessageBusEvent {};

    void Describe(Fields& fields) override
    {
        fields.Required("_backgroundImage", _backgroundImage).Required("_label", _label);
        fields("_normalSprite", _normalSprite)("_successSprite", _successSprite)("_errorSprite",
                                                                                 _errorSprite);
    }
    void Inject(Container& container) override { container.Fill(_saleSystem, _messageBus); }
    // Nothing in this class subscribes to the button's clicks. They arrive through this named
    // operation, so the name must stay the one that the scene's data uses.
    void Offer(Operations& operations) override { operations("OnClick", this, &SaleButton::OnClick); }

    // Must run before Clean or a purchase, as it is here that _button is found. It runs again
    // whenever the pool hands the object out for another sale.
    void AssociateWith(const std::string& saleId)
    {
        SaleId = saleId;
        _label->SetText(saleId);
        _button = Object().Get<Older::ButtonBase>();
        _button->Initialize();
    }
    // Undoes what Complete did, so that a pooled button starts its next use enabled and with the
    // normal sprite.
    void Clean()
    {
        _button->SetInteractable(true);
        _backgroundImage->SetSprite(_normalSprite);
    }

private:
    void OnClick()
    {
        // A button that has not been given a sale yet ignores clicks.
        if (!SaleId.empty()) {
            // The first callback is for success and the second for failure. They differ only in
            // the sprite that they pass on.
            _saleSystem->Purchase(SaleId, {this, [this] { Complete(_successSprite); }},
                                  {this, [this] { Complete(_errorSprite); }});
        }
    }
    void Complete(const std::shared_ptr<Sprite>& outcome)
    {
        // The button is locked after a failure too. Another try goes through one of the new
        // buttons that the menu adds on the event below.
        _button->SetInteractable(false);
        _backgroundImage->SetSprite(outcome);
        _messageBus->Notify(SaleCompletedEvent());
    }

    Ref<Image> _backgroundImage;
    Ref<Label> _label;
    std::shared_ptr<Sprite> _normalSprite;
    std::shared_ptr<Sprite> _successSprite;
    std::shared_ptr<Sprite> _errorSprite;
    Sales::SalesSystem* _saleSystem = nullptr;
    IMessageBus* _messageBus = nullptr;
    std::string SaleId;
    Ref<Older::ButtonBase> _button;
};

/// A button for each sale that the server has for the player.
class ExampleSalesMenu : public Older::Menu {
public:
    void Describe(Fields& fields) override
    {
        Menu::Describe(fields);
        fields.Required("_salesContainer", _salesContainer).Required("_saleButtonPool", _saleButtonPool);
    }
    void Inject(Container& container) override
    {
        Menu::Inject(container);
        container.Fill(_salesWarehouse, _messageBus);
    }

private:
    using SaleCompletedEvent = SaleButton::SaleCompletedEvent;

    void InitializeInternal() override { _saleButtonPool->Initialize(); }
    void SubscribeToEventsInternal(UI::Subscriptions&) override
    {
        _messageBus->Subscribe<SaleCompletedEvent>({this, &ExampleSalesMenu::OnSalePurchased});
    }
    void UnSubscribeToEventsInternal() override
    {
        // Names the same object and method as the subscription, so that the bus can find the
        // handler to remove.
        _messageBus->UnSubscribe<SaleCompletedEvent>({this, &ExampleSalesMenu::OnSalePurchased});
    }
    Sequence ShowInternal() override
    {
        return Older::UIAnimations::AppearVertical(Group(), below, 0, ANIMATIONS_DURATION);
    }
    Sequence HideInternal() override
    {
        return Older::UIAnimations::DisappearVertical(Group(), 0, below, ANIMATIONS_DURATION);
    }
    void ShowInstantlyInternal() override { Group().SetAlpha(1); }
    void HideInstantlyInternal() override { Group().SetAlpha(0); }
    // Opening starts from a clean list, whereas a finished purchase passes false and keeps the
    // used buttons in view.
    void PreShow() override { RefreshSalesButtons(true); }

    void OnSalePurchased(const SaleCompletedEvent&) { RefreshSalesButtons(false); }
    /// Earlier buttons may stay, with what came of them.
    void RefreshSalesButtons(bool removePrevious)
    {
        if (removePrevious) {
            for (SaleButton* button : std::exchange(_buttons, {})) {
                // Cleaning comes before freeing because the pool may hand the same object out
                // again in the loop below, within this very call.
                button->Clean();
                _saleButtonPool->Free(button->Object());
            }
        }
        // Walks the warehouse as it stands now. If two sales are listed and both are still there
        // after a purchase, the two used buttons stay and two new ones follow, which makes four.
        for (const auto& [id, sale] : *_salesWarehouse) {
            SceneObject& object = _saleButtonPool->Provide();
            if (auto* button = object.Get<SaleButton>()) {
                // A pooled object may still carry the scale of its last use, so it is set back to
                // full size.
                object.SetLocalScale({1, 1, 1});
                button->AssociateWith(id);
                object.SetParent(_salesContainer.Get());
                _buttons.push_back(button);
            }
        }
    }

    Ref<SceneObject> _salesContainer;
    Ref<ObjectPool> _saleButtonPool;
    GameData::DataWarehouse<Sales::Sale>* _salesWarehouse = nullptr;
    IMessageBus* _messageBus = nullptr;
    std::vector<SaleButton*> _buttons; // the pool's
};

} // namespace

void AddExampleSalesTypes(Types& types)
{
    types.Add<ExampleSalesMenu, SaleButton>();
}

} // namespace Velmora::Samples
