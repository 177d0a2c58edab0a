#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "template/buildings/Building.h"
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
    }
};

/// Makes all running models anew once the login has brought the player's records. A record whose definition
/// is missing is left out.
class TaskInitWarehouses : public Task {
public:
    void Inject(Container& container) override
    {
        Task::Inject(container);
        container.Fill(_gameData, _player, _buildings);
    }

private:
    void DoStart() override
    {
        Refill(*_buildings, _player->buildings, _gameData->buildings);
        Complete();
    }

    template <class Model, class Record, class Definition>
    static void Refill(DataWarehouse<Model>& warehouse, const Table<Record>& records,
                       const Table<Definition>& definitions)
    {
        warehouse.Clear();
        for (const auto& [id, record] : records) {
            if (auto definition = definitions.Share(record->templateId)) {
                warehouse.Register(id, std::make_shared<Model>(std::move(definition), record));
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
};

} // namespace

void AddWarehousesTypes(Types& types)
{
    types.Add<DIWarehousesInstaller, TaskInitWarehouses>();
}

} // namespace Velmora
