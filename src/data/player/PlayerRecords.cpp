/*
 * Binds the members of the player's records to the names they have in the server's data. Each
 * Describe hands its members to a Fields object, which does the actual work, so a record's layout
 * is stated in one place. Belongings gathers several of these records in tables, one for each
 * kind. Apart from the inventory, which also checks its slots, the records pass on values without
 * judging them.
 */
#include "data/player/PlayerRecords.h"

#include <set>

#include "engine/files/Json.h"

namespace Velmora::GameData {

// Three separate lists of ids; the records themselves are kept elsewhere, as in the tables of
// Belongings.
void PlayerDynamicModel::Describe(Fields& fields)
{
    fields("ownedCharactersId", ownedCharactersId)("ownedItemsId", ownedItemsId);
    fields("ownedBuildingsId", ownedBuildingsId);
}

void CharacterDynamicModel::Describe(Fields& fields)
{
    // Level and xp are Reactive while the other members are plain values, so only these two can be
    // subscribed to.
    fields("id", id)("templateId", templateId)("level", level)("xp", xp)("fragments", fragments);
    fields("current_health", current_health)("equipped_items", equipped_items)("inventories", inventories);
}

void ItemDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("templateId", templateId)("level", level)("quantity", quantity);
    fields("stats_modified", stats_modified)("stats_modified_values", stats_modified_values);
    fields("inventory", inventory);
}

void BuildingDynamicModel::Describe(Fields& fields)
{
    // A building's level starts at -1, unlike the 0 of items and inventories, so a fresh record
    // differs from one at level 0.
    fields("id", id)("templateId", templateId)("level", level)("storedResources", storedResources);
    fields("lastProductionTime", lastProductionTime)("startBuildTime", startBuildTime);
    fields("bIsBuilding", bIsBuilding)("bIsBoosted", bIsBoosted)("boostStartTime", boostStartTime);
    fields("position", position);
}

void Slot::Describe(Fields& fields)
{
    fields("position", position)("itemId", itemId);
}

void InventoryDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("templateId", templateId)("level", level)("slots", slots);
    // This has to come after the slots are bound, as it looks at their values. Positions 0, 3, 3
    // fail at the third slot: insert finds 3 already in the set, its second result is false, and
    // the error names position 3. An empty list passes.
    std::set<int> positions;
    for (const Slot& slot : slots) {
        if (!positions.insert(slot.position).second) {
            throw JsonError("slots: two of them have the position " + std::to_string(slot.position));
        }
    }
}

void ProgressDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("currentLevel", currentLevel);
}

void QuestDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("template_id", template_id)("start_time", start_time)("progress", progress);
    fields("visual_progress", visual_progress)("goal_start_amount", goal_start_amount);
    // The completed goals lie in a deque because its elements are real bool objects, whereas
    // vector<bool> hands out proxies that can't be bound to a bool reference.
    fields("goal_completed", goal_completed)("is_completed", is_completed)("is_claimed", is_claimed);
}

void QuestGroupDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("template_id", template_id)("start_date", start_date)("end_date", end_date);
    fields("quests", quests);
}

void StatisticsDynamicModel::Describe(Fields& fields)
{
    // All three values are bound side by side; GetStringValue picks the text if there is one and
    // else the whole number, never the float.
    fields("id", id)("int_value", int_value)("string_value", string_value)("float_value", float_value);
}

void SaleDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("in_app", in_app)("start_time", start_time)("end_time", end_time);
    fields("sale_description", sale_description);
}

void IncrementalSaleDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("prize", prize)("type", type)("amount", amount)("limit", limit)("resource", resource);
    fields("base_price", base_price)("by_purchase_multiplier", by_purchase_multiplier);
    fields("times_purchased", times_purchased)("end_time", end_time);
}

void ChestDynamicModel::Describe(Fields& fields)
{
    fields("id", id)("templateId", templateId)("arena", arena)("isOpening", isOpening);
    // These two are points in time of the chrono library, while the times of sales, quests and
    // buildings are plain ints.
    fields("startOpenTime", startOpenTime)("finishOpenTime", finishOpenTime);
}

void Belongings::Describe(Fields& fields)
{
    fields("characters", characters)("buildings", buildings)("items", items)("inventories", inventories);
    fields("playerChests", playerChests)("freeChests", freeChests)("sales", sales);
}

} // namespace Velmora::GameData
