/*
 * Declares two adapters between the camera and its neighbours: one is told of a camera move and
 * holds the game elements widget, the other returns a list of scene objects and holds the grid
 * system.
 */
#pragma once

#include "world/camera/CameraPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}

namespace Velmora::OstCamera {

class OstCameraSystemEmitter : public IOstCameraSystemEmitter {
public:
    void Inject(Container& container);
    void OnMoveSuccess(eCameraPosition position) override;

private:
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
};

class OstCameraSystemService : public IOstCameraSystemService {
public:
    void Inject(Container& container);
    std::vector<SceneObject*> GetGridCellsTransforms() const override;

private:
    Grid::IGridSystem* _gridSystem = nullptr;
};

} // namespace Velmora::OstCamera
