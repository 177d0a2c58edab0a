/*
 * Holds the menus of the cards: the whole collection, a single card, and the card that a new
 * building brings, along with the badge for cards not yet looked at. Each menu has a controller
 * that creates the model, and a view that shows it and reports clicks back through a listener
 * interface. Two of the controllers are told, or find out, which card is meant before their model
 * is created, and CreateModel throws when there is none. The classes stay in an unnamed namespace;
 * others reach them through the menu interfaces and the type registration at the end.
 */
#include <algorithm>

#include "economy/cards/CardLevelStage.h"
#include "economy/cards/CardWidgets.h"
#include "economy/cards/CardsInstaller.h"
#include "economy/cards/CardsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "kernel/enums/Enums.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/UISystem.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"

namespace Velmora::Cards {
namespace {

// ---- the collection

/// Every card there is, in three lists. Common ones come first, then those of earlier buildings.
class CardsMenuModel {
public:
    enum class eFilter { TENANTS, ALL };
    using Cards = std::vector<const CardWidgetModel*>;

    // Builds a model for each card once, then sorts by rarity and, within a rarity, by the level
    // that unlocks it. So a common card of level 5 comes before a rarer one of level 2. The sort
    // is stable: cards equal in both keep the order that the system gave them.
    explicit CardsMenuModel(Container& container)
    {
        container.Fill(_cultures, _cardsUseCases);
        for (const ICardController* card : container.Get<ICardsSystem>().Cards()) {
            _cards.push_back(container.Make<CardWidgetModel>(*card));
        }
        std::ranges::stable_sort(_cards, {}, [](const auto& card) {
            const CardStaticModel& rules = *card->Card().StaticModel;
            return std::pair(rules.Rarity, rules.UnlockAtLevel);
        });
    }

    // Ignores the filter and counts locked cards in the total: with 12 found out of 40 it reads
    // "12/40" in either view.
    std::string CardsAmount() const
    {
        const auto found = std::ranges::count_if(_cards, [](const auto& card) { return IsFound(*card); });
        return _cultures->Current().Format(found, "N0") + '/' +
               _cultures->Current().Format(_cards.size(), "N0");
    }
    // This and the next two lists don't overlap. With the filter ALL, a card lands in exactly one
    // of them: found, not found but unlocked, or not found and locked.
    Cards FoundCards(eFilter filter) const
    {
        return Pick([filter](const CardWidgetModel& card) { return IsFound(card) && IsOf(card, filter); });
    }
    Cards NotFoundCards(eFilter filter) const
    {
        return Pick([this, filter](const CardWidgetModel& card) {
            return !IsFound(card) && IsOf(card, filter) && !_cardsUseCases->IsLockedByLevel(card.Id());
        });
    }
    Cards LockedCards(eFilter filter) const
    {
        return Pick([this, filter](const CardWidgetModel& card) {
            return !IsFound(card) && _cardsUseCases->IsLockedByLevel(card.Id()) &&
                   (filter == eFilter::ALL || _cardsUseCases->HasApartmentAssociated(card.Id()));
        });
    }

private:
    static bool IsFound(const CardWidgetModel& card) { return card.Card().IsFound(); }
    static bool IsOf(const CardWidgetModel& card, eFilter filter)
    {
        // TagIcon is true just for cards of the type "TENANT", so it doubles as the test for
        // tenants.
        return filter == eFilter::ALL || card.TagIcon();
    }
    // Keeps the sorted order. The pointers belong to this model, so the widgets that get them
    // mustn't use them after it is gone.
    template <class Test>
    Cards Pick(const Test& test) const
    {
        Cards picked;
        for (const auto& card : _cards) {
            if (test(*card)) {
                picked.push_back(card.get());
            }
        }
        return picked;
    }

    std::vector<std::unique_ptr<CardWidgetModel>> _cards;
    CardsUseCases* _cardsUseCases = nullptr;
    Cultures* _cultures = nullptr;
};

/// Cards in three sections: found, still to be found, and those of later buildings.
class CardsMenuView : public UI::OstMenuView<CardsMenuModel, ICardWidgetEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_scroll", _scroll).Required("_cardsAmount", _cardsAmount);
        fields.Required("_filterButtonTenants", _filterButtonTenants);
        fields.Required("_filterButtonAll", _filterButtonAll);
        fields.Required("_foundSection", _foundSection).Required("_notFoundSection", _notFoundSection);
        fields.Required("_lockedSection", _lockedSection);
    }

    void Refresh() override
    {
        const bool showsAll = _filter == CardsMenuModel::eFilter::ALL;
        // Only the button for the other filter is visible: while all cards are shown, it is the
        // one that leads to the tenants.
        _filterButtonTenants->Object().SetActive(showsAll);
        _filterButtonAll->Object().SetActive(!showsAll);
        _cardsAmount->SetText(_model->CardsAmount());
        Fill(*_foundSection, _model->FoundCards(_filter));
        Fill(*_notFoundSection, _model->NotFoundCards(_filter));
        Fill(*_lockedSection, _model->LockedCards(_filter));
    }

protected:
    // A new model starts with all cards, whatever was chosen the last time.
    void SetModelInternal(CardsMenuModel*) override { _filter = CardsMenuModel::eFilter::ALL; }
    void SetListenerInternal(ICardWidgetEventsListener* listener) override
    {
        // A card can be touched only where it has a listener, so the sections are given the one of
        // this view.
        for (CardWidgetPool* section : {_foundSection.Get(), _notFoundSection.Get(), _lockedSection.Get()}) {
            section->SetListener(listener);
        }
    }
    void PreShow() override { _scroll->SetPosition({0, 1}); }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_filterButtonTenants, &UI::BaseButton::onClick, {this, &CardsMenuView::OnFilterClicked});
        on(_filterButtonAll, &UI::BaseButton::onClick, {this, &CardsMenuView::OnFilterClicked});
    }

private:
    // Rebuilds a section from nothing. The old widgets go first, because the new list may be
    // shorter, longer or of other cards, and an empty section is hidden altogether.
    static void Fill(CardWidgetPool& section, const CardsMenuModel::Cards& cards)
    {
        section.DespawnWidgets();
        section.SpawnWidgets(cards);
        section.RefreshWidgets();
        section.Object().SetActive(!cards.empty());
    }
    // Serves both buttons. Since only one of them is visible at a time, switching to the other
    // filter is right for either.
    void OnFilterClicked()
    {
        using enum CardsMenuModel::eFilter;
        _filter = _filter == ALL ? TENANTS : ALL;
        Refresh();
        _scroll->SetPosition({0, 1}); // another list begins at its first card
    }

    Ref<ScrollView> _scroll;
    Ref<Label> _cardsAmount;
    Ref<UI::BaseButton> _filterButtonTenants;
    Ref<UI::BaseButton> _filterButtonAll;
    Ref<CardWidgetPool> _foundSection;
    Ref<CardWidgetPool> _notFoundSection;
    Ref<CardWidgetPool> _lockedSection;
    CardsMenuModel::eFilter _filter = CardsMenuModel::eFilter::ALL;
};

class CardsMenuController
    : public UI::OstMenuController<CardsMenuView, CardsMenuModel, ICardWidgetEventsListener> {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_uiSystem);
        // Kept for CreateModel, which makes the card models later, so the container has to outlive
        // this controller.
        _container = &container;
    }
    void OnCardClicked(const std::string& cardId) override
    {
        // The id is stored before the menu is shown, because the info menu creates its model from
        // it. Without that menu a touch does nothing.
        if (auto* info = _uiSystem->FindController<ICardInfoMenu>("CARD_INFO")) {
            info->SetData(cardId, false);
            _uiSystem->ShowMenu("CARD_INFO");
        }
    }

protected:
    // Cards are gathered and sorted anew for each model, while the found state is read live by the
    // lists.
    std::unique_ptr<CardsMenuModel> CreateModel() override
    {
        return std::make_unique<CardsMenuModel>(*_container);
    }

private:
    Container* _container = nullptr;
    UI::UISystem* _uiSystem = nullptr;
};

// ---- one card

struct CardInfoMenuModel {
    std::unique_ptr<CardWidgetModel> Card;
    // For a card that is merely on offer, the view shows a label in place of the shop button, the
    // upgrade button and the maximum sign.
    bool IsOfferCard = false;
};

struct ICardInfoMenuViewEventsListener {
    virtual ~ICardInfoMenuViewEventsListener() = default;
    virtual void ShowShopMenu() = 0;
    virtual void ShowPurchaseResourcesMenu(const std::string& cardId) = 0;
    virtual void UpgradeCard(const std::string& id) = 0;
};

/// Who is on the card, what it makes better, and what can be done about it.
class CardInfoMenuView : public UI::OstMenuView<CardInfoMenuModel, ICardInfoMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_name", _name).Required("_cardType", _cardType).Required("_rarity", _rarity);
        fields.Required("_description", _description).Required("_offerLabel", _offerLabel);
        fields.Required("_rarityTab", _rarityTab).Required("_cardWidget", _cardWidget);
        fields.Required("_bonusWidget", _bonusWidget).Required("_upgradeButton", _upgradeButton);
        fields.Required("_shopButton", _shopButton).Required("_maxTab", _maxTab);
        fields.Required("_levelStage", _levelStage);
    }

    void Refresh() override
    {
        const CardWidgetModel& card = *_model->Card;
        _name->SetText(card.Name());
        _cardType->SetText(card.CardType());
        _rarity->SetText(card.Rarity());
        _description->SetText(card.Description());
        _cardWidget->Refresh();
        _bonusWidget->Refresh();
        _upgradeButton->Refresh();
        // Here a level bought a moment ago is noticed: UpgradeCard raises the level and refreshes
        // the view, and the stage compares it with the level of the refresh before.
        _levelStage->Refresh();

        using enum CardWidgetModel::eState;
        // At most one of these four shows. NOT_FOUND leads to the shop if it is open to the
        // player, AVAILABLE to the upgrade, and MAX to its sign. A LOCKED card gets none of them,
        // and an offer gets only its label.
        const bool isOffer = _model->IsOfferCard;
        _shopButton->Object().SetActive(!isOffer && card.State() == NOT_FOUND && card.IsShopAvailable());
        _upgradeButton->Object().SetActive(!isOffer && card.State() == AVAILABLE);
        _maxTab->SetActive(!isOffer && card.State() == MAX);
        _offerLabel->SetActive(isOffer);
    }

protected:
    // The children get bare pointers to the card that the menu model owns. Setting them also
    // resets the level watches, so opening the menu for a card of a higher level celebrates
    // nothing.
    void SetModelInternal(CardInfoMenuModel* model) override
    {
        _cardWidget->SetData(model->Card.get());
        _bonusWidget->SetData(model->Card.get());
        _upgradeButton->SetData(model->Card.get());
        _levelStage->SetData(model->Card.get());
        // Set once and not at each refresh, since it depends on the rarity, which a new level
        // doesn't touch.
        _rarityTab->SetSprite(model->Card->Background());
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        if (!_model) {
            return; // there was no such card
        }
        // One button, two events: the first asks for the level itself, the second leads to buying
        // what is missing. CardUpgradeButton counts fragments as well as blueprints when it is
        // asked whether there is enough.
        on(_upgradeButton, &UI::BaseButton::onClick, {this, &CardInfoMenuView::OnUpgradeClicked});
        on(_upgradeButton, &UI::BuyButton::onClickNoResources, {this, &CardInfoMenuView::OnPurchaseClicked});
        on(_shopButton, &UI::BaseButton::onClick,
           {_listener, &ICardInfoMenuViewEventsListener::ShowShopMenu});
    }

private:
    void OnUpgradeClicked() { _listener->UpgradeCard(_model->Card->Id()); }
    void OnPurchaseClicked() { _listener->ShowPurchaseResourcesMenu(_model->Card->Id()); }

    Ref<Label> _name;
    Ref<Label> _cardType;
    Ref<Label> _rarity;
    Ref<Label> _description;
    Ref<SceneObject> _offerLabel;
    Ref<Image> _rarityTab;
    Ref<CardWidget> _cardWidget;
    Ref<CardBonusWidget> _bonusWidget;
    Ref<CardUpgradeButton> _upgradeButton;
    Ref<UI::BaseButton> _shopButton;
    Ref<SceneObject> _maxTab;
    Ref<CardLevelStage> _levelStage;
};

class CardInfoMenuController
    : public UI::OstMenuController<CardInfoMenuView, CardInfoMenuModel, ICardInfoMenuViewEventsListener>,
      public ICardInfoMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_cardsSystem, _cardsUseCases, _uiSystem);
        _container = &container;
    }
    // Only stores the choice. It takes effect when the next model is created, so it has to be
    // called before the menu is shown.
    void SetData(const std::string& cardId, bool isOfferCard) override
    {
        _cardId = cardId;
        _isOfferCard = isOfferCard;
    }

    void ShowShopMenu() override { _uiSystem->ShowMenu("SHOP"); }
    void ShowPurchaseResourcesMenu(const std::string& cardId) override
    {
        // The namespace is needed, because the member of the same name hides the free function.
        Cards::ShowPurchaseResourcesMenu(*_uiSystem, cardId);
    }
    void UpgradeCard(const std::string& id) override
    {
        _cardsUseCases->LevelUp(id);
        // The view reads the card again, whatever came of the call. If the level stayed as it was,
        // no watch sees a rise and nothing is celebrated.
        CastedView().Refresh();
    }

protected:
    std::unique_ptr<CardInfoMenuModel> CreateModel() override
    {
        const ICardController* card = _cardsSystem->Find(_cardId);
        if (!card) {
            // An unknown id ends here, so the rest of the menu can count on a model with a card in
            // it.
            throw std::invalid_argument("there is no card " + _cardId);
        }
        return std::make_unique<CardInfoMenuModel>(
            CardInfoMenuModel{_container->Make<CardWidgetModel>(*card), _isOfferCard});
    }
    // The card counts as looked at once the menu has been shown. Widgets that show the "new" sign
    // drop it at their next refresh. The lookup is repeated because the model holds the card for
    // reading only.
    void PostShow() override
    {
        if (ICardController* card = _cardsSystem->Find(_cardId)) {
            card->SetCardChecked();
        }
    }

private:
    Container* _container = nullptr;
    ICardsSystem* _cardsSystem = nullptr;
    CardsUseCases* _cardsUseCases = nullptr;
    UI::UISystem* _uiSystem = nullptr;
    std::string _cardId;
    bool _isOfferCard = false;
};

// ---- the card of a new building

class NewCardsMenuModel : public INewCardsMenuModel {
public:
    NewCardsMenuModel(std::string nextFloor, std::unique_ptr<CardWidgetModel> card)
        : _nextFloor(std::move(nextFloor)), _card(std::move(card))
    {}
    const std::string& NextFloor() const override { return _nextFloor; }
    // The card is followed without a check, so the constructor needs one that isn't null.
    CardWidgetModel& CardModel() const override { return *_card; }

private:
    std::string _nextFloor;
    std::unique_ptr<CardWidgetModel> _card;
};

struct INewCardsMenuViewEventsListener {
    virtual ~INewCardsMenuViewEventsListener() = default;
    virtual void OnButtonContinueClicked() = 0;
};

/// Turns over the card that can be found from now on.
class NewCardsMenuView : public UI::OstMenuView<INewCardsMenuModel, INewCardsMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_floorLabel", _floorLabel).Required("_cardWidget", _cardWidget);
        fields.Required("_continueButton", _continueButton);
    }
    void Refresh() override
    {
        _floorLabel->SetText(_model->NextFloor());
        _cardWidget->Refresh();
    }

protected:
    // The widget keeps a pointer into the menu model, which therefore has to live as long as the
    // card is shown.
    void SetModelInternal(INewCardsMenuModel* model) override { _cardWidget->SetData(&model->CardModel()); }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_continueButton, &UI::BaseButton::onClick,
           {_listener, &INewCardsMenuViewEventsListener::OnButtonContinueClicked});
    }

private:
    Ref<Label> _floorLabel;
    Ref<CardWidget> _cardWidget;
    Ref<UI::BaseButton> _continueButton;
};

class NewCardsMenuController
    : public UI::OstMenuController<NewCardsMenuView, INewCardsMenuModel, INewCardsMenuViewEventsListener>,
      public INewCardsMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_cardsSystem, _levelsSystem, _localization, _soundService);
        container.FillOptional(_levelsUseCases); // menus can be looked at without a building
        _container = &container;
    }
    // Should be asked before the menu is shown for a level: it makes the same search as
    // CreateModel, which throws if nothing is found.
    bool ShouldShowMenu(int level) const override { return FindNewCard(level) != nullptr; }
    void OnButtonContinueClicked() override { OnCloseButtonClicked(); }

protected:
    std::unique_ptr<INewCardsMenuModel> CreateModel() override
    {
        // The level is read here and not handed over, so the building has to be the current one by
        // the time the model is created. In building 4 the card sought is the one with
        // UnlockAtLevel 4, and the label gets "4".
        const int level = _levelsSystem->Model().CurrentLevel;
        const ICardController* card = FindNewCard(level);
        if (!card) {
            throw std::logic_error("no card is new in building " + std::to_string(level));
        }
        return std::make_unique<NewCardsMenuModel>(
            _localization->Format("UI_FLOOR_X", "UI", {std::to_string(level)}),
            _container->Make<CardWidgetModel>(*card));
    }
    void PreShow() override { _soundService->Play(Music::OstSounds::ShowCard); }
    /// Not later: as soon as the menu is gone, the main one comes back only if play goes on.
    void PreHide() override
    {
        if (_levelsUseCases) {
            _levelsUseCases->FinishTransition();
        }
    }

private:
    // Takes the first common card whose unlock level is exactly this one. Rarer cards of the same
    // level don't count, nor do common ones of earlier levels, and a second match would not be
    // shown.
    const ICardController* FindNewCard(int level) const
    {
        const auto& cards = _cardsSystem->Cards();
        const auto found = std::ranges::find_if(cards, [level](const ICardController* card) {
            const CardStaticModel& rules = *card->Model().StaticModel;
            return rules.UnlockAtLevel == level && rules.Rarity == eCardRarity::COMMON;
        });
        return found == cards.end() ? nullptr : *found;
    }

    Container* _container = nullptr;
    ICardsSystem* _cardsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Levels::LevelsUseCases* _levelsUseCases = nullptr;
    Localization* _localization = nullptr;
    UI::ISoundService* _soundService = nullptr;
};

// ---- badge

/// Somebody was found whom the player hasn't looked at.
class AlertCardsCheckIndicatorCondition : public UI::IAlertIndicatorCondition {
public:
    void Inject(Container& container) { container.Fill(_cardsUseCases, _uiAvailabilityUseCases); }
    bool ShouldIndicatorBeVisible() const override
    {
        // The menu is asked about first: while the player can't open it, the badge stays away,
        // even if there are unchecked cards.
        return _uiAvailabilityUseCases->IsCardsMenuAvailable() && _cardsUseCases->AnyCardNotChecked();
    }

private:
    CardsUseCases* _cardsUseCases = nullptr;
    UI::UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
};

class AlertCardsCheckIndicatorWidget : public UI::AlertIndicatorWidget<AlertCardsCheckIndicatorCondition> {};

} // namespace

void AddCardsTypes(Types& types)
{
    // These classes are visible in this file alone, so they have to be registered here.
    types.Add<AlertCardsCheckIndicatorWidget, CardInfoMenuController, CardInfoMenuView, CardsMenuController,
              CardsMenuView, NewCardsMenuController, NewCardsMenuView>();
    AddCardWidgetTypes(types);
    AddTenantsMenuTypes(types);
}

} // namespace Velmora::Cards
