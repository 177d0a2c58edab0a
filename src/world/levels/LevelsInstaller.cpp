#include "world/levels/LevelsInstaller.h"

#include "engine/Container.h"
#include "world/levels/LevelLoadService.h"
#include "world/levels/LevelsSystem.h"

namespace Velmora::Levels {

void LevelsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<LevelsSystem, ILevelsSystem>();
    container.Single<LevelLoadService, ILevelLoadService>();
    container.Single<LevelsEventsEmitter, ILevelsEventsEmitter>();
}

} // namespace Velmora::Levels
