#include "world/exterior/ExteriorView.h"

#include <numeric>
#include <utility>

#include "engine/base/Random.h"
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
    fields("_wallpapers", _wallpapers)("_onWalls", _onWalls)("_behindFurniture", _behindFurniture);
    fields("_dirt", _dirt);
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

Grid::RoomLook ExteriorView::RoomAt(Vec2Int cell, int stretch, const std::string& furniture) const
{
    Grid::RoomLook room{.wallpaper = nullptr, .onWall = nullptr, .dirt = _dirt};
    if (!_wallpapers.empty()) {
        room.wallpaper = _wallpapers[static_cast<std::size_t>(stretch) % _wallpapers.size()];
    }
    if (furniture.empty()) {
        room.onWall = ThingOnWall(cell);
    } else if (const auto found = _behindFurniture.find(furniture); found != _behindFurniture.end()) {
        room.onWall = found->second;
    }
    return room;
}

/// Two floors share all things, so that none hangs beside its like. Their order is a chance of the floors'
/// own: the same things must hang there when the player comes back.
std::shared_ptr<Sprite> ExteriorView::ThingOnWall(Vec2Int cell) const
{
    if (_onWalls.empty()) {
        return nullptr;
    }
    const auto count = static_cast<int>(_onWalls.size());
    std::vector<std::size_t> order(_onWalls.size());
    std::iota(order.begin(), order.end(), 0u);
    Random random(static_cast<std::uint64_t>(cell.y / 2));
    for (int last = count - 1; last > 0; --last) {
        std::swap(order[static_cast<std::size_t>(last)],
                  order[static_cast<std::size_t>(random.Range(0, last + 1))]);
    }
    const int place = cell.x + cell.y % 2 * (count / 2);
    return _onWalls[order[static_cast<std::size_t>(place % count)]];
}

} // namespace Velmora::Exterior
