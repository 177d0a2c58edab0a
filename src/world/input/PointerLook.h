#pragma once

#include "engine/base/Math.h"

namespace Velmora {
class Camera;
class Colliders;
class Container;
class Input;
class PointerEvents;
class Types;
} // namespace Velmora
namespace Velmora::Grid {
class CellView;
struct ICellController;
struct IGridSystem;
} // namespace Velmora::Grid

namespace Velmora::PlayerInput {

/// Sees what lies under the finger.
class PointerLook {
public:
    void Inject(Container& container);

    Vec2 Position() const;
    bool IsOverUI(Vec2 position) const;
    bool IsOverUI() const { return IsOverUI(Position()); }
    /// The cell of the building under the finger, whatever stands in front of it; none beside the floors.
    Grid::CellView* FindCellView(Vec2 position) const;
    Grid::CellView* FindCellView() const { return FindCellView(Position()); }
    Grid::ICellController* FindCell(Vec2 position) const;
    Grid::ICellController* FindCell() const { return FindCell(Position()); }

private:
    Camera* _camera = nullptr;
    Colliders* _colliders = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Input* _input = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    Types* _types = nullptr;
};

} // namespace Velmora::PlayerInput
