/*
 * Chooses the house for a level and drives the views that live off it: drifting clouds, people
 * strolling across finished floors, and menu pictures of a house or a room. The menu pictures ask
 * HouseOf for a template and read sprites straight from it, without putting a copy into the scene.
 * They refresh each time they are enabled, so they follow the current level. The clouds and the
 * strollers work from OnUpdate instead, the clouds with the injected random source and the
 * strollers with their own. The functions at the end bind the use cases and register the
 * components.
 */
#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "economy/generators/GeneratorsPorts.h"
#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Fields.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/world/Camera.h"
#include "engine/world/SpriteRenderer.h"
#include "world/exterior/EndLevelAnimationController.h"
#include "world/exterior/ExteriorInstaller.h"
#include "world/exterior/ExteriorView.h"
#include "world/exterior/GridExteriorUseCases.h"
#include "world/exterior/Houses.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Exterior {
namespace {

/// Lets clouds drift to and fro. They float along its x axis, at heights along its y axis.
class CloudsView : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;
    void OnUpdate(float deltaTime) override;

private:
    struct Cloud {
        Ref<SceneObject> object;
        float speed;
        bool isMovingRight;
    };

    void SpawnCloud();

    // Without it OnFirstUpdate only logs a warning, and the view stays without clouds.
    Ref<SceneObject> _cloudPrefab;
    std::vector<std::shared_ptr<Sprite>> _cloudSprites;
    int _cloudCount = 5;
    Vec2 _xBounds{-10, 10};
    Vec2 _yRange{-2, 2};
    /// Units a second.
    Vec2 _speedRange{1, 2};
    // Filled once on the first update; OnUpdate then changes the entries in place.
    std::vector<Cloud> _clouds;
    Random* _random = nullptr;
};

/// Now and then lets somebody who lives here walk across a finished floor, behind everybody at work.
class StrollView : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;

private:
    static constexpr int floorsInSight = 5; // above and below the middle of the view

    // Picks a floor in sight and sends somebody across it if it is finished. False means that
    // nobody set out, and OnUpdate then tries again soon.
    bool TrySetOut();
    // Needs a clean cell in every column, so a row outside the grid, where Find gives null, counts
    // as unfinished.
    bool IsFinished(const Grid::IGridController& grid, int row) const;

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _bust;
    /// Each home brings one more. They are not those who wave from their homes.
    std::vector<std::shared_ptr<Sprite>> _housemates;
    /// Seconds from one to the next.
    Vec2 _pause{14, 28};
    // Counts down in seconds. It starts at 0, so the first update already makes an attempt.
    float _wait = 0;
    Random _random{1}; // its own: what is only looked at must not change the game's chance
    Grid::IGridSystem* _gridSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Camera* _camera = nullptr;
};

/// A house in a menu: that of the building that is played, or of one to come.
class HousePicture : public Component {
public:
    static constexpr bool isFlat = true;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override { container.Fill(_assets, _levelsSystem); }
    void OnEnabled() override;

private:
    Ref<Image> _roof;
    std::vector<Ref<Image>> _walls;
    Ref<Image> _floors;
    Ref<Image> _dirtyFloors;
    /// How many buildings later.
    int _ahead = 0;
    Assets* _assets = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

/// A clean room in a menu, as the building that is played furnishes it.
class RoomPicture : public Component {
public:
    static constexpr bool isFlat = true;

    void Describe(Fields& fields) override
    {
        fields.Required("_wallpaper", _wallpaper);
        fields("_furniture", _furniture);
    }
    void Inject(Container& container) override { container.Fill(_assets, _levelsSystem); }
    void OnEnabled() override;

private:
    Ref<Image> _wallpaper;
    std::vector<Ref<Image>> _furniture;
    Assets* _assets = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

/// Only the first lies where tiles are looked for: whatever lies there is loaded at once.
std::string HousePath(int number)
{
    return number == 1 ? "Ostrelle/Prefabs/ExteriorView" : "world/house_" + std::to_string(number);
}

} // namespace

const SceneObject& HouseOf(Assets& assets, int level)
{
    constexpr int firstHighHouse = 4;
    int count = 1;
    // Houses must be numbered without gaps, since counting stops at the first missing number.
    // House 1 is taken for granted here; if it can't be loaded, the throw below reports it.
    while (assets.Exists(HousePath(count + 1))) {
        ++count;
    }
    // Those before it are made for low buildings, so they don't come again.
    const int first = std::min(firstHighHouse, count);
    // With 6 houses, levels 1 to 6 get their own, then 7, 8, 9 and 10 get 4, 5, 6 and 4. With only
    // 3 houses, first is 3 and the remainder is always 0, so every level from 3 on gets house 3.
    const std::string path = HousePath(level < first ? level : first + (level - first) % (count - first + 1));
    if (const SceneObject* house = assets.LoadTemplate(path)) {
        return *house;
    }
    throw InvalidOperationError("There is no house at " + path);
}

void HousePicture::Describe(Fields& fields)
{
    fields.Required("_roof", _roof).Required("_walls", _walls).Required("_floors", _floors);
    fields.Required("_dirtyFloors", _dirtyFloors);
    fields("_ahead", _ahead);
}

void HousePicture::OnEnabled()
{
    // A house ahead goes through the same choice as a played one, so the preview agrees with what
    // the player will find there, also after the last house.
    const SceneObject& house = HouseOf(*_assets, _levelsSystem->Model().CurrentLevel + _ahead);
    const auto pictureOf = [&](const char* part) {
        // Neither result is checked, so each house template needs the named parts, each with a
        // SpriteRenderer on it.
        return house.FindBelow(part)->Get<SpriteRenderer>()->GetSprite();
    };
    _roof->SetSprite(pictureOf("Roof"));
    // One picture serves all wall images, so a house is shown with its right wall on both sides.
    const std::shared_ptr<Sprite> wallPicture = pictureOf("RightWall");
    for (const Ref<Image>& wall : _walls) {
        wall->SetSprite(wallPicture);
        // The width follows the picture, because another house may have a wall of another width.
        wall->Object().Rect()->SetSizeDelta({static_cast<float>(wallPicture->Size().x), 0});
    }
    // The template's root must carry the ExteriorView. Its first wallpaper and first dirty wall
    // stand for all floors; either is null if the house has none.
    const auto& look = *house.Get<ExteriorView>();
    _floors->SetSprite(look.FirstWallpaper());
    _dirtyFloors->SetSprite(look.FirstDirtyWall());
}

void RoomPicture::OnEnabled()
{
    const auto& look = *HouseOf(*_assets, _levelsSystem->Model().CurrentLevel).Get<ExteriorView>();
    _wallpaper->SetSprite(look.FirstWallpaper());
    const auto& furniture = look.Furniture();
    // Stops at the shorter list: surplus pieces of the house are left out, and surplus images keep
    // the sprite they had.
    for (std::size_t i = 0; i < std::min(_furniture.size(), furniture.size()); ++i) {
        _furniture[i]->SetSprite(furniture[i]);
    }
}

void CloudsView::Describe(Fields& fields)
{
    fields("_cloudPrefab", _cloudPrefab)("_cloudSprites", _cloudSprites)("_cloudCount", _cloudCount);
    fields("_xBounds", _xBounds)("_yRange", _yRange)("_speedRange", _speedRange);
}

void CloudsView::Inject(Container& container)
{
    container.Fill(_random);
}

void CloudsView::OnFirstUpdate()
{
    if (!_cloudPrefab) {
        Log::Warning("Cloud prefab is missing");
        return;
    }
    // Must come before any spawning or moving, since std::clamp and the test for the turning edge
    // both need the smaller bound in x.
    _xBounds = {std::min(_xBounds.x, _xBounds.y), std::max(_xBounds.x, _xBounds.y)};
    for (int i = 0; i < _cloudCount; ++i) {
        SpawnCloud();
    }
}

void CloudsView::SpawnCloud()
{
    SceneObject& object = Object().AddCopy(*_cloudPrefab);
    // The copy is switched on explicitly, so the prefab itself may be kept inactive.
    object.SetActive(true);
    auto* picture = object.Get<SpriteRenderer>();
    if (picture && !_cloudSprites.empty()) {
        // Range excludes its upper end for whole numbers, so the size itself is never drawn as an
        // index. Without sprites the copy keeps the picture of the prefab.
        const int choice = _random->Range(0, static_cast<int>(_cloudSprites.size()));
        picture->SetSprite(_cloudSprites[static_cast<std::size_t>(choice)]);
    }
    const Vec2 place{_random->Range(_xBounds.x, _xBounds.y), _random->Range(_yRange.x, _yRange.y)};
    object.SetLocalPosition({place.x, place.y, 0});
    // Each cloud draws its own speed, and about half of them set off to the right.
    _clouds.push_back({&object, _random->Range(_speedRange.x, _speedRange.y), _random->Next() > 0.5});
}

void CloudsView::OnUpdate(float deltaTime)
{
    for (Cloud& cloud : _clouds) {
        Vec3 place = cloud.object->LocalPosition();
        const float step = cloud.speed * deltaTime;
        place.x = std::clamp(place.x + (cloud.isMovingRight ? step : -step), _xBounds.x, _xBounds.y);
        // Only the edge ahead is tested, so a cloud that has just turned doesn't turn again at
        // once. The new height is drawn at the edge, where the jump takes place away from the
        // middle of the path.
        if (place.x == (cloud.isMovingRight ? _xBounds.y : _xBounds.x)) {
            cloud.isMovingRight = !cloud.isMovingRight;
            place.y = _random->Range(_yRange.x, _yRange.y);
        }
        cloud.object->SetLocalPosition(place);
    }
}

void StrollView::Describe(Fields& fields)
{
    fields.Required("_animator", _animator).Required("_bust", _bust);
    fields("_housemates", _housemates)("_pause", _pause);
}

void StrollView::Inject(Container& container)
{
    container.Fill(_gridSystem, _generatorsSystem);
    // The camera is asked for by name, as its height decides which floors are in sight.
    container.FillNamed("World", _camera);
}

void StrollView::OnUpdate(float deltaTime)
{
    _wait -= deltaTime;
    if (_wait <= 0) {
        // A full pause, 14 to 28 seconds by default, follows only a stroll that began. After a
        // failed attempt the next one comes in 1 second, so that an unfinished floor doesn't cost
        // a whole pause.
        _wait = TrySetOut() ? _random.Range(_pause.x, _pause.y) : 1;
    }
}

bool StrollView::TrySetOut()
{
    const Grid::IGridController* grid = _gridSystem->CurrentGrid();
    // The size is cast before the subtraction: an empty list gives -1 and fails the test below,
    // where an unsigned size would wrap to a huge number.
    const int homes = static_cast<int>(_generatorsSystem->Generators().size()) - 1; // the first is the shed
    if (!grid || homes < 1 || _housemates.empty()) {
        return false;
    }
    // Adding the offset turns the camera's z into a row number. A camera at z 9.9 and an offset of
    // 2.5 give 12.4, which rounds to 12, so rows 7 to 17 can be drawn.
    const float middle = _camera->Object().Position().z + grid->Model().GridCenterOffset().z;
    const int row = static_cast<int>(std::lround(middle)) + _random.Range(-floorsInSight, floorsInSight + 1);
    if (!IsFinished(*grid, row)) {
        return false;
    }
    // With 3 homes and 8 housemates only the first 3 can appear; the order of the list is thus the
    // order in which they become known.
    const int who = _random.Range(0, std::min(homes, static_cast<int>(_housemates.size())));
    _bust->SetSprite(_housemates[static_cast<std::size_t>(who)]);
    // Find needs no check here, because IsFinished has just found a cell in column 0 of this row.
    Object().SetPosition({0, 0, grid->Find({0, row})->GetPosition().z});
    // A negative x scale mirrors the object, so that one animation serves for both directions.
    Object().SetLocalScale({_random.Range(0, 2) == 0 ? -1.0f : 1.0f, 1, 1});
    return _animator->SetTrigger("strolls");
}

bool StrollView::IsFinished(const Grid::IGridController& grid, int row) const
{
    for (int column = 0; column < grid.Model().Width(); ++column) {
        const Grid::ICellController* cell = grid.Find({column, row});
        if (!cell || cell->Model().State() != Grid::CellState::CLEAN) {
            return false;
        }
    }
    return true;
}

void ExteriorInstaller::InstallBindings(Container& container)
{
    container.Single<GridExteriorUseCases>();
}

void AddExteriorTypes(Types& types)
{
    types.Add<CloudsView, EndLevelAnimationController, ExteriorView, HousePicture, RoomPicture, StrollView>();
}

} // namespace Velmora::Exterior
