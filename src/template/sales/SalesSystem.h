#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "monetization/store/SalePorts.h"
#include "template/sales/Sale.h"

namespace Velmora {
class StoredSettings;
class Types;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace Consent {
struct IFunnelSystem;
}
namespace GameData {
template <class T>
class DataWarehouse;
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
namespace Server {
class CallFactory;
class UserModel;
} // namespace Server
} // namespace Velmora

namespace Velmora::Sales {

/// The sales that the server has for the player, and how they are bought. What a purchase holds comes from
/// the server, which counts each payment once.
class SalesSystem : public Tracked, public IInitializable, public IDisposable {
public:
    enum class EError { NONE, NATIVE_CANCELED, NATIVE_ERROR };

    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

    void Purchase(const std::string& id, const Callback<void()>& onSuccess,
                  const Callback<void()>& onFailure);
    void Refresh(const Callback<void()>& onSuccess, const Callback<void()>& onFailure);
    /// Makes the models anew, and reports a sale that the player has not had before.
    void RefreshWarehouses();

    EError LastOperationError() const { return _lastOperationError; }
    /// Of the last refresh.
    std::int32_t LastServerErrorCode() const { return _lastServerErrorCode; }

private:
    void Assign(const std::string& id);
    /// The store forgets what the player has got.
    void ConfirmCounted();
    void OnLatePayment(const Store::LatePaymentEvent&) { ConfirmCounted(); }
    void Report(const Sale& sale);
    void Fail(const std::string& id, EError error, const Callback<void()>& onFailure);

    GameData::DataWarehouse<Sale>* _salesWarehouse = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    const GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    Consent::IFunnelSystem* _funnelSystem = nullptr;
    Server::UserModel* _player = nullptr;
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
    Store::IInAppSystem* _inAppSystem = nullptr;
    Store::ISaleStore* _saleStore = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    StoredSettings* _storedSettings = nullptr;
    IMessageBus* _messageBus = nullptr;
    EError _lastOperationError = EError::NONE;
    std::int32_t _lastServerErrorCode = 0;
};

/// `DISalesInstaller`, for a scene with sales.
void AddSalesTypes(Types& types);

} // namespace Velmora::Sales
