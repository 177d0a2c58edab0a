/*
 * Keeps the grids and decides where elements may stand. Assigning first asks CanAssignElement,
 * then marks each cell under the element and tells the events emitter; releasing scans the current
 * grid for the element's id and frees the cells it finds. Inject has to come before a grid is
 * created, since creation uses both services.
 */
#include "world/grid/GridSystem.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"

namespace Velmora::Grid {
namespace {

Vec2Int AtLeastOne(Vec2Int size)
{
    return {std::max(size.x, 1), std::max(size.y, 1)};
}

/// Row by row, each from the left.
template <class Visit>
void ForEachCoordinate(Vec2Int root, Vec2Int size, Visit&& visit)
{
    for (int row = 0; row < size.y; ++row) {
        for (int column = 0; column < size.x; ++column) {
            visit(root + Vec2Int{column, row});
        }
    }
}

} // namespace

void GridSystem::Inject(Container& container)
{
    container.Fill(_viewService, _eventEmitter);
}

void GridSystem::Tick(float deltaTime)
{
    for (const auto& grid : _grids) {
        grid->Tick(deltaTime);
    }
}

IGridController* GridSystem::CreateGridController(int width, int height)
{
    auto created = std::make_unique<GridController>(GridModel(width, height, 0));
    GridController& grid = *created;
    // Views come before the grid joins the list, so if creating them throws, the list is
    // unchanged.
    _viewService->CreateViews(&grid);
    _grids.push_back(std::move(created));
    // By now the grid is in the list, but it is the CurrentGrid only if the list was empty before.
    _eventEmitter->OnGridCreated(grid);
    return &grid;
}

void GridSystem::DeleteCurrentGrid()
{
    // Goes through all grids, not just the first. Pointers that CreateGridController returned are
    // dangling afterwards.
    for (const auto& grid : _grids) {
        grid->Dispose();
    }
    _grids.clear();
}

bool GridSystem::CanAssignElement(Vec2Int root, Vec2Int size) const
{
    if (!HasGrid() || (_hasLockedCell && root != _lockedCellCoordinates)) {
        return false;
    }
    const auto [width, height] = AtLeastOne(size);
    const IGridModel& model = _grids.front()->Model();
    // Subtracting the root, known here to be 0 or more, avoids the overflow that root + size could
    // cause. In a grid 5 wide, a root at column 3 leaves room for a width of 2. Passing this check
    // also means that Find returns a cell for each coordinate below.
    if (root.x < 0 || root.y < 0 || width > model.Width() - root.x || height > model.Height() - root.y) {
        return false;
    }
    bool isFree = true;
    ForEachCoordinate(root, {width, height}, [&](Vec2Int coordinates) {
        isFree = isFree && !_grids.front()->Find(coordinates)->Model().IsOccupied();
    });
    return isFree;
}

void GridSystem::SetLockedCell(Vec2Int coordinates)
{
    _lockedCellCoordinates = coordinates;
    _hasLockedCell = true;
}

// Cells that the element holds elsewhere are not released here; to move it, call ReleaseElement
// first, as GridUseCases::BringUp does.
Cells GridSystem::AssignElement(const std::string& elementId, Vec2Int root, Vec2Int size)
{
    if (elementId.empty()) {
        throw ArgumentError("Element identifier cannot be null or empty.", "elementId");
    }
    if (!HasGrid()) {
        throw InvalidOperationError("Cannot assign an element when there is no active grid.");
    }
    Grid::Cells cells;
    if (CanAssignElement(root, size)) {
        const Foreground foreground =
            AtLeastOne(size) == Vec2Int{1, 1} ? Foreground::ONE_CELL : Foreground::LARGER;
        ForEachCoordinate(root, AtLeastOne(size), [&](Vec2Int coordinates) {
            CellController* cell = _grids.front()->Find(coordinates);
            cell->AssignElement(elementId, foreground);
            cells.push_back(cell);
        });
        _eventEmitter->OnElementAssigned(elementId, cells);
    }
    return cells;
}

Cells GridSystem::ReleaseElement(const std::string& elementId, bool refreshState)
{
    Grid::Cells cells;
    if (elementId.empty() || !HasGrid()) {
        return cells;
    }
    for (ICellController* cell : _grids.front()->Cells()) {
        if (cell->IsOccupiedBy(elementId)) {
            // GridController fills Cells only with CellController objects, which makes this cast
            // valid.
            static_cast<CellController*>(cell)->ReleaseElement(refreshState);
            cells.push_back(cell);
        }
    }
    // Sent even when no cell held the element, so the list can be empty.
    _eventEmitter->OnElementReleased(elementId, cells);
    return cells;
}

} // namespace Velmora::Grid
