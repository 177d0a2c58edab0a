#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/player/GameVariable.h"
#include "data/player/PlayerRecords.h"
#include "data/player/SocialRecords.h"
#include "data/tables/Table.h"

namespace Velmora::GameData {

/// What the server keeps of the player. Its replies are read into this one model, whose records others hold.
class GameDynamicModel {
public:
    static constexpr const char* MAIN_PLAYER = "MAIN_PLAYER";

    GameDynamicModel() { characters.Make(MAIN_PLAYER); }
    void Describe(Fields& fields);
    /// Empties all tables, and the main character goes with them.
    void Clear();

    /// None after `Clear`.
    CharacterDynamicModel* GetMainCharacter() { return characters.Find(main_player_id); }
    /// The first of the kind.
    InventoryDynamicModel* GetInventoryByTemplateId(std::string_view templateId);
    /// -1 when nothing was counted yet.
    int GetProgressLevel(const std::string& templateId) const;

    // The default counts for variables that the server does not send.

    std::int64_t GetVariableLong(const std::string& name, std::int64_t defaultValue) const;
    std::string GetVariableString(const std::string& name, const std::string& defaultValue) const;
    std::chrono::sys_seconds GetVariableDateTime(const std::string& name,
                                                 std::chrono::sys_seconds defaultValue) const;
    double GetVariableDouble(const std::string& name, double defaultValue) const;
    std::shared_ptr<Sprite> GetVariableSprite(const std::string& name,
                                              const std::shared_ptr<Sprite>& defaultValue) const;
    std::vector<const GameVariableModel*> GetVariablesStartingWith(std::string_view prefix) const;

    std::string main_player_id = MAIN_PLAYER;
    Table<PlayerDynamicModel> players;
    Table<CharacterDynamicModel> characters;
    Table<ItemDynamicModel> items;
    Table<BuildingDynamicModel> buildings;
    Table<InventoryDynamicModel> inventories;
    Table<ProgressDynamicModel> progress;
    Table<StatisticsDynamicModel> statistics;
    Table<QuestDynamicModel> quests;
    Table<QuestGroupDynamicModel> questGroups;
    Table<SaleDynamicModel> sales;
    Table<IncrementalSaleDynamicModel> incrementalSales;
    Table<ChestDynamicModel> playerChests;
    Table<ChestDynamicModel> freeChests;
    Table<GameVariableModel> gameVariables;
    InBoxModel inbox;
    FriendModel friends;
    FriendModel suggested_friends;
    /// Those that the player has heard of.
    Table<ClanDynamicModel> clans;
    Table<CombatLogEntryDynamicModel> combatLog;
};

} // namespace Velmora::GameData
