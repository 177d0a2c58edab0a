#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "server/calls/CallServices.h"
#include "server/catalogue/BuildingCalls.h"
#include "server/catalogue/ChestCalls.h"
#include "server/catalogue/ItemCalls.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/profile/UserModel.h"

// What the replies of the template's calls tell.

namespace Velmora::Server {

void Buildings::CallBuildingsBase::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData())("buildingId", buildingId)("message", message);
}

void Chests::CallStartOpen::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData())("gameData", StaticData());
}

void Chests::CallWithPrizes::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData())("gameData", StaticData())("prizes", prizes);
}

void Chests::CallWithPrizes::OnTerminatedOk()
{
    Services().messageBus->Notify(EventGachaCallSuccessful(prizes));
    CallBase::OnTerminatedOk();
}

void Items::InventoryCall::DescribeReply(Fields& reply)
{
    reply("dynamicData", DynamicData())("message", message)("inventoryId", inventoryId);
}

void Items::CallCraftItem::DescribeReply(Fields& reply)
{
    reply("model", Player())("dynamicData", DynamicData())("message", message);
}

void Items::CallImproveItem::DescribeReply(Fields& reply)
{
    reply("model", Player())("dynamicData", DynamicData())("message", message);
}

void Items::CallCharacterEvolve::DescribeReply(Fields& reply)
{
    reply("dynamicData", DynamicData())("message", message)("id", id);
}

void Purchases::CallInGame::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData())("prizes", prizes);
}

void Purchases::CallProgressSet::DescribeReply(Fields& reply)
{
    reply("dynamicData", DynamicData());
}

void Purchases::CallUserConvertResource::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void Purchases::CallUserFillWarehouse::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void Purchases::CallRefreshSales::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData())("noSales", noSales);
}

void Purchases::IncrementalSalesCall::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData())("noIncrementalSales", noIncrementalSales);
}

void Purchases::IncrementalSalesCall::OnTerminatedOk()
{
    if (noIncrementalSales) {
        DynamicData().incrementalSales.Clear();
    }
    CallBase::OnTerminatedOk();
}

} // namespace Velmora::Server
