#include "world/obstacles/ObstaclesRewardsService.h"

#include "engine/Container.h"
#include "engine/Log.h"
#include "kernel/enums/Enums.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Obstacles {

void ObstaclesRewardsService::Inject(Container& container)
{
    container.Fill(_gameElementsWidget);
}

void ObstaclesRewardsService::ClaimReward(IObstacleController& obstacle)
{
    const std::string& type = obstacle.Model().StaticModel->RewardType;
    switch (ToObstacleReward(type)) {
        case eObstacleReward::RANDOM:
        case eObstacleReward::RESOURCES:
        case eObstacleReward::CHEST:
            obstacle.MarkAsDestroyed();
            break;
        case eObstacleReward::GENERATOR:
        case eObstacleReward::CHECKPOINT:
        case eObstacleReward::END_LEVEL:
            _gameElementsWidget->Refresh();
            break;
        default:
            Log::Error("ObstacleRewardsService: Reward type {} not implemented for obstacle {}", type,
                       obstacle.Model().Id);
    }
}

} // namespace Velmora::Obstacles
