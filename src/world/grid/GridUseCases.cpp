/*
 * Chooses cells for other features, taking the cells from the grid system and the rows that count
 * from the checkpoint progress. Spawning uses the first free cell, in grid order, of the two rows
 * just above the locked ones. Searches by distance go through FindClosest, which leaves out locked
 * rows and positions not yet unlocked. AssignCell and BringUp combine such a search with a change
 * of occupancy in the grid system.
 */
#include "world/grid/GridUseCases.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "world/checkpoints/CheckpointsPorts.h"

namespace Velmora::Grid {

void GridUseCases::Inject(Container& container)
{
    container.Fill(_gridSystem, _checkpointsUseCases, _pickupCells);
}

const Cells& GridUseCases::AllCells() const
{
    // A shared empty list, so that a reference can be returned even without a grid.
    static const Cells none;
    if (const IGridController* grid = _gridSystem->CurrentGrid()) {
        return grid->Cells();
    }
    if (!_hasWarned) {
        _hasWarned = true;
        Log::Warning("Cells were asked for without a grid: none is found until a level is loaded");
    }
    return none;
}

int GridUseCases::FirstSpawnRow() const
{
    // The first row above the locked ones: row 3 at checkpoint 1, and row 12 at checkpoint 10,
    // where 10 and 11 are locked.
    return _checkpointsUseCases->GetCheckpointY() + 2;
}

bool GridUseCases::IsSpawnCell(const ICellController& cell, int firstRow) const
{
    const Vec2Int coordinates = cell.Model().Coordinates();
    return coordinates.y >= firstRow && coordinates.y < firstRow + 2 && !cell.Model().IsOccupied() &&
           !_pickupCells->CanCollectPickup(coordinates);
}

Cells GridUseCases::GetAvailableSpawnCells() const
{
    Cells available;
    std::copy_if(AllCells().begin(), AllCells().end(), std::back_inserter(available),
                 [this, row = FirstSpawnRow()](const auto* cell) { return IsSpawnCell(*cell, row); });
    return available;
}

ICellController* GridUseCases::FirstSpawnCell() const
{
    // Nothing odd: the crane asks while the save is still on its way, and while a tutorial keeps all cells
    // but one.
    if (!_gridSystem->CurrentGrid() || _gridSystem->HasLockedCell()) {
        return nullptr;
    }
    const Cells& cells = AllCells();
    // Cells come row by row, so the lower spawn row is used up from the left before the upper one.
    const auto found =
        std::find_if(cells.begin(), cells.end(),
                     [this, row = FirstSpawnRow()](const auto* cell) { return IsSpawnCell(*cell, row); });
    return found == cells.end() ? nullptr : *found;
}

Vec2Int GridUseCases::GetSpawnPosition() const
{
    const ICellController* cell = FirstSpawnCell();
    // (0, 0) is also the position of a real cell, so ask CanSpawnElement to tell the two cases
    // apart.
    return cell ? cell->Model().Coordinates() : Vec2Int{};
}

ICellController* GridUseCases::FindCell(Vec2Int coordinates) const
{
    return AllCells().empty() ? nullptr : _gridSystem->CurrentGrid()->Find(coordinates);
}

ICellController* GridUseCases::FindCellInside(Vec2Int coordinates) const
{
    // A grid that has cells is at least 1 by 1, so the upper bounds below are not under 0, as
    // std::clamp requires.
    if (AllCells().empty()) {
        return nullptr;
    }
    const IGridController& grid = *_gridSystem->CurrentGrid();
    return grid.Find({std::clamp(coordinates.x, 0, grid.Model().Width() - 1),
                      std::clamp(coordinates.y, 0, grid.Model().Height() - 1)});
}

ICellController* GridUseCases::AssignCell(const std::string& elementId, Vec2Int wanted)
{
    // The wanted cell itself isn't checked against locked rows or checkpoints; the fallback search
    // below does check them.
    if (!_gridSystem->AssignElement(elementId, wanted, {1, 1}).empty()) {
        return FindCell(wanted);
    }
    // Coordinates beyond the grid are measured from the nearest edge cell: in a grid 5 wide,
    // column 7 counts as column 4.
    const ICellController* near = FindCellInside(wanted);
    ICellController* free = near ? TryFindClosestFallbackCell(near->GetPosition()) : nullptr;
    if (free) {
        const Vec2Int found = free->Model().Coordinates();
        Log::Warning("The cell ({}, {}) of '{}' is not free: it goes to ({}, {})", wanted.x, wanted.y,
                     elementId, found.x, found.y);
        if (_gridSystem->AssignElement(elementId, found, {1, 1}).empty()) {
            return nullptr; // a tutorial lets things stand on one cell only
        }
    }
    return free;
}

const ICellController* GridUseCases::BringUp(const std::string& elementId, Vec3 from, int floor)
{
    // The search comes before the release, so the element keeps its cells when no place is found,
    // and those cells, still occupied, are not candidates themselves.
    const ICellController* place =
        FindClosestFreeCell(from, [floor](Vec2Int cell) { return cell.y > floor; });
    if (place) {
        _gridSystem->ReleaseElement(elementId, false);
        _gridSystem->AssignElement(elementId, place->Model().Coordinates(), {1, 1});
    }
    return place;
}

template <class Fits>
ICellController* GridUseCases::FindClosest(Vec3 worldPosition, const Fits& fits) const
{
    ICellController* closest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (ICellController* cell : AllCells()) {
        const Vec2Int coordinates = cell->Model().Coordinates();
        if (IsPositionLocked(coordinates.y) || !_checkpointsUseCases->IsPositionUnlocked(coordinates)) {
            continue;
        }
        const float distance = (cell->GetPosition() - worldPosition).SquaredLength();
        // Squared distances order cells just as real ones do. Because the test is strictly less,
        // of two equally near cells the earlier in the grid wins: the lower row, then the left
        // column.
        if (distance < least && fits(cell->Model())) {
            least = distance;
            closest = cell;
        }
    }
    return closest;
}

ICellController* GridUseCases::TryFindClosestCell(Vec3 worldPosition, bool requireFreeCell) const
{
    return FindClosest(worldPosition,
                       [&](const auto& cell) { return !requireFreeCell || !cell.IsOccupied(); });
}

ICellController* GridUseCases::FindClosestFreeCell(Vec3 worldPosition,
                                                   const std::function<bool(Vec2Int)>& fits) const
{
    return FindClosest(worldPosition,
                       [&](const auto& cell) { return !cell.IsOccupied() && fits(cell.Coordinates()); });
}

bool GridUseCases::IsPositionLocked(int row) const
{
    const int checkpoint = _checkpointsUseCases->GetCheckpointY();
    // The start needs its own case: the general rule would lock only rows 1 and 2 at checkpoint 1,
    // while this locks row 0 as well.
    if (checkpoint == 1) {
        return row < FIRST_ROWS_LOCKED;
    }
    // Checkpoint 10 locks rows 10 and 11.
    return row == checkpoint || row == checkpoint + AFTER_CHECKPOINT_ROWS_LOCKED;
}

} // namespace Velmora::Grid
