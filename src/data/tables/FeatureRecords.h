#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/files/Fields.h"
#include "kernel/enums/Enums.h"

namespace Velmora::GameData {

// Rows of the tables that this game adds. Their fields are named as in the tables.

/// The workers' shed or a kind of apartment.
struct GameGeneratorStaticModel {
    void Describe(Fields& fields);

    std::string id;
    /// A home that the table misspells stays one.
    eGeneratorType type = eGeneratorType::APARTMENT;
    std::string visual_type;
    int initial_level = 0;
    bool automated = false;
    std::string resource;
    double amount = 0;
    int duration = 0;
    double level_up_base_cost = 0;
    float level_up_cost_growth = 0;
    int max_level = 0;
    std::vector<int> multiplier_steps;
    std::vector<float> multiplier_per_step;
    std::vector<int> blueprints_reward;
    std::vector<std::string> cards;
    std::string tag;
};

/// What differs between apartments of one kind by the level they stand in: "LVL_3_APARTMENT".
struct GameGeneratorLevelsStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string card_id;
    int automation_level = 0;
};

/// What workers clear away.
struct GameObstacleStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::vector<double> health_by_level;
};

/// What a cleared obstacle may leave behind. Ids are in capitals.
struct GameObstacleRewardStaticModel {
    void Describe(Fields& fields);

    std::string id;
    eObstacleReward type = eObstacleReward::NONE;
    float probability = 0;
    int unlock_level = 0;
    float min_amount = 0;
    float max_amount = 0;
    std::vector<float> level_multiplier;
};

/// The workers of one level of the game.
struct GameWorkersStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int level = 0;
    int max_workers = 0;
    int max_level = 0;
    float base_cost = 0;
    float cost_multiplier = 0;
    int level_increase_step = 0;
    int worker_spawn_time = 0;
    int base_dps = 0;
    std::vector<float> dps_by_level;
};

/// The wheelbarrows of one level of the game.
struct GameWheelbarrowStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int level = 0;
    int max_wheelbarrows = 0;
    int max_level = 0;
    std::vector<double> dps_by_level;
};

/// What a checkpoint of one level of the game gives.
struct GameCheckpointStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int level = 0;
    std::string chest_reward;
    std::vector<eBonus> bonuses;
    std::vector<float> bonuses_values;
};

/// What a mystery box may hold.
struct GameMysteryBoxStaticModel {
    void Describe(Fields& fields);

    std::string id;
    eMysteryBoxReward reward = eMysteryBoxReward::NONE;
    std::vector<float> probability;
    bool require_video = false;
    float min_base_amount = 0;
    float max_base_amount = 0;
};

/// How often mystery boxes appear.
struct GameMysteryBoxGroupStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int min_spawn_time = 0;
    int max_spawn_time = 0;
    int max_boxes = 0;
    std::string consolation_reward;
    int consolation_cooldown = 0;
    std::vector<int> spin_steps;
};

/// A card that makes something better for good.
struct GameCardStaticModel {
    void Describe(Fields& fields);

    std::string id;
    eCardRarity rarity = eCardRarity::NONE;
    eBonus bonus_id = eBonus::NONE;
    int max_level = 0;
    int unlock_at_level = 0;
    std::vector<int> level_up_fragments;
    std::vector<double> level_up_blueprints;
    std::vector<float> bonuses;
    std::string tag;
    std::string card_type;
    std::string bonus_type;
    std::string icon;
};

/// A chest and what is drawn from it. The lists of lists have one list a reward, one number a level.
struct GameGachaChestStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int free_cycle = 0;
    std::vector<std::string> rewards;
    std::vector<std::vector<float>> min_factor;
    std::vector<std::vector<float>> max_factor;
    std::vector<std::vector<float>> min_constant;
    std::vector<std::vector<float>> max_constant;
    std::vector<float> cards_probabilities;
    std::vector<int> total_cards;
    std::string icon;
};

/// A jump ahead in time.
struct GameTimeTravelStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int time_amount = 0;
    std::string icon;
};

/// A field of the spinning wheel.
struct GameSpinningWheelRewardStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string reward;
    int amount = 0;
    int weight = 0;
};

/// A spinning wheel.
struct GameSpinningWheelTableStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int ad_spin_cooldown = 0;
    int max_ad_spins = 0;
    std::vector<std::string> rewards;
};

/// When and how often something is offered.
struct GameOfferStaticModel {
    void Describe(Fields& fields);

    std::string id;
    eOfferType type = eOfferType::ONE_SHOT;
    int duration = 0;
    std::string conditions;
    eOfferPurchaseType purchase_type = eOfferPurchaseType::NONE;
    std::string purchase_id;
    int purchase_limit = 0;
    int frequency = 0;
    int shop_x_value = 0;
    bool show_in_shop = false;
};

/// A constant, in one of its kinds.
struct GameGlobalStaticModel {
    void Describe(Fields& fields);

    std::string id;
    bool bool_value = false;
    float float_value = 0;
    int int_value = 0;
    std::string string_value;
    std::deque<bool> bool_list_values;
    std::vector<float> float_list_values;
    std::vector<int> int_list_values;
    std::vector<std::string> string_list_values;
};

/// How one currency becomes another.
struct ConversorStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string sink_resource_id;
    std::string earn_resource_id;
    std::vector<int> earn_amount_intervals;
    std::vector<int> sink_resource_per_amount_intervals;
};

/// What the end of one level of the game gives.
struct GameEndLevelStaticModel {
    void Describe(Fields& fields);

    std::string id;
    int level = 0;
    std::string chest_reward;
};

} // namespace Velmora::GameData
