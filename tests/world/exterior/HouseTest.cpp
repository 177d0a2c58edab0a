/*
 * Starts the game and looks at the sprites that cells and house parts show, to check how
 * furniture, wallpapers and outer walls depend on the level, the floor and the state of the cells.
 * Sprites are compared by address, so equal means the very same object. Build starts a level,
 * after which Seen, Wallpapers and Looks read what stands there now. The tests set cells to CLEAN
 * to bring out their furniture and wallpaper.
 */
#include <set>

#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Image.h"
#include "engine/world/SpriteRenderer.h"
#include "support/GameTest.h"
#include "world/exterior/Houses.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Exterior {
namespace {

/// The houses of the game, as they are built.
class HouseTest : public GameTest {
protected:
    HouseTest() { Start(); }

    /// What the cell shows of that name, none while it is hidden.
    const Sprite* Seen(Vec2Int cell, const char* part)
    {
        // The part has to exist below the view, even when it is switched off, since the result is
        // used without a check.
        const SceneObject* object = Grid().Find(cell)->View()->GetSceneObject().FindBelow(part);
        return object->IsActive() ? object->Get<SpriteRenderer>()->GetSprite().get() : nullptr;
    }
    // Looked up on each call, so it is still right after Build has started another level.
    Grid::IGridController& Grid() { return *Get<Grid::IGridSystem>().CurrentGrid(); }
    void Build(int level)
    {
        Get<Levels::ILevelsSystem>().StartLevel(level);
        player->Wait(0.1);
    }
    /// Of both rooms on the floor, which becomes clean.
    std::set<const Sprite*> Wallpapers(int row)
    {
        std::set<const Sprite*> wallpapers;
        for (int column = 0; column < 6; ++column) {
            Grid().Find({column, row})->SetState(Grid::CellState::CLEAN);
            // insert tells whether this wallpaper is new on the floor. A new one after column 0
            // means that the second room begins, and there a partition has to stand. Two
            // wallpapers in six columns thus ask for exactly one partition.
            const bool isNew = wallpapers.insert(Seen({column, row}, "Clean")).second;
            EXPECT_EQ(Seen({column, row}, "Partition") != nullptr, isNew && column > 0) << column;
        }
        EXPECT_EQ(wallpapers.size(), 2u);
        return wallpapers;
    }
    std::vector<const Sprite*> Looks()
    {
        // The order is fixed, so that two houses can be compared index by index, roof with roof
        // and wall with wall.
        std::vector<const Sprite*> looks{Seen({0, 0}, "Clean")};
        for (const char* part : {"Air", "Roof", "LeftWall", "RightWall"}) {
            looks.push_back(engine->GetScenes().Find(part)->Get<SpriteRenderer>()->GetSprite().get());
        }
        return looks;
    }
};

TEST_F(HouseTest, CleanCellsThatCanBeSeenAreFurnishedAndNeverTheSameSideBySide)
{
    const auto things = [this] {
        std::vector<const Sprite*> all;
        for (const Grid::ICellController* cell : Grid().Cells()) {
            all.push_back(Seen(cell->Model().Coordinates(), "Furniture"));
        }
        return all;
    };
    const std::vector<const Sprite*> before = things();
    for (int column = 0; column < 6; ++column) {
        const bool isHidden = column % 3 != 0; // by the shed and the crane
        EXPECT_EQ(Seen({column, 1}, "Furniture") == nullptr, isHidden) << column;
        EXPECT_NE(Seen({column, 0}, "Furniture"), nullptr) << column;
        EXPECT_EQ(Seen({column, 3}, "Furniture"), nullptr) << "the floor is still dirty";
        Grid().Find({column, 3})->SetState(Grid::CellState::CLEAN);
    }
    std::set<const Sprite*> floor;
    for (int column = 0; column < 6; ++column) {
        floor.insert(Seen({column, 3}, "Furniture"));
    }
    // Six different sprites in six columns leave no two alike side by side.
    EXPECT_EQ(floor.size(), 6u);
    // before was taken while floor 3 was still dirty. The level starts over with that floor dirty
    // again, so the lists can be equal.
    Build(1);
    EXPECT_EQ(things(), before) << "the same things stand there again";
}

TEST_F(HouseTest, FurnitureFadesBehindWhoeverStandsThereUnlessItBelongsToThat)
{
    const auto alpha = [this](Vec2Int cell) {
        return Grid()
            .Find(cell)
            ->View()
            ->GetSceneObject()
            .FindBelow("Furniture")
            ->Get<SpriteRenderer>()
            ->GetColor()
            .a;
    };
    auto& grid = Get<Grid::IGridSystem>();
    const Vec2Int free{1, 3}, plant{0, 2};
    ASSERT_TRUE(Grid().Find(plant)->Model().IsOccupied());
    ASSERT_FALSE(grid.AssignElement("somebody", free, {1, 1}).empty());
    // The fade takes time: right after the assignment nothing has changed, and 0.3 seconds later
    // alpha is down to 0.4.
    EXPECT_EQ(alpha(free), 1);
    player->Wait(0.3);
    EXPECT_FLOAT_EQ(alpha(free), 0.4f);
    // This cell is occupied too, but its furniture belongs to the occupant and stays opaque.
    EXPECT_EQ(alpha(plant), 1);
    grid.ReleaseElement("somebody", false);
    player->Wait(0.3);
    EXPECT_EQ(alpha(free), 1);
}

TEST_F(HouseTest, EachBuildingIsAnotherHouseAndEachFloorHasTwoRoomsWithTheWallpapersOfItsStretchAndTheNext)
{
    std::vector<std::vector<const Sprite*>> houses;
    for (const int level : {1, 2, 3}) {
        Build(level);
        houses.push_back(Looks());
        // Sets are compared, so it doesn't matter which of the two rooms is on the left.
        EXPECT_EQ(Wallpapers(8), Wallpapers(0));
        EXPECT_NE(Wallpapers(9), Wallpapers(0)) << "a barrier lies between";
    }
    for (std::size_t part = 0; part < houses[0].size(); ++part) {
        EXPECT_NE(houses[0][part], houses[1][part]) << part;
        EXPECT_NE(houses[1][part], houses[2][part]) << part;
        EXPECT_NE(houses[2][part], houses[0][part]) << part;
    }
}

TEST_F(HouseTest, AfterTheLastHouseOnlyTheHighOnesTakeTurns)
{
    // The address stands for the house, so HouseOf has to return the same object whenever two
    // levels share one.
    const auto houseOf = [this](int level) { return &HouseOf(Get<Assets>(), level); };
    const std::set low{houseOf(1), houseOf(2), houseOf(3)};
    for (int level = 4; level < 40; ++level) {
        EXPECT_FALSE(low.contains(houseOf(level))) << level;
        EXPECT_NE(houseOf(level), houseOf(level + 1)) << level;
    }
}

TEST_F(HouseTest, TheMenuOfABarrierPromisesRoomsAsThisBuildingHasThem)
{
    for (const int level : {1, 2}) {
        Build(level);
        std::set<const Sprite*> furniture;
        for (int column = 0; column < 6; ++column) {
            for (const int row : {3, 4}) {
                // Cleaning floors 3 and 4 gathers the furniture that the menu is measured against
                // further down.
                Grid().Find({column, row})->SetState(Grid::CellState::CLEAN);
                furniture.insert(Seen({column, row}, "Furniture"));
            }
        }
        for (Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
            // Obstacles up to row 9 are hit with 1e9 damage before the tap that opens the menu.
            if (obstacle->Model().GridPosition.y <= 9) {
                obstacle->ApplyDamage(1e9);
            }
        }
        player->Wait(1);
        player->Tap("Cell_9_2");
        player->Wait(0.5);
        const SceneObject* rooms = engine->GetScenes().Find("Rooms");
        ASSERT_TRUE(rooms) << level;
        for (const char* thing : {"Thing1", "Thing2", "Thing3", "Thing4"}) {
            EXPECT_TRUE(furniture.contains(rooms->FindBelow(thing)->Get<Image>()->GetSprite().get()))
                << level << thing;
        }
        // Leaves the menu before the next level is built.
        player->Back();
        player->Wait(0.5);
    }
}

} // namespace
} // namespace Velmora::Exterior
