/*
 * Turns the player's sales records into Sale objects, takes a purchase through the store and tells
 * analytics how it went. Refresh asks the server and then has RefreshWarehouses rebuild the
 * objects from the records. Purchase ends in Report or in Fail, and the last error fields hold the
 * outcome for the caller. The end of an incremental sales call and the installer that binds all
 * this are here too.
 */
#include "template/sales/SalesSystem.h"

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/consent/ConsentPorts.h"
#include "template/sales/SalesCalls.h"

namespace Velmora {

void Server::Purchases::IncrementalSalesCall::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_incrementalSalesWarehouse);
}

void Server::Purchases::IncrementalSalesCall::OnTerminatedOk()
{
    // Records and warehouse are emptied together, or the warehouse would go on offering sales
    // whose records are gone. It happens before the base ends the call, so whatever that sets off
    // finds both empty.
    if (noIncrementalSales) {
        DynamicData().incrementalSales.Clear();
        _incrementalSalesWarehouse->Clear();
    }
    CallBase::OnTerminatedOk();
}

namespace Sales {
namespace {

using namespace Analytics;
using Server::Purchases::CallRefreshSales;
using Store::PURCHASE_RESULT;

// Key in the stored settings for the id of the sale that was last reported as assigned.
constexpr const char* currentSale = "CURRENT_SALE";
/// Where in the game sales are bought.
constexpr const char* screen = "SALE";

} // namespace

void SalesSystem::Inject(Container& container)
{
    GameData::OstGameStaticModel* tables = nullptr;
    container.Fill(_salesWarehouse, _gameDynamicModel, tables, _analyticsProvider, _nativeInAppSystem);
    container.Fill(_inAppSystem, _saleStore, _callFactory, _storedSettings, _messageBus, _funnelSystem);
    container.Fill(_player);
    _gameStaticModel = tables;
}

void SalesSystem::Initialize()
{
    _messageBus->Subscribe<Store::LatePaymentEvent>({this, &SalesSystem::OnLatePayment});
}

void SalesSystem::Dispose()
{
    // Names the same object and method as Initialize did, so that the bus keeps no handler into a
    // system that is disposed of.
    _messageBus->UnSubscribe<Store::LatePaymentEvent>({this, &SalesSystem::OnLatePayment});
}

// ---- which there are

void SalesSystem::RefreshWarehouses()
{
    // Built anew each time, so a sale that has left the records leaves the warehouse as well. The
    // new objects share the records and don't copy them.
    _salesWarehouse->Clear();
    for (const auto& [id, record] : _gameDynamicModel->sales) {
        const auto sale = std::make_shared<Sale>();
        sale->Data = record;
        sale->InApp = _gameStaticModel->inApps.Share(record->in_app);
        // The sale is registered even without its product, and Purchase turns it down later. An
        // empty product id is no error in the tables, so it isn't reported.
        if (!sale->InApp && !record->in_app.empty()) {
            _gameStaticModel->GetInApp(record->in_app); // reports it
        }
        _salesWarehouse->RegisterAndResolve(id, sale);
        Assign(id);
    }
    ConfirmCounted();
}

void SalesSystem::Assign(const std::string& id)
{
    // Sent only when the id differs from the stored one. If refreshes keep bringing the same
    // single sale, it is reported once, even after a restart, as the id lies in the settings.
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
                    // The records have to go before the rebuild, which would otherwise bring the
                    // old sales back.
                    if (refreshed.noSales) {
                        _gameDynamicModel->sales.Clear();
                    }
                    // Comes before the callback, so that the caller finds the new sales in the
                    // warehouse.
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
    if (!sale || _inAppSystem->LastPurchaseResult() == PURCHASE_RESULT::IN_PROCESS) {
        // Leaves both error fields as they were, since they are reset only below. They may still
        // tell of an earlier attempt.
        onFailure();
        return;
    }
    _lastServerErrorCode = 0;
    _lastOperationError = EError::NONE;
    // Without a product there is nothing to hand to the store, and both the callback and Report
    // rely on InApp being there.
    if (!sale->InApp) {
        Fail(id, EError::NATIVE_ERROR, onFailure);
        return;
    }
    // The answer may come much later, so the callback holds copies. Its own pointer keeps the sale
    // alive even if a refresh clears the warehouse meanwhile.
    const Store::OnPurchase onAnswer(this, [=, this](PURCHASE_RESULT result) {
        if (result == PURCHASE_RESULT::SUCCESS) {
            ConfirmCounted();
            Report(*sale);
            onSuccess();
        } else {
            // Whatever is neither success nor cancel counts as a native error.
            Fail(id, result == PURCHASE_RESULT::CANCEL ? EError::NATIVE_CANCELED : EError::NATIVE_ERROR,
                 onFailure);
        }
    });
    _saleStore->PurchaseUnreported(*sale->InApp, screen, onAnswer);
}

void SalesSystem::Report(const Sale& sale)
{
    const GameData::InAppStaticModel& product = *sale.InApp;
    const auto& prices = _nativeInAppSystem->NativeInApps();
    // The business event needs the store's own price and currency, so it is left out when the
    // store lists no such sku. The design and resource events go out regardless.
    if (const auto price = prices.find(product.sku); price != prices.end()) {
        _analyticsProvider->SendEvent(BusinessEvent(product.code, product.id, price->second.priceValue,
                                                    price->second.price, price->second.currencyCode, screen,
                                                    _nativeInAppSystem->Receipt(),
                                                    _nativeInAppSystem->Signature()));
    }
    _analyticsProvider->SendEvent(
        DesignEvent(sale.Id(), {}, {"Sales", _funnelSystem->FunnelId(), "Purchased"}, std::nullopt));
    for (int i = 0; i < product.GetResourcesCount(); ++i) {
        _analyticsProvider->SendEvent(ResourceEvent(ResourceEvent::EType::Addition, product.code, product.id,
                                                    static_cast<float>(product.GetResourceAmount(i)),
                                                    product.GetResourceType(i)));
    }
}

// Tells the native store that purchases already counted are settled. Both a refresh and a
// successful purchase come through here, so a number still listed after one is taken up by the
// next.
void SalesSystem::ConfirmCounted()
{
    for (const std::string& number : _inAppSystem->CountedPurchases()) {
        _nativeInAppSystem->Confirm(number);
    }
}

void SalesSystem::Fail(const std::string& id, EError error, const Callback<void()>& onFailure)
{
    // Set before the callback runs, so that the caller can read the reason inside it.
    _lastOperationError = error;
    if (error == EError::NATIVE_CANCELED) {
        _analyticsProvider->SendEvent(DesignEvent(id, {}, {"Sales", "Canceled"}, std::nullopt));
        // A negative funnel means that no funnel event is sent, and only the plain one above goes
        // out.
        if (_player->funnel >= 0) {
            _analyticsProvider->SendEvent(
                DesignEvent(id, {}, {"Sales", _funnelSystem->FunnelId(), "Canceled"}, std::nullopt));
        }
    } else {
        _analyticsProvider->SendEvent(ErrorEvent("SALE_ERROR_NATIVE_ERROR", ErrorEvent::ESeverity::Info,
                                                 "Failed to purchase sale with error NATIVE_ERROR"));
    }
    onFailure();
}

namespace {

/// Binds the system and offers its calls.
class DISalesInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        using namespace Server::Purchases;
        container.Single<GameData::DataWarehouse<Sale>>();
        // IncrementalSalesCall::Inject takes its warehouse from this binding.
        container.Single<GameData::DataWarehouse<IncrementalSale>>();
        container.Single<SalesSystem>();
        container.SingleAtOnce<Server::CallCreators<CallRefreshSales, CallRefreshIncrementalSales,
                                                    CallPurchaseIncrementalSale>>();
    }
};

} // namespace

// The installer is hidden in an unnamed namespace, so other files can add it only through this
// function.
void AddSalesTypes(Types& types)
{
    types.Add<DISalesInstaller>();
}

} // namespace Sales
} // namespace Velmora
