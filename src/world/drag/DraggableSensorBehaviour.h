#pragma once

#include "world/drag/SensorBaseBehaviour.h"
#include "world/grid/GridPorts.h"

namespace Velmora::DragAndDrop {

/// Marks the cell on which a carried element would land, unless the finger is on it: then it shows the place
/// itself.
class DraggableSensorBehaviour : public SensorBaseBehaviour {
public:
    void UpdateDraggingCellIndicator(Vec3 worldPosition);
    void ClearDraggingCellIndicator();
    void OnDisabled() override { ClearDraggingCellIndicator(); }

private:
    Ref<Grid::ICellView> _draggedCellView;
};

} // namespace Velmora::DragAndDrop
