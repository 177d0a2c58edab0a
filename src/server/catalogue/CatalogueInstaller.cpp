#include "data/player/GameDynamicModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/DICoreServerInstaller.h"
#include "server/account/LocalUser.h"
#include "server/calls/CallFactory.h"
#include "server/calls/CallServices.h"
#include "server/catalogue/BuildingCalls.h"
#include "server/catalogue/ChatCalls.h"
#include "server/catalogue/ChestCalls.h"
#include "server/catalogue/ItemCalls.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/catalogue/ReportCalls.h"
#include "server/profile/UserModel.h"
#include "telemetry/attribution/AttributionPorts.h"

namespace Velmora::Server {

// The few calls that need more than a declaration.

void Chests::CallWithPrizes::OnTerminatedOk()
{
    Services().messageBus->Notify(EventGachaCallSuccessful(prizes));
    CallBase::OnTerminatedOk();
}

void Items::CallCraftItem::DescribeReply(Fields& reply)
{
    reply("model", Player())("message", message);
}

void Items::CallImproveItem::DescribeReply(Fields& reply)
{
    reply("model", Player())("message", message);
}

void Purchases::IncrementalSalesCall::Inject(Container& container)
{
    CallBase::Inject(container);
    container.FillOptional(_incrementalSalesWarehouse);
}

void Purchases::IncrementalSalesCall::OnTerminatedOk()
{
    if (noIncrementalSales) {
        if (_incrementalSalesWarehouse) {
            _incrementalSalesWarehouse->Clear(); // its models are made of the records
        }
        DynamicData().incrementalSales.Clear();
    }
    CallBase::OnTerminatedOk();
}

void Reports::GoalCall::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_device);
}

void Reports::GoalCall::AddLastParameters()
{
    callParameters.Set("app_version", _device->Facts().version);
}

void Reports::CallSendAnonimousEvents::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_storedSettings, _attributionInfo);
}

void Reports::CallSendAnonimousEvents::OnInjected()
{
    CallBase::OnInjected();
    callParameters.Set("user_id", _storedSettings->GetText(LOCAL_USER_ID));
    callParameters.Set("appsflyer_id", _attributionInfo->GetAppsFlyerId());
}

namespace {

// A function for each feature, since some of their calls share a name.

void AddBuildings(Container& container)
{
    using namespace Buildings;
    container.SingleAtOnce<CallCreators<
        CallBoost, CallCancelLevelUp, CallCollect, CallCreate, CallCreateInstantly, CallCreateMainBuilding,
        CallFinishLevelUp, CallFinishLevelUpInstantly, CallLevelUp, CallLevelUpInstantly, CallProduce>>();
}

void AddChests(Container& container)
{
    using namespace Chests;
    container.SingleAtOnce<CallCreators<CallFinishOpen, CallFinishOpenFree, CallFinishOpenInstantly,
                                        CallOpenInstantly, CallSpinLaunch, CallStartOpen>>();
}

void AddItems(Container& container)
{
    using namespace Items;
    container.SingleAtOnce<
        CallCreators<CallCharacterEvolve, CallCraftItem, CallImproveItem, CallMove, CallRemove, CallSwap>>();
}

void AddPurchases(Container& container)
{
    using namespace Purchases;
    container.SingleAtOnce<CallCreators<CallPurchaseIncrementalSale, CallRefreshIncrementalSales,
                                        CallRefreshSales, CallUserConvertResource, CallUserFillWarehouse>>();
}

void AddChatAndReports(Container& container)
{
    using namespace Reports;
    container.SingleAtOnce<CallCreators<Friends::CallAddMessage, Friends::CallGetHistory>>();
    container.SingleAtOnce<CallCreators<CallAdViewed, CallAdvertisingTrackingRequest, CallEventGoalCompleted,
                                        CallGameDataEventsSend, CallNoAdsConverted, CallProgressGoalReached,
                                        CallProgressSet, CallSendAnonimousEvents>>();
}

} // namespace

void CatalogueInstaller::InstallBindings(Container& container)
{
    AddBuildings(container);
    AddChests(container);
    AddItems(container);
    AddPurchases(container);
    AddChatAndReports(container);
}

} // namespace Velmora::Server
