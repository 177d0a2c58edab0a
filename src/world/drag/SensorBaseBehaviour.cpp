/*
 * Gets the grid and pointer services that derived sensors use, and turns a world position into the
 * view of a landing cell, or null when no cell is found.
 */
#include "world/drag/SensorBaseBehaviour.h"

#include "engine/base/Container.h"
#include "world/grid/GridPorts.h"
#include "world/grid/GridUseCases.h"

namespace Velmora::DragAndDrop {

void SensorBaseBehaviour::Inject(Container& container)
{
    container.Fill(_gridUseCases, _pointerLook);
}

Grid::ICellView* SensorBaseBehaviour::FindLandingCell(Vec3 worldPosition) const
{
    const Grid::ICellController* cell = _gridUseCases->TryFindClosestFallbackCell(worldPosition);
    return cell ? cell->View() : nullptr;
}

} // namespace Velmora::DragAndDrop
