/*
 * Shows what a card still lacks and sells all of it together for gems. SetData names the card,
 * CreateModel then asks the conversors what is missing and what it costs, and the view draws its
 * rows and its buy button from that model. Clicks come back through the listener interface to the
 * controller, which either converts behind the loading screen or opens the shop at its gems. A
 * paid purchase hides the menu, one that is not paid brings up PURCHASE_OFFLINE.
 */
#include <algorithm>

#include "data/looks/VisualSettings.h"
#include "economy/cards/CardsPorts.h"
#include "economy/conversors/ConversorsInstaller.h"
#include "economy/conversors/ConversorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Types.h"
#include "monetization/shop/ShopPorts.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/UISystem.h"
#include "ui/shell/LoadingUseCases.h"
#include "ui/shell/widgets/IconLabelWidget.h"

namespace Velmora::Conversors {
namespace {

// The getters return references into this object, so what they give is valid only as long as the
// model lives.
struct NotEnoughtResourcesMenuModel : Cards::INotEnoughtResourcesMenuModel {
    std::vector<UI::IconLabelWidgetModel> resourcesModels;
    std::vector<UI::ResourceCost> buyButtonModel;
    // Feeds three of the getters; the rows and the price are worked out from it too, so it must
    // not change after CreateModel.
    Currencies::PurchaseSaveModel missing;

    const std::string& CardId() const override { return missing.cardId; }
    const std::vector<UI::IconLabelWidgetModel>& ResourcesModels() const override { return resourcesModels; }
    const std::vector<UI::ResourceCost>& BuyButtonModel() const override { return buyButtonModel; }
    const OrderedMap<int>& CardFragments() const override { return missing.cardFragments; }
    const OrderedMap<int>& Resources() const override { return missing.resources; }
};

struct INotEnoughtResourcesMenuViewEventsListener {
    virtual ~INotEnoughtResourcesMenuViewEventsListener() = default;
    virtual void OnBuyButtonClicked(const Cards::INotEnoughtResourcesMenuModel& model) = 0;
    virtual void OnNoResourceButonClicked() = 0;
};

/// What is missing, and one price for all of it.
class NotEnoughtResourcesMenuView : public UI::OstMenuView<Cards::INotEnoughtResourcesMenuModel,
                                                           INotEnoughtResourcesMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        // Both are required because Refresh and the subscriptions use them without asking whether
        // they are there.
        fields.Required("_buyButton", _buyButton).Required("_iconLabelWidgetPool", _iconLabelWidgetPool);
    }
    void Refresh() override
    {
        // The old rows go first, so that a repeated Refresh starts without those of the previous
        // model.
        _iconLabelWidgetPool->DespawnWidgets();
        _iconLabelWidgetPool->SpawnWidgets(_model->ResourcesModels());
        _iconLabelWidgetPool->RefreshWidgets();
        _buyButton->SetData(_model->BuyButtonModel());
    }

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        // This click takes a detour through OnBuyClicked because the listener needs the model with
        // it; the other one carries nothing and goes straight to the listener.
        on(_buyButton, &UI::BaseButton::onClick, {this, &NotEnoughtResourcesMenuView::OnBuyClicked});
        on(_buyButton, &UI::BuyButton::onClickNoResources,
           {_listener, &INotEnoughtResourcesMenuViewEventsListener::OnNoResourceButonClicked});
    }

private:
    void OnBuyClicked() { _listener->OnBuyButtonClicked(*_model); }

    Ref<UI::BuyButton> _buyButton;
    Ref<UI::IconLabelWidgetPool> _iconLabelWidgetPool;
};

class NotEnoughtResourcesMenuController
    : public UI::OstMenuController<NotEnoughtResourcesMenuView, Cards::INotEnoughtResourcesMenuModel,
                                   INotEnoughtResourcesMenuViewEventsListener>,
      public Cards::INotEnoughtResourcesMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_assets, _cardsSystem, _conversorsUseCases, _cultures, _loadingUseCases,
                       _shopMenuService, _uiSystem);
    }
    // Has to come before the model is created: CreateModel reads the id, and a model that exists
    // already keeps its own.
    void SetData(const std::string& cardId) override { _cardId = cardId; }

    void OnBuyButtonClicked(const Cards::INotEnoughtResourcesMenuModel& model) override
    {
        // CreateModel puts exactly one price into the list, so front() has something to return. At
        // a price of 0 or less nothing is bought and the menu stays as it is.
        if (model.BuyButtonModel().front().amount <= 0) {
            return;
        }
        // A copy, which the callback below captures by value: the purchase then no longer depends
        // on the model of the view, however late the callback runs.
        const Currencies::PurchaseSaveModel missing{model.CardId(), model.CardFragments(), model.Resources()};
        const auto buy = [this, missing](const UI::LoadingUseCases::Answer& answer) {
            _conversorsUseCases->Convert(missing, answer);
        };
        // Without payment this menu is not hidden here, so the player can try again from it.
        const auto end = [this](bool isPaid) {
            if (isPaid) {
                _uiSystem->HideMenu(*this);
            } else {
                _uiSystem->ShowMenu("PURCHASE_OFFLINE");
            }
        };
        _loadingUseCases->ActBehindLoading({this, buy}, {this, end});
    }
    void OnNoResourceButonClicked() override { _shopMenuService->OpenShop(Shop::eShopSection::GEMS); }

protected:
    std::unique_ptr<Cards::INotEnoughtResourcesMenuModel> CreateModel() override;

private:
    std::string _cardId;
    Assets* _assets = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    ConversorsUseCases* _conversorsUseCases = nullptr;
    Cultures* _cultures = nullptr;
    UI::LoadingUseCases* _loadingUseCases = nullptr;
    Shop::IShopMenuService* _shopMenuService = nullptr;
    UI::UISystem* _uiSystem = nullptr;
};

// Asks once for what is missing and derives both the rows and the price from that answer, so that
// the player pays for exactly what he sees.
std::unique_ptr<Cards::INotEnoughtResourcesMenuModel> NotEnoughtResourcesMenuController::CreateModel()
{
    auto model = std::make_unique<NotEnoughtResourcesMenuModel>();
    model->missing = _conversorsUseCases->FindMissing(_cardId);
    // Binds by the order of the members of PurchaseSaveModel; a member added or moved there has to
    // be followed here.
    const auto& [cardId, cardFragments, resources] = model->missing;
    // Generic, since cards and currencies have different types of looks. Without looks the row has
    // no icon but still tells its amount.
    const auto add = [&](const auto* looks, int amount) {
        model->resourcesModels.push_back(
            {looks ? looks->icon : nullptr, _cultures->Current().Format(amount, "N0")});
    };
    const auto cards = CardsSettings::GetSettings(*_assets);
    for (const auto& [id, amount] : cardFragments) {
        add(cards ? cards->GetCardSettings(_cardsSystem->Find(id)->Model().StaticModel->Rarity) : nullptr,
            amount);
    }
    const auto currencies = CurrencyUISettings::GetSettings(*_assets);
    for (const auto& [id, amount] : resources) {
        add(currencies ? currencies->GetUISettings(id) : nullptr, amount);
    }
    const int price = _conversorsUseCases->CalculateConvertPrize(cardFragments, resources);
    // The one entry that OnBuyButtonClicked relies on.
    model->buyButtonModel = {{"gems", static_cast<double>(price)}};
    return model;
}

} // namespace

// Both classes are hidden in the unnamed namespace, so other files can't name them; this
// registration makes them known.
void AddConversorsTypes(Types& types)
{
    types.Add<NotEnoughtResourcesMenuController, NotEnoughtResourcesMenuView>();
}

} // namespace Velmora::Conversors
