/*
 * Gives some report calls the services and parameters they need, and registers the creators of the
 * purchase, chat and report calls. InstallBindings is the way in and hands the container to one
 * helper for each group. Each helper imports its own namespace, which keeps equal names of
 * different features apart.
 */
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "server/DICoreServerInstaller.h"
#include "server/account/LocalUser.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ChatCalls.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/catalogue/ReportCalls.h"
#include "server/profile/UserModel.h"
#include "telemetry/attribution/AttributionPorts.h"

namespace Velmora::Server {

// The few calls that need more than a declaration.

void Reports::GoalCall::Inject(Container& container)
{
    // This override hides the base's version, so the base must be called by name to see the
    // container too.
    CallBase::Inject(container);
    container.Fill(_device);
}

void Reports::GoalCall::AddLastParameters()
{
    // Reads the device, so Inject must have run before.
    callParameters.Set("app_version", _device->Facts().version);
}

void Reports::CallSendAnonimousEvents::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_storedSettings, _attributionInfo);
}

void Reports::CallSendAnonimousEvents::OnInjected()
{
    // The base goes first, then both values are read from services that Inject has filled; this
    // method can't run before it.
    CallBase::OnInjected();
    callParameters.Set("user_id", _storedSettings->GetText(LOCAL_USER_ID));
    callParameters.Set("appsflyer_id", _attributionInfo->GetAppsFlyerId());
}

namespace {

// A function for each feature, since some of their calls share a name.

void AddPurchases(Container& container)
{
    using namespace Purchases;
    container.SingleAtOnce<CallCreators<CallUserConvertResource, CallUserFillWarehouse>>();
}

void AddChatAndReports(Container& container)
{
    using namespace Reports;
    // Only Reports is imported here, so the chat calls are named through Friends.
    container.SingleAtOnce<CallCreators<Friends::CallAddMessage, Friends::CallGetHistory>>();
    container.SingleAtOnce<CallCreators<CallAdViewed, CallAdvertisingTrackingRequest, CallEventGoalCompleted,
                                        CallGameDataEventsSend, CallNoAdsConverted, CallProgressGoalReached,
                                        CallProgressSet, CallSendAnonimousEvents>>();
}

} // namespace

void CatalogueInstaller::InstallBindings(Container& container)
{
    AddPurchases(container);
    AddChatAndReports(container);
}

} // namespace Velmora::Server
