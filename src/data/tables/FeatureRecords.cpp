/*
 * Tells a `Fields` object, for each kind of table row, which name belongs to which member. Nothing
 * is computed or checked here; each `Describe` only passes pairs on, and the calls chain because
 * each gives back something that can be called again. The quoted name is the tie to the tables and
 * equals the member's name in every pair, so renaming a member must not change the text unless the
 * table changes too. A new column needs a member in the header and a pair here; without the pair
 * the member stays out of reach of `Fields`.
 */
#include "data/tables/FeatureRecords.h"

namespace Velmora::GameData {

void GameGeneratorStaticModel::Describe(Fields& fields)
{
    // `type` begins as `APARTMENT` in the header, and that value stands as long as nothing sets
    // another.
    fields("id", id)("type", type)("visual_type", visual_type)("initial_level", initial_level);
    fields("automated", automated)("resource", resource)("amount", amount)("duration", duration);
    fields("level_up_base_cost", level_up_base_cost)("level_up_cost_growth", level_up_cost_growth);
    fields("max_level", max_level)("multiplier_steps", multiplier_steps);
    fields("multiplier_per_step", multiplier_per_step)("blueprints_reward", blueprints_reward);
    fields("cards", cards)("tag", tag);
}

void GameGeneratorLevelsStaticModel::Describe(Fields& fields)
{
    fields("id", id)("card_id", card_id)("automation_level", automation_level);
}

void GameObstacleStaticModel::Describe(Fields& fields)
{
    fields("id", id)("health_by_level", health_by_level);
}

void GameObstacleRewardStaticModel::Describe(Fields& fields)
{
    // `probability` is a single number here, while a mystery box has a list under the same name.
    fields("id", id)("type", type)("probability", probability)("unlock_level", unlock_level);
    fields("min_amount", min_amount)("max_amount", max_amount)("level_multiplier", level_multiplier);
}

void GameWorkersStaticModel::Describe(Fields& fields)
{
    fields("id", id)("level", level)("max_workers", max_workers)("max_level", max_level);
    fields("base_cost", base_cost)("cost_multiplier", cost_multiplier);
    fields("level_increase_step", level_increase_step)("worker_spawn_time", worker_spawn_time);
    // `base_dps` is a whole number and cannot hold a fraction; the entries of `dps_by_level` can.
    fields("base_dps", base_dps)("dps_by_level", dps_by_level);
}

void GameWheelbarrowStaticModel::Describe(Fields& fields)
{
    fields("id", id)("level", level)("max_wheelbarrows", max_wheelbarrows)("max_level", max_level);
    fields("dps_by_level", dps_by_level);
}

void GameCheckpointStaticModel::Describe(Fields& fields)
{
    // `bonuses` lists kinds of bonus here, but numbers in a card. The numbers of a checkpoint
    // stand apart in `bonuses_values`, and the lengths of the two lists are not compared.
    fields("id", id)("level", level)("chest_reward", chest_reward)("bonuses", bonuses);
    fields("bonuses_values", bonuses_values);
}

void GameMysteryBoxStaticModel::Describe(Fields& fields)
{
    fields("id", id)("reward", reward)("probability", probability)("require_video", require_video);
    fields("min_base_amount", min_base_amount)("max_base_amount", max_base_amount);
}

void GameMysteryBoxGroupStaticModel::Describe(Fields& fields)
{
    fields("id", id)("min_spawn_time", min_spawn_time)("max_spawn_time", max_spawn_time);
    fields("max_boxes", max_boxes)("consolation_reward", consolation_reward);
    fields("consolation_cooldown", consolation_cooldown)("spin_steps", spin_steps);
}

void GameCardStaticModel::Describe(Fields& fields)
{
    fields("id", id)("rarity", rarity)("bonus_id", bonus_id)("max_level", max_level);
    fields("unlock_at_level", unlock_at_level)("level_up_fragments", level_up_fragments);
    fields("level_up_blueprints", level_up_blueprints)("bonuses", bonuses)("tag", tag);
    fields("card_type", card_type)("bonus_type", bonus_type)("icon", icon);
}

void GameGachaChestStaticModel::Describe(Fields& fields)
{
    // With three rewards and ten levels, each of the four factor and constant lists holds three
    // lists of ten numbers.
    fields("id", id)("free_cycle", free_cycle)("rewards", rewards)("min_factor", min_factor);
    fields("max_factor", max_factor)("min_constant", min_constant)("max_constant", max_constant);
    fields("cards_probabilities", cards_probabilities)("total_cards", total_cards)("icon", icon);
}

void GameTimeTravelStaticModel::Describe(Fields& fields)
{
    fields("id", id)("time_amount", time_amount)("icon", icon);
}

void GameSpinningWheelRewardStaticModel::Describe(Fields& fields)
{
    fields("id", id)("reward", reward)("amount", amount)("weight", weight);
}

void GameSpinningWheelTableStaticModel::Describe(Fields& fields)
{
    fields("id", id)("ad_spin_cooldown", ad_spin_cooldown)("max_ad_spins", max_ad_spins)("rewards", rewards);
}

void GameOfferStaticModel::Describe(Fields& fields)
{
    // A record that nothing has filled is a `ONE_SHOT` offer with `NONE` as its purchase type.
    fields("id", id)("type", type)("duration", duration)("conditions", conditions);
    fields("purchase_type", purchase_type)("purchase_id", purchase_id)("purchase_limit", purchase_limit);
    fields("frequency", frequency)("shop_x_value", shop_x_value)("show_in_shop", show_in_shop);
}

void GameGlobalStaticModel::Describe(Fields& fields)
{
    fields("id", id)("bool_value", bool_value)("float_value", float_value)("int_value", int_value);
    // All kinds of value are described for every row, whichever one it uses. The list of bools is
    // a deque because a `std::vector<bool>` packs its bits and cannot give out a `bool&` to an
    // element.
    fields("string_value", string_value)("bool_list_values", bool_list_values);
    fields("float_list_values", float_list_values)("int_list_values", int_list_values);
    fields("string_list_values", string_list_values);
}

void ConversorStaticModel::Describe(Fields& fields)
{
    fields("id", id)("sink_resource_id", sink_resource_id)("earn_resource_id", earn_resource_id);
    fields("earn_amount_intervals", earn_amount_intervals);
    fields("sink_resource_per_amount_intervals", sink_resource_per_amount_intervals);
}

void GameEndLevelStaticModel::Describe(Fields& fields)
{
    fields("id", id)("level", level)("chest_reward", chest_reward);
}

} // namespace Velmora::GameData
