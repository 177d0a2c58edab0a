#include "world/exterior/ExteriorView.h"

#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/SpriteRenderer.h"
#include "world/exterior/EndLevelAnimationController.h"
#include "world/grid/GridPorts.h"

namespace Velmora::Exterior {

void ExteriorView::Describe(Fields& fields)
{
    fields.Required("_sky", _sky)
        .Required("_rightBuildings", _rightBuildings)
        .Required("_leftBuildings", _leftBuildings)
        .Required("_leftWall", _leftWall)
        .Required("_rightWall", _rightWall)
        .Required("_facade", _facade)
        .Required("_floor", _floor)
        .Required("_endLevelAnimation", _endLevelAnimation);
}

void ExteriorView::Setup(const Grid::IGridController& grid, bool hasLeftApartments, bool hasRightApartments)
{
    const Vec3 center = grid.Model().GridCenterOffset();
    const float side = center.x + CELL_PIVOT_OFFSET + WALL_PIVOT_OFFSET;
    const float top = center.z + CELL_PIVOT_OFFSET;
    const auto height = static_cast<float>(grid.Model().Height());

    // Their pictures repeat themselves from floor to floor. The walls are named as seen from inside.
    _rightWall->Object().SetLocalPosition({-side, FLOOR_Y_OFFSET, top});
    _rightWall->SetSize({_rightWall->Size().x, height + 1});
    _leftWall->Object().SetLocalPosition({side, FLOOR_Y_OFFSET, top});
    _leftWall->SetSize({_leftWall->Size().x, height + 1});
    _floor->Object().SetLocalPosition({0, FLOOR_Y_OFFSET, top});
    _floor->SetSize({static_cast<float>(grid.Model().Width()), height});
    _facade->SetLocalPosition({0, 2.5f, -1 - top});
    _sky->SetLocalPosition({0, FLOOR_Y_OFFSET, top});
    _rightBuildings->SetLocalPosition(
        {hasRightApartments ? APARTMENT_OFFSET : NOP_APARTMENT_OFFSET, BUILDINGS_Y_OFFSET, 0});
    _leftBuildings->SetLocalPosition(
        {hasLeftApartments ? -APARTMENT_OFFSET : -NOP_APARTMENT_OFFSET, BUILDINGS_Y_OFFSET, 0});
}

} // namespace Velmora::Exterior
