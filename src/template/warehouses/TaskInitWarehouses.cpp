#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "template/buildings/Building.h"
#include "template/chests/ChestModel.h"
#include "template/sales/SalesSystem.h"
#include "template/warehouses/WarehousesInstaller.h"

namespace Velmora {
namespace {

using GameData::DataWarehouse;
using GameData::Table;

/// Binds a warehouse for each kind of running model.
class DIWarehousesInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<DataWarehouse<Buildings::Building>>();
        container.Single<DataWarehouse<Chests::ChestModel>>();
    }
};

/// Makes all running models anew once the login has brought the player's records. A record whose definition
/// is missing is left out.
class TaskInitWarehouses : public Task {
public:
    void Inject(Container& container) override
    {
        Task::Inject(container);
        container.Fill(_gameData, _player, _buildings, _chests, _incrementalSales, _salesSystem);
    }

private:
    void DoStart() override
    {
        _buildings->Clear();
        Fill(*_buildings, _player->buildings, _gameData->buildings);
        _chests->Clear();
        Fill(*_chests, _player->playerChests, _gameData->chests);
        Fill(*_chests, _player->freeChests, _gameData->chests);
        _incrementalSales->Clear();
        for (const auto& [id, record] : _player->incrementalSales) {
            const auto sale = std::make_shared<Sales::IncrementalSale>();
            sale->Data = record;
            _incrementalSales->Register(id, sale);
        }
        _salesSystem->RefreshWarehouses();
        Complete();
    }

    template <class Model, class Record, class Definition>
    static void Fill(DataWarehouse<Model>& warehouse, const Table<Record>& records,
                     const Table<Definition>& definitions)
    {
        for (const auto& [id, record] : records) {
            if (auto definition = definitions.Share(record->templateId)) {
                warehouse.Register(record->id, std::make_shared<Model>(std::move(definition), record));
            } else {
                Log::Warning("#Warehouse# {} was left out: there is no definition \"{}\"", id,
                             record->templateId);
            }
        }
        warehouse.ResolvePending();
    }

    GameData::OstGameStaticModel* _gameData = nullptr;
    GameData::GameDynamicModel* _player = nullptr;
    DataWarehouse<Buildings::Building>* _buildings = nullptr;
    DataWarehouse<Chests::ChestModel>* _chests = nullptr;
    DataWarehouse<Sales::IncrementalSale>* _incrementalSales = nullptr;
    Sales::SalesSystem* _salesSystem = nullptr;
};

} // namespace

void AddWarehousesTypes(Types& types)
{
    types.Add<DIWarehousesInstaller, TaskInitWarehouses>();
}

} // namespace Velmora
