/*
 * Plays wheelbarrows through the finger of a player: they are put on cells, carried over the
 * screen and dropped on obstacles, on each other or nowhere. Carry leaves the finger down, so a
 * test can look at what is pointed at before Drop lets go. Several tests start the game a second
 * time to see that the outcome was saved. The last one goes to the system directly and replaces
 * its table of levels.
 */
#include "data/tables/OstGameStaticModel.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Input.h"
#include "engine/world/Camera.h"
#include "support/GameTest.h"
#include "world/grid/GridPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Wheelbarrows {
namespace {

/// Wheelbarrows in the hands of a player.
class WheelbarrowsTest : public GameTest {
protected:
    WheelbarrowsTest() { Start(); }

    std::string Put(Vec2Int cell, int level)
    {
        // The id is returned and not the controller, because a strike or a merge removes the
        // wheelbarrow. Find then gives null for its id.
        return Get<WheelbarrowsUseCases>().SpawnWheelbarrowAtPosition(cell, level).Model().Id;
    }
    const IWheelbarrowController* Find(const std::string& id) { return Get<IWheelbarrowsSystem>().Find(id); }
    const Grid::ICellController& Cell(Vec2Int cell)
    {
        return *Get<Grid::IGridSystem>().CurrentGrid()->Find(cell);
    }
    Vec2 PlaceOf(Vec2Int cell)
    {
        // Touches are given in pixels, so the cell's place in the world goes through the camera
        // first.
        const Vec3 pixel = Building().Get<Camera>("World").WorldToScreen(Cell(cell).GetPosition());
        return {pixel.x, pixel.y};
    }
    void Carry(Vec2Int from, Vec2Int to)
    {
        player->Wait(0.3);
        player->Press(PlaceOf(from));
        player->Move(PlaceOf(to));
        player->Wait(0.1);
    }
    void Drop()
    {
        player->Lift();
        player->Wait(0.3);
    }
    const Obstacles::ObstacleModel& Obstacle(const char* id)
    {
        return Get<Obstacles::IObstaclesSystem>().Find(id)->Model();
    }
};

TEST_F(WheelbarrowsTest, OneStrikesWhatTheFingerIsOnAndIsGoneForGood)
{
    const std::string id = Put({2, 4}, 0);
    Put({4, 3}, 1);
    Put({5, 2}, 2);
    // The finger lies on a cell where no obstacle may be pointed at, although the wheelbarrow is
    // still in the hand.
    Carry({2, 4}, {5, 3});
    EXPECT_EQ(Find(id)->View()->PointedObstacle(), "") << "nobody can get near it";
    player->Move(PlaceOf({2, 6}));
    player->Wait(0.1);
    EXPECT_EQ(Find(id)->View()->PointedObstacle(), "OBSTACLE_2_6");
    Drop();
    EXPECT_FALSE(Obstacle("OBSTACLE_2_6").IsActive());
    EXPECT_EQ(Find(id), nullptr);
    // No cell may keep the id of a wheelbarrow that is gone, or it would stay occupied.
    for (const Grid::ICellController* cell : Get<Grid::IGridSystem>().CurrentGrid()->Cells()) {
        EXPECT_FALSE(cell->IsOccupiedBy(id));
    }
    Start();
    EXPECT_FALSE(Obstacle("OBSTACLE_2_6").IsActive());
    // Three were put down and one was used up.
    EXPECT_EQ(Get<IWheelbarrowsSystem>().Wheelbarrows().size(), 2u);
}

TEST_F(WheelbarrowsTest, EqualOnesMergeUpToTheHighestLevelAndOthersMakeRoom)
{
    const int highest = Get<GameData::OstGameStaticModel>().wheelbarrows.begin()->second->max_level;
    // Both are one level short of the highest, so a single merge reaches it. The one that is
    // dropped on survives with its id, and the carried one disappears.
    const std::string first = Put({2, 4}, highest - 1);
    const std::string second = Put({3, 4}, highest - 1);
    Carry({2, 4}, {3, 4});
    Drop();
    EXPECT_EQ(Find(first), nullptr);
    EXPECT_EQ(Find(second)->Model().Level, highest);
    EXPECT_FALSE(Cell({2, 4}).Model().IsOccupied());

    // Two of the highest level cannot merge: the carried one takes the cell and the other moves to
    // a different one.
    const std::string third = Put({2, 4}, highest);
    Carry({2, 4}, {3, 4});
    Drop();
    EXPECT_TRUE(Cell({3, 4}).IsOccupiedBy(third));
    EXPECT_EQ(Find(third)->Model().GridPosition, (Vec2Int{3, 4}));
    // Which cell that is stays open here. It only has to be occupied by the wheelbarrow and to be
    // the same after a new start.
    const Vec2Int aside = Find(second)->Model().GridPosition;
    EXPECT_TRUE(Cell(aside).IsOccupiedBy(second));
    Start();
    EXPECT_EQ(Find(second)->Model().GridPosition, aside);
}

TEST_F(WheelbarrowsTest, NothingIsStruckWhenTheDeviceTakesTheFingerAway)
{
    const std::string id = Put({2, 4}, 5);
    Carry({2, 4}, {2, 6});
    // Cancelling ends the touch without a drop, so the wheelbarrow returns to its cell even though
    // it was over an obstacle.
    engine->GetInput().CancelAll();
    player->Wait(0.3);
    EXPECT_TRUE(Obstacle("OBSTACLE_2_6").IsActive());
    EXPECT_EQ(Find(id)->Model().GridPosition, (Vec2Int{2, 4}));
    EXPECT_TRUE(Cell({2, 4}).IsOccupiedBy(id));
    EXPECT_FALSE(Find(id)->View()->IsPicked());
}

TEST_F(WheelbarrowsTest, ALevelGoesByTheLowestRowThatReachesItAndLevelsBeyondTheListStrikeLikeItsLast)
{
    auto& table = Get<GameData::OstGameStaticModel>().wheelbarrows;
    table.Clear();
    // The rows are out of order on purpose, so taking the first that fits would fail. Each allows
    // as many wheelbarrows as its level, which makes MaxWheelbarrows tell the chosen row.
    for (const int level : {9, 2, 5}) {
        table.Make(std::to_string(level)) = {std::to_string(level), level, level, 2, {10, 25, 60}};
    }
    auto& wheelbarrows = Get<IWheelbarrowsSystem>();
    // Level 4 takes row 5, the lowest that reaches it. Level 10 lies beyond all rows and takes the
    // highest, 9.
    for (const auto& [level, row] : {std::pair(1, 2), {4, 5}, {10, 9}}) {
        wheelbarrows.SetCurrentLevel(level);
        EXPECT_EQ(wheelbarrows.MaxWheelbarrows(), row) << level;
    }
    // The list has three damages for the levels 0 to 2, so level 5 strikes with the last, 60.
    for (const auto& [level, damage] : {std::pair(0, 10), {1, 25}, {2, 60}, {5, 60}}) {
        EXPECT_EQ(wheelbarrows.CreateWheelbarrowWithLevel(level, {2, 4}).Model().Damage(), damage) << level;
        // Makes the same cell free for the next case.
        wheelbarrows.ClearWheelbarrows();
    }
    wheelbarrows.SetCurrentLevel(1);
    Put({2, 4}, 0);
    EXPECT_TRUE(Get<WheelbarrowsUseCases>().CanSpawnWheelbarrow());
    Put({3, 4}, 0);
    EXPECT_FALSE(Get<WheelbarrowsUseCases>().CanSpawnWheelbarrow()) << "two are enough there";
}

} // namespace
} // namespace Velmora::Wheelbarrows
