#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::OstCamera {

enum class eCameraPosition { CENTER, FOLLOW };

// ---- what the camera offers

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

// ---- what the camera needs

struct IOstCameraSystemEmitter {
    virtual ~IOstCameraSystemEmitter() = default;
    virtual void OnMoveSuccess(eCameraPosition position) = 0;
};

struct IOstCameraSystemService {
    virtual ~IOstCameraSystemService() = default;
    /// The cells of the current building, in the order of the grid.
    virtual std::vector<SceneObject*> GetGridCellsTransforms() const = 0;
};

} // namespace Velmora::OstCamera
