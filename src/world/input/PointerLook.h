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
struct ICellView;
struct ICellController;
struct IGridSystem;
} // namespace Velmora::Grid

namespace Velmora::InputFilter {
class FilteredInputModule;
}

namespace Velmora::PlayerInput {

struct IPlayerInputSystem;

/// Sees what lies under the finger.
class PointerLook {
public:
    void Inject(Container& container);

    Vec2 Position() const;
    /// In this frame, and on purpose: the application has not just lost the screen.
    bool HasLetGo() const;
    bool IsOverUI(Vec2 position) const;
    bool IsOverUI() const { return IsOverUI(Position()); }
    /// The cell of the building under the finger, whatever stands in front of it; none beside the floors.
    Grid::ICellView* FindCellView(Vec2 position) const;
    Grid::ICellView* FindCellView() const { return FindCellView(Position()); }
    Grid::ICellController* FindCell(Vec2 position) const;
    Grid::ICellController* FindCell() const { return FindCell(Position()); }

    /// Whether a finger that was just lifted has tapped the building: no menu, no pan, and no tutorial that
    /// waits for something else.
    bool HasTappedBuilding() const;

private:
    Camera* _camera = nullptr;
    Colliders* _colliders = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Input* _input = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    Types* _types = nullptr;
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
    IPlayerInputSystem* _playerInputSystem = nullptr;
};

} // namespace Velmora::PlayerInput
