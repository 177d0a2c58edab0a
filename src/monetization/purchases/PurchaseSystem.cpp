/*
 * Buys by table id and picks the way to pay: the store for real money, a server call for premium
 * currencies, or a direct spend for the others. PurchaseSystem finds the record and turns each
 * outcome into an answer to the caller, followed in most cases by an event to the emitter.
 * InGameSystem carries out the server call in asynchronous steps that share one set of members, so
 * it can follow only one purchase at a time. The ContentOf functions turn the reward columns of a
 * record into a list.
 */
#include <algorithm>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "monetization/purchases/CallInGame.h"
#include "monetization/purchases/PurchaseContent.h"
#include "monetization/purchases/PurchasesInstaller.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "server/calls/CallFactory.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Purchases {
namespace {

using Store::PURCHASE_RESULT;

/// Where in the game something is bought, for reports.
constexpr const char* SHOP_CONTEXT = "Shop";

// A purchase passes through CommonPurchase, Send and, if the server agrees, OnBought, before it
// ends in End. The steps after CommonPurchase find the record and context in the members, not in
// arguments.
class InGameSystem : public Tracked, public IInGameSystem {
public:
    void Inject(Container& container)
    {
        container.Fill(_analyticsProvider, _callFactory, _currenciesSystem, _currencyListener,
                       _premiumAccounts);
    }
    const GameData::InGameStaticModel* InGame() const override { return _inGame; }
    PURCHASE_RESULT LastPurchaseResult() const override { return _lastPurchaseResult; }
    void Purchase(const GameData::InGameStaticModel& inGame, const std::string& context,
                  const Store::OnPurchase& onPurchase) override
    {
        Start(inGame, context, onPurchase, {});
    }
    void Purchase(const GameData::InGameStaticModel& inGame, const std::string& context,
                  const OnInGamePurchaseEnds& onPurchaseEnds) override
    {
        Start(inGame, context, {}, onPurchaseEnds);
    }
    void CommonPurchase(const GameData::InGameStaticModel& inGame, const std::string& context) override;

private:
    void Start(const GameData::InGameStaticModel& inGame, const std::string& context,
               const Store::OnPurchase& onPurchase, const OnInGamePurchaseEnds& onPurchaseEnds);
    void Send();
    void OnBought(const CallInGame& call);
    void End(PURCHASE_RESULT result, const CallInGame& call);

    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Currencies::ICurrencyEventListener* _currencyListener = nullptr;
    Currencies::IPremiumAccounts* _premiumAccounts = nullptr;

    const GameData::InGameStaticModel* _inGame = nullptr;
    // Starts as SUCCESS so that the first Start gets past its test. IN_PROCESS is what locks out
    // other requests.
    PURCHASE_RESULT _lastPurchaseResult = PURCHASE_RESULT::SUCCESS;
    std::string _context;
    /// Only one of them is there.
    Store::OnPurchase _purchaseFinishedAction;
    OnInGamePurchaseEnds _onPurchaseEnds;
};

void InGameSystem::Start(const GameData::InGameStaticModel& inGame, const std::string& context,
                         const Store::OnPurchase& onPurchase, const OnInGamePurchaseEnds& onPurchaseEnds)
{
    // A request that comes during another is dropped without a word: neither of its callbacks is
    // called, and those of the running purchase stay in place.
    if (_lastPurchaseResult != PURCHASE_RESULT::IN_PROCESS) {
        _purchaseFinishedAction = onPurchase;
        _onPurchaseEnds = onPurchaseEnds;
        CommonPurchase(inGame, context);
    }
}

// Leaves the stored callbacks alone and doesn't test for a running purchase. Start has to do both
// before it comes here.
void InGameSystem::CommonPurchase(const GameData::InGameStaticModel& inGame, const std::string& context)
{
    _context = context;
    // Only the address is kept, and InGame still returns it after the purchase has ended, so the
    // record must outlive this system's use of it.
    _inGame = &inGame;
    _lastPurchaseResult = PURCHASE_RESULT::IN_PROCESS;
    // Comes last because Send reads the members set above, however soon the accounts are settled.
    _premiumAccounts->Settle({this, [this] { Send(); }});
}

void InGameSystem::Send()
{
    const auto call = _callFactory->Create<CallInGame>();
    call->inGame = _inGame->id;
    call->PurchaseContext = _context;
    // A failed call goes straight to End, so no spending is told to the listener or to analytics.
    call->Call({this, [this](CallInGame& ended) { OnBought(ended); }},
               {this, [this](CallInGame& ended) { End(PURCHASE_RESULT::ERROR, ended); }});
}

// Everything that reads _inGame and _context happens before End, since a callback called there may
// start another purchase and overwrite them.
void InGameSystem::OnBought(const CallInGame& call)
{
    // The server has changed the account behind the game's back.
    _currencyListener->OnAmountSpent(_inGame->amount, _currenciesSystem->GetAmount(_inGame->resource),
                                     _inGame->resource, _context);
    using Analytics::ResourceEvent;
    _analyticsProvider->SendEvent(
        Analytics::DesignEvent(_inGame->id, {}, {_context, "InGame"}, std::nullopt));
    // One purchase makes two resource events: with a price of 50 and an amount_result of 200, 50
    // of the paid resource is subtracted and 200 of the resulting one is added.
    _analyticsProvider->SendEvent(ResourceEvent(ResourceEvent::EType::Substraction, _context, _inGame->id,
                                                static_cast<float>(_inGame->amount), _inGame->resource));
    _analyticsProvider->SendEvent(ResourceEvent(ResourceEvent::EType::Addition, _context, _inGame->id,
                                                static_cast<float>(_inGame->amount_result),
                                                _inGame->result_resource));
    End(PURCHASE_RESULT::SUCCESS, call);
}

void InGameSystem::End(PURCHASE_RESULT result, const CallInGame& call)
{
    // Set before the callbacks run. Were it still IN_PROCESS, Start would ignore a purchase begun
    // from inside one of them.
    _lastPurchaseResult = result;
    // Copies: they may begin the next purchase.
    const Store::OnPurchase finished = _purchaseFinishedAction;
    const OnInGamePurchaseEnds ends = _onPurchaseEnds;
    // Both are called without a test although Start fills only one, so this relies on an empty
    // Callback being harmless to call.
    finished(result);
    ends(call);
}

/// Chooses the way to pay, and tells how it ended: first whoever asked, then whoever grants. Both are saved
/// together.
class PurchaseSystem : public Tracked, public IPurchasesSystem {
public:
    void Inject(Container& container)
    {
        container.Fill(_gameStaticModel, _currenciesSystem, _inAppSystem, _inGameSystem, _emitter,
                       _paidContents, _saveService);
    }
    void PurchaseInApp(const std::string& inAppId, const Callback<void()>& onPurchaseSuccess,
                       const Callback<void()>& onPurchaseError) override;
    void PurchaseInGame(const std::string& inGameId, const Callback<void()>& onPurchaseSuccess,
                        const Callback<void()>& onPurchaseError) override;
    void SubscribeToLatePurchases(const Delegate<void(const std::string&)>& listener) override
    {
        _paidContents->OnGrantedLate().Add(listener);
    }
    void UnsubscribeFromLatePurchases(const Delegate<void(const std::string&)>& listener) override
    {
        _paidContents->OnGrantedLate().Remove(listener);
    }
    void GrantOwedPurchases() override { _paidContents->GrantOwed(""); }

private:
    template <class Record>
    using Tell = void (IPurchasesEventsEmitter::*)(const Record&);
    /// A step of a purchase as one deed.
    template <class Record>
    void End(const Callback<void()>& answer, Tell<Record> tell, const Record& record)
    {
        // Lives until End returns, so it spans the caller's answer as well as the emitter's event.
        // Moving either call out of this function would split what is saved together.
        const Save::SaveScope deed(*_saveService);
        answer();
        // A null `tell` means that the caller alone hears of the outcome.
        if (tell) {
            (_emitter->*tell)(record);
        }
    }

    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Store::IInAppSystem* _inAppSystem = nullptr;
    IInGameSystem* _inGameSystem = nullptr;
    IPurchasesEventsEmitter* _emitter = nullptr;
    IPaidContents* _paidContents = nullptr;
    Save::ISaveService* _saveService = nullptr;
};

void PurchaseSystem::PurchaseInApp(const std::string& inAppId, const Callback<void()>& onPurchaseSuccess,
                                   const Callback<void()>& onPurchaseError)
{
    const GameData::OstInAppStaticModel* inApp = _gameStaticModel->inApps.Find(inAppId);
    // Without a record there is nothing to hand to the emitter, so an unknown id is answered
    // directly and not through End.
    if (!inApp) {
        Log::Error("Tried to purchase inapp with non existent id {}", inAppId);
        onPurchaseError();
        return;
    }
    // The callbacks are captured by copy because the result may come after this function has
    // returned. The record is captured as a pointer, so the table must stay in place until then.
    const auto end = [=, this](PURCHASE_RESULT result) {
        using Emitter = IPurchasesEventsEmitter;
        switch (result) {
            case PURCHASE_RESULT::SUCCESS:
                End(onPurchaseSuccess, &Emitter::OnPurchaseInAppSuccess, *inApp);
                break;
            case PURCHASE_RESULT::CANCEL:
                End(onPurchaseError, &Emitter::OnPurchaseInAppCancel, *inApp);
                break;
            case PURCHASE_RESULT::PURCHASING_UNAVAILABLE:
                // The type has to be spelled out here: Record can't be deduced from nullptr.
                End<GameData::OstInAppStaticModel>(onPurchaseError, nullptr, *inApp);
                break;
            // Takes ERROR and any other result without a case of its own, so that the caller is
            // still answered.
            default:
                End(onPurchaseError, &Emitter::OnPurchaseInAppError, *inApp);
                break;
        }
    };
    _inAppSystem->Purchase(*inApp, SHOP_CONTEXT, {this, end});
}

void PurchaseSystem::PurchaseInGame(const std::string& inGameId, const Callback<void()>& onPurchaseSuccess,
                                    const Callback<void()>& onPurchaseError)
{
    const GameData::OstInGameStaticModel* inGame = _gameStaticModel->inGames.Find(inGameId);
    if (!inGame) {
        Log::Error("Tried to purchase inGame with non existent id {}", inGameId);
        onPurchaseError();
        return;
    }
    using Emitter = IPurchasesEventsEmitter;
    // Both ways to pay share these two callbacks, so the caller and the emitter are told in the
    // same order whichever is taken.
    const Callback<void()> onSuccess(
        this, [=, this] { End(onPurchaseSuccess, &Emitter::OnPurchaseInGameSuccess, *inGame); });
    const Callback<void()> onError(
        this, [=, this] { End(onPurchaseError, &Emitter::OnPurchaseInGameError, *inGame); });
    if (_currenciesSystem->IsPremium(inGame->resource)) {
        // Only two outcomes exist here: whatever isn't SUCCESS counts as an error, and
        // OnPurchaseInGameCancel isn't called.
        const auto end = [=](PURCHASE_RESULT result) {
            (result == PURCHASE_RESULT::SUCCESS ? onSuccess : onError)();
        };
        // Naming the type selects the overload of Purchase that reports a result, not the one that
        // passes on the server's call.
        _inGameSystem->Purchase(*inGame, SHOP_CONTEXT, Store::OnPurchase(this, end));
    } else {
        // If Spend answers before it returns, the scope in End opens inside this one, which closes
        // only after the spending is done.
        const Save::SaveScope deed(*_saveService); // the price goes with what it was for
        _currenciesSystem->Spend(inGame->resource, inGame->amount, {SHOP_CONTEXT, "none", "none"}, onSuccess,
                                 onError);
    }
}

} // namespace

// Pairs rewards and amounts by position and leaves out empty names and NONE in any case. Rewards
// {"A", "none", "B"} with amounts {100, 5} log an error, then give only A with 100: the second is
// skipped, and the third has no amount.
std::vector<PurchasedReward> ContentOf(const std::string& id, const std::vector<std::string>& rewards,
                                       const std::vector<int>& amounts)
{
    if (amounts.size() != rewards.size()) {
        Log::Error("#PURCHASES# {} has {} rewards and {} amounts", id, rewards.size(), amounts.size());
    }
    std::vector<PurchasedReward> content;
    // The shorter length is the limit, so columns of unequal length are never read past their end.
    for (std::size_t i = 0; i < std::min(rewards.size(), amounts.size()); ++i) {
        if (!rewards[i].empty() && ToUpper(rewards[i]) != "NONE") {
            content.push_back({rewards[i], amounts[i]});
        }
    }
    return content;
}

std::vector<PurchasedReward> ContentOf(const GameData::OstInAppStaticModel& inApp)
{
    return ContentOf(inApp.id, inApp.local_rewards, inApp.local_reward_amounts);
}

std::vector<PurchasedReward> ContentOf(const GameData::OstInGameStaticModel& inGame)
{
    return ContentOf(inGame.id, inGame.local_rewards, inGame.local_reward_amounts);
}

// Both systems are local to this source file, so other code reaches them only through the
// interfaces bound here.
void PurchasesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<PurchaseSystem, IPurchasesSystem>();
    container.Single<InGameSystem, IInGameSystem>();
    // Supplies the creator for the call that InGameSystem::Send asks the factory for.
    container.SingleAtOnce<Server::CallCreators<CallInGame>>();
    PurchasesServicesInstaller::InstallBindings(container);
}

} // namespace Velmora::Purchases
