/*
 * Drives a purchase through the platform's store and keeps the payments that are not confirmed
 * yet. The store's answers only set _lastPurchaseResult; Tick reads it through CheckPurchase and
 * then waits, tries again or finishes, so the caller's callback comes from Tick and not from
 * inside a store call. A payment stays in _unconfirmed until Confirm is called with its number.
 * Initialize comes first, as it opens the store with this object as the one to answer to.
 */
#include "monetization/store/NativeInAppSystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "kernel/restart/RestartManager.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Store {

using Analytics::ErrorEvent;

EnumNames NamesOf(PURCHASE_RESULT)
{
    static constexpr EnumName names[]{
        {"ERROR", 0}, {"IN_PROCESS", 1}, {"SUCCESS", 2}, {"CANCEL", 3}, {"PURCHASING_UNAVAILABLE", 4}};
    return names;
}

EnumNames NamesOf(eStoreFailure)
{
    static constexpr EnumName names[]{
        {"UserCancelled", 0}, {"PaymentDeclined", 1}, {"ProductUnavailable", 2}, {"Unknown", 3}};
    return names;
}

void NativeInAppSystem::Inject(Container& container)
{
    container.Fill(_store, _settings, _analyticsProvider, _restartManager, _scenes);
}

void NativeInAppSystem::Initialize()
{
    Log::Info("#InApp# Initialize");
    _lastPurchaseResult = PURCHASE_RESULT::ERROR;
    // Whoever waited is gone with the game that was left; what he paid is reported again.
    _isWaiting = false;
    _purchaseCallback = {};
    // Comes last, so that answers which arrive during the call meet a state that is already reset.
    _store->Open(*this);
}

void NativeInAppSystem::RequestInAppsData()
{
    Log::Info("#InApp# RequestInAppsData");
    _areNativeInAppsLoaded = false;
}

std::vector<std::string> NativeInAppSystem::Skus() const
{
    std::vector<std::string> skus;
    for (const auto& [sku, product] : _nativeInApps) {
        skus.push_back(sku);
    }
    return skus;
}

// ---- a purchase

void NativeInAppSystem::Purchase(const std::string& sku, const OnPurchase& callback)
{
    // A purchase that comes while the store is busy with another is dropped without a callback.
    if (_lastPurchaseResult == PURCHASE_RESULT::IN_PROCESS) {
        return;
    }
    _purchaseCallback = callback;
    _tries = 0;
    _lastPurchaseSku = sku;
    Report("Start");
    ForcePurchase();
}

void NativeInAppSystem::ForcePurchase()
{
    Log::Info("ForcePurchase productId: {}", _lastPurchaseSku);
    ++_tries;
    // Stays disabled until the first tick after the end of the purchase; see Tick.
    _restartManager->SetMinimizedCheckDisabled(true);
    Report("Try");
    _isWaiting = true;
    if (_nativeInApps.contains(_lastPurchaseSku)) {
        // Set before Buy, because the store's answers are taken only while the result is
        // IN_PROCESS. One that came during the call would otherwise be lost.
        _lastPurchaseResult = PURCHASE_RESULT::IN_PROCESS;
        _store->Buy(_lastPurchaseSku);
    } else {
        Log::Error("Failed to purchase product with ID {}. No product with that ID.", _lastPurchaseSku);
        // Counts as a failed try, so CheckPurchase tries again on the following ticks and the
        // caller still gets his callback in the end.
        _lastPurchaseResult = PURCHASE_RESULT::ERROR;
    }
}

void NativeInAppSystem::Tick(float)
{
    // Finish runs further down in this method, so its flag is seen one tick later. If the callback
    // has started another purchase by then, _isWaiting is true and the check stays disabled until
    // that one ends too.
    if (std::exchange(_isBackNextFrame, false) && !_isWaiting) {
        _restartManager->SetMinimizedCheckDisabled(false);
    }
    if (_isWaiting) {
        CheckPurchase();
    }
}

void NativeInAppSystem::CheckPurchase()
{
    switch (_lastPurchaseResult) {
        case PURCHASE_RESULT::IN_PROCESS:
            break;
        case PURCHASE_RESULT::ERROR:
            // With a limit of 3, Purchase itself makes the first try and two later ticks make the
            // second and third. When the third has failed as well, 3 < 3 is false and the purchase
            // ends as "Failed".
            if (_tries < _settings->_maxPurchaseTries) {
                ForcePurchase();
            } else {
                Finish("Failed");
            }
            break;
        case PURCHASE_RESULT::SUCCESS:
            Finish("Success");
            break;
        case PURCHASE_RESULT::CANCEL:
            Finish("Canceled");
            break;
        case PURCHASE_RESULT::PURCHASING_UNAVAILABLE:
            // Nothing is reported for this result, but the callback is still called.
            Finish(nullptr);
            break;
    }
}

void NativeInAppSystem::Finish(const char* outcome)
{
    // The flags are set and the callback taken out before it is called, so that it may start a new
    // purchase. Changing them afterwards would stop the new one from being watched.
    _isWaiting = false;
    _isBackNextFrame = true;
    if (outcome) {
        Report(outcome);
    }
    const OnPurchase callback = std::exchange(_purchaseCallback, {});
    callback(_lastPurchaseResult);
    Log::Info("Purchase finished");
}

void NativeInAppSystem::Report(const char* outcome)
{
    OrderedMap<std::string> parameters{{"sku", _lastPurchaseSku}};
    // Comparing with a string_view compares the text; two plain char pointers would be compared by
    // address.
    if (outcome == std::string_view("Try")) {
        parameters["tries"] = std::to_string(_tries);
    }
    _analyticsProvider->SendEvent(Analytics::DesignEvent(_lastPurchaseSku, std::move(parameters),
                                                         {"InApps", "Client", outcome}, std::nullopt));
}

void NativeInAppSystem::Confirm(const std::string& number)
{
    // The number must not be a reference into _unconfirmed: erasing moves or destroys the
    // elements, and the number is needed once more for the store.
    std::erase_if(_unconfirmed, [&](const PaidPurchase& paid) { return paid.number == number; });
    _store->Confirm(number);
}

// ---- what the store says

void NativeInAppSystem::TellScene(void (INativeInAppEventsListener::*event)())
{
    // An exception from the listener is logged and stops here, so it can't reach the store that
    // made the call. If the scene has no listener, nothing happens.
    try {
        if (auto* listener = _scenes->FindAny<INativeInAppEventsListener>()) {
            (listener->*event)();
        }
    } catch (const std::exception& exception) { // the store is as open as it was
        Log::Exception("Who listens to the store", exception);
    }
}

void NativeInAppSystem::OnStoreInitialized(const std::vector<NativeInApp>& products)
{
    Log::Info("Setting native in apps with products = {}",
              fmt::join(products | std::views::transform(&NativeInApp::sku), ", "));
    for (const NativeInApp& product : products) {
        // A sku that is known already keeps its first entry, also when the store lists it again.
        if (!_nativeInApps.contains(product.sku)) {
            Log::Info("Product with sku {} id {} title {} desc {} price {}", product.sku, product.sku,
                      product.title, product.description, product.price);
            _nativeInApps[product.sku] = product;
        }
    }
    // Set before the scene is told, so that a listener which asks at once finds the products
    // loaded.
    _areNativeInAppsLoaded = true;
    TellScene(&INativeInAppEventsListener::OnNativeInAppInitialized);
}

void NativeInAppSystem::OnStoreInitializeFailed(eStoreFailure reason)
{
    _analyticsProvider->SendEvent(
        ErrorEvent("INAPP_SYSTEM_INIT_FAILED", ErrorEvent::ESeverity::Critical,
                   fmt::format("The store did not open. Reason: {}", EnumText(reason))));
    // The loaded flag is left alone, so products from an earlier opening can still be bought.
    TellScene(&INativeInAppEventsListener::OnNativeInAppInitializeFailed);
}

void NativeInAppSystem::OnPurchaseProcessed(const PaidPurchase& purchase)
{
    // The store may report the same payment more than once; the number keeps it from being listed
    // twice.
    if (std::ranges::count(_unconfirmed, purchase.number, &PaidPurchase::number) == 0) {
        _unconfirmed.push_back(purchase);
        // One from earlier, of another product, ends nothing that is under way.
        if (_lastPurchaseResult == PURCHASE_RESULT::IN_PROCESS && purchase.sku == _lastPurchaseSku) {
            // Only marks the purchase as paid. The callback follows when Tick next sees SUCCESS,
            // and by then the payment is in the list.
            _lastPaid = purchase;
            _lastPurchaseResult = PURCHASE_RESULT::SUCCESS;
        }
    }
}

void NativeInAppSystem::OnPurchaseFailed(const std::string& sku, eStoreFailure reason)
{
    // These two reasons give CANCEL, which ends the purchase at once. The others give ERROR, which
    // CheckPurchase answers with another try while there are any left: a ProductUnavailable on the
    // first of 3 tries leads to a second Buy.
    const bool isCancelled =
        reason == eStoreFailure::UserCancelled || reason == eStoreFailure::PaymentDeclined;
    if (_lastPurchaseResult == PURCHASE_RESULT::IN_PROCESS && sku == _lastPurchaseSku) {
        _lastPurchaseResult = isCancelled ? PURCHASE_RESULT::CANCEL : PURCHASE_RESULT::ERROR;
    }
    // Sent for each failure, also for one of a product that is not being bought now, which leaves
    // the running purchase as it is.
    _analyticsProvider->SendEvent(
        isCancelled ? ErrorEvent("PURCHASE_CANCELED", ErrorEvent::ESeverity::Debug,
                                 sku + " purchase canceled by the user.")
                    : ErrorEvent("Purchase failed", ErrorEvent::ESeverity::Error,
                                 fmt::format("{} purchase failed with error {}", sku, EnumText(reason))));
}

} // namespace Velmora::Store
