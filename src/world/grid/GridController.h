/*
 * Stores a building's size and its cells. The controller owns the cells in one vector and offers
 * them in two ways: as a list of interface pointers for walking the grid, and one at a time by
 * coordinates.
 */
#pragma once

#include <vector>

#include "world/grid/CellController.h"
#include "world/grid/GridPorts.h"

namespace Velmora::Grid {

class GridModel : public IGridModel {
public:
    GridModel(int width, int height, int level) : _level(level), _width(width), _height(height) {}

    int Level() const override { return _level; }
    int Width() const override { return _width; }
    int Height() const override { return _height; }
    Vec3 GridCenterOffset() const override;

private:
    int _level, _width, _height;
};

/// The cells of one building.
class GridController : public IGridController {
public:
    explicit GridController(const GridModel& model);

    const IGridModel& Model() const override { return _model; }
    const Grid::Cells& Cells() const override { return _cells; }
    // Returns the concrete type, so GridSystem can change occupancy through it without a cast.
    CellController* Find(Vec2Int coordinates) const override;
    void Initialize() override {}
    void Dispose() override;
    void Tick(float) override {}

private:
    GridModel _model;
    mutable std::vector<CellController> _table; // row by row; its size never changes
    // Points into _table, so it holds good only while the cells stay where they are.
    Grid::Cells _cells;
};

} // namespace Velmora::Grid
