#include "template/sales/SalesSystem.h"

#include <fmt/format.h>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/restart/RestartManager.h"
#include "monetization/store/StorePorts.h"
#include "server/calls/CallFactory.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "template/sales/SalesCalls.h"

namespace Velmora {

void Server::Purchases::IncrementalSalesCall::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_incrementalSalesWarehouse);
}

void Server::Purchases::IncrementalSalesCall::OnTerminatedOk()
{
    if (noIncrementalSales) {
        DynamicData().incrementalSales.Clear();
        _incrementalSalesWarehouse->Clear();
    }
    CallBase::OnTerminatedOk();
}

namespace Sales {
namespace {

using namespace Analytics;
using Currencies::CallAddPremium;
using Server::Purchases::CallRefreshSales;
using Store::PURCHASE_RESULT;

constexpr const char* currentSale = "CURRENT_SALE";

} // namespace

void SalesSystem::Inject(Container& container)
{
    GameData::OstGameStaticModel* tables = nullptr;
    container.Fill(_salesWarehouse, _gameDynamicModel, tables, _analyticsProvider, _restartManager);
    container.Fill(_nativeInAppSystem, _callFactory, _storedSettings);
    _gameStaticModel = tables;
}

// ---- which there are

void SalesSystem::RefreshWarehouses()
{
    _salesWarehouse->Clear();
    for (const auto& [id, record] : _gameDynamicModel->sales) {
        const auto sale = std::make_shared<Sale>();
        sale->Data = record;
        sale->InApp = _gameStaticModel->inApps.Share(record->in_app);
        if (!sale->InApp && !record->in_app.empty()) {
            _gameStaticModel->GetInApp(record->in_app); // reports it
        }
        _salesWarehouse->RegisterAndResolve(id, sale);
        Assign(id);
    }
    for (const Store::PaidPurchase& purchase : std::vector(_nativeInAppSystem->UnconfirmedPurchases())) {
        for (const auto& [id, product] : _gameStaticModel->inApps) {
            if (product->sku == purchase.sku) {
                Give(*product, purchase, {}, {});
            }
        }
    }
}

void SalesSystem::Assign(const std::string& id)
{
    if (_storedSettings->GetText(currentSale) != id) {
        _analyticsProvider->SendEvent(DesignEvent(id, {}, {"Sales", "Assigned"}, std::nullopt));
        _storedSettings->SetText(currentSale, id);
    }
}

void SalesSystem::Refresh(const Callback<void()>& onSuccess, const Callback<void()>& onFailure)
{
    const auto call = _callFactory->Create<CallRefreshSales>();
    call->Call({this,
                [this, onSuccess](CallRefreshSales& refreshed) {
                    _lastServerErrorCode = refreshed.errorCode;
                    if (refreshed.noSales) {
                        _gameDynamicModel->sales.Clear();
                    }
                    RefreshWarehouses();
                    onSuccess();
                }},
               {this, [this, onFailure](CallRefreshSales& failed) {
                    _lastServerErrorCode = failed.errorCode;
                    onFailure();
                }});
}

// ---- buying one

void SalesSystem::Purchase(const std::string& id, const Callback<void()>& onSuccess,
                           const Callback<void()>& onFailure)
{
    const std::shared_ptr<Sale> sale = _salesWarehouse->Find(id);
    // The store ignores whoever comes while it is busy, and would never answer.
    if (!sale || _nativeInAppSystem->LastPurchaseResult() == PURCHASE_RESULT::IN_PROCESS) {
        onFailure();
        return;
    }
    _lastServerErrorCode = 0;
    _lastOperationError = EError::NONE;
    if (!sale->InApp) {
        Fail(id, EError::NATIVE_ERROR, onFailure);
        return;
    }
    _restartManager->SetInactivityCheckDisabled(true); // the player may take his time in the store
    _nativeInAppSystem->Purchase(sale->InApp->sku, {this, [=, this](PURCHASE_RESULT result) {
                                                        OnStoreAnswered(id, result, onSuccess, onFailure);
                                                    }});
}

void SalesSystem::OnStoreAnswered(const std::string& id, PURCHASE_RESULT result,
                                  const Callback<void()>& onSuccess, const Callback<void()>& onFailure)
{
    _restartManager->SetInactivityCheckDisabled(false);
    if (result != PURCHASE_RESULT::SUCCESS) {
        Fail(id, result == PURCHASE_RESULT::CANCEL ? EError::NATIVE_CANCELED : EError::NATIVE_ERROR,
             onFailure);
        return;
    }
    const std::shared_ptr<Sale> sale = _salesWarehouse->Find(id);
    for (const Store::PaidPurchase& purchase : std::vector(_nativeInAppSystem->UnconfirmedPurchases())) {
        if (sale && purchase.receipt == _nativeInAppSystem->Receipt()) {
            ReportPurchase(*sale);
            Give(*sale->InApp, purchase, onSuccess, onFailure);
        }
    }
}

void SalesSystem::Give(const GameData::InAppStaticModel& product, const Store::PaidPurchase& purchase,
                       const Callback<void()>& onSuccess, const Callback<void()>& onFailure)
{
    const int parts = product.GetResourcesCount();
    const auto left = std::make_shared<int>(parts);
    const auto onPart = [=, this, number = purchase.number](Server::CallBase& given) {
        _lastServerErrorCode = given.errorCode;
        if (given.result != Server::CallBase::RESULT_OK && std::exchange(*left, 0) > 0) {
            onFailure(); // the next start gives it
        } else if (*left > 0 && --*left == 0) {
            _nativeInAppSystem->Confirm(number);
            onSuccess();
        }
    };
    for (int i = 0; i < parts; ++i) {
        const auto call = _callFactory->Create<CallAddPremium>();
        call->currency = product.GetResourceType(i);
        call->amount = product.GetResourceAmount(i);
        call->number = fmt::format("{}-{}", purchase.number, i + 1);
        call->Call({this, onPart}, {this, onPart});
    }
}

// ---- what is reported

void SalesSystem::Fail(const std::string& id, EError error, const Callback<void()>& onFailure)
{
    _lastOperationError = error;
    if (error == EError::NATIVE_CANCELED) {
        _analyticsProvider->SendEvent(DesignEvent(id, {}, {"Sales", "Canceled"}, std::nullopt));
    } else {
        _analyticsProvider->SendEvent(ErrorEvent("SALE_ERROR_NATIVE_ERROR", ErrorEvent::ESeverity::Info,
                                                 "Failed to purchase sale with error NATIVE_ERROR"));
    }
    onFailure();
}

void SalesSystem::ReportPurchase(const Sale& sale)
{
    const GameData::InAppStaticModel& product = *sale.InApp;
    const auto& offered = _nativeInAppSystem->NativeInApps();
    const auto found = offered.find(product.sku);
    const Store::NativeInApp native = found == offered.end() ? Store::NativeInApp() : found->second;
    _analyticsProvider->SendEvent(BusinessEvent(product.code, product.id, native.priceValue, native.price,
                                                native.currencyCode, "SALE", _nativeInAppSystem->Receipt(),
                                                _nativeInAppSystem->Signature()));
    _analyticsProvider->SendEvent(DesignEvent(sale.Id(), {}, {"Sales", "", "Purchased"}, std::nullopt));
    for (int i = 0; i < product.GetResourcesCount(); ++i) {
        _analyticsProvider->SendEvent(ResourceEvent(ResourceEvent::EType::Addition, product.code, product.id,
                                                    static_cast<float>(product.GetResourceAmount(i)),
                                                    product.GetResourceType(i)));
    }
}

namespace {

/// Binds the system and offers its calls.
class DISalesInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        using namespace Server::Purchases;
        container.Single<GameData::DataWarehouse<Sale>>();
        container.Single<GameData::DataWarehouse<IncrementalSale>>();
        container.Single<SalesSystem>();
        container.SingleAtOnce<Server::CallCreators<CallRefreshSales, CallRefreshIncrementalSales,
                                                    CallPurchaseIncrementalSale, CallAddPremium>>();
    }
};

} // namespace

void AddSalesTypes(Types& types)
{
    types.Add<DISalesInstaller>();
}

} // namespace Sales
} // namespace Velmora
