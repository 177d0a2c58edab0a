#pragma once

#include "data/warehouses/DataWarehouse.h"
#include "data/warehouses/WarehousesPorts.h"
#include "kernel/tasks/Task.h"

namespace Velmora::GameData {

class GameDynamicModel;
class OstGameStaticModel;

/// Makes all running models anew once the login has brought the player's records. A record whose definition
/// is missing is left out.
class TaskInitWarehouses : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;
    void InitCharacters();
    void InitChests();

    const OstGameStaticModel* _gameData = nullptr;
    GameDynamicModel* _player = nullptr;
    IModelFactory* _factory = nullptr;
    ISalesWarehouses* _sales = nullptr;

    DataWarehouse<Arena>* _arenas = nullptr;
    DataWarehouse<Building>* _buildings = nullptr;
    DataWarehouse<Character>* _characters = nullptr;
    DataWarehouse<Chest>* _chests = nullptr;
    DataWarehouse<IncrementalSale>* _incrementalSales = nullptr;
    DataWarehouse<Inventory>* _inventories = nullptr;
    DataWarehouse<Item>* _items = nullptr;
    DataWarehouse<Player>* _players = nullptr;
};

} // namespace Velmora::GameData
