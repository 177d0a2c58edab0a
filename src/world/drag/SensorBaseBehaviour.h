#pragma once

#include "engine/scene/Component.h"

namespace Velmora::Grid {
struct ICellView;
class GridUseCases;
} // namespace Velmora::Grid
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::DragAndDrop {

/// Part of what looks around for a carried element: sees what the finger is on, and where the element would
/// land.
class SensorBaseBehaviour : public Component {
public:
    void Inject(Container& container) override;

protected:
    const PlayerInput::PointerLook& Pointer() const { return *_pointerLook; }
    /// The free cell nearest to the place; none when all are taken or locked.
    Grid::ICellView* FindLandingCell(Vec3 worldPosition) const;

private:
    Grid::GridUseCases* _gridUseCases = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::DragAndDrop
