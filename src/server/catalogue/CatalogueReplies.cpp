/*
 * Finishes the replies that reach beyond their own call: drawn prizes are announced on the bus,
 * item replies are read into the player, and a purchase reply may empty the incremental sales.
 * Both OnTerminatedOk overrides do their own work before they hand on to CallBase.
 */
#include "data/player/GameDynamicModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/calls/CallServices.h"
#include "server/catalogue/ChestCalls.h"
#include "server/catalogue/ItemCalls.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/profile/UserModel.h"

// The few replies that need more than a declaration.

namespace Velmora::Server {

void Chests::CallWithPrizes::OnTerminatedOk()
{
    // The event only refers to this call's prizes; a listener that wants them after the call is
    // gone needs its own copy.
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
    // The warehouse may be absent, hence the null check in OnTerminatedOk.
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

} // namespace Velmora::Server
