#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Purchases {

/// Buys something that the game sells for its own currencies.
class CallInGame : public CallBase {
public:
    // Results of this call.
    static constexpr int ERROR_INGAME_NOT_FOUND = 2;
    static constexpr int ERROR_INGAME_INSUFFICIENT_RESOURCES = 3;

    CallInGame() : CallBase("Buy/InGame", Session::Last, Changes::Player | Changes::DynamicData) {}
    Parameter<std::string> inGame{this, "inGame"};
    Parameter<std::string> PurchaseContext{this, "purchaseContext"};

    std::vector<GameData::GachaPrizesModel> prizes;

private:
    void DescribeReply(Fields& reply) override { reply("prizes", prizes); }
};

/// Tells how far the player has come in a chapter.
class CallProgressSet : public CallBase {
public:
    CallProgressSet() : CallBase("Progress/Set", Session::Last, Changes::DynamicData) {}
    Parameter<std::string> chapter{this, "chapter"};
    Parameter<std::int32_t> currentLevel{this, "current_level"};
};

/// Turns premium currency into another resource.
class CallUserConvertResource : public CallBase {
public:
    CallUserConvertResource() : CallBase("User/ConvertResource", Session::Last, Changes::Player) {}
    Parameter<std::string> resource{this, "resource", Sent::Once};
    Parameter<std::int32_t> amount{this, "amount", Sent::Once};
};

class CallUserFillWarehouse : public CallBase {
public:
    CallUserFillWarehouse() : CallBase("User/FillWarehouse", Session::Last, Changes::Player) {}
    Parameter<std::string> resource{this, "resource", Sent::Once};
    Parameter<float> percentage{this, "percentage", Sent::Once};
};

/// Asks for the sales that the server has for the player.
class CallRefreshSales : public CallBase {
public:
    CallRefreshSales() : CallBase("Sales/Refresh", Session::First, Changes::Player | Changes::DynamicData) {}

    bool noSales = false;

private:
    void DescribeReply(Fields& reply) override { reply("noSales", noSales); }
};

/// Base of the calls whose answer may end all incremental sales.
class IncrementalSalesCall : public CallBase {
public:
    bool noIncrementalSales = false;

protected:
    explicit IncrementalSalesCall(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
    void DescribeReply(Fields& reply) override { reply("noIncrementalSales", noIncrementalSales); }
    void OnTerminatedOk() override;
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

class CallAddMessage : public CallBase {
public:
    CallAddMessage() : CallBase("/ChatService/AddMessage", Session::First) {}
    Parameter<std::string> channel{this, "channel"};
    Parameter<std::string> message{this, "message"};
};

class CallGetHistory : public CallBase {
public:
    CallGetHistory() : CallBase("/ChatService/GetHistory", Session::First) {}
    Parameter<std::string> channel{this, "channel"};

    std::vector<std::string> chat_history;

private:
    void DescribeReply(Fields& reply) override { reply("chat_history", chat_history); }
};

} // namespace Velmora::Server::Purchases
