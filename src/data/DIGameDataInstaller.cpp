#include "data/DIGameDataInstaller.h"

#include "data/assets/AssetManager.h"
#include "data/assets/Atlas.h"
#include "data/bundles/BundleRepositories.h"
#include "data/globals/GlobalsSystem.h"
#include "data/looks/VisualSettings.h"
#include "data/player/GameDynamicModel.h"
#include "data/player/GameVariableImageHelper.h"
#include "data/save/SaveSettings.h"
#include "data/tables/GameDataBundles.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DIWarehousesInstaller.h"
#include "data/warehouses/TaskInitWarehouses.h"
#include "engine/base/Container.h"
#include "engine/scene/Types.h"

namespace Velmora {

void DIGameDataInstaller::InstallBindings(Container& container)
{
    container.Single<GameData::OstGameStaticModel>();
    container.Single<GameData::GameDynamicModel>();
    container.Single<GameData::GameDataBundles>();
    container.Single<GameData::GameVariableImageHelper>();
    container.Single<AssetManager, IAssetProvider>();
    container.Single<Globals::GlobalsSystem, Globals::IGlobalsSystem>();
}

void AddDataTypes(Types& types)
{
    types.Add<DIGameDataInstaller, GameData::DIWarehousesInstaller, GameData::TaskInitWarehouses>();
    types.Add<CardsSettings, CurrencyUISettings, GeneralSettings, GeneratorsSettings, PickupsSettings,
              RewardsUISettings, WorkersSettings>();
    types.Add<Atlas, CustomAtlasSettings, Save::SaveSettings, TaskLoadBundles>();
}

} // namespace Velmora
