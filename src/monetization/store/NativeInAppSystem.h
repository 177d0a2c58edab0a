#pragma once

#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "monetization/store/StorePorts.h"

namespace Velmora {
class RestartManager;
class Scenes;
} // namespace Velmora
namespace Velmora::Analytics {
struct IAnalyticsProvider;
}

namespace Velmora::Store {

class InAppSettings : public ProjectWideSettings<InAppSettings> {
public:
    void Describe(Fields& fields) override { fields("_maxPurchaseTries", _maxPurchaseTries); }

    /// How often the store is asked for one purchase.
    int _maxPurchaseTries = 1;
};

/// What the game knows of the device's store, whichever that is: its products, the purchase under way and
/// those that are paid and not confirmed.
class NativeInAppSystem : public Tracked,
                          public INativeInAppSystem,
                          public IDeviceStoreListener,
                          public ITickable {
public:
    void Inject(Container& container);
    void Tick(float deltaTime) override;

    const InAppSettings& Settings() const override { return *_settings; }
    const OrderedMap<NativeInApp>& NativeInApps() const override { return _nativeInApps; }
    bool AreNativeInAppsLoaded() const override { return _areNativeInAppsLoaded; }
    PURCHASE_RESULT LastPurchaseResult() const override { return _lastPurchaseResult; }
    void Initialize() override;
    void RequestInAppsData() override;
    void Purchase(const std::string& sku, const OnPurchase& callback) override;
    std::vector<std::string> Skus() const override;
    const std::string& Receipt() const override { return _lastPaid.receipt; }
    const std::string& Signature() const override { return _lastPaid.signature; }
    const std::vector<PaidPurchase>& UnconfirmedPurchases() const override { return _unconfirmed; }
    void Confirm(const std::string& number) override;

    void OnStoreInitialized(const std::vector<NativeInApp>& products) override;
    void OnStoreInitializeFailed(eStoreFailure reason) override;
    void OnPurchaseProcessed(const PaidPurchase& purchase) override;
    void OnPurchaseFailed(const std::string& sku, eStoreFailure reason) override;

private:
    void ForcePurchase();
    /// Looks whether the store has answered.
    void CheckPurchase();
    void Finish(const char* outcome);
    void Report(const char* outcome);
    void TellScene(void (INativeInAppEventsListener::*event)());

    IDeviceStore* _store = nullptr;
    InAppSettings* _settings = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    RestartManager* _restartManager = nullptr;
    Scenes* _scenes = nullptr;

    OrderedMap<NativeInApp> _nativeInApps; // by sku
    bool _areNativeInAppsLoaded = false;
    std::vector<PaidPurchase> _unconfirmed;
    PaidPurchase _lastPaid;

    PURCHASE_RESULT _lastPurchaseResult = PURCHASE_RESULT::ERROR;
    std::string _lastPurchaseSku;
    OnPurchase _purchaseCallback;
    int _tries = 0;
    bool _isWaiting = false;
    /// The player may still be on his way back from the store.
    bool _isBackNextFrame = false;
};

} // namespace Velmora::Store
