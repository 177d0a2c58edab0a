/*
 * Defines the server calls that refresh sales and that refresh or purchase incremental ones, each
 * with its command and the reply fields it reads. The two incremental calls share a base that
 * clears those sales when the server says there are none.
 */
#pragma once

#include "engine/files/OrderedMap.h"
#include "server/calls/CallBase.h"

namespace Velmora::GameData {
template <class T>
class DataWarehouse;
}
namespace Velmora::Sales {
struct IncrementalSale;
}

namespace Velmora::Server::Purchases {

/// Asks for the sales that the server has for the player.
class CallRefreshSales : public CallBase {
public:
    CallRefreshSales() : CallBase("Sales/Refresh", Session::First, Changes::Player | Changes::DynamicData) {}

    // SalesSystem::Refresh looks at it once the reply is in, and drops the sales records before it
    // rebuilds the warehouse.
    bool noSales = false;

private:
    void DescribeReply(Fields& reply) override { reply("noSales", noSales); }
};

/// Base of the calls whose answer may end all incremental sales.
class IncrementalSalesCall : public CallBase {
public:
    void Inject(Container& container) override;

    bool noIncrementalSales = false;

protected:
    explicit IncrementalSalesCall(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
    // A derived call that overrides this has to call it as well, or the flag is not read from its
    // reply.
    void DescribeReply(Fields& reply) override { reply("noIncrementalSales", noIncrementalSales); }
    void OnTerminatedOk() override;

private:
    // Null until Inject has filled it. OnTerminatedOk uses it unchecked, so injection must come
    // first.
    GameData::DataWarehouse<Sales::IncrementalSale>* _incrementalSalesWarehouse = nullptr;
};

class CallRefreshIncrementalSales : public IncrementalSalesCall {
public:
    CallRefreshIncrementalSales() : IncrementalSalesCall("IncrementalSales/Refresh") {}
};

class CallPurchaseIncrementalSale : public IncrementalSalesCall {
public:
    CallPurchaseIncrementalSale() : IncrementalSalesCall("IncrementalSales/Purchase") {}
    Parameter<std::string> incrementalSaleId{this, "incrementalSaleId"};

    OrderedMap<std::string> characters_created;
    OrderedMap<std::string> items_created;

private:
    void DescribeReply(Fields& reply) override
    {
        IncrementalSalesCall::DescribeReply(reply);
        reply("characters_created", characters_created)("items_created", items_created);
    }
};

} // namespace Velmora::Server::Purchases
