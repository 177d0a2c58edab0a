#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Sprite;
class SpriteRenderer;
} // namespace Velmora
namespace Velmora::Grid {
struct IGridController;
struct RoomLook;
} // namespace Velmora::Grid

namespace Velmora::Exterior {

class EndLevelAnimationController;

/// The house around the floors, the sky behind it and its neighbours. All but the neighbours hang from the
/// roof. It also knows what its rooms look like.
class ExteriorView : public Component {
public:
    /// The neighbours make room for apartments that open on their side.
    void Setup(const Grid::IGridController& grid, bool hasLeftApartments, bool hasRightApartments);
    /// Each floor has two rooms, one with the wallpaper of its stretch of floors, the other with the next
    /// one. `decoration` is the kind that stands there, if any.
    Grid::RoomLook RoomAt(Vec2Int cell, int stretch, const std::string& decoration) const;
    EndLevelAnimationController& EndLevelAnimation() const { return *_endLevelAnimation; }

    void Describe(Fields& fields) override;

    std::shared_ptr<Sprite> FirstWallpaper() const
    {
        return _wallpapers.empty() ? nullptr : _wallpapers.front();
    }
    std::shared_ptr<Sprite> FirstDirtyWall() const
    {
        return _dirtyWalls.empty() ? nullptr : _dirtyWalls.front();
    }
    const std::vector<std::shared_ptr<Sprite>>& Furniture() const { return _furniture; }

private:
    static constexpr float CELL_PIVOT_OFFSET = 0.5f;
    static constexpr float WALL_PIVOT_OFFSET = 0.3f;
    static constexpr float FLOOR_Y_OFFSET = -0.3f;
    static constexpr float NOP_APARTMENT_OFFSET = 6.4f;
    static constexpr float APARTMENT_OFFSET = 11.7f;
    static constexpr float BUILDINGS_Y_OFFSET = -20;
    static constexpr int leastRoomWidth = 2;

    std::shared_ptr<Sprite> FurnitureAt(Vec2Int cell) const;

    Ref<SceneObject> _sky;
    Ref<SceneObject> _rightBuildings;
    Ref<SceneObject> _leftBuildings;
    Ref<SpriteRenderer> _leftWall;
    Ref<SpriteRenderer> _rightWall;
    Ref<SceneObject> _facade;
    Ref<SpriteRenderer> _floor;
    Ref<EndLevelAnimationController> _endLevelAnimation;
    std::vector<std::shared_ptr<Sprite>> _wallpapers; // from the lowest stretch up, then around again
    std::vector<std::shared_ptr<Sprite>> _furniture;
    OrderedMap<std::shared_ptr<Sprite>> _behindDecorations; // by their kind
    std::vector<std::shared_ptr<Sprite>> _dirtyWalls;       // in turns
    Color _dirt;
    int _width = 0;
};

} // namespace Velmora::Exterior
