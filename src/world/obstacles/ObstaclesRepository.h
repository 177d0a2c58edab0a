#pragma once

#include <map>
#include <string>

#include "world/grid/LoadGridElementsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
class ObstacleGridElement;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::Obstacles {

/// Knows every kind of obstacle: how it is built comes from the content, how strong it is from the tables.
class ObstaclesRepository : public IObstaclesRepository {
public:
    void Inject(Container& container);
    const ObstacleStaticModel* GetStaticModel(const std::string& obstacleId) override;

private:
    /// The tables arrive only with the login, so the kinds are put together when somebody first asks.
    void LoadAll();
    void Add(const ObstacleGridElement& element);

    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    GameData::OstGameStaticModel* _gameData = nullptr;
    std::map<std::string, ObstacleStaticModel, Grid::IgnoringCase> _staticModels;
    bool _isLoaded = false;
};

} // namespace Velmora::Obstacles
