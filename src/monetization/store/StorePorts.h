#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/files/OrderedMap.h"
#include "kernel/messaging/IMessageBus.h"

namespace Velmora::GameData {
struct InAppStaticModel;
}

namespace Velmora::Store {

class InAppSettings;

/// How a purchase ended, or that it has not.
enum class PURCHASE_RESULT { ERROR = 0, IN_PROCESS = 1, SUCCESS = 2, CANCEL = 3, PURCHASING_UNAVAILABLE = 4 };
EnumNames NamesOf(PURCHASE_RESULT);

using OnPurchase = Callback<void(PURCHASE_RESULT)>;

/// A product as the store describes it, in the player's language and currency.
struct NativeInApp {
    std::string sku;
    std::string title;
    std::string description;
    /// As the store writes it.
    std::string price;
    /// Empty for the store's products.
    std::string currencySymbol;
    std::string currencyCode;
    float priceValue = 0;
};

/// What the player has paid and the store reports, until somebody says that he has got it.
struct PaidPurchase {
    /// Drawn by the store: no two purchases have the same.
    std::string number;
    std::string sku;
    /// JSON, exactly as it was signed.
    std::string receipt;
    std::string signature;
};

/// The store of the device.
struct INativeInAppSystem {
    virtual ~INativeInAppSystem() = default;
    virtual const InAppSettings& Settings() const = 0;
    /// By sku. Empty until the store has answered: look a product up whenever it is shown.
    virtual const OrderedMap<NativeInApp>& NativeInApps() const = 0;
    virtual bool AreNativeInAppsLoaded() const = 0;
    virtual PURCHASE_RESULT LastPurchaseResult() const = 0;
    /// The products follow later.
    virtual void Initialize() = 0;
    /// Forgets that the products are loaded.
    virtual void RequestInAppsData() = 0;
    /// Takes money and grants nothing. Ignored while another purchase is under way.
    virtual void Purchase(const std::string& sku, const OnPurchase& callback) = 0;

    /// Of all products, in the store's order.
    virtual std::vector<std::string> Skus() const = 0;
    /// Of the last purchase that was paid.
    virtual const std::string& Receipt() const = 0;
    virtual const std::string& Signature() const = 0;
    /// The oldest first. They are reported again at each start.
    virtual const std::vector<PaidPurchase>& UnconfirmedPurchases() const = 0;
    /// For whoever has granted a purchase and saved it: the store forgets it.
    virtual void Confirm(const std::string& number) = 0;
};

/// Buys products for real money. Features ask `IPurchasesSystem`, which also grants them.
struct IInAppSystem {
    virtual ~IInAppSystem() = default;
    /// What is being bought, or was at last; none before the first.
    virtual const GameData::InAppStaticModel* InApp() const = 0;
    virtual PURCHASE_RESULT LastPurchaseResult() const = 0;
    /// The context is where in the game it is bought, for reports. Ignored while another purchase is under
    /// way.
    virtual void Purchase(const GameData::InAppStaticModel& inApp, const std::string& context,
                          const OnPurchase& onPurchase) = 0;

    /// The last purchase failed though it was paid: the server has not answered yet. It is told again until
    /// it has, and then the purchase is granted like any other.
    virtual bool IsPaymentWaiting() const = 0;
    /// Numbers of unconfirmed purchases that the server has counted as paid.
    virtual std::vector<std::string> CountedPurchases() const = 0;
};

/// The server has counted a payment that nobody waits for any more.
struct LatePaymentEvent : IMessageBusEvent {};

/// A component of any scene that wants to know whether the store has opened. The first one is told.
struct INativeInAppEventsListener {
    virtual ~INativeInAppEventsListener() = default;
    virtual void OnNativeInAppInitialized() = 0;
    virtual void OnNativeInAppInitializeFailed() = 0;
};

// ---- what the store needs

enum class eStoreFailure { UserCancelled, PaymentDeclined, ProductUnavailable, Unknown };
EnumNames NamesOf(eStoreFailure);

/// Hears what the store of a device has to say. A purchase may be reported at any time, and more than once.
struct IDeviceStoreListener {
    virtual ~IDeviceStoreListener() = default;
    virtual void OnStoreInitialized(const std::vector<NativeInApp>& products) = 0;
    virtual void OnStoreInitializeFailed(eStoreFailure reason) = 0;
    virtual void OnPurchaseProcessed(const PaidPurchase& purchase) = 0;
    virtual void OnPurchaseFailed(const std::string& sku, eStoreFailure reason) = 0;
};

/// The store of a device. It keeps each purchase until that is confirmed.
struct IDeviceStore {
    virtual ~IDeviceStore() = default;
    /// Its products and all unconfirmed purchases are reported soon after. Whatever it shows is closed.
    virtual void Open(IDeviceStoreListener& listener) = 0;
    virtual void Buy(const std::string& sku) = 0;
    virtual void Confirm(const std::string& number) = 0;
};

} // namespace Velmora::Store
