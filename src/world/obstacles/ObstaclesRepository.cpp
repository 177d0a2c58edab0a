/*
 * Joins obstacle elements from the content with health rows from the game tables into one model
 * per kind. The first GetStaticModel call builds the whole map, and later calls only look things
 * up in it. For each element, Add finds a health row by the key from HealthKey, or else by the
 * obstacle's type, and RewardOf settles the reward. A kind without a row is logged and left out,
 * so asking for it gives null like an unknown id.
 */
#include <map>
#include <string>
#include <utility>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/enums/GridElement.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Obstacles {
namespace {

/// A home, a barrier and the lift each give what only they can. A misspelt word doesn't change that.
eObstacleReward RewardOf(const ObstacleGridElement& element)
{
    if (element.RewardType != eObstacleReward::NONE) {
        return element.RewardType;
    }
    switch (element.ObstacleType) {
        case eObstacleType::CHECKPOINT:
            return eObstacleReward::CHECKPOINT;
        case eObstacleType::END_LEVEL:
            return eObstacleReward::END_LEVEL;
        case eObstacleType::APARTMENT:
            return eObstacleReward::GENERATOR;
        default:
            return eObstacleReward::NONE;
    }
}

// Checkpoints and lifts are looked up by their reward, apartments by their own RewardId, and the
// rest share one row.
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

void ObstaclesRepository::Inject(Container& container)
{
    container.Fill(_gridElements, _gameData);
}

const ObstacleStaticModel* ObstaclesRepository::GetStaticModel(const std::string& obstacleId)
{
    // The flag is set before loading starts, so the kinds are put together once, and tables that
    // change afterwards aren't read again.
    if (!std::exchange(_isLoaded, true)) {
        LoadAll();
    }
    const auto found = _staticModels.find(obstacleId);
    // The address stays good while the repository lives: map entries don't move, and nothing is
    // added or erased after the load.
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
    const auto& rows = _gameData->obstacles;
    const auto* own = rows.Find(HealthKey(element));
    // An apartment whose RewardId has no row of its own takes the row named after its type.
    const auto* row = own ? own : rows.Find(EnumText(element.ObstacleType));
    if (!row) {
        Log::Error("Obstacle static model with id : {} not found.", EnumText(element.ObstacleType));
        return;
    }
    // Ids that differ only in case share an entry, and the later element overwrites the earlier.
    _staticModels[element.id] = {element.id,        element.size,     element.ObstacleType,
                                 RewardOf(element), element.RewardId, row->health_by_level};
}

} // namespace

void ObstaclesRepositoryInstaller::InstallBindings(Container& container)
{
    container.Single<ObstaclesRepository, IObstaclesRepository>();
}

} // namespace Velmora::Obstacles
