/*
 * Places, moves, spends and crafts items. An inventory's slots hold only positions and item ids,
 * while the items themselves live in `_owner.items`, so taking something away can concern the
 * slot, the record or both. The lookups and slot rules come first and serve the deeds below them.
 * A deed answers an error code, ItemsNone for success, and makes its checks before its first
 * change, so a refusal leaves stacks, slots and currency as they were.
 */
#include "template/rules/ItemDeeds.h"

#include <algorithm>

#include "engine/base/InvariantText.h"
#include "kernel/utils/Bounded.h"
#include "kernel/utils/Levels.h"
#include "server/settings/ErrorCodes.h"
#include "template/items/Item.h"

namespace Velmora::Rules {

using GameData::Slot;
using Items::ItemCategory;
using Server::ErrorCodes;

// ---- what lies where

ItemDeeds::Item* ItemDeeds::GetItemBySlotPosition(const Inventory& inventory, std::int32_t position) const
{
    // Null stands for a free position and also for a slot whose item has no record.
    const auto slot = std::find_if(inventory.slots.begin(), inventory.slots.end(),
                                   [=](const Slot& candidate) { return candidate.position == position; });
    return slot == inventory.slots.end() ? nullptr : _owner.items.Find(slot->itemId);
}

ItemDeeds::Item* ItemDeeds::GetItemById(const Inventory& inventory, const std::string& itemId) const
{
    return GetSlotPostion(inventory, itemId) < 0 ? nullptr : _owner.items.Find(itemId);
}

// In the order of the slots, leaving out ids without a record. The pointers lead into
// `_owner.items` and must not be used after their item is removed there.
std::vector<ItemDeeds::Item*> ItemDeeds::GetItems(const Inventory& inventory) const
{
    std::vector<Item*> items;
    for (const Slot& slot : inventory.slots) {
        if (Item* item = _owner.items.Find(slot.itemId)) {
            items.push_back(item);
        }
    }
    return items;
}

// The first stack that has something left wins: of stacks with 0, 5 and 3 it is the one with 5. An
// empty one is found only if there is no other, so null means that the kind is not in the
// inventory at all.
ItemDeeds::Item* ItemDeeds::GetitemByTemplate(const Inventory& inventory, const std::string& templateId) const
{
    Item* found = nullptr;
    for (Item* item : GetItems(inventory)) {
        if (item->templateId == templateId) {
            found = item;
            if (item->quantity > 0) {
                break;
            }
        }
    }
    return found;
}

std::int32_t ItemDeeds::GetSlotPostion(const Inventory& inventory, const std::string& itemId)
{
    const auto slot = std::find_if(inventory.slots.begin(), inventory.slots.end(),
                                   [&](const Slot& candidate) { return candidate.itemId == itemId; });
    return slot == inventory.slots.end() ? -1 : slot->position;
}

// Asks for the place of the kind first, and for the item's own id only when no stack of its
// template is there.
std::int32_t ItemDeeds::GetSlotPostion(const Inventory& inventory, const Item& item) const
{
    const Item* stack = GetitemByTemplate(inventory, item.templateId);
    return GetSlotPostion(inventory, stack ? stack->id : item.id);
}

bool ItemDeeds::TakesItem(const Inventory& inventory, std::int32_t position, const Item& item) const
{
    const GameData::InventoryStaticModel* places = _owner.inventoryDefinitions.Find(inventory.templateId);
    const GameData::ItemStaticModel* definition = _owner.itemDefinitions.Find(item.templateId);
    // The last entry of `size` is the number of places, so positions run from 0 to one below it.
    if (!places || !definition || places->size.empty() || position < 0 || position >= places->size.back()) {
        return false;
    }
    // Has to stay a reference: the categories of the item are pointers that are compared by
    // address below, and a copy would match none of them.
    const ItemCategory& wanted = EnumBaseType::Parse<ItemCategory>(SafeGet(places->slot_groups, position));
    const auto categories = EnumBaseType::Parse<ItemCategory>(definition->categories);
    return wanted == ItemCategory::ALL ||
           std::find(categories.begin(), categories.end(), &wanted) != categories.end();
}

bool ItemDeeds::IsValidSlot(const Inventory& inventory, std::int32_t position, const Item& item) const
{
    if (!TakesItem(inventory, position, item)) {
        return false;
    }
    const Item* present = GetItemBySlotPosition(inventory, position);
    // A place with the same kind is valid too, because the amount can join what lies there.
    return !present || present->templateId == item.templateId;
}

std::int32_t ItemDeeds::FindFreeValidSlotForItem(const Inventory& inventory, const Item& item) const
{
    const GameData::InventoryStaticModel* places = _owner.inventoryDefinitions.Find(inventory.templateId);
    const std::int32_t count = places && !places->size.empty() ? places->size.back() : 0;
    for (std::int32_t position = 0; position < count; ++position) {
        if (IsValidSlot(inventory, position, item)) {
            return position;
        }
    }
    return -1;
}

bool ItemDeeds::AddItem(Inventory& inventory, const Item& item) const
{
    // Without a fitting place the position is -1, which AddItemAtSlot refuses.
    return AddItemAtSlot(inventory, FindFreeValidSlotForItem(inventory, item), item);
}

bool ItemDeeds::AddItemAtSlot(Inventory& inventory, std::int32_t position, const Item& item) const
{
    // An item that already lies here is refused, since it could otherwise be added to its own
    // stack.
    if (!IsValidSlot(inventory, position, item) || GetSlotPostion(inventory, item.id) >= 0) {
        return false;
    }
    // A stack of the kind takes the amount wherever it lies, and `position` then only had to be
    // valid. An item without a quantity counts as one: a stack of 5 becomes 6. The record of the
    // added item is left to the caller.
    if (Item* stack = GetitemByTemplate(inventory, item.templateId)) {
        stack->quantity = Bounded(std::int64_t(stack->quantity) + std::max(item.quantity, 1));
    } else {
        SetOrRemoveSlot(inventory, position, item.id);
    }
    return true;
}

// Frees the slot only; the item's record stays in `_owner.items`.
void ItemDeeds::Remove(Inventory& inventory, const std::string& itemId)
{
    SetOrRemoveSlot(inventory, GetSlotPostion(inventory, itemId), "");
}

void ItemDeeds::SetOrRemoveSlot(Inventory& inventory, std::int32_t position, const std::string& itemId)
{
    // Clearing first keeps one slot to a position. The new slot goes to the end of the list, so
    // the order of the list is not that of the positions.
    std::erase_if(inventory.slots, [=](const Slot& slot) { return slot.position == position; });
    if (!itemId.empty()) {
        Slot& slot = inventory.slots.emplace_back();
        slot.position = position;
        slot.itemId = itemId;
    }
}

// ---- deeds

std::int32_t ItemDeeds::Move(const std::string& sourceInventoryId, std::int32_t sourceSlotId,
                             const std::string& targetInventoryId, std::int32_t targetSlotId) const
{
    Inventory* source = _owner.inventories.Find(sourceInventoryId);
    Inventory* target = _owner.inventories.Find(targetInventoryId);
    if (!source || !target) {
        return ErrorCodes::InventoryInvalidInstanceId;
    }
    const Item* moved = GetItemBySlotPosition(*source, sourceSlotId);
    if (!moved) {
        return ErrorCodes::InventoryInvalidSlot;
    }
    if (moved->quantity <= 0) {
        return ErrorCodes::ItemsNoQuantity;
    }
    // Looked up before either slot is written. The two items change places, also within one
    // inventory, and stacks of the same kind are not joined.
    const Item* replaced = GetItemBySlotPosition(*target, targetSlotId);
    SetOrRemoveSlot(*source, sourceSlotId, replaced ? replaced->id : "");
    SetOrRemoveSlot(*target, targetSlotId, moved->id);
    return ErrorCodes::ItemsNone;
}

std::int32_t ItemDeeds::Remove(const std::string& inventoryId, std::int32_t slotId,
                               std::int32_t quantity) const
{
    Inventory* inventory = _owner.inventories.Find(inventoryId);
    if (!inventory) {
        return ErrorCodes::InventoryInvalidInstanceId;
    }
    Item* item = GetItemBySlotPosition(*inventory, slotId);
    if (!item) {
        return ErrorCodes::InventoryInvalidSlot;
    }
    if (quantity < 0 || item->quantity < quantity) {
        return ErrorCodes::ItemsNoQuantity;
    }
    item->quantity -= quantity;
    if (item->quantity == 0) {
        // A copy, because the string in the item goes away together with its record.
        const std::string id = item->id;
        SetOrRemoveSlot(*inventory, slotId, "");
        _owner.items.Remove(id);
    }
    return ErrorCodes::ItemsNone;
}

std::int32_t ItemDeeds::CheckMaterials(const GameData::ItemStaticModel& definition,
                                       const Inventory& inventory) const
{
    const std::vector<std::string>& materials = definition.crafting_materials;
    // A first material containing "none", in upper or lower case, marks something that can't be
    // made from materials.
    if (materials.empty() || ToLower(materials.front()).find("none") != std::string::npos) {
        return ErrorCodes::ItemsInvalidOperation;
    }
    for (const std::string& material : materials) {
        const Item* stack = GetitemByTemplate(inventory, material);
        if (!stack) {
            return ErrorCodes::ItemsSourceItemNotFound;
        }
        std::int64_t needed = 0; // it may be listed more than once
        for (std::size_t i = 0; i < materials.size(); ++i) {
            // Wood listed twice with 2 and 3 needs 5, so a stack of 4 is refused although it would
            // pass each line alone. Only the one stack that GetitemByTemplate picks is counted.
            needed += materials[i] == material ? SafeGet(definition.crafting_amount, static_cast<int>(i)) : 0;
        }
        if (stack->quantity < needed) {
            return ErrorCodes::ItemsCraftingInsufficientItems;
        }
    }
    return ErrorCodes::ItemsNone;
}

// Expects that CheckMaterials has just passed for the same inventory, as amounts aren't checked
// again here. With `emptiesSlots` a used up stack loses its slot; otherwise it stays in place with
// a quantity of 0.
void ItemDeeds::TakeMaterials(const GameData::ItemStaticModel& definition, Inventory& inventory,
                              bool emptiesSlots) const
{
    for (std::size_t i = 0; i < definition.crafting_materials.size(); ++i) {
        Item* stack = GetitemByTemplate(inventory, definition.crafting_materials[i]);
        if (!stack) {
            continue; // an amount of 0 for what the line before has used up
        }
        stack->quantity -= SafeGet(definition.crafting_amount, static_cast<int>(i));
        if (emptiesSlots && stack->quantity == 0) {
            Remove(inventory, stack->id);
        }
    }
}

std::int32_t ItemDeeds::ImproveItem(const std::string& itemId, const std::string& resourcesInventoryId) const
{
    Item* item = _owner.items.Find(itemId);
    Inventory* inventory = _owner.inventories.Find(resourcesInventoryId);
    const GameData::ItemStaticModel* definition =
        item ? _owner.itemDefinitions.Find(item->templateId) : nullptr;
    if (!definition || !inventory) {
        // An unknown item or template is reported first, even if the inventory is unknown as well.
        return definition ? ErrorCodes::InventoryInvalidInstanceId : ErrorCodes::ItemsInvalidInstanceId;
    }
    const std::int32_t code = CheckMaterials(*definition, *inventory);
    if (code == ErrorCodes::ItemsNone) {
        TakeMaterials(*definition, *inventory, false);
        ++item->level;
    }
    return code;
}

std::int32_t ItemDeeds::CraftItem(const std::string& itemId, const std::string& templateId,
                                  const std::string& resourcesInventoryId) const
{
    Item* present = _owner.items.Find(itemId);
    Inventory* inventory = _owner.inventories.Find(resourcesInventoryId);
    const GameData::ItemStaticModel* definition =
        _owner.itemDefinitions.Find(present ? present->templateId : templateId);
    if (!definition || !inventory || itemId.empty()) {
        return definition && !inventory ? ErrorCodes::InventoryInvalidInstanceId
                                        : ErrorCodes::ItemsInvalidInstanceId;
    }
    auto purse = _owner.resources.find(definition->crafting_currency);
    // A currency the player has no entry for counts as 0, which is enough for what costs nothing.
    // That is why the payment below asks for the entry again.
    const std::int32_t owned = purse == _owner.resources.end() ? 0 : purse->second.Get();
    if (owned < definition->crafting_cost) {
        return ErrorCodes::ItemsCraftingNotEnoughResources;
    }
    // Checked before the currency is taken, so missing materials cost nothing.
    const std::int32_t code = CheckMaterials(*definition, *inventory);
    if (code != ErrorCodes::ItemsNone) {
        return code;
    }
    if (purse != _owner.resources.end()) {
        purse.value().Set(owned - definition->crafting_cost);
    }
    // Comes before AddItem, so that the product can lie in a place its materials have just freed.
    TakeMaterials(*definition, *inventory, true);
    if (present) {
        present->quantity = Bounded(std::int64_t(present->quantity) + 1);
        return code;
    }
    Item& made = _owner.items.Make(itemId);
    made.templateId = templateId;
    made.quantity = 1;
    // If the lookup finds another item than the new one, AddItem has counted it into that stack
    // and the separate record is superfluous. When AddItem refuses, the record stays, and the item
    // exists without a slot.
    if (AddItem(*inventory, made) && GetitemByTemplate(*inventory, made.templateId) != &made) {
        _owner.items.Remove(itemId); // it has joined a stack
    }
    return code;
}

} // namespace Velmora::Rules
