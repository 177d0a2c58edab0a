#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/tables/Table.h"
#include "kernel/enums/EnumBaseType.h"
#include "kernel/utils/Levels.h"
#include "template/stats/Stats.h"

namespace Velmora::Items {

class ItemType : public EnumBaseType {
public:
    static const ItemType NONE, ITEM, CRAFTING, PETFRAGMENT, SLOTITEM, CHEST;
    static std::span<const ItemType* const> Members();
    static const ItemType& GetDefaultValue() { return NONE; }

private:
    using EnumBaseType::EnumBaseType;
};

class ItemCategory : public EnumBaseType {
public:
    static const ItemCategory NONE, WEAPON, SHIELD, HEAD, CHEST, FEET, ONE_HAND, EQUIPPABLE, CONSUMABLE,
        CRAFTING, FRAGMENTS, ALL;
    static std::span<const ItemCategory* const> Members();
    static const ItemCategory& GetDefaultValue() { return NONE; }

private:
    using EnumBaseType::EnumBaseType;
};

/// A stack of the player: its own record and its template, and what it does to whoever wears it.
class Item {
public:
    using TemplateRecord = GameData::ItemStaticModel;
    using DataRecord = GameData::ItemDynamicModel;

    Item(std::shared_ptr<const TemplateRecord> definition, std::shared_ptr<DataRecord> data);

    const std::string& Id() const { return Data->id; }
    const std::string& TemplateId() const { return Template->id; }
    /// Counts from 1, unlike the record.
    int Level() const { return Data->level + 1; }
    int SellPrice() const { return SafeGet(Template->sell_price, 0); }
    const std::vector<Stats::StatModifierPointer>& Modifiers() const { return _modifiers; }

    /// Makes the modifiers anew. Whoever wears it keeps the old ones: take it off before.
    void Refresh();

    std::shared_ptr<const TemplateRecord> Template;
    std::shared_ptr<DataRecord> Data;
    const ItemType& Type;
    std::vector<const ItemCategory*> Categories;

private:
    std::vector<Stats::StatModifierPointer> _modifiers;
};

/// An inventory of the player, for those who look at it: `Rules::ItemDeeds` says what fits where, and changes
/// it.
class Inventory {
public:
    using TemplateRecord = GameData::InventoryStaticModel;
    using DataRecord = GameData::InventoryDynamicModel;

    Inventory(std::shared_ptr<const TemplateRecord> definition, std::shared_ptr<const DataRecord> data)
        : Template(std::move(definition)), Data(std::move(data))
    {}

    const std::string& Id() const { return Data->id; }
    const std::string& TemplateId() const { return Template->id; }
    /// Its items change the stats of the character that owns it.
    bool IsOwnerAffected() const { return Template->affect_owner; }
    int Size() const { return SafeGet(Template->size, Data->level); }
    int UpgradeCost() const { return SafeGet(Template->upgrade_cost, Data->level); }
    bool Contains(const std::string& itemId) const
    {
        return std::any_of(Data->slots.begin(), Data->slots.end(),
                           [&](const GameData::Slot& slot) { return slot.itemId == itemId; });
    }

    std::shared_ptr<const TemplateRecord> Template;
    std::shared_ptr<const DataRecord> Data;
};

} // namespace Velmora::Items
