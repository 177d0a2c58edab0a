#pragma once

#include <map>

#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "monetization/store/SalePorts.h"

namespace Velmora {
class IMessageBus;
class RestartManager;
} // namespace Velmora
namespace Velmora::Analytics {
struct IAnalyticsProvider;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Server {
class CallBase;
class CallFactory;
} // namespace Velmora::Server

namespace Velmora::Store {

/// Has the player pay, then has the server count the payment. A payment that the server has not heard of is
/// told to it until it answers, also after the next start.
class InAppSystem : public Tracked, public IInAppSystem, public ISaleStore, public ITickable {
public:
    void Inject(Container& container);
    /// At each start of the game, after the login.
    void Initialize();
    void Tick(float deltaTime) override;

    const GameData::InAppStaticModel* InApp() const override { return _inApp; }
    PURCHASE_RESULT LastPurchaseResult() const override { return _lastPurchaseResult; }
    void Purchase(const GameData::InAppStaticModel& inApp, const std::string& context,
                  const OnPurchase& onPurchase) override;
    void PurchaseUnreported(const GameData::InAppStaticModel& inApp, const std::string& context,
                            const OnPurchase& onPurchase) override;
    bool IsPaymentWaiting() const override { return _isPaymentWaiting; }
    std::vector<std::string> CountedPurchases() const override;

private:
    /// What the server said of a receipt in this run of the game.
    enum class eAnswer { None, Counted, Refused };

    void Start(const GameData::InAppStaticModel& inApp, const std::string& context,
               const OnPurchase& onPurchase, bool isReported);
    void OnPaid(PURCHASE_RESULT result);
    void SendReceipt(const PaidPurchase& purchase);
    void OnCounted(const PaidPurchase& purchase);
    void OnFailed(const PaidPurchase& purchase, const Server::CallBase& call);
    void End(PURCHASE_RESULT result);
    void Report(const PaidPurchase& purchase);

    INativeInAppSystem* _nativeInAppSystem = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    RestartManager* _restartManager = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    IMessageBus* _messageBus = nullptr;

    PURCHASE_RESULT _lastPurchaseResult = PURCHASE_RESULT::ERROR;
    const GameData::InAppStaticModel* _inApp = nullptr;
    std::string _context;
    bool _isReported = true;
    OnPurchase _purchaseFinishedAction;

    std::map<std::string, eAnswer> _answers; // by number
    /// The purchase that the running one waits for.
    std::string _awaited;
    bool _isInitialized = false;
    bool _isUnderWay = false;
    bool _isPaymentWaiting = false;
    float _pause = 0;
};

} // namespace Velmora::Store
