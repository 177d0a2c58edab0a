/*
 * Fills a grid with cells row by row on construction and later finds one by computing its index
 * from that same order.
 */
#include "world/grid/GridController.h"

namespace Velmora::Grid {

Vec3 GridModel::GridCenterOffset() const
{
    return {static_cast<float>(_width - 1) * 0.5f, 0, static_cast<float>(_height - 1) * 0.5f};
}

GridController::GridController(const GridModel& model) : _model(model)
{
    for (int y = 0; y < model.Height(); ++y) {
        for (int x = 0; x < model.Width(); ++x) {
            _table.emplace_back(Vec2Int{x, y});
        }
    }
    // Pointers are taken only once the table is full, because growing it can move the cells and
    // leave them dangling.
    for (CellController& cell : _table) {
        _cells.push_back(&cell);
    }
}

CellController* GridController::Find(Vec2Int coordinates) const
{
    const auto [x, y] = coordinates;
    if (x < 0 || y < 0 || x >= _model.Width() || y >= _model.Height()) {
        return nullptr;
    }
    // At width 5, cell (2, 3) is at index 3 * 5 + 2 = 17.
    return &_table[static_cast<std::size_t>(y * _model.Width() + x)];
}

void GridController::Dispose()
{
    for (CellController& cell : _table) {
        cell.Dispose();
    }
}

} // namespace Velmora::Grid
