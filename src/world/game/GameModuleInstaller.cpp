/*
 * Registers the feature orders with the container under their interface, and makes the game
 * component and its four tasks known as types for content to create.
 */
#include "world/game/GameModuleInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/game/GameFeatures.h"
#include "world/game/GameSystem.h"
#include "world/game/GameTasks.h"

namespace Velmora::Game {

void GameModuleInstaller::InstallBindings(Container& container)
{
    container.Single<GameFeatures, IGameFeatures>();
}

void AddGameSystemTypes(Types& types)
{
    types.Add<GameSystem, TaskDisposeGame, TaskInitializeGame, TaskPauseGame, TaskResumeGame>();
}

} // namespace Velmora::Game
