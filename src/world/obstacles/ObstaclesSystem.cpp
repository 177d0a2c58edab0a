/*
 * Creates the obstacles of a level, keeps them in a registry and carries their state to and from
 * save data. Creation joins a static model, a controller and a view before anyone is told. Loading
 * changes only obstacles that already exist, so the level has to be built before its save is
 * applied.
 */
#include "world/obstacles/ObstaclesSystem.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "world/obstacles/ObstaclesPersistence.h"

namespace Velmora::Obstacles {

void ObstaclesSystem::Inject(Container& container)
{
    container.Fill(_repository, _viewService, _eventsEmitter, _rewardsService);
}

// The obstacleId names the kind and finds the static model, while the id of the new obstacle is
// made from its coordinates. Two of a kind on different cells can thus be told apart. Both checks
// throw before anything is created.
IObstacleController& ObstaclesSystem::CreateObstacleController(const std::string& obstacleId, int level,
                                                               Vec2Int coordinates)
{
    if (obstacleId.empty()) {
        throw ArgumentError("Obstacle identifier cannot be null or empty.", "obstacleId");
    }
    const ObstacleStaticModel* staticModel = _repository->GetStaticModel(obstacleId);
    if (!staticModel) {
        throw InvalidOperationError(fmt::format("Static model not found for obstacle id '{}'.", obstacleId));
    }
    // Health starts at 0 because Health() can only be asked of a finished model; the next line
    // fills it up.
    ObstacleModel model{ObstacleModel::IdAt(coordinates), staticModel, level, 0, coordinates};
    model.CurrentHealth = model.Health();
    auto created = std::make_unique<ObstacleController>(std::move(model), *_eventsEmitter, *_rewardsService);
    // The view is bound before the obstacle is registered and announced, so listeners can use it.
    // If creating it throws, the registry is untouched.
    created->BindView(_viewService->CreateView(staticModel->Id));
    ObstacleController& obstacle = _obstacles.Add(std::move(created));
    _eventsEmitter->OnObstacleCreated(obstacle);
    return obstacle;
}

// Accepts either kind of id: that of an obstacle in place or that of a static model.
bool ObstaclesSystem::IsObstacle(const std::string& obstacleId) const
{
    return _obstacles.Find(obstacleId) || _repository->GetStaticModel(obstacleId);
}

ObstaclesSystemPersistentData ObstaclesSystem::GeneratePersistentData() const
{
    ObstaclesSystemPersistentData data;
    for (const IObstacleController* obstacle : _obstacles.All()) {
        const ObstacleModel& model = obstacle->Model();
        data.models.push_back({model.Id, model.Level, model.CurrentHealth, model.State});
    }
    return data;
}

void ObstaclesSystem::LoadPersistentData(const ObstaclesSystemPersistentData& data)
{
    for (const ObstacleSaveModel& saved : data.models) {
        // A saved obstacle that the level no longer has is passed over.
        if (ObstacleController* obstacle = _obstacles.Find(saved.id)) {
            obstacle->Load(saved.level, saved.currentHealth, saved.state);
        }
    }
    // An empty save says nothing about what is new. Without this test a first game would lose all
    // its rubble.
    if (!data.models.empty()) {
        ClearWhatIsNew(data);
    }
}

/// Rubble that the building has only got since then would make floors dirty again that are clean already.
void ObstaclesSystem::ClearWhatIsNew(const ObstaclesSystemPersistentData& data)
{
    _obstacles.ForEach([&](ObstacleController& obstacle) {
        const ObstacleModel& model = obstacle.Model();
        const bool isKnown =
            std::any_of(data.models.begin(), data.models.end(),
                        [&](const ObstacleSaveModel& saved) { return saved.id == model.Id; });
        // With A and B saved and A, B and C in place, C is loaded as destroyed with health 0. Only
        // rubble is treated so; a new apartment, barrier or lift stays.
        if (!isKnown && model.StaticModel->Type == eObstacleType::BASIC) {
            obstacle.Load(model.Level, 0, ObstacleState::Destroyed);
        }
    });
}

} // namespace Velmora::Obstacles
