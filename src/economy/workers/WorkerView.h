#pragma once

#include <string>

#include "economy/workers/WorkersPorts.h"
#include "world/drag/BaseDraggableElement.h"

namespace Velmora {
class Animator;
class Assets;
} // namespace Velmora
namespace Velmora::Grid {
class CellView;
class GridUseCases;
} // namespace Velmora::Grid
namespace Velmora::Obstacles {
struct IObstacleController;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::Workers {

class WorkersUseCases;

/// A worker to be seen and carried. Where it is let go it looks for work, or merges with whom the finger is
/// on.
class WorkerView : public DragAndDrop::BaseDraggableElement, public IWorkerView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    void Initialize(const std::string& id) override;
    bool IsDragging() const override { return _isDragging; }
    void SetIdle() override;
    void SetCelebrating(Vec3 forward) override;
    void SetWorking() override;
    void RefreshVisual(int level, bool showFx) override;
    void ShowMergeFX() override;
    void StopMergeFX() override;
    void SetMergeableVisibility(bool isMergeable) override;
    void SetDirection(Vec3 direction) override;

    void OnPicked() override;
    void OnDragging(Vec3 worldPosition) override;
    void OnDropped(Vec3 worldPosition) override;
    void OnDropFailed(Vec3 fallbackPosition) override;
    void OnSwapStarted() override;
    void OnSwapEnded() override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void OnAnimateToPositionEnds() override;

private:
    void SetFlag(std::string_view flag, bool isSet);
    void Face(Vec3 direction);
    /// False when it has merged and is gone.
    bool LetGo();
    void ShowMergeables(bool areShown);
    /// The one under the finger, if this one can merge with it.
    IWorkerController* FindMergeTarget() const;
    void UpdateMergeFX(IWorkerController* target);
    /// Shows where it would land, and whether there is something to hit.
    void UpdateMarks(Vec3 worldPosition, bool canMerge);
    void ClearMarks();
    const Obstacles::IObstacleController* FindPointedObstacle() const;

    Ref<SceneObject> _visual;
    Ref<Animator> _animator;
    Ref<SceneObject> _mergeableIndicator;
    Ref<SceneObject> _mergeFX;
    Ref<SceneObject> _levelUpFx;
    Ref<Grid::CellView> _markedCell;
    std::string _fxWorkerId;
    std::string _pointedObstacleId;
    bool _isDragging = false;
    /// Another one is held over its cell.
    bool _isSwapBlocked = false;

    Assets* _assets = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    IWorkersSystem* _workersSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
    WorkersUseCases* _workersUseCases = nullptr;
};

} // namespace Velmora::Workers
