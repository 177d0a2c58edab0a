#include "world/obstacles/ObstaclesRepository.h"

#include <utility>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/enums/GridElement.h"
#include "world/grid/LoadGridElementsUseCases.h"

namespace Velmora::Obstacles {
namespace {

std::string HealthKey(const ObstacleGridElement& element)
{
    switch (element.ObstacleType) {
        case eObstacleType::CHECKPOINT:
        case eObstacleType::END_LEVEL:
            return EnumText(element.RewardType);
        case eObstacleType::APARTMENT:
            return element.RewardId;
        default:
            return "BASIC_OBSTACLE";
    }
}

} // namespace

void ObstaclesRepository::Inject(Container& container)
{
    container.Fill(_gridElements, _gameData);
}

const ObstacleStaticModel* ObstaclesRepository::GetStaticModel(const std::string& obstacleId)
{
    if (!std::exchange(_isLoaded, true)) {
        LoadAll();
    }
    const auto found = _staticModels.find(obstacleId);
    return found == _staticModels.end() ? nullptr : &found->second;
}

void ObstaclesRepository::LoadAll()
{
    for (const auto& [id, element] : _gridElements->GetGridElements()) {
        const auto* obstacle = dynamic_cast<const ObstacleGridElement*>(element.get());
        if (obstacle && obstacle->elementType == eGridElementType::OBSTACLE) {
            Add(*obstacle);
        }
    }
}

void ObstaclesRepository::Add(const ObstacleGridElement& element)
{
    const auto* row = _gameData->obstacles.Find(HealthKey(element));
    if (!row) {
        Log::Error("Obstacle static model with id : {} not found.", EnumText(element.ObstacleType));
        return;
    }
    _staticModels[element.id] = {
        element.id,       element.size,        EnumText(element.ObstacleType), EnumText(element.RewardType),
        element.RewardId, row->health_by_level};
}

} // namespace Velmora::Obstacles
