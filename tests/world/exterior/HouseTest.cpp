#include <set>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/world/SpriteRenderer.h"
#include "support/GameTest.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Exterior {
namespace {

/// The houses of the game, as they are built.
class HouseTest : public GameTest {
protected:
    HouseTest() { Start(); }

    /// What the cell shows of that name, none while it is hidden.
    const Sprite* Seen(Vec2Int cell, const char* part)
    {
        const SceneObject* object = Grid().Find(cell)->View()->GetSceneObject().FindBelow(part);
        return object->IsActive() ? object->Get<SpriteRenderer>()->GetSprite().get() : nullptr;
    }
    Grid::IGridController& Grid() { return *Get<Grid::IGridSystem>().CurrentGrid(); }
    void Build(int level)
    {
        Get<Levels::ILevelsSystem>().StartLevel(level);
        player->Wait(0.1);
    }
    std::vector<const Sprite*> Looks()
    {
        std::vector<const Sprite*> looks{Seen({0, 0}, "Clean")};
        for (const char* part : {"Air", "Roof", "LeftWall", "RightWall"}) {
            looks.push_back(engine->GetScenes().Find(part)->Get<SpriteRenderer>()->GetSprite().get());
        }
        return looks;
    }
};

TEST_F(HouseTest, OnlyCleanWallsThatCanBeSeenHaveSomethingOnThemAndNeverTheSameSideBySide)
{
    const auto things = [this] {
        std::vector<const Sprite*> all;
        for (const Grid::ICellController* cell : Grid().Cells()) {
            all.push_back(Seen(cell->Model().Coordinates(), "OnWall"));
        }
        return all;
    };
    const std::vector<const Sprite*> before = things();
    for (int column = 0; column < 6; ++column) {
        const bool isHidden = column % 3 != 0; // by the shed and the crane
        EXPECT_EQ(Seen({column, 1}, "OnWall") == nullptr, isHidden) << column;
        EXPECT_NE(Seen({column, 0}, "OnWall"), nullptr) << column;
        EXPECT_EQ(Seen({column, 3}, "OnWall"), nullptr) << "the floor is still dirty";
        Grid().Find({column, 3})->SetState(Grid::CellState::CLEAN);
    }
    std::set<const Sprite*> floor;
    for (int column = 0; column < 6; ++column) {
        floor.insert(Seen({column, 3}, "OnWall"));
    }
    EXPECT_EQ(floor.size(), 6u);
    Build(1);
    EXPECT_EQ(things(), before) << "the same things hang there again";
}

TEST_F(HouseTest, EachBuildingIsAnotherHouseAndEachStretchOfFloorsHasItsOwnWallpaper)
{
    std::vector<std::vector<const Sprite*>> houses;
    for (const int level : {1, 2, 3}) {
        Build(level);
        houses.push_back(Looks());
        for (const int row : {8, 9}) {
            Grid().Find({0, row})->SetState(Grid::CellState::CLEAN);
        }
        EXPECT_EQ(Seen({0, 8}, "Clean"), Seen({0, 0}, "Clean"));
        EXPECT_NE(Seen({0, 9}, "Clean"), Seen({0, 0}, "Clean")) << "a barrier lies between";
    }
    for (std::size_t part = 0; part < houses[0].size(); ++part) {
        EXPECT_NE(houses[0][part], houses[1][part]) << part;
        EXPECT_NE(houses[1][part], houses[2][part]) << part;
        EXPECT_NE(houses[2][part], houses[0][part]) << part;
    }
}

} // namespace
} // namespace Velmora::Exterior
