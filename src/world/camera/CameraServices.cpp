#include "world/camera/CameraServices.h"

#include "engine/base/Container.h"
#include "world/grid/GridPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::OstCamera {

void OstCameraSystemEmitter::Inject(Container& container)
{
    container.Fill(_gameElementsWidget);
}

void OstCameraSystemEmitter::OnMoveSuccess(eCameraPosition)
{
    _gameElementsWidget->Refresh();
}

void OstCameraSystemService::Inject(Container& container)
{
    container.Fill(_gridSystem);
}

std::vector<SceneObject*> OstCameraSystemService::GetGridCellsTransforms() const
{
    std::vector<SceneObject*> objects;
    if (const Grid::IGridController* grid = _gridSystem->CurrentGrid()) {
        for (const Grid::ICellController* cell : grid->Cells()) {
            objects.push_back(&cell->View()->GetSceneObject());
        }
    }
    return objects;
}

} // namespace Velmora::OstCamera
