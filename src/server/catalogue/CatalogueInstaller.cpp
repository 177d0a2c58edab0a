#include "server/catalogue/CatalogueInstaller.h"

#include "server/calls/CallFactory.h"
#include "server/catalogue/BuildingCalls.h"
#include "server/catalogue/ChestCalls.h"
#include "server/catalogue/ItemCalls.h"
#include "server/catalogue/PurchaseCalls.h"

namespace Velmora::Server {

void CatalogueInstaller::InstallBindings(Container& container)
{
    using namespace Buildings;
    using namespace Chests;
    using namespace Items;
    using namespace Purchases;
    container.SingleAtOnce<CallCreators<
        CallBoost, CallCancelLevelUp, CallCollect, CallCreate, CallCreateInstantly, CallCreateMainBuilding,
        CallFinishLevelUp, CallFinishLevelUpInstantly, CallLevelUp, CallLevelUpInstantly, CallProduce>>();
    container.SingleAtOnce<CallCreators<CallFinishOpen, CallFinishOpenFree, CallFinishOpenInstantly,
                                        CallOpenInstantly, CallSpinLaunch, CallStartOpen>>();
    container.SingleAtOnce<
        CallCreators<CallCharacterEvolve, CallCraftItem, CallImproveItem, CallMove, CallRemove, CallSwap>>();
    container.SingleAtOnce<CallCreators<CallAddMessage, CallGetHistory, CallInGame, CallProgressSet,
                                        CallPurchaseIncrementalSale, CallRefreshIncrementalSales,
                                        CallRefreshSales, CallUserConvertResource, CallUserFillWarehouse>>();
}

} // namespace Velmora::Server
