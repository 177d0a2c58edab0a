#pragma once

#include <cstdint>
#include <string>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/tables/Table.h"
#include "engine/files/OrderedMap.h"
#include "engine/files/Reactive.h"

namespace Velmora::Rules {

/// What the player does with his items, over the records alone: the game foresees the server's answer so, and
/// the server decides so. Deeds answer `ItemsNone`, or the code of a refusal that has changed nothing.
class ItemDeeds {
public:
    using Item = GameData::ItemDynamicModel;
    using Inventory = GameData::InventoryDynamicModel;

    /// None of it is kept longer than the deeds last.
    struct Owner {
        GameData::Table<Item>& items;
        GameData::Table<Inventory>& inventories;
        OrderedMap<Reactive<std::int32_t>>& resources;
        const GameData::Table<GameData::ItemStaticModel>& itemDefinitions;
        const GameData::Table<GameData::InventoryStaticModel>& inventoryDefinitions;
    };
    explicit ItemDeeds(const Owner& owner) : _owner(owner) {}

    // ---- what lies where

    /// None for an empty place.
    Item* GetItemBySlotPosition(const Inventory& inventory, std::int32_t position) const;
    /// None when it lies somewhere else.
    Item* GetItemById(const Inventory& inventory, const std::string& itemId) const;
    std::vector<Item*> GetItems(const Inventory& inventory) const;
    /// The stack of a kind, rather one with something in it than an empty one.
    Item* GetitemByTemplate(const Inventory& inventory, const std::string& templateId) const;
    /// Of the item, or -1.
    static std::int32_t GetSlotPostion(const Inventory& inventory, const std::string& itemId);
    /// Of the stack that the item belongs to, or -1.
    std::int32_t GetSlotPostion(const Inventory& inventory, const Item& item) const;
    /// Whether there is such a place and it takes such an item, whatever lies there.
    bool TakesItem(const Inventory& inventory, std::int32_t position, const Item& item) const;
    /// The same, and it is empty or holds the same kind.
    bool IsValidSlot(const Inventory& inventory, std::int32_t position, const Item& item) const;
    /// -1 when none fits. The places of higher levels count as well.
    std::int32_t FindFreeValidSlotForItem(const Inventory& inventory, const Item& item) const;
    bool CanStoreItem(const Inventory& inventory, const Item& item) const
    {
        return FindFreeValidSlotForItem(inventory, item) >= 0;
    }
    /// Joins the stack of its kind, or takes the first place that fits. False when neither is possible.
    bool AddItem(Inventory& inventory, const Item& item) const;
    /// The same with a place of the caller's choice; a stack of its kind is joined wherever it lies.
    bool AddItemAtSlot(Inventory& inventory, std::int32_t position, const Item& item) const;
    /// Empties the item's place; the item itself stays.
    static void Remove(Inventory& inventory, const std::string& itemId);
    /// An empty id empties the place.
    static void SetOrRemoveSlot(Inventory& inventory, std::int32_t position, const std::string& itemId);

    // ---- deeds

    /// What lies in the target comes back in exchange. Whether the places take them is the caller's to ask.
    std::int32_t Move(const std::string& sourceInventoryId, std::int32_t sourceSlotId,
                      const std::string& targetInventoryId, std::int32_t targetSlotId) const;
    std::int32_t Remove(const std::string& inventoryId, std::int32_t slotId, std::int32_t quantity) const;
    std::int32_t ImproveItem(const std::string& itemId, const std::string& resourcesInventoryId) const;
    /// One more of the item, wherever that lies, or a new one of that id.
    std::int32_t CraftItem(const std::string& itemId, const std::string& templateId,
                           const std::string& resourcesInventoryId) const;

private:
    std::int32_t CheckMaterials(const GameData::ItemStaticModel& definition,
                                const Inventory& inventory) const;
    void TakeMaterials(const GameData::ItemStaticModel& definition, Inventory& inventory,
                       bool emptiesSlots) const;

    Owner _owner;
};

} // namespace Velmora::Rules
