/*
 * Names the document's keys for the rows of the rules shared with the server. Each Describe hands
 * its members to the Fields object one after another, and the reader works through these calls
 * when it fills a row. The key strings are therefore the contract with the data, while the members
 * could be renamed freely. Nothing here compares the lengths of lists that belong together, so
 * code that walks two of them by one index has to check both.
 */
#include "data/tables/ServerRecords.h"

namespace Velmora::GameData {

void ResourceStaticModel::Describe(Fields& fields)
{
    fields("id", id)("resource", resource)("is_worker", is_worker)("initial", initial)("premium", premium);
    // interpolate_conversion decides how PremiumWorth reads the two lists below: as steps, or as
    // points on a line.
    fields("is_primary", is_primary)("interpolate_conversion", interpolate_conversion);
    // Entry i of this list is the amount from which entry i of premium_conversion_value counts. If
    // either list is empty, the resource has no price.
    fields("premium_conversion_range", premium_conversion_range);
    fields("premium_conversion_value", premium_conversion_value)("icon", icon);
    fields("min_warehouse_capacity", min_warehouse_capacity);
}

void CharacterStaticModel::Describe(Fields& fields)
{
    fields("id", id)("name", name)("view", view)("rarity", rarity)("max_level", max_level);
    fields("evolution_items", evolution_items)("evolution_quantity", evolution_quantity);
    fields("evolution_resources", evolution_resources)("evolution_amounts", evolution_amounts);
    fields("evolution_target", evolution_target)("experience_required", experience_required);
    // The two curve fields are single texts, whereas hp and experience_required are lists of
    // numbers.
    fields("exp_curve", exp_curve)("hp", hp)("hp_curve", hp_curve);
}

void LevelingStaticModel::Describe(Fields& fields)
{
    // Fractions are allowed here: the list holds floats, unlike the integer lists of the other
    // rows.
    fields("id", id)("curve", curve);
}

void ItemStaticModel::Describe(Fields& fields)
{
    fields("id", id)("type", type)("is_stackable", is_stackable)("stack_size", stack_size);
    fields("categories", categories)("definition_key", definition_key)("stats_modified", stats_modified);
    // The values of stats_modified are read as texts, but crafting_stats_amount as integers, so
    // the two stat lists can't be handled alike.
    fields("stats_modified_values", stats_modified_values)("crafting_materials", crafting_materials);
    fields("crafting_amount", crafting_amount)("crafting_stats", crafting_stats);
    fields("crafting_stats_amount", crafting_stats_amount)("crafting_currency", crafting_currency);
    fields("crafting_cost", crafting_cost)("find_in_levels", find_in_levels)("sell_price", sell_price);
}

void BuildingStaticModel::Describe(Fields& fields)
{
    fields("id", id)("name", name)("width", width)("height", height)("category", category);
    fields("worker_required", worker_required)("build_resource_1", build_resource_1);
    fields("build_cost_1", build_cost_1)("build_resource_2", build_resource_2)("build_cost_2", build_cost_2);
    fields("build_duration", build_duration)("experience_reward", experience_reward);
    // The key is spelled this way in the document; correcting it here alone would leave the field
    // unread.
    fields("main_building_requeriment", main_building_requeriment);
    fields("max_per_main_building_level", max_per_main_building_level);
    fields("resource_produced", resource_produced)("resource_production", resource_production);
    // boost_cost is a list with an entry for each level, while boost_duration and boost_factor are
    // one number for the whole building.
    fields("resource_storage", resource_storage)("boost_cost", boost_cost)("boost_duration", boost_duration);
    fields("boost_factor", boost_factor)("produce_when_full", produce_when_full);
}

void InventoryStaticModel::Describe(Fields& fields)
{
    // Sizes and upgrade costs are lists, but there is one upgrade_resource for all of them.
    fields("id", id)("affect_owner", affect_owner)("size", size)("upgrade_resource", upgrade_resource);
    fields("upgrade_cost", upgrade_cost)("slot_groups", slot_groups);
}

void GachaSpinStaticModel::Describe(Fields& fields)
{
    fields("id", id)("active", active)("show_timer", show_timer)("store_location", store_location);
    // Both dates are points in time with a precision of seconds. Left unset they stand at the
    // start of 1970, not at "no date".
    fields("store_highlighted", store_highlighted)("start_date", start_date)("end_date", end_date);
    fields("free_every_minutes", free_every_minutes)("gacha", gacha)("resource", resource)("amount", amount);
}

void SeasonStaticModel::Describe(Fields& fields)
{
    // elo_reduction is a flag and elo_reduce further down is a fraction: two separate keys that
    // are easily mixed up.
    fields("id", id)("mode", mode)("elo_reduction", elo_reduction)("prizes_prefix", prizes_prefix);
    // The start is kept as text here, so whoever needs a time must parse it.
    fields("ranking_names", ranking_names)("start", start)("ignore_week_days", ignore_week_days);
    fields("language_key", language_key)("delete_ranking", delete_ranking)("elo_base", elo_base);
    fields("elo_reduce", elo_reduce)("pre_season_duration", pre_season_duration);
}

void SeasonRewardStaticModel::Describe(Fields& fields)
{
    fields("id", id)("percent", percent)("position", position)("min_elo", min_elo)("max_elo", max_elo);
    fields("resources", resources)("amounts", amounts)("items", items)("item_amounts", item_amounts);
    fields("gacha", gacha)("rank", rank);
}

void ArenaStaticModel::Describe(Fields& fields)
{
    fields("id", id)("min_elo", min_elo)("max_elo", max_elo)("gacha_on_win", gacha_on_win);
}

void QuestGroupStaticModel::Describe(Fields& fields)
{
    // These dates are plain integers, unlike those of a gacha spin, and can't be compared with
    // them without a conversion.
    fields("id", id)("start_date", start_date)("end_date", end_date);
    fields("active_on_register", active_on_register)("active_quests", active_quests)("manager", manager);
    fields("quests", quests)("manager_parameter", manager_parameter);
}

void QuestStaticModel::Describe(Fields& fields)
{
    fields("id", id)("resolved_at_server", resolved_at_server)("description", description);
    fields("reward_resource", reward_resource)("reward_amount", reward_amount)("goal_check", goal_check);
    // The four goal lists run side by side: one index picks the check, context, parameter and
    // value of the same goal.
    fields("goal_context", goal_context)("goal_parameter", goal_parameter)("goal_value", goal_value);
    // A quest has room for one gacha and one chest, whereas its resource rewards are lists.
    fields("reward_gacha", reward_gacha)("reward_chest", reward_chest)("xp", xp);
}

void ChestStaticModel::Describe(Fields& fields)
{
    fields("id", id)("gacha", gacha)("time_to_open", time_to_open)("icon", icon)("name", name);
}

} // namespace Velmora::GameData
