/*
 * Declares the owner of the grids, through which elements are given cells and lose them again. Its
 * services come from Inject; after that a grid is created and elements are assigned and released
 * on it, until clearing the list destroys it. A locked cell, while set, limits where an element's
 * root may go.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "world/grid/GridController.h"
#include "world/grid/GridPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Grid {

/// Holds the building of the level that is played and says who may stand where.
class GridSystem : public IGridSystem {
public:
    void Inject(Container& container);

    // The grid stays owned here, so the pointer is good only until the list is cleared.
    IGridController* CurrentGrid() const override { return HasGrid() ? _grids.front().get() : nullptr; }
    bool HasGrid() const override { return !_grids.empty(); }
    void Initialize() override { _grids.clear(); }
    void Dispose() override { _grids.clear(); }
    void Tick(float deltaTime) override;
    IGridController* CreateGridController(int width, int height) override;
    bool CanAssignElement(Vec2Int root, Vec2Int size) const override;
    void DeleteCurrentGrid() override;
    void SetLockedCell(Vec2Int coordinates) override;
    void ClearLockedCell() override { _hasLockedCell = false; }
    bool HasLockedCell() const override { return _hasLockedCell; }
    Grid::Cells AssignElement(const std::string& elementId, Vec2Int root, Vec2Int size) override;
    Grid::Cells ReleaseElement(const std::string& elementId, bool refreshState) override;

private:
    IGridViewService* _viewService = nullptr;
    IGridEventsEmitter* _eventEmitter = nullptr;
    std::vector<std::unique_ptr<GridController>> _grids; // the first is the current one
    // Counts only while _hasLockedCell is true; ClearLockedCell leaves the old value here.
    Vec2Int _lockedCellCoordinates;
    bool _hasLockedCell = false;
};

} // namespace Velmora::Grid
