#include "server/catalogue/CatalogueInstaller.h"

#include "server/calls/CallFactory.h"
#include "server/catalogue/BuildingCalls.h"
#include "server/catalogue/ChestCalls.h"
#include "server/catalogue/ClanCalls.h"
#include "server/catalogue/FriendCalls.h"
#include "server/catalogue/ItemCalls.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/catalogue/QuestCalls.h"
#include "server/catalogue/RankingCalls.h"
#include "server/catalogue/ReportCalls.h"

namespace Velmora::Server {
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
    container.SingleAtOnce<CallCreators<CallInGame, CallPurchaseIncrementalSale, CallRefreshIncrementalSales,
                                        CallRefreshSales, CallUserConvertResource, CallUserFillWarehouse>>();
}

void AddFriendsAndClans(Container& container)
{
    using namespace Clans;
    container.SingleAtOnce<CallCreators<Friends::CallAccept, Friends::CallAddMessage, Friends::CallCancel,
                                        Friends::CallGetHistory, Friends::CallInvite, Friends::CallRefresh,
                                        Friends::CallRemove, Friends::CallSendGift>>();
    container.SingleAtOnce<
        CallCreators<CallCreateClan, CallFindClan, CallFindClanSuggestions, CallGetClanInfo, CallJoinClan,
                     CallKickPlayerFromClan, CallLeaveClan, CallUpdateClanDetails>>();
}

void AddQuestsAndReports(Container& container)
{
    using namespace InBox;
    using namespace Quests;
    using namespace Ranking;
    using namespace Reports;
    container.SingleAtOnce<CallCreators<CallInBoxClaim, CallInBoxDelete, CallInBoxRefresh, CallQuestsClaim,
                                        CallQuestsRefresh, CallRefreshCombatLog, CallRefreshRanking>>();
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
    AddFriendsAndClans(container);
    AddQuestsAndReports(container);
}

} // namespace Velmora::Server
