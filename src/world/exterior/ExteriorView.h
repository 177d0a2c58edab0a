#pragma once

#include "engine/scene/Component.h"

namespace Velmora {
class SpriteRenderer;
}
namespace Velmora::Grid {
struct IGridController;
}

namespace Velmora::Exterior {

class EndLevelAnimationController;

/// The house around the floors, the sky behind it and its neighbours. All but the neighbours hang from the
/// roof.
class ExteriorView : public Component {
public:
    /// The neighbours make room for apartments that open on their side.
    void Setup(const Grid::IGridController& grid, bool hasLeftApartments, bool hasRightApartments);
    EndLevelAnimationController& EndLevelAnimation() const { return *_endLevelAnimation; }

    void Describe(Fields& fields) override;

private:
    static constexpr float CELL_PIVOT_OFFSET = 0.5f;
    static constexpr float WALL_PIVOT_OFFSET = 0.3f;
    static constexpr float FLOOR_Y_OFFSET = -0.3f;
    static constexpr float NOP_APARTMENT_OFFSET = 6.4f;
    static constexpr float APARTMENT_OFFSET = 11.7f;
    static constexpr float BUILDINGS_Y_OFFSET = -20;

    Ref<SceneObject> _sky;
    Ref<SceneObject> _rightBuildings;
    Ref<SceneObject> _leftBuildings;
    Ref<SpriteRenderer> _leftWall;
    Ref<SpriteRenderer> _rightWall;
    Ref<SceneObject> _facade;
    Ref<SpriteRenderer> _floor;
    Ref<EndLevelAnimationController> _endLevelAnimation;
};

} // namespace Velmora::Exterior
