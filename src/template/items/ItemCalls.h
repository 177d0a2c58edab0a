/*
 * Declares the requests that change inventories and items on the server. Moving, swapping and
 * removing share a base that holds the source inventory, the time and the reply's message and
 * inventory id. Crafting and improving stand apart because their replies carry a whole player
 * model, which their DescribeReply methods read in. The members are filled in before the call is
 * sent, and the quoted names are the keys on the wire.
 */
#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server::Items {

/// Base of what can be done with the slots of an inventory.
class InventoryCall : public CallBase {
public:
    Parameter<std::string> SourceInventoryId{this, "dynamicInventoryId"};
    Parameter<std::int32_t> Time{this, "time", Sent::AsText};

    std::string message;
    std::string inventoryId;

protected:
    explicit InventoryCall(std::string command)
        : CallBase(std::move(command), Session::First, Changes::DynamicData)
    {}
    void DescribeReply(Fields& reply) override { reply("message", message)("inventoryId", inventoryId); }
};

class CallMove : public InventoryCall {
public:
    CallMove() : InventoryCall("/InventoryService/Move") {}
    // A text on the wire, though slots are numbers in the game: ItemSystem formats the position
    // into it.
    Parameter<std::string> SoruceSlotID{this, "sourceSlotId"};
    Parameter<std::string> TargetInventoryId{this, "targetInventoryId"};
    Parameter<std::string> TargetSlotID{this, "targetSlotId"};
};

// Has no target inventory, because both slots lie in the source one.
class CallSwap : public InventoryCall {
public:
    CallSwap() : InventoryCall("/InventoryService/Swap") {}
    Parameter<std::string> SoruceSlotID{this, "sourceSlotId"};
    Parameter<std::string> TargetSlotID{this, "targetSlotId"};
};

// Names the stack by its id and not by its slot, so the sender must know what lay there.
class CallRemove : public InventoryCall {
public:
    CallRemove() : InventoryCall("/InventoryService/Remove") {}
    Parameter<std::string> ItemId{this, "dynamicItemId"};
    Parameter<std::int32_t> Quantity{this, "quantity", Sent::AsText};
};

class CallCraftItem : public CallBase {
public:
    CallCraftItem() : CallBase("Item/Craft", Session::First, Changes::DynamicData) {}
    Parameter<std::int32_t> Time{this, "Time", Sent::AsText};
    Parameter<std::string> DynamicItemId{this, "dynamic_id"};
    Parameter<std::string> StaticItemId{this, "item"};
    // Sent without the AsText option, unlike the quantity of CallRemove.
    Parameter<std::int32_t> Quantity{this, "quantity"};
    // ItemSystem puts here the inventory that the materials are taken from.
    Parameter<std::string> TargetInventory{this, "craft_inventory"};

    std::string message;

private:
    void DescribeReply(Fields& reply) override;
};

class CallImproveItem : public CallBase {
public:
    CallImproveItem() : CallBase("/ItemService/ImproveItem", Session::First, Changes::DynamicData) {}
    Parameter<std::int32_t> Time{this, "Time", Sent::AsText};
    Parameter<std::string> DynamicItemId{this, "Id"};
    /// Where the materials come from.
    Parameter<std::string> SourceInventory{this, "craft_inventory"};

    std::string message;

private:
    void DescribeReply(Fields& reply) override;
};

} // namespace Velmora::Server::Items
