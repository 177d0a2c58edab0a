/*
 * Keeps at most one cell marked while an element is carried: the previous cell is unmarked when
 * the landing cell changes or the component is disabled.
 */
#include "world/drag/DraggableSensorBehaviour.h"

#include "world/grid/GridPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::DragAndDrop {

void DraggableSensorBehaviour::UpdateDraggingCellIndicator(Vec3 worldPosition)
{
    Grid::ICellView* cell = FindLandingCell(worldPosition);
    if (_draggedCellView != cell) {
        ClearDraggingCellIndicator();
        _draggedCellView = cell;
    }
    if (cell) {
        // Set even when the cell is unchanged, since the finger may have moved onto it or off it.
        cell->SetDropIndicator(Pointer().FindCellView() != cell);
    }
}

void DraggableSensorBehaviour::ClearDraggingCellIndicator()
{
    if (_draggedCellView) {
        _draggedCellView->SetDropIndicator(false);
        _draggedCellView = nullptr;
    }
}

} // namespace Velmora::DragAndDrop
