/*
 * Takes a purchase from the player's click to the server's answer, and keeps telling the server of
 * payments that it has not answered for. Start hands the purchase to the native system, OnPaid
 * finds the payment and notes its number in _awaited, and Tick sends receipts one at a time until
 * OnCounted or OnFailed takes the answer. End closes the purchase and calls back. Payments that
 * nobody waits for take the same way through Tick but end in a message instead of a callback.
 * Initialize must run before Tick sends anything.
 */
#include "monetization/store/InAppSystem.h"

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Log.h"
#include "kernel/restart/RestartManager.h"
#include "monetization/store/StoreCalls.h"
#include "server/calls/CallFactory.h"
#include "server/calls/Refusal.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Store {
namespace {

/// Seconds from one try to tell the server of a payment to the next.
constexpr float pauseBetweenTries = 30;

} // namespace

void InAppSystem::Inject(Container& container)
{
    container.Fill(_nativeInAppSystem, _analyticsProvider, _restartManager, _callFactory, _gameStaticModel,
                   _messageBus);
}

void InAppSystem::Initialize()
{
    // Answers that were on their way to the game before this one never come.
    _lastPurchaseResult = PURCHASE_RESULT::SUCCESS;
    _purchaseFinishedAction = {};
    _awaited.clear();
    // With no answers on record, every payment that is still unconfirmed is sent to the server
    // again.
    _answers.clear();
    _isUnderWay = false;
    _isPaymentWaiting = false;
    _pause = 0;
    _context = "Shop";
    _isInitialized = true;
}

std::vector<std::string> InAppSystem::CountedPurchases() const
{
    std::vector<std::string> numbers;
    // Goes through the unconfirmed payments and not through _answers, so a number drops out once
    // it is confirmed. Refused and unanswered ones are left out.
    for (const PaidPurchase& purchase : _nativeInAppSystem->UnconfirmedPurchases()) {
        const auto answer = _answers.find(purchase.number);
        if (answer != _answers.end() && answer->second == eAnswer::Counted) {
            numbers.push_back(purchase.number);
        }
    }
    return numbers;
}

// ---- a purchase

void InAppSystem::Purchase(const GameData::InAppStaticModel& inApp, const std::string& context,
                           const OnPurchase& onPurchase)
{
    Start(inApp, context, onPurchase, true);
}

void InAppSystem::PurchaseUnreported(const GameData::InAppStaticModel& inApp, const std::string& context,
                                     const OnPurchase& onPurchase)
{
    Start(inApp, context, onPurchase, false);
}

void InAppSystem::Start(const GameData::InAppStaticModel& inApp, const std::string& context,
                        const OnPurchase& onPurchase, bool isReported)
{
    // One purchase at a time: a second one is dropped here, and its callback is never called.
    if (_lastPurchaseResult == PURCHASE_RESULT::IN_PROCESS) {
        return;
    }
    _purchaseFinishedAction = onPurchase;
    // Only the address is kept, so the row must live for as long as InApp() may be read.
    _inApp = &inApp;
    _context = context;
    _isReported = isReported;
    _isPaymentWaiting = false;
    if (!_nativeInAppSystem->AreNativeInAppsLoaded()) {
        End(PURCHASE_RESULT::ERROR);
        return;
    }
    _lastPurchaseResult = PURCHASE_RESULT::IN_PROCESS;
    // Stays disabled through the payment and the server's answer. End turns the check on again, so
    // each way out from here has to pass through End.
    _restartManager->SetInactivityCheckDisabled(true);
    const auto& products = _nativeInAppSystem->NativeInApps();
    // The event needs the store's price and currency, so a product that the store has not listed
    // gets none. The purchase goes on regardless.
    if (const auto product = products.find(inApp.sku); isReported && product != products.end()) {
        _analyticsProvider->SendEvent(Analytics::CheckoutInitiatedEvent(
            inApp.code, inApp.id, product->second.priceValue, product->second.currencyCode));
    }
    _nativeInAppSystem->Purchase(inApp.sku, {this, [this](PURCHASE_RESULT result) { OnPaid(result); }});
}

void InAppSystem::OnPaid(PURCHASE_RESULT result)
{
    const auto& purchases = _nativeInAppSystem->UnconfirmedPurchases();
    // The result alone doesn't say which payment it was, so it is found by its receipt. A SUCCESS
    // without a matching payment leaves nothing to send and ends as ERROR.
    const auto paid = std::ranges::find(purchases, _nativeInAppSystem->Receipt(), &PaidPurchase::receipt);
    if (result != PURCHASE_RESULT::SUCCESS || paid == purchases.end()) {
        End(result == PURCHASE_RESULT::SUCCESS ? PURCHASE_RESULT::ERROR : result);
        return;
    }
    _awaited = paid->number;
    // Drops what is left of a pause after an earlier failure, so the player's own payment need not
    // wait up to 30 seconds for its turn.
    _pause = 0;
}

void InAppSystem::End(PURCHASE_RESULT result)
{
    _awaited.clear();
    _lastPurchaseResult = result;
    _restartManager->SetInactivityCheckDisabled(false);
    // The callback is taken out and the state settled before the call, so that the callback may
    // start the next purchase. Clearing afterwards would wipe out the new one's callback.
    const OnPurchase onPurchase = std::exchange(_purchaseFinishedAction, {});
    onPurchase(result);
}

// ---- the server

void InAppSystem::Tick(float deltaTime)
{
    // Runs on while a call is under way, so the pause counts from the sending and not from the
    // answer. A call that fails after 10 seconds leaves 20 to wait; one that fails after 40 is
    // followed by another at the next tick.
    _pause -= deltaTime;
    if (!_isInitialized || _isUnderWay || _pause > 0) {
        return;
    }
    // The player waits for his own; the others are older.
    const std::vector<PaidPurchase> purchases = _nativeInAppSystem->UnconfirmedPurchases();
    for (auto purchase = purchases.rbegin(); purchase != purchases.rend(); ++purchase) {
        // A number that is not in the map yet is added with the value None, so new payments count
        // as unanswered. Counted and refused ones are passed over.
        if (_answers[purchase->number] == eAnswer::None) {
            SendReceipt(*purchase);
            return;
        }
    }
}

void InAppSystem::SendReceipt(const PaidPurchase& purchase)
{
    _isUnderWay = true;
    _pause = pauseBetweenTries;
    const auto call = _callFactory->Create<CallInApp>();
    call->receipt = purchase.receipt;
    call->signature = purchase.signature;
    call->PurchaseContext = _context;
    // The payment is captured by value: the reference points into a local vector of Tick, which is
    // gone when the answer comes.
    call->Call({this, [this, purchase](CallInApp&) { OnCounted(purchase); }},
               {this, [this, purchase](CallInApp& failed) { OnFailed(purchase, failed); }});
}

void InAppSystem::OnCounted(const PaidPurchase& purchase)
{
    _isUnderWay = false;
    _pause = 0; // there may be more
    _answers[purchase.number] = eAnswer::Counted;
    const bool isAwaited = purchase.number == _awaited;
    // _isReported belongs to the running purchase only. A payment that is not the awaited one is
    // reported whatever the flag says.
    if (_isReported || !isAwaited) {
        Report(purchase);
    }
    if (isAwaited) {
        End(PURCHASE_RESULT::SUCCESS);
    } else {
        _messageBus->Notify(LatePaymentEvent());
    }
}

void InAppSystem::OnFailed(const PaidPurchase& purchase, const Server::CallBase& call)
{
    _isUnderWay = false;
    // Without a refusal nothing is noted in _answers, so Tick sends the same payment again once
    // the pause is over.
    const bool isRefused = Server::IsRefused(call);
    if (isRefused) { // the store keeps it, so that it can pay the money back
        _pause = 0;
        _answers[purchase.number] = eAnswer::Refused;
        Log::Warning("#InApp# The server refuses purchase {} of {} with code {}", purchase.number,
                     purchase.sku, call.errorCode);
    }
    if (purchase.number == _awaited) {
        // Set before End, because the callback may ask IsPaymentWaiting to tell an ERROR that may
        // still be made good from a final one. If the server counts the payment later, it is no
        // longer awaited and LatePaymentEvent is sent.
        _isPaymentWaiting = !isRefused;
        End(PURCHASE_RESULT::ERROR);
    }
}

void InAppSystem::Report(const PaidPurchase& purchase)
{
    const auto& inApps = _gameStaticModel->inApps;
    const auto found = std::find_if(inApps.begin(), inApps.end(),
                                    [&](const auto& row) { return row.second->sku == purchase.sku; });
    const auto& products = _nativeInAppSystem->NativeInApps();
    const auto product = products.find(purchase.sku);
    // Both the game's row and the store's price are needed. If either is missing, none of the
    // events is sent.
    if (found == inApps.end() || product == products.end()) {
        return;
    }
    const GameData::InAppStaticModel& inApp = *found->second;
    const NativeInApp& price = product->second;
    _analyticsProvider->SendEvent(Analytics::DesignEvent(inApp.id, {}, {_context, "InApp"}, std::nullopt));
    _analyticsProvider->SendEvent(Analytics::BusinessEvent(inApp.code, inApp.id, price.priceValue,
                                                           price.price, price.currencyCode, _context,
                                                           purchase.receipt, purchase.signature));
    for (int i = 0; i < inApp.GetResourcesCount(); ++i) {
        const std::string resource = inApp.GetResourceType(i);
        const int amount = inApp.GetResourceAmount(i);
        // Leaves out empty slots. A row with 100 of one resource and "-" in the next slot sends
        // one event.
        if (amount > 0 && !resource.empty() && resource != "-") {
            _analyticsProvider->SendEvent(Analytics::ResourceEvent(Analytics::ResourceEvent::EType::Addition,
                                                                   _context, inApp.id,
                                                                   static_cast<float>(amount), resource));
        }
    }
}

} // namespace Velmora::Store
