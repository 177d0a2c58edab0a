#pragma once

#include <string>

#include "world/checkpoints/CheckpointsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}

namespace Velmora::Checkpoints {

/// A checkpoint locks all floors above it until it is destroyed; then shed, crane and view move up to it.
class CheckpointsUseCases : public ICheckpointsProgress {
public:
    void Inject(Container& container);
    bool IsPositionUnlocked(Vec2Int coordinates) const override;
    int GetCheckpointY() const override;
    /// Also when a save is loaded, for each one that was destroyed.
    void CheckpointUnlocked(const std::string& id, Vec2Int coordinates);
    void ResetCheckpointTracking() { _lastCheckpointY = firstCheckpointY; }

private:
    static constexpr int firstCheckpointY = 1;
    /// How far below a checkpoint's middle the view stops.
    static constexpr float CHECKPOINT_OFFSET_Z = 2;

    void LookAtCheckpoint(const std::string& obstacleId);

    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    int _lastCheckpointY = firstCheckpointY;
};

} // namespace Velmora::Checkpoints
