#pragma once

#include <string>

#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
class Container;
class Random;
} // namespace Velmora
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Generators {
struct IGeneratorsUpgrades;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::Pickups {
struct IPickupsSystem;
}

namespace Velmora::Obstacles {

/// Decides what a finished obstacle leaves behind. Apartments, checkpoints and lifts wait for the player.
class ObstaclesRewardsService : public IObstaclesRewardsService {
public:
    void Inject(Container& container);
    void ClaimReward(IObstacleController& obstacle) override;

private:
    void CreateReward(IObstacleController& obstacle, const std::string& rewardType,
                      const std::string& rewardId);
    /// None drawn leaves the obstacle where it is.
    void GenerateRandomReward(IObstacleController& obstacle);
    void LeavePickup(IObstacleController& obstacle, const char* kind, const std::string& rewardId,
                     double amount);

    double GetResourceAmount(const IObstacleController& obstacle, const std::string& rewardId);
    /// Seconds of what the automated generators earn.
    double GetMoneyAmount(int obstacleLevel);
    double GetGemsAmount();
    double GetBlueprintsAmount();

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Generators::IGeneratorsUpgrades* _generatorsUseCases = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    GameData::OstGameStaticModel* _gameData = nullptr;
    Random* _random = nullptr;
};

} // namespace Velmora::Obstacles
