/*
 * Supplies the currencies with their table, their bookkeeping and the premium accounts, and binds
 * them all. PremiumAccounts keeps a queue of changes that the server has not confirmed: Change and
 * Purchase append to it, GeneratePersistentData marks what goes into a save, and Tick sends the
 * first saved change, one call at a time. The answer arrives in OnCounted, which removes the
 * change, or in OnFailed, which keeps it for another try or drops it. What the player has is the
 * server's amount plus queued changes, without purchases.
 */
#include <algorithm>
#include <cstdint>
#include <limits>
#include <map>
#include <utility>

#include "data/player/GameDynamicModel.h"
#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesInstaller.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/currencies/CurrenciesSystem.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/utils/Texts.h"
#include "server/calls/CallFactory.h"
#include "server/calls/Refusal.h"
#include "server/profile/UserModel.h"
#include "server/settings/ErrorCodes.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Currencies {
namespace {

/// Seconds until the server is asked again, after silence and after "not yet".
constexpr float pauseWithoutAnswer = 10;
constexpr float pauseUntilAllowed = 300;

/// Keeps the counters of the header right, and the records of what players earn and spend.
class CurrenciesEventListener : public ICurrencyEventListener {
public:
    void Inject(Container& container);
    void OnAmountAdded(double delta, double total, const std::string& currencyType,
                       const std::string& context) override;
    void OnAmountSpent(double delta, double total, const std::string& currencyType,
                       const std::string& context) override;

private:
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

/// Every row of the table of resources is a currency.
class CurrencyRepository : public ICurrencyRepository {
public:
    void Inject(Container& container);
    std::vector<CurrencyStaticModel> GetCurrenciesStaticModel() override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

/// Premium currencies as the server keeps them, together with what it has yet to hear: one change after the
/// other, so that gems which are owed arrive before those that are spent.
class PremiumAccounts : public IPremiumAccounts, public ITickable, public Tracked {
public:
    void Inject(Container& container);
    void OnInjected()
    {
        // Needs the message bus, so it can't happen before Inject.
        _messageBus->Subscribe<Save::SaveTroubleEvent>({this, &PremiumAccounts::OnSaveTrouble});
    }

    int GetAmount(const std::string& currency) const override;
    bool Change(const std::string& currency, int amount) override;
    void Purchase(const std::string& currency, int price, const PurchaseSaveModel& purchase,
                  const Callback<void(bool)>& onAnswer) override;
    void Settle(const Callback<void()>& onSettled) override;
    std::vector<PremiumChangeSaveModel> GeneratePersistentData() override;
    void LoadPersistentData(const std::vector<PremiumChangeSaveModel>& changes) override;
    void Tick(float deltaTime) override;

private:
    /// What the server has not counted yet: of purchases, or of all else.
    std::int64_t Uncounted(const std::string& currency, bool ofPurchases) const;
    // Both kinds of call have the same fields and answers, so one template sends either.
    template <class Call>
    void Send(const PremiumChangeSaveModel& change, int amount);
    void OnSaveTrouble(const Save::SaveTroubleEvent& event)
    {
        // Reason::None reports that saving works again and lets Tick go on.
        _isSaveRefused = event.reason != Save::SaveTroubleEvent::Reason::None;
    }
    void OnCounted();
    void OnFailed(const Server::CallBase& call);
    void TellToWait();
    PremiumChangeSaveModel TakeFirst();
    void Answer(const std::string& number, bool isPaid);
    void TellSettled();

    Server::CallFactory* _callFactory = nullptr;
    Server::UserModel* _player = nullptr;
    Save::ISaveService* _saveService = nullptr;
    ICurrencyEventListener* _listener = nullptr;
    IPurchasesDelivery* _delivery = nullptr;
    IMessageBus* _messageBus = nullptr;
    // New changes join at the back and answered ones leave at the front, so the first _saved
    // entries are those that stand in a save.
    std::vector<PremiumChangeSaveModel> _changes;
    /// By the number of the payment that they wait for.
    std::map<std::string, Callback<void(bool)>> _waiting;
    std::vector<Callback<void()>> _settling;
    /// How many of them stand in a save. The others may yet be undone, together with what they were for.
    std::size_t _saved = 0;
    /// The device has not kept the last save: then nothing counts as saved.
    bool _isSaveRefused = false;
    // True from sending until the answer; it keeps a second change from overtaking the first.
    bool _isUnderWay = false;
    // Counts down in Tick. Purchase and Settle set it to 0, so that somebody who waits doesn't sit
    // out an old pause.
    float _pause = 0;
};

} // namespace

void CurrencyRepository::Inject(Container& container)
{
    container.Fill(_gameData);
}

std::vector<CurrencyStaticModel> CurrencyRepository::GetCurrenciesStaticModel()
{
    std::vector<CurrencyStaticModel> currencies;
    for (const auto& [id, resource] : _gameData->resources) {
        currencies.push_back({id, resource->initial, resource->premium});
    }
    return currencies;
}

void PremiumAccounts::Inject(Container& container)
{
    container.Fill(_callFactory, _player, _saveService, _listener, _delivery, _messageBus);
}

// Open purchases are left out: the player still sees those gems until the server has answered. The
// sum is made in 64 bits and then brought into the range of an int, never below 0.
int PremiumAccounts::GetAmount(const std::string& currency) const
{
    const auto held = _player->resources.find(currency);
    const std::int64_t amount =
        (held == _player->resources.end() ? 0 : held->second.Get()) + Uncounted(currency, false);
    return static_cast<int>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<int>::max()));
}

std::int64_t PremiumAccounts::Uncounted(const std::string& currency, bool ofPurchases) const
{
    std::int64_t amount = 0;
    // The server may have counted some already, though its answer was lost.
    const auto counted = std::ranges::find(_changes, _player->last_change, &PremiumChangeSaveModel::number);
    // Everything up to the server's last change is in its amount already. With +5, -3 and +2
    // queued and the -3 as last change, only the +2 is added here. If the number isn't in the
    // queue, all of them count.
    auto change = counted == _changes.end() ? _changes.begin() : counted + 1;
    for (; change != _changes.end(); ++change) {
        if (change->currencyType == currency && change->purchase.has_value() == ofPurchases) {
            amount += change->amount;
        }
    }
    return amount;
}

bool PremiumAccounts::Change(const std::string& currency, int amount)
{
    // Gains pass without a check. Spending must also leave enough for open purchases: with 100 on
    // the server, -30 noted and a purchase of 50 open, 20 can still be spent, but not 21.
    if (amount < 0 && GetAmount(currency) + Uncounted(currency, true) + amount < 0) {
        return false;
    }
    _changes.push_back({NewGuid(), currency, amount, {}});
    return true;
}

void PremiumAccounts::Purchase(const std::string& currency, int price, const PurchaseSaveModel& purchase,
                               const Callback<void(bool)>& onAnswer)
{
    // One payment for each card: asking again finds the open one, whose price and contents stand
    // as first noted.
    auto payment = std::ranges::find_if(_changes, [&](const PremiumChangeSaveModel& change) {
        return change.purchase && change.purchase->cardId == purchase.cardId;
    });
    if (payment == _changes.end()) {
        // Too little is answered at once, and nothing is noted.
        if (GetAmount(currency) + Uncounted(currency, true) < price) {
            onAnswer(false);
            return;
        }
        // The insertion makes the old iterator invalid, so it is replaced by the one to the new
        // entry, which is read below.
        payment = _changes.insert(payment, {NewGuid(), currency, -price, purchase});
    }
    // Keyed by the number of the payment, not the card, because that is what the answer of the
    // server leads back to. A payment has one callback at a time; a later one replaces it.
    _waiting[payment->number] = onAnswer;
    _pause = 0;
    // Tick sends only what stands in a save, so the payment can't leave before this has led to
    // GeneratePersistentData.
    _saveService->Save(nullptr);
}

void PremiumAccounts::Settle(const Callback<void()>& onSettled)
{
    _settling.push_back(onSettled);
    // With nothing noted there is nothing to wait for, so the answer comes within this call.
    // Otherwise OnCounted, OnFailed or TellToWait give it later.
    if (_changes.empty()) {
        TellSettled();
    } else {
        _pause = 0;
        _saveService->Save(nullptr);
    }
}

void PremiumAccounts::TellSettled()
{
    // The list is emptied before the first call: a callback that settles again adds to the new
    // list and not to the one being walked through.
    for (const Callback<void()>& onSettled : std::exchange(_settling, {})) {
        onSettled();
    }
}

std::vector<PremiumChangeSaveModel> PremiumAccounts::GeneratePersistentData()
{
    // More than a getter: from here on Tick takes all these changes for saved and may send them.
    // Call it only for data that is really going into a save.
    _saved = _changes.size();
    return _changes;
}

void PremiumAccounts::LoadPersistentData(const std::vector<PremiumChangeSaveModel>& changes)
{
    _changes = changes;
    // They come from a save, so all of them may be sent right away.
    _saved = changes.size();
}

void PremiumAccounts::Tick(float deltaTime)
{
    _pause = std::max(0.0f, _pause - deltaTime);
    if (_isUnderWay || _pause > 0 || _saved == 0) {
        return;
    }
    // A copy, since the entry leaves the queue as soon as its answer is handled.
    const PremiumChangeSaveModel first = _changes.front();
    // The first change stays in its place and holds up those behind it, because the order must be
    // kept. Those who wait hear that it isn't paid now; without a pause, the next Tick looks
    // again.
    if (_isSaveRefused || (first.purchase && !_delivery->CanDeliver(*first.purchase))) {
        TellToWait();
        return;
    }
    // Set before sending, so that an answer which came within the call could clear it again.
    _isUnderWay = true;
    // The calls take amounts without a sign: -30 becomes a use of 30, +5 an addition of 5.
    if (first.amount < 0) {
        Send<CallUsePremiumName>(first, -first.amount);
    } else {
        Send<CallAddPremium>(first, first.amount);
    }
}

template <class Call>
void PremiumAccounts::Send(const PremiumChangeSaveModel& change, int amount)
{
    const auto call = _callFactory->Create<Call>();
    call->currency = change.currencyType;
    call->amount = amount;
    // The same number goes out with each repetition; by it the server recognises a change that it
    // has counted already.
    call->number = change.number;
    call->Call({this, [this](Call&) { OnCounted(); }}, {this, [this](Call& failed) { OnFailed(failed); }});
}

void PremiumAccounts::OnCounted()
{
    // Taken out first, so that the callbacks below find the queue without it and ready for the
    // next one.
    const PremiumChangeSaveModel change = TakeFirst();
    if (change.purchase) {
        // Killed before this is saved, the game asks again, and the server knows the number.
        const Save::SaveScope scope(*_saveService);
        // A purchase is reported here, when it is really paid. Other changes were reported by
        // CurrenciesSystem when they were noted.
        _listener->OnAmountSpent(-change.amount, GetAmount(change.currencyType), change.currencyType, "none");
        Answer(change.number, true);
        _delivery->Deliver(*change.purchase);
        _saveService->Save(nullptr);
    }
    if (_changes.empty()) {
        TellSettled();
    }
}

void PremiumAccounts::OnFailed(const Server::CallBase& call)
{
    const bool isRefused = Server::IsRefused(call);
    // Tables that lack a currency for a while cost nobody what he has of it.
    const bool isTooEarly = call.result == CallAddPremium::TOO_MUCH_AN_HOUR ||
                            call.errorCode == Server::ErrorCodes::UserUnknownResource;
    if (!isRefused || isTooEarly) {
        // Silence is followed by 10 seconds, a "not yet" by 300. The change remains first in the
        // queue and goes out again with its old number.
        _pause = isRefused ? pauseUntilAllowed : pauseWithoutAnswer;
        _isUnderWay = false;
        TellToWait();
        return;
    }
    // Has to be logged before TakeFirst removes the entry it reads.
    Log::Warning("The server refuses {} {} with code {}", _changes.front().amount,
                 _changes.front().currencyType, call.errorCode);
    // A final refusal drops the change, and with it its share in GetAmount; what a refused
    // purchase was for is not delivered.
    Answer(TakeFirst().number, false);
    if (_changes.empty()) {
        TellSettled();
    }
}

/// What is noted stays so, and the server hears of it later.
void PremiumAccounts::TellToWait()
{
    // Answer removes the entry it is called for, so the loop takes the first one until none is
    // left, and hands over a copy of its key.
    while (!_waiting.empty()) {
        Answer(std::string(_waiting.begin()->first), false);
    }
    TellSettled();
}

PremiumChangeSaveModel PremiumAccounts::TakeFirst()
{
    PremiumChangeSaveModel first = std::move(_changes.front());
    _changes.erase(_changes.begin());
    // Relies on Tick, which sends only while _saved is above 0. Of 3 changes with 2 saved, 2
    // remain with 1 saved.
    --_saved;
    _isUnderWay = false;
    return first;
}

/// Somebody may wait for it, or nobody any more.
void PremiumAccounts::Answer(const std::string& number, bool isPaid)
{
    // The entry is out of the map before its callback runs, so a purchase started from there can
    // register anew.
    if (const auto waiting = _waiting.extract(number)) {
        waiting.mapped()(isPaid);
    }
}

void CurrenciesEventListener::Inject(Container& container)
{
    container.Fill(_gameEvents, _uiSystem);
}

void CurrenciesEventListener::OnAmountAdded(double, double total, const std::string& currencyType,
                                            const std::string& context)
{
    _uiSystem->Header().RefreshCurrency(currencyType);
    // The event carries the total after the change, not the difference: 30 added to 100 are
    // recorded as 130.
    _gameEvents->EnqueueResourceEvent(GameEvents::eResourceEventType::EARN, total, currencyType, {context});
}

void CurrenciesEventListener::OnAmountSpent(double, double total, const std::string& currencyType,
                                            const std::string& context)
{
    _uiSystem->Header().RefreshCurrency(currencyType);
    _gameEvents->EnqueueResourceEvent(GameEvents::eResourceEventType::SINK, total, currencyType, {context});
}

void CurrenciesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<CurrenciesSystem, ICurrenciesSystem>();
    container.Single<CurrencyRepository, ICurrencyRepository>();
    container.Single<CurrenciesEventListener, ICurrencyEventListener>();
    container.Single<PremiumAccounts, IPremiumAccounts>();
    // Send creates these two calls through the factory, which has to know them by then.
    container.SingleAtOnce<Server::CallCreators<CallAddPremium, CallUsePremiumName>>();
    container.Single<CurrenciesParticleAnimationUseCases>();
}

} // namespace Velmora::Currencies
