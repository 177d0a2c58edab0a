/*
 * Follows workers in a running game: what the cells and an equal worker show while one is carried,
 * how a worker takes up its work after a merge or a new start, and where resting ones are sent.
 * Carrying goes through touches on the screen, while the other tests mostly call the controllers
 * directly. FindErrand is asked again after each change, so its cases build on each other and
 * their order matters.
 */
#include <algorithm>

#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "support/GameTest.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/GridUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Workers {
namespace {

class WorkerSensorsTest : public GameTest {
protected:
    Vec2 PlaceOf(Vec2Int cell)
    {
        const Vec3 position = Get<Grid::IGridSystem>().CurrentGrid()->Find(cell)->GetPosition();
        // The camera turns the cell's place in the world into the pixels that a touch is given in.
        const Vec3 pixel = Building().Get<Camera>("World").WorldToScreen(position);
        return {pixel.x, pixel.y};
    }
    bool IsShownOnAnyCell(std::string_view mark)
    {
        const auto& cells = Get<Grid::IGridSystem>().CurrentGrid()->Cells();
        // One active mark on a single cell is enough, whichever cell it is.
        return std::any_of(cells.begin(), cells.end(), [&](const Grid::ICellController* cell) {
            return cell->View()->GetSceneObject().FindBelow(mark)->IsActive();
        });
    }
};

TEST_F(WorkerSensorsTest, ACarriedWorkerShowsWhatLettingGoWouldDo)
{
    Start();
    auto& workers = Get<IWorkersSystem>();
    workers.CreateWorkerWithLevel(1, {2, 3});
    // This object stays referenced after the drop, because the worker that is merged into
    // survives.
    const SceneObject& equal = workers.CreateWorkerWithLevel(1, {3, 4})->View()->GetSceneObject();
    player->Wait(0.5);
    player->Press(PlaceOf({2, 3}));
    struct Case {
        const char* what;
        Vec2Int finger;
        bool hasArrow, hasDropMark, hasSparkles;
    };
    // The equal comes last, so the finger is still on it when it is lifted and the two merge.
    for (const Case& c : {Case{"a free cell without work", {2, 4}, false, false, false},
                          Case{"a free cell beside an obstacle", {1, 4}, true, false, false},
                          Case{"the shed, where nobody can stand", {1, 2}, false, true, false},
                          Case{"an equal", {3, 4}, false, false, true}}) {
        player->Move(PlaceOf(c.finger));
        player->Wait(0.2);
        EXPECT_EQ(IsShownOnAnyCell("Available"), c.hasArrow) << c.what;
        EXPECT_EQ(IsShownOnAnyCell("Drop"), c.hasDropMark) << c.what;
        EXPECT_EQ(equal.FindBelow("MergeFx")->IsActive(), c.hasSparkles) << c.what;
        // The ring belongs to the whole time of carrying, wherever the finger is.
        EXPECT_TRUE(equal.FindBelow("Ring")->IsActive()) << c.what;
    }
    player->Lift();
    player->Wait(0.2);
    // Stops here if they did not merge, since the next line reads the only worker left.
    ASSERT_EQ(workers.Workers().size(), 1u);
    EXPECT_EQ(workers.Workers()[0]->Model().Level, 2);
    EXPECT_FALSE(IsShownOnAnyCell("Available") || IsShownOnAnyCell("Drop") ||
                 equal.FindBelow("MergeFx")->IsActive() || equal.FindBelow("Ring")->IsActive());
}

TEST_F(WorkerSensorsTest, WhoIsMergedIntoGoesOnWithItsWorkFromTheFirstMoment)
{
    Start();
    IWorkerController& worker = *Get<IWorkersSystem>().CreateWorkerWithLevel(1, {2, 5});
    // From cell 2, 5 the obstacle at column 0 lies to the left, so the figure is mirrored by a
    // negative scale. The one at row 6 lies above and needs another state but no mirror.
    for (const auto& [obstacle, state, isMirrored] :
         {std::tuple("OBSTACLE_0_5", "working", true), {"OBSTACLE_2_6", "workingAbove", false}}) {
        worker.StopWorking();
        worker.SetWorkingOn(obstacle);
        worker.LevelUp();
        // Short enough to catch the appearance still running. The animator has to be in both
        // states at once, so the work does not wait for it to end.
        player->Wait(0.05);
        const auto* animator = worker.View()->GetSceneObject().GetBelow<Animator>();
        EXPECT_TRUE(animator->IsIn(state)) << obstacle;
        EXPECT_TRUE(animator->IsIn("appears")) << obstacle;
        EXPECT_EQ(animator->Object().LocalScale().x < 0, isMirrored) << obstacle;
    }
}

TEST_F(WorkerSensorsTest, WhoIsInAHandWhenTheGameIsLeftComesBackToItsWork)
{
    Start();
    Get<IWorkersSystem>().CreateWorkerWithLevel(1, {2, 5})->SetWorkingOn("OBSTACLE_2_6");
    player->Wait(0.5);
    player->Press(PlaceOf({2, 5}));
    player->Move(PlaceOf({3, 4}));
    // Without a worker in the hand the new start would prove nothing.
    ASSERT_TRUE(Get<IWorkersSystem>().Workers()[0]->View()->IsDragging());
    // The finger is still down here. The save must hold the cell and the work from before the
    // touch, not the place of the hand.
    Start();
    const WorkerModel& worker = Get<IWorkersSystem>().Workers().at(0)->Model();
    EXPECT_EQ(worker.GridPosition, (Vec2Int{2, 5}));
    EXPECT_EQ(worker.AssignedElement, "OBSTACLE_2_6");
}

TEST_F(WorkerSensorsTest, WhoeverRestsHasAnErrandAndInAFullHouseAlsoAPairAtWork)
{
    Start();
    auto& workers = Get<IWorkersSystem>();
    const auto errand = [&] { return Get<WorkersUseCases>().FindErrand(); };
    // Nobody is there to be sent.
    EXPECT_FALSE(errand());

    IWorkerController& first = *workers.CreateWorkerWithLevel(1, {4, 3});
    const Vec3 place = first.View()->GetSceneObject().Position();
    // The target is the place one unit to the right, where the bricks stand.
    EXPECT_EQ(errand()->to, place + Vec3(1, 0, 0)) << "to the bricks beside it";
    first.SetWorkingOn("OBSTACLE_5_3");
    EXPECT_FALSE(errand());

    // The first worker is busy now, so only this one can be sent.
    IWorkerController& second = *workers.CreateWorkerWithLevel(1, {0, 3});
    EXPECT_EQ(errand()->workerId, second.Model().Id);
    EXPECT_EQ(errand()->to, Get<Grid::GridUseCases>().FindCell({0, 4})->GetPosition()) << "below the timber";
    IWorkerController& beside = *workers.CreateWorkerWithLevel(1, {2, 5});
    EXPECT_EQ(errand()->workerId, beside.Model().Id) << "whoever sleeps beside rubble comes first";
    // From here on just the second worker rests. With all obstacles gone, the equal at the first
    // place is the only target left.
    beside.SetWorkingOn("OBSTACLE_2_6");
    for (Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
        obstacle->MarkAsDestroyed();
    }
    EXPECT_EQ(errand()->to, place) << "only a worker to merge with is left";

    // Any id makes a worker count as busy, even one that no obstacle has.
    second.SetWorkingOn("anything");
    EXPECT_FALSE(errand());
    // No other worker has level 3, so merging is impossible and a weaker one's place is the
    // target.
    IWorkerController& best = *workers.CreateWorkerWithLevel(3, {1, 3});
    EXPECT_EQ(errand()->workerId, best.Model().Id);
    EXPECT_EQ(errand()->to, place) << "to take the place of a weaker one";
    best.SetWorkingOn("anything");
    // The busy ones include equals, but they are left alone as long as there is room for more
    // workers.
    EXPECT_FALSE(errand());
    while (!workers.MaxWorkersReached()) {
        workers.CreateWorkerWithLevel(1, {0, 4})->SetWorkingOn("anything");
    }
    // Everybody works and the house is full, so the errand is now for a pair at work, and
    // isResting is false.
    EXPECT_FALSE(errand()->isResting);
}

TEST_F(WorkerSensorsTest, WhateverRestsComesUpToNewFloors)
{
    Start();
    auto& workers = Get<IWorkersSystem>();
    const IWorkerController& resting = *workers.CreateWorkerWithLevel(1, {2, 3});
    IWorkerController& busy = *workers.CreateWorkerWithLevel(1, {4, 3});
    busy.SetWorkingOn("OBSTACLE_5_3");
    const auto& wheelbarrow = Get<Wheelbarrows::IWheelbarrowsSystem>().CreateWheelbarrowWithLevel(1, {3, 3});
    Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_9")->MarkAsDestroyed();
    // The obstacle is destroyed first, then the checkpoint above it is unlocked. That moves
    // whatever rests to the new floor.
    Get<Checkpoints::CheckpointsUseCases>().CheckpointUnlocked("OBSTACLE_0_9", {0, 9});
    EXPECT_EQ(resting.Model().GridPosition, (Vec2Int{2, 11})) << "above shed and crane";
    EXPECT_EQ(wheelbarrow.Model().GridPosition, (Vec2Int{3, 11}));
    // A worker with an obstacle assigned stays where it is.
    EXPECT_EQ(busy.Model().GridPosition, (Vec2Int{4, 3}));
}

} // namespace
} // namespace Velmora::Workers
