/*
 * Holds the static tables of the game in one object and gives checked access to some of them by
 * id. Describe lets the reader fill the public tables, and the getters then look rows up through
 * Need, which reports a missing id and hands back null. Tables without a getter are searched
 * directly by their users, and nothing is reported for them here. Since reading a new document
 * replaces the contents, rows should be looked up again after that.
 */
#pragma once

#include <string>

#include "data/tables/FeatureRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/tables/StoreRecords.h"
#include "data/tables/Table.h"

namespace Velmora {
class Container;
}
namespace Velmora::Analytics {
struct IAnalyticsProvider;
}

namespace Velmora::GameData {

/// The designers' tables. They are empty until the login fills them, and read-only for the game.
class OstGameStaticModel {
public:
    // Supplies the analytics provider only; the tables are filled separately, through Describe.
    void Inject(Container& container);
    void Describe(Fields& fields);

    // A row that others point to and that is missing is reported; those who can do without ask the table.

    const OstInAppStaticModel* GetInApp(const std::string& id) const { return Need(inApps, "InApp", id); }
    const OstInGameStaticModel* GetInGame(const std::string& id) const { return Need(inGames, "InGame", id); }
    // Null for an unknown id, after a report. PremiumWorth accepts that null and answers -1, so
    // the result can be passed straight on.
    const ResourceStaticModel* GetResource(const std::string& id) const
    {
        return Need(resources, "Resource", id);
    }
    const CharacterStaticModel* GetCharacter(const std::string& id) const
    {
        return Need(characters, "Character", id);
    }
    const ItemStaticModel* GetItem(const std::string& id) const { return Need(items, "Item", id); }
    const BuildingStaticModel* GetBuilding(const std::string& id) const
    {
        return Need(buildings, "Building", id);
    }
    const InventoryStaticModel* GetInventory(const std::string& id) const
    {
        return Need(inventories, "Inventory", id);
    }
    // This table is used for one row, under the fixed id "config". Before the tables are filled
    // the result is null and a missing row is reported.
    const ConfigurationStaticModel* GetConfiguration() const
    {
        return Need(config, "Configuration", "config");
    }
    const GachaSpinStaticModel* GetGachaSpin(const std::string& id) const { return Need(spins, "Spin", id); }
    const BundleModel* GetBundleModel(const std::string& id) const { return Need(bundles, "Bundle", id); }
    const ArenaStaticModel* GetArena(const std::string& id) const { return Need(arenas, "Arena", id); }
    const QuestGroupStaticModel* GetQuestGroup(const std::string& id) const
    {
        return Need(questGroups, "QuestGroup", id);
    }
    const QuestStaticModel* GetQuest(const std::string& id) const { return Need(quests, "Quest", id); }
    const ChestStaticModel* GetChest(const std::string& id) const { return Need(chests, "Chest", id); }
    /// Empty when missing.
    std::string GetCrc(const std::string& id) const;
    /// The first premium currency; empty when there is none.
    std::string GetPremiumResourceId() const;

    // Maps an id to a text instead of a row, so Need can't serve it and GetCrc does its own
    // search.
    OrderedMap<std::string> crcList;
    Table<OstInAppStaticModel> inApps;
    Table<OstInGameStaticModel> inGames;
    // GameDataBundles empties this table before each read and takes a document as usable only if
    // rows arrive here.
    Table<ResourceStaticModel> resources;
    Table<CharacterStaticModel> characters;
    // No getter here: a failed search in this table goes unreported. The same holds for the two
    // season tables.
    Table<LevelingStaticModel> leveling;
    Table<ItemStaticModel> items;
    Table<BuildingStaticModel> buildings;
    Table<InventoryStaticModel> inventories;
    Table<ConfigurationStaticModel> config;
    Table<GachaSpinStaticModel> spins;
    Table<BundleModel> bundles;
    Table<ArenaStaticModel> arenas;
    Table<QuestGroupStaticModel> questGroups;
    Table<QuestStaticModel> quests;
    Table<SeasonStaticModel> seasons;
    Table<SeasonRewardStaticModel> seasonRewards;
    Table<ChestStaticModel> chests;

    // From here to the end the tables have no getters, so whoever searches them has to deal with a
    // missing row.
    Table<GameGeneratorStaticModel> generators;
    Table<GameGeneratorLevelsStaticModel> generatorsLevels;
    Table<GameObstacleStaticModel> obstacles;
    Table<GameObstacleRewardStaticModel> obstaclesRewards;
    Table<GameWorkersStaticModel> workers;
    Table<GameWheelbarrowStaticModel> wheelbarrows;
    Table<GameCheckpointStaticModel> checkpoints;
    Table<GameMysteryBoxStaticModel> mysteryBoxes;
    Table<GameMysteryBoxGroupStaticModel> mysteryBoxGroups;
    Table<GameCardStaticModel> cards;
    Table<GameGachaChestStaticModel> gachaChests;
    Table<GameTimeTravelStaticModel> timeTravels;
    Table<GameSpinningWheelRewardStaticModel> spinningWheelRewards;
    Table<GameSpinningWheelTableStaticModel> spinningWheelTables;
    Table<GameOfferStaticModel> offers;
    Table<GameGlobalStaticModel> globals;
    Table<ConversorStaticModel> conversors;
    Table<GameEndLevelStaticModel> endLevel;

private:
    // The kind is used only in the report's text. A template keeps the getters down to one line
    // each while they return their own row type.
    template <class T>
    const T* Need(const Table<T>& table, const char* kind, const std::string& id) const
    {
        const T* record = table.Find(id);
        if (!record) {
            ReportMissing(kind, id);
        }
        // Still null after a report: reporting doesn't stop the caller, who must check before
        // using the row.
        return record;
    }
    void ReportMissing(const char* kind, const std::string& id) const;

    // Null until Inject, which ReportMissing allows for.
    Analytics::IAnalyticsProvider* _analytics = nullptr;
};

} // namespace Velmora::GameData
