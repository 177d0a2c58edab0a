#pragma once

#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::Obstacles {

/// How strong obstacles are, from the game's tables.
class ObstaclesHealth : public IObstaclesHealth {
public:
    void Inject(Container& container);
    const std::vector<double>* GetHealthByLevel(const std::string& key) override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::Obstacles
