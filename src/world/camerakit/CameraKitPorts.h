#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Routine.h"

namespace Velmora {
class Camera;
class SceneObject;
namespace CameraBounds3d {
class CameraBounds3d;
class CameraBounds3dZoom;
} // namespace CameraBounds3d
} // namespace Velmora

namespace Velmora::CameraManager {

/// Leads a camera over the ground: to a place, after an object, closer or farther. The scene that installs it
/// calls `Initialize`, `Tick` and `Dispose`.
struct ICameraService {
    virtual ~ICameraService() = default;
    virtual Velmora::Camera& Camera() const = 0;
    virtual CameraBounds3d::CameraBounds3d& WorldCamera() const = 0;
    virtual CameraBounds3d::CameraBounds3dZoom* WorldCameraZoom() const = 0;

    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;

    /// The corners of the ground that may be seen.
    virtual void SetLimits(SceneObject* lowerLimit, SceneObject* upperLimit) = 0;
    /// Ends when the point lies in the middle of the view.
    virtual RoutineOf<bool> CenterOn(Vec3 point, float duration) = 0;
    /// 0 is the closest look, 1 the widest.
    virtual void ZoomTo(float zoomFactor, float duration) = 0;
    virtual void CenterOnPoint(Vec3 zoomPoint, float zoom, float duration) = 0;
    /// The place then lies above the middle by this part of half the view's height.
    virtual void CenterOn(Vec3 position, float zoomFactor, float verticalOffset, float duration) = 0;

    /// The player can't swipe the view any more.
    virtual void Lock() = 0;
    /// The view follows the element.
    virtual void LockOnElement(SceneObject& element) = 0;
    virtual void Unlock() = 0;

    virtual Vec3 ViewportToWorldPoint(Vec2 viewportPoint) const = 0;
    virtual void HideCamera() = 0;
    virtual void ShowCamera() = 0;
};

} // namespace Velmora::CameraManager
