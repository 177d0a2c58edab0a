#include "world/checkpoints/CheckpointsUseCases.h"

#include <algorithm>

#include "engine/Container.h"
#include "world/camera/CameraPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Checkpoints {
namespace {

bool IsCheckpoint(const Obstacles::ObstacleModel& model)
{
    return model.StaticModel->RewardType == "CHECKPOINT";
}

} // namespace

void CheckpointsUseCases::Inject(Container& container)
{
    container.Fill(_obstaclesSystem, _ostCameraSystem);
}

bool CheckpointsUseCases::IsPositionUnlocked(Vec2Int coordinates) const
{
    const auto& obstacles = _obstaclesSystem->Obstacles();
    return std::none_of(
        obstacles.begin(), obstacles.end(), [&](const Obstacles::IObstacleController* obstacle) {
            const Obstacles::ObstacleModel& model = obstacle->Model();
            return IsCheckpoint(model) && !model.IsDestroyed() && model.GridPosition.y < coordinates.y;
        });
}

int CheckpointsUseCases::GetCheckpointY() const
{
    int highest = firstCheckpointY;
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        if (IsCheckpoint(model) && model.IsDestroyed()) {
            highest = std::max(highest, model.GridPosition.y);
        }
    }
    return highest;
}

void CheckpointsUseCases::CheckpointUnlocked(const std::string& id, Vec2Int coordinates)
{
    if (coordinates.y > _lastCheckpointY) {
        _lastCheckpointY = coordinates.y;
        LookAtCheckpoint(id);
    }
}

void CheckpointsUseCases::LookAtCheckpoint(const std::string& obstacleId)
{
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (obstacle && obstacle->View()) {
        _ostCameraSystem->SetPanZPosition(obstacle->View()->CenterPosition().z - CHECKPOINT_OFFSET_Z);
    }
}

} // namespace Velmora::Checkpoints
