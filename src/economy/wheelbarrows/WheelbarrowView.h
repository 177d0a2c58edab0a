#pragma once

#include <string>

#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "world/drag/BaseDraggableElement.h"
#include "world/drag/MergeSensor.h"

namespace Velmora {
class Animator;
}
namespace Velmora::Checkpoints {
struct ICheckpointsProgress;
}
namespace Velmora::DragAndDrop {
class DraggableSensorBehaviour;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Wheelbarrows {

/// Finds the obstacle that a carried wheelbarrow would strike, and strikes it. The place of the finger
/// decides, not where the wheelbarrow hangs.
class WheelbarrowDamageSensorBehaviour : public DragAndDrop::SensorBaseBehaviour {
public:
    void Initialize(const std::string& wheelbarrowId) { _wheelbarrowId = wheelbarrowId; }
    bool CanApplyDamage() const { return !PointedObstacle().empty(); }
    /// After a strike the wheelbarrow is gone.
    bool TryApplyDamage();
    /// Empty when there is none, or when nobody could get near it.
    std::string PointedObstacle() const;
    /// While it is carried, the bubbles say what the strike would leave.
    void OnDragStarted() { OnDragging(); }
    void OnDragging() { UpdatePointingObstacle(PointedObstacle()); }
    void OnDragEnded() { UpdatePointingObstacle({}); }

    void Inject(Container& container) override;

private:
    void UpdatePointingObstacle(const std::string& obstacleId);
    bool HasFreeAdjacentCell(const std::string& obstacleId) const;
    bool IsFree(Vec2Int coordinates) const;

    std::string _wheelbarrowId;
    std::string _lastPointingObstacleId;
    Checkpoints::ICheckpointsProgress* _checkpointsUseCases = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    WheelbarrowsUseCases* _wheelbarrowsUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

/// Shows with which others a carried wheelbarrow can merge, and merges it.
class WheelbarrowMergeSensorBehaviour
    : public DragAndDrop::MergeSensor<IWheelbarrowsSystem, &IWheelbarrowsSystem::Wheelbarrows,
                                      WheelbarrowsUseCases, &IWheelbarrowView::IsPicked> {};

/// A wheelbarrow to be seen and carried.
class WheelbarrowView : public DragAndDrop::BaseDraggableElement, public IWheelbarrowView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    bool IsVisible() const override;
    bool IsPicked() const override { return _isPicked; }
    std::string PointedObstacle() const override;
    void Initialize(const std::string& wheelbarrowId) override;
    void PlayLevelUpFX() override;
    void ShowMergeFX() override;
    void StopMergeFX() override;
    void SetMergeableVisibility(bool isMergeable) override;

    void OnPicked() override;
    void OnDragging(Vec3 worldPosition) override;
    void OnDropped(Vec3 worldPosition) override;
    void OnDropFailed(Vec3 fallbackPosition) override;

    void Describe(Fields& fields) override;

protected:
    void OnAnimateToPositionEnds() override;

private:
    void SetCarried(bool isCarried);
    /// False when it has struck or merged and is gone.
    bool LetGo();

    Ref<SceneObject> _visual;
    Ref<SceneObject> _mergeableIndicator;
    Ref<SceneObject> _mergeFX;
    Ref<SceneObject> _levelUpFx;
    Ref<SceneObject> _trailFx;
    Ref<Animator> _animator;
    Ref<WheelbarrowDamageSensorBehaviour> _damageSensor;
    Ref<WheelbarrowMergeSensorBehaviour> _mergeSensor;
    Ref<DragAndDrop::DraggableSensorBehaviour> _draggableSensor;
    bool _isPicked = false;
};

} // namespace Velmora::Wheelbarrows
