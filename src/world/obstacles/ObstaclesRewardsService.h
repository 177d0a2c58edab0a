#pragma once

#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}

namespace Velmora::Obstacles {

/// Decides what a finished obstacle leaves behind. Apartments, checkpoints and lifts wait for the player.
class ObstaclesRewardsService : public IObstaclesRewardsService {
public:
    void Inject(Container& container);
    void ClaimReward(IObstacleController& obstacle) override;

private:
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
};

} // namespace Velmora::Obstacles
