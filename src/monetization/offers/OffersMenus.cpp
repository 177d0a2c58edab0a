/*
 * Connects the offers with the screen: it describes them for the widgets, answers clicks, and
 * holds the menus that show or sell one. OffersUIService makes an OfferWidgetModel for an id, and
 * widgets read price, contents and time left from it. The menus get an id through SetData, which
 * has to come before ShowMenu, as their CreateModel looks the offer up and throws if there is
 * none. They refer to the live OfferModel and close themselves when it is no longer active. The
 * boot task at the end uses the same service to pick an offer and waits for the player to close
 * its menu.
 */
#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "data/looks/VisualSettings.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "engine/Input.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "kernel/enums/Enums.h"
#include "kernel/tasks/Task.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/offers/OfferWidgets.h"
#include "monetization/offers/OffersInstaller.h"
#include "monetization/purchases/PurchaseContent.h"
#include "monetization/shop/ShopPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "server/clock/ServerClockPorts.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Offers {
namespace {

using Purchases::ePurchaseType;

// Decides in this code which menu the boot task opens and whether owning the removal of adverts
// ends the offer.
const std::string noAdsOffer = "NO_ADS_OFFER";

// Describes an offer to widgets. It keeps a reference and reckons its answers when asked, so a
// widget that asks again sees the current time and price. In return it must not outlive the
// offer's own model.
class OfferWidgetModel : public IOfferWidgetModel {
public:
    explicit OfferWidgetModel(const OfferModel& offer) : _offer(offer) {}
    void Inject(Container& container)
    {
        container.Fill(_cultures, _gameStaticModel, _localization, _rewardsUIService, _store, _times,
                       _timeTravelsUIService);
    }

    const std::string& Id() const override { return _offer.Id(); }
    eOfferType OfferType() const override { return _offer.Type; }
    std::string TimeLeft() const override
    {
        return _times->ToShortReadableTime(_offer.RemainingDuration, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY,
                                           true);
    }
    std::string Title() const override { return _localization->Text(Id(), "SHOP"); }
    // Worth showing only together with ShowValueTab, which is false for a value of 0 or less.
    std::string XValue() const override
    {
        return FormatUtils::ToXValue(_cultures->Current().Format(_offer.StaticModel->shop_x_value, "N0"));
    }
    bool ShowValueTab() const override { return _offer.StaticModel->shop_x_value > 0; }
    ePurchaseType Type() const override
    {
        // Anything that is not IN_GAME counts as IN_APP, NONE included.
        return _offer.PurchaseType == eOfferPurchaseType::IN_GAME ? ePurchaseType::IN_GAME
                                                                  : ePurchaseType::IN_APP;
    }
    std::vector<Rewards::RewardUIModel> Rewards() const override;
    UI::ResourceCost InGamePrice() const override
    {
        const auto* inGame = _gameStaticModel->inGames.Find(_offer.StaticModel->purchase_id);
        // An unknown purchase gives a cost with an empty id, which HasPrice takes as the sign that
        // there is none.
        return inGame ? UI::ResourceCost{inGame->resource, static_cast<double>(inGame->amount)}
                      : UI::ResourceCost{};
    }
    std::string InAppPrice() const override
    {
        const auto* inApp = _gameStaticModel->inApps.Find(_offer.StaticModel->purchase_id);
        const auto& products = _store->NativeInApps();
        // One end iterator stands for both failures, a record missing from the tables and a
        // product that the store does not list. Either way the price is empty.
        const auto product = inApp ? products.find(inApp->sku) : products.end();
        return product == products.end() ? "" : product->second.price;
    }
    // The test for whether an offer can be sold at all: the shop list, the choice of the boot task
    // and the buy button depend on it.
    bool HasPrice() const override
    {
        return Type() == ePurchaseType::IN_GAME ? !InGamePrice().id.empty() : !InAppPrice().empty();
    }

private:
    const OfferModel& _offer;
    Cultures* _cultures = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Localization* _localization = nullptr;
    Rewards::IRewardsUIService* _rewardsUIService = nullptr;
    Store::INativeInAppSystem* _store = nullptr;
    TimeFormatter* _times = nullptr;
    TimeTravels::ITimeTravelsUIService* _timeTravelsUIService = nullptr;
};

// Turns the contents of the purchase into models for the reward widgets, in the order of
// ContentOf. A purchase that is in neither table gives an empty list.
std::vector<Rewards::RewardUIModel> OfferWidgetModel::Rewards() const
{
    const std::string& purchase = _offer.StaticModel->purchase_id;
    std::vector<Purchases::PurchasedReward> content;
    if (Type() == ePurchaseType::IN_GAME) {
        if (const auto* inGame = _gameStaticModel->inGames.Find(purchase)) {
            content = Purchases::ContentOf(*inGame);
        }
    } else if (const auto* inApp = _gameStaticModel->inApps.Find(purchase)) {
        content = Purchases::ContentOf(*inApp);
    }
    std::vector<Rewards::RewardUIModel> rewards;
    for (const Purchases::PurchasedReward& reward : content) {
        // The reference holds until the next emplace_back, which may move the models, so it is
        // used within this round only.
        Rewards::RewardUIModel& model =
            rewards.emplace_back(_rewardsUIService->GetRewardUIModel(reward.id, reward.amount));
        if (model.Type == eRewardType::TIME_TRAVEL) { // how far it goes says more than how many there are
            const int seconds = _timeTravelsUIService->GetTimeTravelSkipTime(reward.id);
            // Three time travels that skip 3600 seconds each read "3 x " and then the text for
            // 3600 seconds; a single one shows just the time.
            model.AmountLabel = reward.amount > 1 ? fmt::format("{} x ", reward.amount) : "";
            model.AmountLabel +=
                _times->ToShortReadableTime(seconds, 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
        }
    }
    return rewards;
}

// The service behind the offer widgets and menus. It is also the listener that the menus give to
// their OfferWidget, so clicks on cards and rewards arrive here and become purchases or other
// menus.
class OffersUIService : public IOffersUIService {
public:
    void Inject(Container& container)
    {
        // Kept beyond the injection, as GetOfferWidgetModel makes a new model through it on each
        // call.
        _container = &container;
        container.Fill(_offersSystem, _shopMenuService, _uiSystem);
    }

    std::vector<Model> GetActiveOfferWidgetModels() override;
    Model GetOfferWidgetModel(const std::string& offerId) override
    {
        const IOfferController* offer = _offersSystem->Find(offerId);
        // Null for an unknown id. Callers that take the id from Offers() use the result without a
        // check.
        return offer ? _container->Make<OfferWidgetModel>(offer->Model()) : nullptr;
    }
    void PurchaseOffer(const std::string& offerId) override
    {
        if (_offersSystem->Find(offerId)) {
            _offersSystem->Purchase(offerId);
        } else {
            Log::Error("#OFFERS# Cannot find offer with id: {}", offerId);
        }
    }
    void ShowPurchaseOfferIngameMenu(const std::string& offerId) override
    {
        if (auto* menu = _uiSystem->FindController<IOfferMenu>("PURCHASE_OFFER_INGAME")) {
            // The id goes in before the menu is shown, as the menu builds its model from it.
            // Nobody waits for this one to close, hence the empty callback.
            menu->SetData(offerId, {});
            _uiSystem->ShowMenu("PURCHASE_OFFER_INGAME");
        }
    }
    void ShowNotEnoughResources(const UI::ResourceCost& price) override;
    // Chests and cards have a menu that explains them; a click on another type of reward does
    // nothing.
    void OnButtonClicked(eRewardType type, const std::string& id) override
    {
        if (type == eRewardType::CHEST) {
            ShowChestInfoMenu(id);
        } else if (type == eRewardType::CARD) {
            ShowCardInfoMenu(id);
        }
    }
    void ShowCardInfoMenu(const std::string& cardId) override
    {
        if (auto* menu = _uiSystem->FindController<Cards::ICardInfoMenu>("CARD_INFO")) {
            menu->SetData(cardId, true);
            _uiSystem->ShowMenu("CARD_INFO");
        }
    }
    void ShowChestInfoMenu(const std::string& chestId) override
    {
        if (auto* menu = _uiSystem->FindController<GachaChests::IChestInfoMenu>("CHEST_INFO")) {
            menu->SetChestId(chestId);
            _uiSystem->ShowMenu("CHEST_INFO");
        }
    }

private:
    Container* _container = nullptr;
    IOffersSystem* _offersSystem = nullptr;
    Shop::IShopMenuService* _shopMenuService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

// The cards for the shop: active, meant for it, and with a price. An offer whose product the store
// does not list stays away until a later call finds a price.
std::vector<IOffersUIService::Model> OffersUIService::GetActiveOfferWidgetModels()
{
    std::vector<Model> models;
    for (const IOfferController* offer : _offersSystem->Offers()) {
        if (!offer->Model().IsActive || !offer->Model().StaticModel->show_in_shop) {
            continue;
        }
        if (Model model = GetOfferWidgetModel(offer->Model().Id()); model->HasPrice()) {
            models.push_back(std::move(model));
        }
    }
    return models;
}

void OffersUIService::ShowNotEnoughResources(const UI::ResourceCost& price)
{
    using Shop::eShopSection;
    // These two have a section of their own in the shop. For other resources it opens without one
    // being chosen.
    if (price.id == "gems" || price.id == "blueprints") {
        _shopMenuService->OpenShop(price.id == "gems" ? eShopSection::GEMS : eShopSection::BLUEPRINTS);
    } else {
        _uiSystem->ShowMenu("SHOP");
    }
}

// ---- OFFER, NOADS_OFFER

struct OfferMenuModel {
    // A reference to the live state, so that IsOver notices when the offer ends while the menu is
    // open.
    const OfferModel& OfferState;
    const Videos::IVideoUIService& Videos;
    IOffersUIService& Service;
    IOffersUIService::Model Offer;
    std::string Title;

    // The offer without adverts can also end because they were removed in some other way, while it
    // is still active itself.
    bool IsOver() const
    {
        return !OfferState.IsActive || (OfferState.Id() == noAdsOffer && Videos.HasNoAds());
    }
};

class OfferMenuView : public UI::OstMenuView<OfferMenuModel, UI::NoListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields("title", _title).Required("offerWidget", _offerWidget);
    }
    void Refresh() override
    {
        if (_title) {
            _title->SetText(_model->Title);
        }
        _offerWidget->Refresh();
    }

protected:
    void SetModelInternal(OfferMenuModel* model) override
    {
        // The listener comes first, so that the reward widgets which SetData builds get it as they
        // are made.
        _offerWidget->SetListener(&model->Service);
        _offerWidget->SetData(model->Offer);
    }
    /// Sold, run out, or not needed any more. Only what has come to rest on top can be closed.
    void TickInternal(float) override
    {
        // Tested in each tick and not just once, so a request to close that came too early is made
        // again.
        if (!_model || _model->IsOver()) {
            onCloseButtonClicked();
        }
    }

private:
    /// One without it names its offer itself.
    Ref<Label> _title;
    Ref<OfferWidget> _offerWidget;
};

// Shows a single offer and tells whoever opened it, through _onHide, when it has gone.
class OfferMenuController : public UI::OstMenuController<OfferMenuView, OfferMenuModel, UI::NoListener>,
                            public IOfferMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_localization, _offersSystem, _offersUIService, _videosService);
    }
    void Describe(Fields& fields) override
    {
        OstMenuController::Describe(fields);
        // Content files can fill in the id, so a menu made for one particular offer can do without
        // SetData.
        fields("_offerId", _offerId);
    }
    void SetData(const std::string& offerId, Callback<void()> onHide) override
    {
        _offerId = offerId;
        _onHide = std::move(onHide);
    }

protected:
    std::unique_ptr<OfferMenuModel> CreateModel() override
    {
        const IOfferController* offer = _offersSystem->Find(_offerId);
        // The offer may have gone between SetData and here, and the model below needs one to refer
        // to.
        if (!offer) {
            throw std::runtime_error("There is no offer " + _offerId);
        }
        const OfferModel& model = offer->Model();
        // Filled by position, so the values must follow the order of the members. The title
        // depends on the type of the offer, not on the offer itself.
        return std::unique_ptr<OfferMenuModel>(new OfferMenuModel{
            model, *_videosService, *_offersUIService, _offersUIService->GetOfferWidgetModel(_offerId),
            _localization->Text("OFFER_" + EnumText(model.Type), "SHOP")});
    }
    // The boot task completes through this call, so the start of the game waits for it.
    void PostHide() override { _onHide(); }

private:
    Localization* _localization = nullptr;
    IOffersSystem* _offersSystem = nullptr;
    IOffersUIService* _offersUIService = nullptr;
    Videos::IVideoUIService* _videosService = nullptr;
    std::string _offerId;
    Callback<void()> _onHide;
};

// ---- PURCHASE_OFFER_INGAME

struct PurchaseOfferInGameMenuModel {
    // Live, too: the view closes when it is no longer active.
    const OfferModel& Offer;
    IOffersUIService& Service;
    IOffersUIService::Model Content;
    std::string Description;
    /// Empty for an offer without a limit.
    std::string Remaining;
    UI::ResourceCost Price;
};

// Lets the view pass on the click without knowing the controller.
struct IPurchaseOfferInGameListener {
    virtual ~IPurchaseOfferInGameListener() = default;
    virtual void OnBuyClicked() = 0;
};

// Shows the offer once more with the number left and a buy button of the menu itself, apart from
// the one in OfferWidget.
class PurchaseOfferInGameMenuView
    : public UI::OstMenuView<PurchaseOfferInGameMenuModel, IPurchaseOfferInGameListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("description", _description).Required("remaining", _remaining);
        fields.Required("buyButton", _buyButton)("remainingTab", _remainingTab);
        fields.Required("offerWidget", _offerWidget);
    }
    void Refresh() override
    {
        _offerWidget->Refresh();
        _description->SetText(_model->Description);
        _remaining->SetText(_model->Remaining);
        if (_remainingTab) {
            // Without a limit the text is empty, and the tab around it goes as well.
            _remainingTab->SetActive(!_model->Remaining.empty());
        }
    }

protected:
    void SetModelInternal(PurchaseOfferInGameMenuModel* model) override
    {
        _buyButton->SetData({model->Price});
        _offerWidget->SetListener(&model->Service);
        _offerWidget->SetData(model->Content);
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        // Bound to the listener that is set at this moment, so it has to be known before the view
        // subscribes.
        on(_buyButton, &UI::BaseButton::onClick, {_listener, &IPurchaseOfferInGameListener::OnBuyClicked});
    }
    void TickInternal(float) override
    {
        // Without a model there is nothing to sell, and an offer that has ended must not be bought
        // from a menu left open.
        if (!_model || !_model->Offer.IsActive) {
            onCloseButtonClicked();
        }
    }

private:
    Ref<Label> _description;
    Ref<Label> _remaining;
    Ref<SceneObject> _remainingTab;
    Ref<UI::BuyButton> _buyButton;
    /// What it is about, without a button of its own.
    Ref<OfferWidget> _offerWidget;
};

/// Asks before a currency is spent on an offer.
class PurchaseOfferInGameMenuController
    : public UI::OstMenuController<PurchaseOfferInGameMenuView, PurchaseOfferInGameMenuModel,
                                   IPurchaseOfferInGameListener>,
      public IOfferMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_localization, _offersSystem, _offersUIService, _uiSystem);
    }
    void SetData(const std::string& offerId, Callback<void()> onHide) override
    {
        _offerId = offerId;
        _onHide = std::move(onHide);
    }
    // The menu is told to hide before the purchase starts. The id is a member of the controller,
    // so it is still there when the view is on its way out.
    void OnBuyClicked() override
    {
        _uiSystem->HideMenu(*this);
        _offersUIService->PurchaseOffer(_offerId);
    }

protected:
    std::unique_ptr<PurchaseOfferInGameMenuModel> CreateModel() override
    {
        const IOfferController* offer = _offersSystem->Find(_offerId);
        if (!offer) {
            throw std::runtime_error("There is no offer " + _offerId);
        }
        const OfferModel& model = offer->Model();
        const int limit = model.StaticModel->purchase_limit;
        // Not null, as the offer with this id has just been found. It serves three times: as the
        // content, for the title in the description and for the price.
        const IOffersUIService::Model widget = _offersUIService->GetOfferWidgetModel(_offerId);
        return std::unique_ptr<PurchaseOfferInGameMenuModel>(new PurchaseOfferInGameMenuModel{
            model, *_offersUIService, widget,
            _localization->Format("UI_GEMS_PURCHASED_FORMAT", "UI", {widget->Title()}),
            model.HasUnlimitedPurchases() ? "" : fmt::format("{}/{}", limit - model.PurchasesCount, limit),
            widget->InGamePrice()});
    }
    void PostHide() override { _onHide(); }

private:
    Localization* _localization = nullptr;
    IOffersSystem* _offersSystem = nullptr;
    IOffersUIService* _offersUIService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    std::string _offerId;
    Callback<void()> _onHide;
};

// ---- the offer of the day

/// Boot task: shows one offer on the first start of each of the server's days. It completes when the player
/// has closed that, or at once.
class TaskShowOfferMenu : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_filterInputService, _offersSystem, _offersUIService, _settings, _timeProvider,
                       _uiSystem);
        container.Fill(_clock, _input);
    }

private:
    void DoStart() override { StartRoutine(ShowOffer()); }

    // Runs over many frames: it leaves at once if there is nothing to do, waits for a quiet
    // moment, shows the menu and then holds the input back for a while. The end of the routine
    // does not complete the task when a menu was shown; closing the menu does.
    Routine ShowOffer()
    {
        constexpr const char* lastShownKey = "offer_menu_last_shown_day";
        constexpr std::int32_t day = 24 * 60 * 60;
        // Integer division cuts off the time of day: 200000 / 86400 is 2, and 2 * 86400 gives
        // 172800 for each moment of that day.
        const std::int32_t today = _timeProvider->Time() / day * day;
        // Looks for an offer before the wait, so that a start with nothing to sell is not held up.
        // The day is not marked then, and a later start on it tries again.
        if (_settings->GetInt(lastShownKey) == today || !ChooseOffer()) {
            Complete();
            co_return;
        }
        // First comes what was bought before, then the building itself: the coins that it has earned land,
        // the player looks around, after each chest anew, and no finger is stopped in the middle of a deed.
        constexpr float timeToLookAround = 2, betweenDeeds = 0.5f;
        // Both times must be reached. Another menu sets both back to 0, a held button only the
        // calm: whoever lets go after three seconds of looking around waits half a second more,
        // not two.
        for (float seen = 0, calm = 0; seen < timeToLookAround || calm < betweenDeeds;) {
            co_await NextFrame{};
            const bool isSeen = IsOnlyMainMenuOpen();
            seen = isSeen ? seen + _clock->Delta() : 0;
            calm = isSeen && !_input->IsButtonHeld(0) ? calm + _clock->Delta() : 0;
        }
        // Chosen again, as an offer may have ended or been bought during the wait. The result of
        // the first call was not kept for that reason.
        const OfferModel* offer = ChooseOffer();
        const char* menuId = offer && offer->Id() == noAdsOffer ? "NOADS_OFFER" : "OFFER";
        auto* menu = _uiSystem->FindController<IOfferMenu>(menuId);
        // Checked after both lookups, as either can fail; menuId is "OFFER" when there is no
        // offer. The day stays unmarked here, too.
        if (!offer || !menu) {
            Complete();
            co_return;
        }
        // The task completes when the menu has been hidden, however long the player looks at it.
        menu->SetData(offer->Id(), {this, [this] { Complete(); }});
        _uiSystem->ShowMenu(menuId);
        // The day is the one from before the wait. If a new one began meanwhile, the next start
        // shows an offer again.
        _settings->SetInt(lastShownKey, today);
        _settings->Flush();
        // Whoever taps on and on would meet the price that has just come under his finger.
        // Locked anew in each frame, as the menu unlocks the screen when it has opened.
        constexpr float timeToNotice = 0.9f;
        // Counts the time of the frames, not their number: at 30 frames a second the lock is
        // renewed about 27 times.
        for (float seen = 0; seen < timeToNotice; seen += _clock->Delta()) {
            _filterInputService->Lock();
            co_await NextFrame{};
        }
        // Takes back the last lock of the loop; without it the menu could not be used.
        _filterInputService->Unlock();
    }
    bool IsOnlyMainMenuOpen() const
    {
        // A menu that is opening or closing and a locked input count as not quiet, even with the
        // main menu on top.
        return !_uiSystem->IsTransitioning() && !_filterInputService->IsFilterEnabled() &&
               _uiSystem->TopMostMenu() == _uiSystem->MainMenu();
    }
    /// The one that can wait longest, so that nobody is hurried. What is always there comes last.
    const OfferModel* ChooseOffer() const
    {
        const OfferModel* chosen = nullptr;
        for (const IOfferController* offer : _offersSystem->Offers()) {
            const OfferModel& model = offer->Model();
            // Unlike the list for the shop this does not ask for show_in_shop, so the offer
            // without adverts can be chosen as well.
            if (!model.IsActive || !_offersUIService->GetOfferWidgetModel(model.Id())->HasPrice()) {
                continue;
            }
            const auto rank = [](const OfferModel& one) {
                // Ranks below an offer with no time left. Of a permanent one, one with 3600 left
                // and one with 7200 left, the last is chosen.
                return one.Type == eOfferType::PERMANENT ? -1 : one.RemainingDuration;
            };
            // Strictly greater, so of two equal ones the first in the list stays.
            if (!chosen || rank(model) > rank(*chosen)) {
                chosen = &model;
            }
        }
        return chosen;
    }

    Clock* _clock = nullptr;
    UI::IFilterInputService* _filterInputService = nullptr;
    Input* _input = nullptr;
    IOffersSystem* _offersSystem = nullptr;
    IOffersUIService* _offersUIService = nullptr;
    StoredSettings* _settings = nullptr;
    Server::ITimeProvider* _timeProvider = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace

void OffersUIInstaller::InstallBindings(Container& container)
{
    // Menus and the boot task ask for the interface and get this service.
    container.Single<OffersUIService, IOffersUIService>();
}

void AddOffersTypes(Types& types)
{
    // Registered by class, so that content files can name them. OFFER and NOADS_OFFER are both
    // driven through OfferMenuController.
    types.Add<OfferMenuController, OfferMenuView, PurchaseOfferInGameMenuController,
              PurchaseOfferInGameMenuView, TaskShowOfferMenu>();
    AddOfferWidgetTypes(types);
    AddOffersShopTypes(types);
}

} // namespace Velmora::Offers
