#include <algorithm>
#include <set>

#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "monetization/offers/OffersInstaller.h"
#include "monetization/offers/OffersSystem.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "server/clock/ServerClockPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/LoadingUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Offers {
namespace {

/// Knows whether the player is far enough for an offer.
class OfferConditionsService : public IOfferConditionsService {
public:
    void Inject(Container& container) { container.Fill(_cardsSystem, _levelsSystem, _timeProvider); }
    bool AreConditionsSatisfied(const OfferModel& offer) override
    {
        return std::ranges::all_of(offer.Conditions,
                                   [this](const OfferCondition& condition) { return Holds(condition); });
    }

private:
    bool Holds(const OfferCondition& condition);
    /// None is logged once.
    const Cards::CardModel* FindCard(const std::string& cardId);

    Cards::ICardsSystem* _cardsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Server::ITimeProvider* _timeProvider = nullptr;
    std::set<std::string> _missingCards;
};

bool OfferConditionsService::Holds(const OfferCondition& condition)
{
    const std::string& key = condition.Key;
    if (key == "LEVEL") {
        return condition.Number && _levelsSystem->Model().CurrentLevel >= *condition.Number;
    }
    if (key == "START_DATE") {
        return condition.Number && _timeProvider->Time() >= *condition.Number;
    }
    if (key != "CARD_UNLOCKED" && key != "CARD_FOUND" && key != "CARD_NOT_FOUND") {
        return true;
    }
    const Cards::CardModel* card = FindCard(condition.Value);
    if (!card) {
        return false;
    }
    return key == "CARD_UNLOCKED" ? _levelsSystem->Model().CurrentLevel >= card->StaticModel->UnlockAtLevel
                                  : card->IsFound() == (key == "CARD_FOUND");
}

const Cards::CardModel* OfferConditionsService::FindCard(const std::string& cardId)
{
    if (const Cards::ICardController* card = _cardsSystem->Find(cardId)) {
        return &card->Model();
    }
    if (!_missingCards.contains(cardId)) {
        _missingCards.insert(cardId);
        Log::Error("#OFFERS# An offer waits for the card {}, which doesn't exist", cardId);
    }
    return nullptr;
}

/// Buys what an offer names, behind "LOADING".
class OffersPurchaseService : public Tracked, public IOffersPurchaseService {
public:
    void Inject(Container& container) { container.Fill(_loadingUseCases, _purchasesSystem); }
    void Purchase(const OfferModel& offer, const Callback<void()>& onSuccess,
                  const Callback<void()>& onError) override;
    void SubscribeToLatePurchases(const Delegate<void(const std::string&)>& listener) override
    {
        _purchasesSystem->SubscribeToLatePurchases(listener);
    }
    void UnsubscribeFromLatePurchases(const Delegate<void(const std::string&)>& listener) override
    {
        _purchasesSystem->UnsubscribeFromLatePurchases(listener);
    }

private:
    UI::LoadingUseCases* _loadingUseCases = nullptr;
    Purchases::IPurchasesSystem* _purchasesSystem = nullptr;
};

void OffersPurchaseService::Purchase(const OfferModel& offer, const Callback<void()>& onSuccess,
                                     const Callback<void()>& onError)
{
    const bool isInApp = offer.PurchaseType == eOfferPurchaseType::IN_APP;
    const std::string id = offer.StaticModel->purchase_id;
    if (offer.PurchaseType == eOfferPurchaseType::NONE || id.empty()) {
        if (offer.PurchaseType != eOfferPurchaseType::NONE) {
            Log::Warning("Offer {} has purchase type {} but no purchase id configured", offer.Id(),
                         isInApp ? "InApp" : "InGame");
        }
        Log::Warning("Offer {} has no purchase associated", offer.Id());
        return;
    }
    const auto buy = [=, this](const UI::LoadingUseCases::Answer& answer) {
        const Callback<void()> succeed(this, [answer] { answer(true); });
        const Callback<void()> fail(this, [answer] { answer(false); });
        if (isInApp) {
            _purchasesSystem->PurchaseInApp(id, succeed, fail);
        } else {
            _purchasesSystem->PurchaseInGame(id, succeed, fail);
        }
    };
    _loadingUseCases->ActBehindLoading(
        {this, buy}, {this, [=](bool hasSucceeded) { (hasSucceeded ? onSuccess : onError)(); }});
}

/// Brings the menus up to date that show offers.
class OffersEventsEmitter : public IOffersEventsEmitter {
public:
    void Inject(Container& container) { container.Fill(_uiSystem); }
    void EmitOfferStarted(const OfferModel& offer) override
    {
        Log::Info("Offer started: {}", offer.Id());
        RefreshMenus();
    }
    void EmitOfferPurchased(const OfferModel& offer) override
    {
        Log::Info("Offer purchased: {} (purchases: {})", offer.Id(), offer.PurchasesCount);
        _uiSystem->RefreshMainMenu();
    }
    void EmitOfferPurchasedError(const OfferModel& offer) override
    {
        Log::Info("Offer purchase failed: {}", offer.Id());
    }
    void EmitOfferExpired(const OfferModel& offer) override
    {
        Log::Info("Offer expired: {}", offer.Id());
        RefreshMenus();
    }

private:
    void RefreshMenus()
    {
        _uiSystem->RefreshMainMenu();
        const UI::MenuController* shop = _uiSystem->FindController("SHOP");
        if (shop && shop->View().IsVisible()) {
            shop->View().Refresh();
        }
    }

    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace

void OffersModuleInstaller::InstallBindings(Container& container)
{
    container.Single<OffersSystem, IOffersSystem>();
    container.Single<OfferConditionsService, IOfferConditionsService>();
    container.Single<OffersPurchaseService, IOffersPurchaseService>();
    container.Single<OffersEventsEmitter, IOffersEventsEmitter>();
    OffersUIInstaller::InstallBindings(container);
}

} // namespace Velmora::Offers
