#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::GameData {

// Rows of the tables that belong to the rules which the server shares.

/// A currency.
struct ResourceStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string resource;
    bool is_worker = false;
    int initial = 0;
    bool premium = false;
    bool is_primary = false;
    bool interpolate_conversion = false;
    std::vector<int> premium_conversion_range;
    std::vector<int> premium_conversion_value;
    std::string icon;
    int min_warehouse_capacity = 0;
};

/// A kind of character.
struct CharacterStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string name;
    std::string view;
    int rarity = 0;
    int max_level = 0;
    std::vector<std::string> evolution_items;
    std::vector<int> evolution_quantity;
    std::vector<std::string> evolution_resources;
    std::vector<int> evolution_amounts;
    std::string evolution_target;
    std::vector<int> experience_required;
    std::string exp_curve;
    std::vector<int> hp;
    std::string hp_curve;
};

/// How far along a range each level stands.
struct LevelingStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::vector<float> curve;
};

/// A kind of item.
struct ItemStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string type;
    bool is_stackable = false;
    int stack_size = 0;
    std::vector<std::string> categories;
    std::string definition_key;
    std::vector<std::string> stats_modified;
    std::vector<std::string> stats_modified_values;
    std::vector<std::string> crafting_materials;
    std::vector<int> crafting_amount;
    std::vector<std::string> crafting_stats;
    std::vector<int> crafting_stats_amount;
    std::string crafting_currency;
    int crafting_cost = 0;
    std::vector<std::string> find_in_levels;
    std::vector<int> sell_price;
};

/// A kind of building. Lists have one entry a level.
struct BuildingStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string name;
    int width = 0;
    int height = 0;
    std::string category;
    std::string worker_required;
    std::vector<std::string> build_resource_1;
    std::vector<int> build_cost_1;
    std::vector<std::string> build_resource_2;
    std::vector<int> build_cost_2;
    std::vector<int> build_duration;
    std::vector<int> experience_reward;
    std::vector<int> main_building_requeriment;
    std::vector<int> max_per_main_building_level;
    std::vector<std::string> resource_produced;
    std::vector<int> resource_production;
    std::vector<int> resource_storage;
    std::vector<int> boost_cost;
    int boost_duration = 0;
    double boost_factor = 0;
    bool produce_when_full = false;
};

/// A kind of inventory.
struct InventoryStaticModel {
    void Describe(Fields& fields);

    std::string id;
    bool affect_owner = false;
    std::vector<int> size;
    std::string upgrade_resource;
    std::vector<int> upgrade_cost;
    std::vector<std::string> slot_groups;
};

/// A prize draw that the player can start.
struct GachaSpinStaticModel {
    void Describe(Fields& fields);

    std::string id;
    bool active = false;
    bool show_timer = false;
    std::string store_location;
    bool store_highlighted = false;
    std::chrono::sys_seconds start_date;
    std::chrono::sys_seconds end_date;
    int free_every_minutes = 0;
    std::string gacha;
    std::string resource;
    int amount = 0;
};

/// A range of ratings.
struct ArenaStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int min_elo = 0;
    int max_elo = 0;
    std::string gacha_on_win;
};

/// Quests that run together.
struct QuestGroupStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int start_date = 0;
    int end_date = 0;
    bool active_on_register = false;
    int active_quests = 0;
    std::string manager;
    std::vector<std::string> quests;
    std::string manager_parameter;
};

/// A quest. Goals and rewards are lists side by side.
struct QuestStaticModel {
    void Describe(Fields& fields);

    std::string id;
    bool resolved_at_server = false;
    std::string description;
    std::vector<std::string> reward_resource;
    std::vector<int> reward_amount;
    std::vector<std::string> goal_check;
    std::vector<std::string> goal_context;
    std::vector<std::string> goal_parameter;
    std::vector<int> goal_value;
    std::string reward_gacha;
    std::string reward_chest;
    int xp = 0;
};

/// A competition that begins anew each day, week or month.
struct SeasonStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string mode;
    bool elo_reduction = false;
    std::string prizes_prefix;
    std::vector<std::string> ranking_names;
    std::string start;
    std::vector<int> ignore_week_days;
    std::string language_key;
    bool delete_ranking = false;
    int elo_base = 0;
    float elo_reduce = 0;
    int pre_season_duration = 0;
};

/// What a season brings to those of a rating, a place or a share of the ranking.
struct SeasonRewardStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int percent = 0;
    int position = 0;
    int min_elo = 0;
    int max_elo = 0;
    std::vector<std::string> resources;
    std::vector<int> amounts;
    std::vector<std::string> items;
    std::vector<int> item_amounts;
    std::string gacha;
    std::string rank;
};

/// A chest that takes its time to open.
struct ChestStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string gacha;
    int time_to_open = 0;
    std::string icon;
    std::string name;
};

} // namespace Velmora::GameData
