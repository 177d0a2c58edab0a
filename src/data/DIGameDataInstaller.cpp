/*
 * Registers the data classes that content can name, among them an installer. When that installer
 * runs, it binds tables, the player's record, bundles and asset lookup as single instances in the
 * container.
 */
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
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"

namespace Velmora {
namespace {

/// Binds the game's tables, the server's record of the player, and those who read them.
class DIGameDataInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<GameData::OstGameStaticModel>();
        container.Single<GameData::GameDynamicModel>();
        container.Single<GameData::GameDataBundles>();
        container.Single<GameData::GameVariableImageHelper>();
        BindBundles(container);
        // `AssetManager` implements both interfaces, so general lookups and those by atlas alone
        // share the atlases that it loaded.
        container.Single<AssetManager, IAssetProvider, IProvideFromAtlas>();
        container.Single<Globals::GlobalsSystem, Globals::IGlobalsSystem>();
    }
};

} // namespace

void AddDataTypes(Types& types)
{
    types.Add<DIGameDataInstaller>();
    types.Add<CardsSettings, CurrencyUISettings, GeneralSettings, GeneratorsSettings, PickupsSettings,
              RewardsUISettings, WorkersSettings>();
    // `AssetManager` asks for the first two when it is injected.
    types.Add<Atlas, CustomAtlasSettings, Save::SaveSettings>();
    // `TaskLoadBundles` is local to its own source file, so it has to be added from there.
    AddBundleTypes(types);
}

} // namespace Velmora
