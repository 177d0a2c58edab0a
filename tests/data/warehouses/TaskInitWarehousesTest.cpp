/*
 * Runs TaskInitWarehouses on tables and player data read from JSON and checks which models end up
 * in the warehouses. Definitions come from OstGameStaticModel and the state of the player from
 * GameDynamicModel; Factory makes an empty object for each model, so the ids are what is compared.
 * The task runs three times on the same container, and a later run has to replace what an earlier
 * one made.
 */
#include "data/DIGameDataInstaller.h"
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/TaskInitWarehouses.h"
#include "engine/files/Json.h"
#include "support/EngineTest.h"
#include "support/FakeAnalytics.h"

namespace Velmora::GameData {

// Empty bodies are enough for make_shared below. The classes stay outside the unnamed namespace,
// because inside it they would be other types than those that IModelFactory returns.
class Building {};
class Character {};
class Chest {};
class IncrementalSale {};
class Inventory {};
class Item {};
class Player {};
class Arena {};

namespace {

struct Factory : IModelFactory, ISalesWarehouses {
    std::shared_ptr<Building> Create(const BuildingStaticModel&, BuildingDynamicModel&) override
    {
        return std::make_shared<Building>();
    }
    std::shared_ptr<Item> Create(const ItemStaticModel&, ItemDynamicModel&) override
    {
        return std::make_shared<Item>();
    }
    std::shared_ptr<Inventory> Create(const InventoryStaticModel&, InventoryDynamicModel&) override
    {
        return std::make_shared<Inventory>();
    }
    std::shared_ptr<Character> Create(const CharacterStaticModel&, CharacterDynamicModel&) override
    {
        return std::make_shared<Character>();
    }
    std::shared_ptr<Chest> Create(const ChestStaticModel&, ChestDynamicModel&) override
    {
        return std::make_shared<Chest>();
    }
    std::shared_ptr<Player> Create(PlayerDynamicModel&) override { return std::make_shared<Player>(); }
    std::shared_ptr<IncrementalSale> Create(IncrementalSaleDynamicModel&) override
    {
        return std::make_shared<IncrementalSale>();
    }
    // An arena is made from its definition alone, so A1 appears without an entry in the player
    // data.
    std::shared_ptr<Arena> Create(const ArenaStaticModel&) override { return std::make_shared<Arena>(); }
    void RefreshWarehouses() override { ++refreshes; }

    int refreshes = 0;
};

template <class T>
std::string Ids(DataWarehouse<T>& warehouse)
{
    std::string ids;
    for (const auto& [id, model] : warehouse) {
        ids += id + " ";
    }
    return ids;
}

TEST_F(EngineTest, RunningModelsAreMadeAnewOfWhateverHasADefinition)
{
    Factory factory;
    Container& container = GetEngine().GetContainer();
    container.Instance<Factory, IModelFactory, ISalesWarehouses>(factory);
    FakeAnalytics analytics;
    container.Instance<FakeAnalytics, Analytics::IAnalyticsProvider>(analytics);
    AddDataTypes(GetEngine().GetTypes());
    Open(R"({ "DIGameDataInstaller": {}, "DIWarehousesInstaller": {} })");
    ReadJson(
        R"({ "buildings": { "HUT": {} }, "items": { "AXE": {} }, "inventories": { "BAG": {} }, "chests": { "BOX": {} },
                  "characters": { "HERO": {} }, "arenas": { "A1": {} } })",
        container.Get<OstGameStaticModel>());
    auto& player = container.Get<GameDynamicModel>();
    // b2 names a definition that does not exist. The chests have keys that differ from their ids,
    // such as y and y1, which shows that the warehouse goes by the id.
    ReadJson(R"({ "buildings": { "b1": { "templateId": "HUT" }, "b2": { "templateId": "GONE" } },
                  "items": { "i1": { "templateId": "AXE" } }, "inventories": { "v1": { "templateId": "BAG" } },
                  "characters": { "c1": { "id": "c1", "templateId": "HERO" } }, "players": { "p1": {} },
                  "incrementalSales": { "s1": {} }, "playerChests": { "x": { "id": "x1", "templateId": "BOX" } },
                  "freeChests": { "y": { "id": "y1", "templateId": "BOX" } } })",
             player);
    Open(R"({ "name": "Task", "TaskInitWarehouses": {} })");
    auto& task = Find<TaskInitWarehouses>("Task");
    // main_player_id is not set yet, so there is no character to take a template from; hence the
    // empty definition name in the log.
    task.TryStart();
    EXPECT_EQ(TakeLog(),
              "#Warehouse# b2 was left out: there is no definition \"GONE\"\n"
              "#Warehouse# MAIN_PLAYER was left out: there is no definition \"\"\n")
        << "the server has said nothing of the main character yet";
    // These lines remove the causes of both complaints. The chest x1 goes too and must be gone
    // from the warehouse after the next run.
    player.buildings.Remove("b2");
    player.main_player_id = "c1";
    player.playerChests.Clear();
    // The second round starts on full warehouses with unchanged data. Registering an id over an
    // old model would leave a line in the log.
    for (int i = 0; i < 2; ++i) {
        task.StopTask();
        task.TryStart();
        EXPECT_TRUE(task.IsCompleted());
        EXPECT_EQ(TakeLog(), "");
    }
    EXPECT_EQ(
        Ids(container.Get<DataWarehouse<Building>>()) + Ids(container.Get<DataWarehouse<Item>>()) +
            Ids(container.Get<DataWarehouse<Inventory>>()) + Ids(container.Get<DataWarehouse<Character>>()) +
            Ids(container.Get<DataWarehouse<Player>>()) + Ids(container.Get<DataWarehouse<Arena>>()) +
            Ids(container.Get<DataWarehouse<IncrementalSale>>()) + Ids(container.Get<DataWarehouse<Chest>>()),
        "b1 i1 v1 c1 p1 A1 s1 y1 ");
    // One refresh for each run: one above and two in the loop.
    EXPECT_EQ(factory.refreshes, 3);
}

} // namespace
} // namespace Velmora::GameData
