/*
 * Looks up an obstacle's health list in the game tables. The pointer leads into the table's own
 * row, and an unknown key gives null.
 */
#include "world/obstacles/ObstaclesHealth.h"

#include "data/tables/OstGameStaticModel.h"
#include "engine/Container.h"

namespace Velmora::Obstacles {

void ObstaclesHealth::Inject(Container& container)
{
    container.Fill(_gameData);
}

const std::vector<double>* ObstaclesHealth::GetHealthByLevel(const std::string& key)
{
    const GameData::GameObstacleStaticModel* row = _gameData->obstacles.Find(key);
    return row ? &row->health_by_level : nullptr;
}

} // namespace Velmora::Obstacles
