/*
 * Places the parts of a house around a grid and works out the look of each room cell. Setup must
 * come first, because it stores the grid width by which RoomAt divides a floor into two rooms.
 * RoomAt leaves cells without a decoration to FurnitureAt. Both seed a new random source with the
 * floor number, so that the cells of one floor agree without anything being stored.
 */
#include "world/exterior/ExteriorView.h"

#include <algorithm>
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
    fields("_wallpapers", _wallpapers)("_furniture", _furniture);
    fields("_behindDecorations", _behindDecorations)("_dirtyWalls", _dirtyWalls)("_dirt", _dirt);
}

void ExteriorView::Setup(const Grid::IGridController& grid, bool hasLeftApartments, bool hasRightApartments)
{
    const Vec3 center = grid.Model().GridCenterOffset();
    // A center.x of 2.5 gives 2.5 + 0.5 + 0.3 = 3.3, so the walls stand at x -3.3 and 3.3.
    const float side = center.x + CELL_PIVOT_OFFSET + WALL_PIVOT_OFFSET;
    const float top = center.z + CELL_PIVOT_OFFSET;
    const auto height = static_cast<float>(grid.Model().Height());
    _width = grid.Model().Width();

    // Their pictures repeat themselves from floor to floor. The walls are named as seen from inside.
    _rightWall->Object().SetLocalPosition({-side, FLOOR_Y_OFFSET, top});
    _rightWall->SetSize({_rightWall->Size().x, height + 1});
    _leftWall->Object().SetLocalPosition({side, FLOOR_Y_OFFSET, top});
    _leftWall->SetSize({_leftWall->Size().x, height + 1});
    _floor->Object().SetLocalPosition({0, FLOOR_Y_OFFSET, top});
    _floor->SetSize({static_cast<float>(_width), height});
    _facade->SetLocalPosition({0, 2.5f, -1 - top});
    _sky->SetLocalPosition({0, FLOOR_Y_OFFSET, top});
    _rightBuildings->SetLocalPosition(
        {hasRightApartments ? APARTMENT_OFFSET : NOP_APARTMENT_OFFSET, BUILDINGS_Y_OFFSET, 0});
    _leftBuildings->SetLocalPosition(
        {hasLeftApartments ? -APARTMENT_OFFSET : -NOP_APARTMENT_OFFSET, BUILDINGS_Y_OFFSET, 0});
}

Grid::RoomLook ExteriorView::RoomAt(Vec2Int cell, int stretch, const std::string& decoration) const
{
    // The same rooms must be there when the player comes back.
    Random random(static_cast<std::uint64_t>(cell.y));
    // Range excludes its upper end: a width of 6 gives 2, 3 or 4, so both rooms are at least 2
    // cells wide. The width must be at least 4. Swapping the two draws would change the rooms of
    // every floor.
    const int secondRoom = random.Range(leastRoomWidth, _width - leastRoomWidth + 1);
    const bool isNextFirst = random.Range(0, 2) == 1;

    Grid::RoomLook room;
    room.dirt = _dirt;
    if (!_dirtyWalls.empty()) {
        room.dirtyWall = _dirtyWalls[static_cast<std::size_t>(cell.x + cell.y) % _dirtyWalls.size()];
    }
    room.hasPartition = cell.x == secondRoom;
    if (!_wallpapers.empty()) {
        // With stretch 2, secondRoom 3 and isNextFirst true, columns 0 to 2 take wallpaper 3 and
        // the others 2; with false it is the other way round.
        const int wallpaper = stretch + ((cell.x < secondRoom) == isNextFirst ? 1 : 0);
        room.wallpaper = _wallpapers[static_cast<std::size_t>(wallpaper) % _wallpapers.size()];
    }
    // A decoration kind without an entry leaves the furniture unset.
    if (decoration.empty()) {
        room.furniture = FurnitureAt(cell);
    } else if (const auto found = _behindDecorations.find(decoration); found != _behindDecorations.end()) {
        room.furniture = found->second;
        room.isFurnitureBound = true;
    }
    return room;
}

/// Floors take turns with the first and the second half of it, so that none stands beside or above its like.
std::shared_ptr<Sprite> ExteriorView::FurnitureAt(Vec2Int cell) const
{
    if (_furniture.empty()) {
        return nullptr;
    }
    const std::size_t half = std::max<std::size_t>(_furniture.size() / 2, 1);
    std::vector<std::size_t> order(half);
    // With 6 pictures, even floors start from 0, 1, 2 and odd floors from 3, 4, 5.
    std::iota(order.begin(), order.end(), static_cast<std::size_t>(cell.y) % 2 * half);
    Random random(static_cast<std::uint64_t>(cell.y));
    // A Fisher-Yates shuffle. As half is at least 1, half - 1 can't wrap below zero.
    for (std::size_t last = half - 1; last > 0; --last) {
        std::swap(order[last], order[static_cast<std::size_t>(random.Range(0, static_cast<int>(last) + 1))]);
    }
    // Pictures repeat after half columns. The last remainder matters with a single picture, where
    // odd floors hold index 1, which becomes 0.
    return _furniture[order[static_cast<std::size_t>(cell.x) % half] % _furniture.size()];
}

} // namespace Velmora::Exterior
