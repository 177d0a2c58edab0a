#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Velmora {

/// Places its children in rows of equal cells, from the upper left one on. A last row of fewer cells is
/// aligned as the whole is.
class GridLayout : public LayoutGroup {
public:
    Vec2 PreferredSize() const override;
    void Describe(Fields& fields) override;
    /// What so many cells take, with the gaps between them.
    Vec2 BlockSize(int cells) const;
    Vec2 CellSize() const { return _cellSize; }
    Vec2 Spacing() const { return _spacing; }

private:
    void Arrange() override;
    int Columns() const;

    Vec2 _cellSize{100, 100};
    Vec2 _spacing;
    int _columns = 0; // 0: as many as there is room for
    /// Those in a last row of fewer cells are so much wider.
    bool _fillsRows = false;
};

} // namespace Velmora
