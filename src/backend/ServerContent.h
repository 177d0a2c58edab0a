#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "data/player/SocialRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/tables/StoreRecords.h"
#include "data/tables/Table.h"
#include "engine/files/OrderedMap.h"

namespace Velmora::Backend {

/// A value that the server tells the game, always written as text.
struct GameVariable {
    void Describe(Fields& fields) { fields("name", name)("type", type)("value", value); }
    std::string name;
    std::string type;
    std::string value;
};

/// Something that is sold for real money, and what the server gives of it: the premium currencies. A resource
/// "-" is none.
struct InApp {
    void Describe(Fields& fields)
    {
        fields("sku", sku)("resource1", resource1)("amount1", amount1)("resource2", resource2);
        fields("amount2", amount2)("resource3", resource3)("amount3", amount3);
    }
    std::string sku;
    std::string resource1, resource2, resource3;
    std::int32_t amount1 = 0, amount2 = 0, amount3 = 0;
};

struct Limits {
    void Describe(Fields& fields);
    /// What one call may give a player of a currency.
    std::int32_t grant = 1000;
    /// And all calls of an hour together: well above what play can give.
    std::int32_t grantAnHour = 5000;
    std::int32_t requestBytes = 2 << 20;
    std::int32_t saveBytes = 1 << 20;
    std::int32_t anonymousBytes = 64 << 10;
    std::int32_t storedReports = 100'000;
    /// Of one player.
    std::int32_t friends = 30;
    /// That one player may send a day.
    std::int32_t gifts = 5;
    /// In one inbox, and the days until they are gone.
    std::int32_t messages = 100;
    std::int32_t messageDays = 30;
    /// The game may ask for a building without paying, as developers try them.
    bool freeBuildings = false;
};

/// The part of the game data that the server's rules need.
struct ServerTables {
    void Describe(Fields& fields);

    GameData::Table<GameData::ResourceStaticModel> resources;
    OrderedMap<InApp> inApps;
    OrderedMap<GameData::InGameStaticModel> inGames;
    GameData::Table<GameData::BuildingStaticModel> buildings;
    GameData::Table<GameData::ItemStaticModel> items;
    GameData::Table<GameData::InventoryStaticModel> inventories;
    GameData::Table<GameData::ChestStaticModel> chests;
    GameData::Table<GameData::GachaSpinStaticModel> spins;
    OrderedMap<GameData::QuestStaticModel> quests;
    OrderedMap<GameData::QuestGroupStaticModel> questGroups;
};

/// What the server is authored by: files of its content folders, each of which a file of the same name in its
/// data folder replaces.
struct ServerContent : ServerTables {
    /// Earlier folders win.
    static ServerContent Read(std::vector<std::filesystem::path> folders,
                              const std::filesystem::path& dataFolder, const std::filesystem::path& gameData);
    /// None for a resource that the game data does not name.
    const GameData::ResourceStaticModel* FindResource(const std::string& id) const
    {
        return resources.Find(id);
    }

    OrderedMap<GameVariable> variables;
    Limits limits;
    std::string country;
    /// The document with the game's tables, its name and its digest.
    std::string gameData;
    std::string gameDataName;
    std::string gameDataDigest;
    /// The only row of its table.
    GameData::ConfigurationStaticModel config;
    /// What an account has from its registration, as JSON.
    std::string newPlayer = "{}";
    /// What chests and spins draw from, as JSON for the `GachaController`.
    std::string gachas = "{}";
    /// What every player gets once, by its id.
    OrderedMap<GameData::Message> messages;
    /// By name, for addresses of the bucket.
    OrderedMap<std::string> pictures;
};

} // namespace Velmora::Backend
