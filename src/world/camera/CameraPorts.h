#pragma once

#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::OstCamera {

/// Moves the view over the building.
struct IOstCameraSystem {
    virtual ~IOstCameraSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void PanCamera(Vec2 delta) = 0;
    /// Fits the area that the camera may roam to the grid that was just created.
    virtual void RefreshCameraBounds() = 0;
    virtual void ResetCameraPosition() = 0;
    virtual void LookAt(SceneObject& target) = 0;
    virtual void GoToCenter() = 0;
    virtual void SetPanZPosition(float zPosition) = 0;
    virtual void ZoomTo(float zoom, float time) = 0;
};

} // namespace Velmora::OstCamera
