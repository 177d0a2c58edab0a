#pragma once

#include <string>

#include "economy/workers/WorkersPorts.h"
#include "world/drag/BaseDraggableElement.h"

namespace Velmora {
class Animator;
class Assets;
} // namespace Velmora
namespace Velmora::DragAndDrop {
class DraggableSensorBehaviour;
}

namespace Velmora::Workers {

class MergeSensorBehaviour;
class WorkSensorBehaviour;

/// A worker to be seen and carried. Its sensors find its work, and whom it can merge with.
class WorkerView : public DragAndDrop::BaseDraggableElement, public IWorkerView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    void Initialize(const std::string& id) override;
    bool IsDragging() const override { return _isDragging; }
    void SetIdle() override;
    void SetCelebrating(Vec3 forward) override;
    void SetWorking() override;
    void RefreshVisual(int level, bool showFx) override;
    void Appear() override;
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

    Ref<SceneObject> _visual;
    Ref<Animator> _animator;
    Ref<SceneObject> _mergeableIndicator;
    Ref<SceneObject> _mergeFX;
    Ref<SceneObject> _levelUpFx;
    Ref<WorkSensorBehaviour> _workSensor;
    Ref<MergeSensorBehaviour> _mergeSensor;
    Ref<DragAndDrop::DraggableSensorBehaviour> _draggableSensor;
    /// Where its work is: a new outfit turns there too.
    Vec3 _direction;
    bool _isDragging = false;
    /// Another one is held over its cell.
    bool _isSwapBlocked = false;
    Assets* _assets = nullptr;
    IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Workers
