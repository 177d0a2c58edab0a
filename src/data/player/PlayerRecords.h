#pragma once

#include <chrono>
#include <deque>
#include <string>
#include <vector>

#include "data/tables/Table.h"
#include "engine/files/Reactive.h"

namespace Velmora::GameData {

// What the server keeps of the player. Their fields are named as in its replies.

/// What a player owns.
struct PlayerDynamicModel {
    void Describe(Fields& fields);

    std::vector<std::string> ownedCharactersId;
    std::vector<std::string> ownedItemsId;
    std::vector<std::string> ownedBuildingsId;
};

/// A character of the player.
struct CharacterDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string templateId;
    Reactive<int> level;
    Reactive<int> xp;
    int fragments = 0;
    int current_health = 0;
    std::vector<std::string> equipped_items;
    std::vector<std::string> inventories;
};

/// A stack of items.
struct ItemDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string templateId;
    int level = 0;
    int quantity = 0;
    std::vector<std::string> stats_modified;
    std::vector<std::string> stats_modified_values;
    std::string inventory;
};

/// A building of the player.
struct BuildingDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string templateId;
    int level = -1;
    int storedResources = 0;
    int lastProductionTime = 0;
    int startBuildTime = 0;
    int bIsBuilding = 0;
    int bIsBoosted = 0;
    int boostStartTime = 0;
    int position = 0;
};

/// A place in an inventory that holds something.
struct Slot {
    void Describe(Fields& fields);

    int position = -1;
    std::string itemId;
};

/// An inventory of the player.
struct InventoryDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string templateId;
    int level = 0;
    std::vector<Slot> slots;
};

/// A counter.
struct ProgressDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    int currentLevel = 0;
};

/// A quest that the player has. Lists have one entry a goal.
struct QuestDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string template_id;
    int start_time = 0;
    std::vector<float> progress;
    std::vector<std::string> visual_progress;
    std::vector<int> goal_start_amount;
    std::deque<bool> goal_completed;
    Reactive<bool> is_completed;
    Reactive<bool> is_claimed;
};

/// Quests that the player has together.
struct QuestGroupDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string template_id;
    int start_date = 0;
    int end_date = 0;
    std::vector<std::string> quests;
};

/// Something that is counted about the player.
struct StatisticsDynamicModel {
    void Describe(Fields& fields);

    /// The number, where there is no text.
    std::string GetStringValue() const
    {
        return string_value.empty() ? std::to_string(int_value) : string_value;
    }

    std::string id;
    int int_value = 0;
    std::string string_value;
    float float_value = 0;
};

/// A product that is on sale for this player.
struct SaleDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string in_app;
    int start_time = 0;
    int end_time = 0;
    std::string sale_description;
};

/// An offer whose price rises with each purchase.
struct IncrementalSaleDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string prize;
    std::string type;
    int amount = 0;
    int limit = 0;
    std::string resource;
    int base_price = 0;
    int by_purchase_multiplier = 0;
    int times_purchased = 0;
    int end_time = 0;
};

/// A chest that the player has.
struct ChestDynamicModel {
    void Describe(Fields& fields);

    std::string id;
    std::string templateId;
    std::string arena;
    bool isOpening = false;
    std::chrono::sys_seconds startOpenTime;
    std::chrono::sys_seconds finishOpenTime;
};

/// What a player has in the maker's base game. In the idle game it stays empty.
struct Belongings {
    void Describe(Fields& fields);

    Table<CharacterDynamicModel> characters;
    Table<BuildingDynamicModel> buildings;
    Table<ItemDynamicModel> items;
    Table<InventoryDynamicModel> inventories;
    Table<ChestDynamicModel> playerChests;
    Table<ChestDynamicModel> freeChests;
    Table<SaleDynamicModel> sales;
};

} // namespace Velmora::GameData
