/*
 * Binds the obstacles' services as single instances, under their ports where they have one, so
 * that other code can ask for the interface and not the class. ObstacleView is registered apart
 * from them as a type, because content names it and the container doesn't bind it.
 */
#include "world/obstacles/ObstaclesInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/obstacles/ObstacleView.h"
#include "world/obstacles/ObstaclesRepository.h"
#include "world/obstacles/ObstaclesRewardsService.h"
#include "world/obstacles/ObstaclesServices.h"
#include "world/obstacles/ObstaclesSystem.h"
#include "world/obstacles/ObstaclesUseCases.h"

namespace Velmora::Obstacles {

void ObstaclesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<ObstaclesSystem, IObstaclesSystem>();
    container.Single<ObstaclesUseCases>();
    container.Single<ObstacleEventsEmitter, IObstaclesEventsEmitter>();
    container.Single<ObstaclesViewService, IObstaclesViewService>();
    container.Single<ObstaclesRepository, IObstaclesRepository>();
    container.Single<ObstaclesRewardsService, IObstaclesRewardsService>();
}

void AddObstaclesTypes(Types& types)
{
    types.Add<ObstacleView>();
}

} // namespace Velmora::Obstacles
