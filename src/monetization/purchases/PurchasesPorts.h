#pragma once

#include <string>

#include "engine/base/Event.h"
#include "monetization/store/StorePorts.h"

namespace Velmora::GameData {
struct InGameStaticModel;
struct OstInAppStaticModel;
struct OstInGameStaticModel;
} // namespace Velmora::GameData

namespace Velmora::Purchases {

class CallInGame;

/// What is paid with: real money, or a currency of the game.
enum class ePurchaseType { IN_APP = 0, IN_GAME = 1 };

// ---- what the purchases offer

/// The one way to buy something. What is bought is granted, saved and shown.
struct IPurchasesSystem {
    virtual ~IPurchasesSystem() = default;
    /// By the ids of the tables `inApps` and `inGames`. One of the callbacks comes, before anything is
    /// granted; none while another purchase is under way. What was paid and not granted comes by itself later
    /// on.
    virtual void PurchaseInApp(const std::string& inAppId, const Callback<void()>& onPurchaseSuccess,
                               const Callback<void()>& onPurchaseError) = 0;
    virtual void PurchaseInGame(const std::string& inGameId, const Callback<void()>& onPurchaseSuccess,
                                const Callback<void()>& onPurchaseError) = 0;

    /// Tells the ids of purchases that are granted when nobody waits for them any more, such as after a
    /// restart. What the listener changes is saved with them.
    virtual void SubscribeToLatePurchases(const Delegate<void(const std::string&)>& listener) = 0;
    virtual void UnsubscribeFromLatePurchases(const Delegate<void(const std::string&)>& listener) = 0;
    /// Grants all that is paid and was not granted yet.
    virtual void GrantOwedPurchases() = 0;
};

/// Buys what costs a premium currency, which the server keeps.
struct IInGameSystem {
    virtual ~IInGameSystem() = default;
    /// What is being bought, or was at last; none before the first.
    virtual const GameData::InGameStaticModel* InGame() const = 0;
    virtual Store::PURCHASE_RESULT LastPurchaseResult() const = 0;
    /// Ignored while another purchase is under way.
    virtual void Purchase(const GameData::InGameStaticModel& inGame, const std::string& context,
                          const Store::OnPurchase& onPurchase) = 0;
    /// For those who want to read the server's answer themselves.
    using OnInGamePurchaseEnds = Callback<void(const CallInGame& call)>;
    virtual void Purchase(const GameData::InGameStaticModel& inGame, const std::string& context,
                          const OnInGamePurchaseEnds& onPurchaseEnds) = 0;
    /// Once more for whoever asked last, whatever is under way.
    virtual void CommonPurchase(const GameData::InGameStaticModel& inGame, const std::string& context) = 0;
};

// ---- what the purchases need

struct PurchasesPersistentModel;

/// The one place that grants what was paid: the server counts payments, the save counts what was granted for
/// them, and the difference is owed.
struct IPaidContents {
    virtual ~IPaidContents() = default;
    /// All of it in one set. Somebody may wait for one of them, and knows already that it was bought.
    virtual void GrantOwed(const std::string& awaitedPurchase) = 0;
    /// For what is paid with the game's own money: the price and this are one deed.
    virtual void Grant(const GameData::OstInGameStaticModel& inGame) = 0;
    virtual Event<const std::string&>& OnGrantedLate() = 0;
    virtual PurchasesPersistentModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const PurchasesPersistentModel& data) = 0;
};

/// Hears how each purchase ended, and grants what was bought.
struct IPurchasesEventsEmitter {
    virtual ~IPurchasesEventsEmitter() = default;
    virtual void OnPurchaseInAppCancel(const GameData::OstInAppStaticModel& inApp) = 0;
    virtual void OnPurchaseInAppError(const GameData::OstInAppStaticModel& inApp) = 0;
    virtual void OnPurchaseInAppSuccess(const GameData::OstInAppStaticModel& inApp) = 0;
    virtual void OnPurchaseInGameCancel(const GameData::OstInGameStaticModel& inGame) = 0;
    virtual void OnPurchaseInGameError(const GameData::OstInGameStaticModel& inGame) = 0;
    virtual void OnPurchaseInGameSuccess(const GameData::OstInGameStaticModel& inGame) = 0;
};

} // namespace Velmora::Purchases
