/*
 * Shows one apartment's tenants as tabs and offers automation, an upgrade or the shop for the
 * selected one. The controller keeps the apartment id from SetData, builds the model from it in
 * CreateModel, and the view spawns a widget for each tenant and selects the first. Clicks travel
 * from the view through the listener interface back to the controller, which calls the use cases
 * and refreshes the view. The models wrap live card and apartment controllers, so a refresh
 * rereads their state without building a new model. Showing the menu also marks its found cards as
 * checked.
 */
#include <fmt/format.h>

#include <algorithm>

#include "economy/cards/CardLevelStage.h"
#include "economy/cards/CardWidgets.h"
#include "economy/cards/CardsInstaller.h"
#include "economy/cards/CardsUseCases.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "kernel/texts/FormatUtils.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/TabButtonsGroup.h"
#include "ui/framework/UISystem.h"

namespace Velmora::Cards {
namespace {

/// A card in the apartment that it belongs to.
class TenantWidgetModel : public CardWidgetModel {
public:
    // Keeps a reference to the apartment, which must outlive this model; later changes to it show
    // up without a new model.
    TenantWidgetModel(const Generators::IGeneratorController& generator, const ICardController& card)
        : CardWidgetModel(card), _generator(generator)
    {}

    /// The one who runs the home.
    bool IsMainTenant() const { return Home().PrimaryCard == Id(); }
    std::string AutomationLevel() const { return LevelText(Home().AutomationLevel); }
    // The required level itself is enough: at AutomationLevel 3, a card of level 3 passes and one
    // of level 2 does not.
    bool MeetAutomationRequirement() const { return Card().Level >= Home().AutomationLevel; }
    // Turns false once the apartment is automated, which is what brings the upgrade button back in
    // RefreshActions.
    bool ShouldAutomate() const
    {
        return IsMainTenant() && MeetAutomationRequirement() && !_generator.Model().IsAutomated;
    }
    /// The keys come first, and they change no rent.
    bool OffersNextBonus() const override { return CardWidgetModel::OffersNextBonus() && !ShouldAutomate(); }

private:
    const Generators::GeneratorStaticModel& Home() const { return *_generator.Model().StaticModel; }

    const Generators::IGeneratorController& _generator;
};

/// An apartment and its tenants, the main one first.
class TenantsMenuModel {
public:
    // Throws std::invalid_argument when the apartment is unknown or none of its cards can be
    // found, so a finished model has an apartment and at least one tenant.
    TenantsMenuModel(Container& container, const std::string& generatorId, bool onlyMainCard)
    {
        container.Fill(_localization, _formatUtils, _cardsSystem);
        _generator = container.Get<Generators::IGeneratorsSystem>().Find(generatorId);
        if (!_generator) {
            throw std::invalid_argument("there is no apartment " + generatorId);
        }
        // The order here becomes the order of the tabs. With primary card b and the list a, b, c,
        // the tenants are b, a, c; the filter below keeps b from appearing twice.
        std::vector<std::string> cards{Home().PrimaryCard};
        if (!onlyMainCard) {
            std::ranges::copy_if(Home().Cards, std::back_inserter(cards),
                                 [&](const std::string& card) { return card != Home().PrimaryCard; });
        }
        for (const std::string& id : cards) {
            // Ids without a card are skipped. If the primary card is among them, the first tenant
            // is another one, so IsMainTenant compares ids and not positions.
            if (const ICardController* card = _cardsSystem->Find(id)) {
                Tenants.push_back(container.Make<TenantWidgetModel>(*_generator, *card));
            }
        }
        // The view selects tenant 0 as soon as it gets the model, so an empty list must not get
        // that far.
        if (Tenants.empty()) {
            throw std::invalid_argument("nobody lives in " + generatorId);
        }
    }

    const std::string& GeneratorId() const { return _generator->Model().Id; }
    std::string ApartmentName() const { return _localization->Text("UI_APARTMENT_" + Home().Tag); }
    bool IsAutomated() const { return _generator->Model().IsAutomated; }
    /// What all of its tenants together make of the rent.
    std::string CombinedProfit() const
    {
        // Bonuses multiply, and a card that is missing or at level 0 counts as 1: bonuses 2 and 3
        // beside a level 0 card give 6. The product runs over the apartment's whole card list and
        // not over Tenants, so onlyMainCard does not change it.
        float factor = 1;
        for (const std::string& id : Home().Cards) {
            const ICardController* card = _cardsSystem->Find(id);
            factor *= card && card->Model().Level > 0 ? card->Model().BonusValue() : 1;
        }
        return _localization->Format(
            "UI_TENANTS_COMBINED_PROFIT", "UI",
            {fmt::format("<sprite name=icon_money> <size=130%>{}</size>", _formatUtils->ToXValue(factor))});
    }

    // Owns the tenant models. The widgets and the view's selection hold plain pointers to them, so
    // these must not be used after the model is gone.
    std::vector<std::unique_ptr<TenantWidgetModel>> Tenants;

private:
    const Generators::GeneratorStaticModel& Home() const { return *_generator->Model().StaticModel; }

    const Generators::IGeneratorController* _generator = nullptr;
    ICardsSystem* _cardsSystem = nullptr;
    FormatUtils* _formatUtils = nullptr;
    Localization* _localization = nullptr;
};

/// A tenant's card, which says who runs the home.
class TenantWidget : public UI::ModelWidget<const TenantWidgetModel*> {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_card", _card).Required("_automationTab", _automationTab);
    }

protected:
    // The tab is set here and not on refresh, because who is the main tenant depends on fixed ids
    // and not on the card's progress.
    void SetDataInternal(const TenantWidgetModel* const& model) override
    {
        _card->SetData(model);
        _automationTab->SetActive(model->IsMainTenant());
    }
    void RefreshInternal() override { _card->Refresh(); }

private:
    Ref<CardWidget> _card;
    Ref<SceneObject> _automationTab;
};

class TenantWidgetPool : public UI::WidgetPool<TenantWidget, const TenantWidgetModel*> {};

// What the view reports to its controller. Cards and apartments are passed by id, so the receiver
// looks up or forwards them without touching the view's models.
struct ITenantsMenuViewEventsListener {
    virtual ~ITenantsMenuViewEventsListener() = default;
    virtual void GoToShop() = 0;
    virtual void OnUpgradeButtonClicked(const std::string& cardId) = 0;
    virtual void OnUpgradeNoResourcesButtonClicked(const std::string& cardId) = 0;
    virtual void OnAutomateButtonClicked(const std::string& generatorId) = 0;
};

/// The tenants side by side, and below them what can be done with the selected one.
class TenantsMenuView : public UI::OstMenuView<TenantsMenuModel, ITenantsMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override;
    void Refresh() override;

protected:
    void SetModelInternal(TenantsMenuModel* model) override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;

private:
    void RefreshActions();
    void Select(int index);
    // Select only hands the tenant to the widgets; the refresh is what updates the requirement
    // text and the buttons for it.
    void OnTabSelected(int index)
    {
        Select(index);
        Refresh();
    }
    void OnAutomateClicked() { _listener->OnAutomateButtonClicked(_model->GeneratorId()); }
    // The selection is read at the moment of the click, so one subscription serves all tabs.
    void OnUpgradeClicked() { _listener->OnUpgradeButtonClicked(_selectedTenant->Id()); }
    void OnPurchaseClicked() { _listener->OnUpgradeNoResourcesButtonClicked(_selectedTenant->Id()); }

    Ref<UI::TabButtonsGroup> _tabButtonsGroup;
    Ref<Label> _apartmentLabel;
    Ref<TenantWidgetPool> _tenantsPool;
    /// The tabs; a tenant alone needs none.
    Ref<SceneObject> _bottomTab;
    Ref<SceneObject> _automationTab;
    Ref<SceneObject> _requirementMetBg;
    Ref<SceneObject> _requirementPendingBg;
    Ref<Label> _requirementLabel;
    Ref<SceneObject> _requirementCheck;
    Ref<Label> _combinedProfitLabel;
    Ref<CardBonusWidget> _bonus;
    Ref<CardUpgradeButton> _upgradeButton;
    Ref<UI::BaseButton> _shopButton;
    Ref<SceneObject> _maxTab;
    Ref<UI::BaseButton> _automateButton;
    Ref<SceneObject> _automatedTab;
    Ref<CardLevelStage> _levelStage;
    // Points into the model's Tenants. It is null until Select runs, and Refresh and the upgrade
    // handlers use it unchecked.
    const TenantWidgetModel* _selectedTenant = nullptr;
};

void TenantsMenuView::Describe(Fields& fields)
{
    OstMenuView::Describe(fields);
    fields.Required("_tabButtonsGroup", _tabButtonsGroup).Required("_apartmentLabel", _apartmentLabel);
    fields.Required("_tenantsPool", _tenantsPool).Required("_bottomTab", _bottomTab);
    fields.Required("_automationTab", _automationTab).Required("_requirementMetBg", _requirementMetBg);
    fields.Required("_requirementPendingBg", _requirementPendingBg);
    fields.Required("_requirementLabel", _requirementLabel).Required("_requirementCheck", _requirementCheck);
    fields.Required("_combinedProfitLabel", _combinedProfitLabel).Required("_bonus", _bonus);
    fields.Required("_upgradeButton", _upgradeButton).Required("_shopButton", _shopButton);
    fields.Required("_maxTab", _maxTab).Required("_automateButton", _automateButton);
    fields.Required("_automatedTab", _automatedTab).Required("_levelStage", _levelStage);
}

// Old widgets go first, since they point at tenants of the model they were spawned for. Select
// reads _model and not the parameter, so _model must already be set when this runs.
void TenantsMenuView::SetModelInternal(TenantsMenuModel* model)
{
    _tenantsPool->DespawnWidgets();
    for (const auto& tenant : model->Tenants) {
        _tenantsPool->SpawnWidget(tenant.get());
    }
    _tabButtonsGroup->SelectInstantly(0);
    // Called directly, so the first tenant is selected whether or not the tab group reports its
    // instant selection.
    Select(0);
}

void TenantsMenuView::Select(int index)
{
    // A wrong index throws std::out_of_range; a negative one becomes a huge unsigned number and
    // throws as well.
    _selectedTenant = _model->Tenants.at(static_cast<std::size_t>(index)).get();
    _bonus->SetData(_selectedTenant);
    _upgradeButton->SetData(_selectedTenant);
    _levelStage->SetData(_selectedTenant);
}

// Needs a model and a selected tenant. It covers both what belongs to the apartment and what
// belongs to the selection, so it serves after a tab change as well as after an upgrade.
void TenantsMenuView::Refresh()
{
    _apartmentLabel->SetText(_model->ApartmentName());
    _tenantsPool->RefreshWidgets();
    _combinedProfitLabel->SetText(_model->CombinedProfit());
    // Beside one tenant alone it would only repeat his rent, or count people who are not shown.
    _combinedProfitLabel->Object().SetActive(_model->Tenants.size() > 1);
    _requirementLabel->SetText(_selectedTenant->AutomationLevel());
    _bonus->Refresh();
    _upgradeButton->Refresh();
    _levelStage->Refresh();
    _bottomTab->SetActive(_model->Tenants.size() > 1);
    RefreshActions();
}

// Picks the actions from two independent facts: whether the home is automated and the state of the
// selected card. For a main tenant who meets the requirement of a home not yet automated, the
// automate button takes the place of the upgrade button; after automation they swap.
void TenantsMenuView::RefreshActions()
{
    const TenantWidgetModel& tenant = *_selectedTenant;
    const bool isAutomated = _model->IsAutomated();
    const bool meetsRequirement = tenant.MeetAutomationRequirement();
    // At most one of these two is shown, and neither for a tenant who is not the main one.
    _automationTab->SetActive(tenant.IsMainTenant() && !isAutomated);
    _automatedTab->SetActive(tenant.IsMainTenant() && isAutomated);
    _automateButton->Object().SetActive(tenant.ShouldAutomate());
    _requirementCheck->SetActive(meetsRequirement);
    _requirementMetBg->SetActive(meetsRequirement);
    _requirementPendingBg->SetActive(!meetsRequirement);

    using enum CardWidgetModel::eState;
    // A card not found while the shop is unavailable gets none of the three below. The max tab
    // does not look at ShouldAutomate, so it can stand beside the automate button.
    _shopButton->Object().SetActive(tenant.State() == NOT_FOUND && tenant.IsShopAvailable());
    _upgradeButton->Object().SetActive(tenant.State() == AVAILABLE && !tenant.ShouldAutomate());
    _maxTab->SetActive(tenant.State() == MAX);
}

void TenantsMenuView::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    // Without a model there is no selection either, and the handlers of the view itself would
    // dereference one or the other.
    if (!_model) {
        return; // nobody lives there
    }
    on(_automateButton, &UI::BaseButton::onClick, {this, &TenantsMenuView::OnAutomateClicked});
    on(_upgradeButton, &UI::BaseButton::onClick, {this, &TenantsMenuView::OnUpgradeClicked});
    // The same button reports a click without enough resources as a separate event, which leads to
    // the purchase menu instead of LevelUp.
    on(_upgradeButton, &UI::BuyButton::onClickNoResources, {this, &TenantsMenuView::OnPurchaseClicked});
    on(_shopButton, &UI::BaseButton::onClick, {_listener, &ITenantsMenuViewEventsListener::GoToShop});
    on(_tabButtonsGroup, &UI::TabButtonsGroup::onTabSelected, {this, &TenantsMenuView::OnTabSelected});
}

// Creates the model and carries out what the view reports, by way of the use cases and the UI
// system.
class TenantsMenuController
    : public UI::OstMenuController<TenantsMenuView, TenantsMenuModel, ITenantsMenuViewEventsListener>,
      public ITenantsMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_cardsSystem, _cardsUseCases, _uiSystem);
        container.FillOptional(_generatorsUseCases); // menus can be looked at without a building
        // Kept because the model is built later, in CreateModel, and fills its own services from
        // the container.
        _container = &container;
    }
    // Only stores the choice, so it has to come before CreateModel; a model that already exists
    // stays as it is.
    void SetData(const std::string& generatorId, bool onlyMainCard) override
    {
        _generatorId = generatorId;
        _onlyMainCard = onlyMainCard;
    }

    void GoToShop() override { _uiSystem->ShowMenu("SHOP"); }
    void OnUpgradeButtonClicked(const std::string& cardId) override
    {
        // LevelUp checks the conditions again and does nothing if they fail, so a click on an
        // outdated button buys nothing.
        _cardsUseCases->LevelUp(cardId);
        CastedView().Refresh();
    }
    void OnUpgradeNoResourcesButtonClicked(const std::string& cardId) override
    {
        ShowPurchaseResourcesMenu(*_uiSystem, cardId);
    }
    void OnAutomateButtonClicked(const std::string& generatorId) override
    {
        // Without the generators' use cases the click only redraws the menu.
        if (_generatorsUseCases) {
            _generatorsUseCases->Automate(generatorId);
        }
        CastedView().Refresh();
    }

protected:
    std::unique_ptr<TenantsMenuModel> CreateModel() override
    {
        return std::make_unique<TenantsMenuModel>(*_container, _generatorId, _onlyMainCard);
    }
    // Clears the state that CardsUseCases::AnyCardNotChecked looks for. Cards not found yet are
    // left alone, so they still count as unchecked when they are found later. With onlyMainCard,
    // just the tenants in the model are marked.
    void PostShow() override
    {
        const TenantsMenuModel* model = CastedView().Model();
        if (!model) {
            return; // there is no such apartment
        }
        for (const auto& tenant : model->Tenants) {
            // The lookup is repeated because the tenant model gives only const access. The
            // constructor kept just ids that Find knew, so the result is used without a null
            // check.
            if (ICardController* card = _cardsSystem->Find(tenant->Id()); card->Model().IsFound()) {
                card->SetCardChecked();
            }
        }
    }

private:
    Container* _container = nullptr;
    ICardsSystem* _cardsSystem = nullptr;
    CardsUseCases* _cardsUseCases = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    UI::UISystem* _uiSystem = nullptr;
    std::string _generatorId;
    bool _onlyMainCard = false;
};

} // namespace

// The classes sit in an unnamed namespace, so code elsewhere cannot name them; this function
// registers them on its behalf.
void AddTenantsMenuTypes(Types& types)
{
    types.Add<TenantsMenuController, TenantsMenuView, TenantWidget, TenantWidgetPool>();
}

} // namespace Velmora::Cards
