#pragma once

#include <functional>

#include "world/grid/GridPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Checkpoints {
struct ICheckpointsProgress;
}

namespace Velmora::Grid {

/// Answers which cells other features may use: where new elements appear, and what lies nearest to a finger.
/// Without a grid there is no such cell.
class GridUseCases {
public:
    void Inject(Container& container);

    /// The free cells of the two rows where new elements appear.
    Cells GetAvailableSpawnCells() const;
    bool CanSpawnElement() const { return FirstSpawnCell() != nullptr; }
    /// (0, 0) when no cell is free.
    Vec2Int GetSpawnPosition() const;
    ICellController* FindCell(Vec2Int coordinates) const;
    /// The cell at the edge for coordinates beyond it; none without a grid.
    ICellController* FindCellInside(Vec2Int coordinates) const;
    /// Gives the element this cell, or the nearest free one when it is taken or not there. None when none is
    /// free.
    ICellController* AssignCell(const std::string& elementId, Vec2Int wanted);
    /// Moves the element from there to the nearest free cell above the floor. None when none is free.
    const ICellController* BringUp(const std::string& elementId, Vec3 from, int floor);
    /// The nearest cell that an element may be dropped on.
    ICellController* TryFindClosestCell(Vec3 worldPosition, bool requireFreeCell) const;
    ICellController* TryFindClosestFallbackCell(Vec3 worldPosition) const
    {
        return TryFindClosestCell(worldPosition, true);
    }
    /// The nearest free one of those that fit.
    ICellController* FindClosestFreeCell(Vec3 worldPosition, const std::function<bool(Vec2Int)>& fits) const;
    /// Rows that belong to the workers' shed and the crane: at the bottom, then at the highest checkpoint
    /// passed.
    bool IsPositionLocked(int row) const;

private:
    static constexpr int FIRST_ROWS_LOCKED = 3;
    static constexpr int AFTER_CHECKPOINT_ROWS_LOCKED = 1;

    const Cells& AllCells() const;
    template <class Fits>
    ICellController* FindClosest(Vec3 worldPosition, const Fits& fits) const;
    int FirstSpawnRow() const;
    bool IsSpawnCell(const ICellController& cell, int firstRow) const;
    ICellController* FirstSpawnCell() const;

    IGridSystem* _gridSystem = nullptr;
    Checkpoints::ICheckpointsProgress* _checkpointsUseCases = nullptr;
    IPickupCells* _pickupCells = nullptr;
    mutable bool _hasWarned = false;
};

} // namespace Velmora::Grid
