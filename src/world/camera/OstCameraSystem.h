#pragma once

#include "engine/base/Math.h"
#include "engine/tweens/Sequence.h"
#include "world/camera/CameraPorts.h"

namespace Velmora {
class BoxCollider;
class Camera;
class Container;
class Tweens;
class VirtualCamera;
} // namespace Velmora

namespace Velmora::OstCamera {

/// Lets the view glide along the building, or go and look at one place.
class OstCameraSystem : public IOstCameraSystem {
public:
    void Inject(Container& container);

    void Initialize() override;
    void Dispose() override {}
    void PanCamera(Vec2 delta) override;
    void RefreshCameraBounds() override;
    void ResetCameraPosition() override;
    void LookAt(SceneObject& target) override;
    void GoToCenter() override;
    void SetPanZPosition(float zPosition) override;
    void ZoomTo(float zoom, float time) override;

private:
    static constexpr float _panSpeed = 0.035f;
    static constexpr float _minSizeToPan = 5;
    /// The view is that much higher than the way that it can go is short of the building.
    static constexpr float _boundsOffset = -10;
    static constexpr float areaHeight = 15;

    void MovePanRig(Vec3 position);

    VirtualCamera* _cameraFollow = nullptr;
    VirtualCamera* _cameraCenter = nullptr;
    SceneObject* _panRig = nullptr;
    BoxCollider* _cameraAreaCollider = nullptr;
    Camera* _worldCamera = nullptr;
    Tweens* _tweens = nullptr;
    IOstCameraSystemEmitter* _emitter = nullptr;
    IOstCameraSystemService* _systemService = nullptr;
    Bounds _areaBounds;
    SequenceSlot _zoomTween;
};

} // namespace Velmora::OstCamera
