/*
 * Works out a grid's columns and block size and places the items row by row from the top.
 * Measuring and placing share `Columns` and `BlockSize`, so they agree as long as the inner width
 * stays the same.
 */
#include "engine/ui/GridLayout.h"

#include <algorithm>

#include "engine/files/Fields.h"

namespace Velmora {

void GridLayout::Describe(Fields& fields)
{
    LayoutGroup::Describe(fields);
    fields("cellSize", _cellSize)("spacing", _spacing)("columns", _columns);
    fields("fillsRows", _fillsRows);
}

int GridLayout::Columns() const
{
    if (_columns > 0) {
        return _columns;
    }
    // One gap is added to the width, since n cells have n - 1 gaps: 320 wide with cells of 100 and
    // gaps of 10 gives 330 / 110 = 3.
    const float cell = _cellSize.x + _spacing.x;
    // A hair's breadth is forgiven: sizes that were computed are never quite exact.
    const float room = (InnerSize().x + _spacing.x + 0.01f) / std::max(cell, 1.0f);
    // Bounded before the cast, and at least 1 because other methods divide by it.
    return std::max(static_cast<int>(std::min(room, 1000.0f)), 1);
}

Vec2 GridLayout::BlockSize(int cells) const
{
    // Rows are rounded up: 7 cells in 3 columns take 3.
    const int columns = std::min(Columns(), cells), rows = (cells + Columns() - 1) / Columns();
    const Vec2 size =
        Vec2{static_cast<float>(columns), static_cast<float>(rows)} * (_cellSize + _spacing) - _spacing;
    return {std::max(size.x, 0.0f), std::max(size.y, 0.0f)};
}

Vec2 GridLayout::PreferredSize() const
{
    return BlockSize(static_cast<int>(Items().size())) + PaddingSize();
}

void GridLayout::Arrange()
{
    const int columns = Columns(), count = static_cast<int>(Items().size());
    const Vec2 block = BlockSize(count), rest = InnerSize() - block;
    const Vec2 start{rest.x * static_cast<float>(_horizontal) / 2,
                     rest.y * static_cast<float>(_vertical) / 2 + block.y};
    for (int index = 0; index < count; ++index) {
        // With 7 items in 3 columns, item 6 gets 7 - 6 = 1: it is alone in its row. With cells of
        // 100 and gaps of 10 it becomes 320 wide when rows are filled; otherwise 220 are free, and
        // a `_horizontal` of 1 moves it by 110.
        const auto inRow = static_cast<float>(std::min(columns, count - index / columns * columns));
        const Vec2 size{_fillsRows ? (block.x + _spacing.x) / inRow - _spacing.x : _cellSize.x, _cellSize.y};
        const Vec2 cell{static_cast<float>(index % columns), static_cast<float>(index / columns)};
        const Vec2 offset = cell * (size + _spacing);
        const float free = block.x + _spacing.x - inRow * (size.x + _spacing.x);
        Place(Items()[static_cast<std::size_t>(index)],
              {start.x + free * static_cast<float>(_horizontal) / 2 + offset.x, start.y - offset.y - size.y},
              size);
    }
}

} // namespace Velmora
