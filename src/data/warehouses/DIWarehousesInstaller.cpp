/*
 * Binds eight warehouses in the container, one for each kind of running model. TaskInitWarehouses
 * asks for the same eight types and fills them, so the two lists have to stay in step.
 */
#include "data/warehouses/DIWarehousesInstaller.h"

#include "data/warehouses/DataWarehouse.h"
#include "data/warehouses/WarehousesPorts.h"
#include "engine/base/Container.h"

namespace Velmora::GameData {

void DIWarehousesInstaller::InstallBindings(Container& container)
{
    container.Single<DataWarehouse<Arena>>();
    container.Single<DataWarehouse<Building>>();
    container.Single<DataWarehouse<Character>>();
    container.Single<DataWarehouse<Chest>>();
    container.Single<DataWarehouse<IncrementalSale>>();
    container.Single<DataWarehouse<Inventory>>();
    container.Single<DataWarehouse<Item>>();
    container.Single<DataWarehouse<Player>>();
}

} // namespace Velmora::GameData
