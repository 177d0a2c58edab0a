/*
 * Registers the level classes with the container, each under an interface through which other
 * modules can reach it, so that callers need not name the class itself.
 */
#include "world/levels/LevelsInstaller.h"

#include "engine/base/Container.h"
#include "world/levels/EndLevelSystem.h"
#include "world/levels/LevelLoadService.h"
#include "world/levels/LevelsSystem.h"
#include "world/levels/LevelsUseCases.h"

namespace Velmora::Levels {

void LevelsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<LevelsSystem, ILevelsSystem>();
    container.Single<LevelLoadService, ILevelLoadService>();
    container.Single<EndLevel::EndLevelSystem, EndLevel::IEndLevelSystem>();
    container.Single<LevelsUseCases, ILevelTransition>();
    container.Single<LevelsEventsEmitter, ILevelsEventsEmitter>();
}

} // namespace Velmora::Levels
