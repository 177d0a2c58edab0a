/*
 * Puts one interface in front of the world camera and its zoom, so that callers can centre, zoom,
 * limit, lock or hide the view without knowing either part. The short members forward straight to
 * the two objects given to the constructor, while the longer moves also have routines and tweens
 * at hand, which arrive through Inject. Tick gets the frame time, and ElementLockedOn and Disabled
 * are public state that outside code can set between frames.
 */
#pragma once

#include "engine/base/Tracked.h"
#include "engine/tweens/Sequence.h"
#include "world/camerakit/CameraBounds3d.h"
#include "world/camerakit/CameraKitPorts.h"

namespace Velmora {
class Container;
class Routines;
class Tweens;
} // namespace Velmora

namespace Velmora::CameraManager {

class CameraService : public Tracked, public ICameraService {
public:
    CameraService(CameraBounds3d::CameraBounds3d& camera, CameraBounds3d::CameraBounds3dZoom* zoom)
        : worldCamera(&camera), worldCameraZoom(zoom)
    {}

    // Asks the world camera anew at each call, so a reference kept by a caller may no longer be
    // the current camera later on.
    Velmora::Camera& Camera() const override { return worldCamera->CurrentCamera(); }
    CameraBounds3d::CameraBounds3d& WorldCamera() const override { return *worldCamera; }
    CameraBounds3d::CameraBounds3dZoom* WorldCameraZoom() const override { return worldCameraZoom.Get(); }

    void Initialize() override { worldCamera->Initialize(); }
    void Dispose() override;
    void Tick(float deltaTime) override;

    void SetLimits(SceneObject* lowerLimit, SceneObject* upperLimit) override;
    RoutineOf<bool> CenterOn(Vec3 point, float duration) override;
    void ZoomTo(float zoomFactor, float duration) override;
    void CenterOnPoint(Vec3 zoomPoint, float zoom, float duration) override;
    void CenterOn(Vec3 position, float zoomFactor, float verticalOffset, float duration) override;

    // Works by ending the world camera's event subscriptions; it sets neither ElementLockedOn nor
    // Disabled itself.
    void Lock() override { worldCamera->UnsubscribeToEvents(); }
    void LockOnElement(SceneObject& element) override;
    void Unlock() override;

    Vec3 ViewportToWorldPoint(Vec2 viewportPoint) const override;
    // Switches only the camera that is current at the time of the call.
    void HideCamera() override { Camera().SetEnabled(false); }
    void ShowCamera() override { Camera().SetEnabled(true); }

    // Needs a zoom: the constructor takes it as a pointer, and this goes through it unchecked, as
    // SetZoomFactor does.
    float ZoomFactor() const { return worldCameraZoom->ZoomFactor(); }
    void SetZoomFactor(float zoom) { worldCameraZoom->ApplyZoom(zoom); }

    /// The view stays below it; none lets the player lead.
    Ref<SceneObject> ElementLockedOn;
    /// Silences the centring that also zooms.
    bool Disabled = false;

    void Inject(Container& container);

private:
    /// How far behind the place from which the element lies in the middle, and how much less for each unit of
    /// its height.
    static constexpr float ZOOM_POINT_FACTOR = -4;
    static constexpr float Y_OBJECT_FACTOR = 1.2f;
    static constexpr float _smoothDampTime = 0.3f;

    Routine Center(Vec3 point, float duration);
    Vec3 CalculatePositionOffset(float desiredZoomFactor, float screenPercentajePoint);
    void Follow(const SceneObject& element, float deltaTime);

    Ref<CameraBounds3d::CameraBounds3d> worldCamera;
    Ref<CameraBounds3d::CameraBounds3dZoom> worldCameraZoom;
    Vec3 _smoothDampVelocity;
    SequenceSlot _zooming;

    // Null until they are filled in, unlike the camera, which is there from construction.
    Routines* _routines = nullptr;
    Tweens* _tweens = nullptr;
};

} // namespace Velmora::CameraManager
