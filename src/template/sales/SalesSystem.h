#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "template/sales/Sale.h"

namespace Velmora {
class RestartManager;
class StoredSettings;
class Types;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace GameData {
template <class T>
class DataWarehouse;
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
namespace Server {
class CallFactory;
}
namespace Store {
struct INativeInAppSystem;
struct PaidPurchase;
enum class PURCHASE_RESULT;
} // namespace Store
} // namespace Velmora

namespace Velmora::Sales {

/// The sales that the server has for the player, and how they are bought.
class SalesSystem : public Tracked {
public:
    enum class EError { NONE, NATIVE_CANCELED, NATIVE_ERROR };

    void Inject(Container& container);

    void Purchase(const std::string& id, const Callback<void()>& onSuccess,
                  const Callback<void()>& onFailure);
    void Refresh(const Callback<void()>& onSuccess, const Callback<void()>& onFailure);
    /// Makes the models anew, and reports a sale that the player has not had before. Also gives what was paid
    /// for when the game ended too early.
    void RefreshWarehouses();

    EError LastOperationError() const { return _lastOperationError; }
    /// Of the last refresh.
    std::int32_t LastServerErrorCode() const { return _lastServerErrorCode; }

private:
    void Assign(const std::string& id);
    void OnStoreAnswered(const std::string& id, Store::PURCHASE_RESULT result,
                         const Callback<void()>& onSuccess, const Callback<void()>& onFailure);
    /// Has the server give each part once, however often it is asked, and then lets the store forget the
    /// purchase.
    void Give(const GameData::InAppStaticModel& product, const Store::PaidPurchase& purchase,
              const Callback<void()>& onSuccess, const Callback<void()>& onFailure);
    void Fail(const std::string& id, EError error, const Callback<void()>& onFailure);
    void ReportPurchase(const Sale& sale);

    GameData::DataWarehouse<Sale>* _salesWarehouse = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    const GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    RestartManager* _restartManager = nullptr;
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    StoredSettings* _storedSettings = nullptr;
    EError _lastOperationError = EError::NONE;
    std::int32_t _lastServerErrorCode = 0;
};

/// `DISalesInstaller`, for a scene with sales.
void AddSalesTypes(Types& types);

} // namespace Velmora::Sales
