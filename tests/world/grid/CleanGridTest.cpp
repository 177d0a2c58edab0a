#include <gtest/gtest.h>

#include "data/globals/GlobalsSystem.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/audio/AudioPorts.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridSystem.h"
#include "world/obstacles/ObstaclesPersistence.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Grid {
namespace {

struct Obstacle : Obstacles::IObstacleController {
    const Obstacles::ObstacleModel& Model() const override { return model; }
    Obstacles::IObstacleView* View() const override { return nullptr; }
    void ApplyDamage(double) override {}
    void MarkAsDestroyed() override {}
    Obstacles::ObstacleModel model;
};

struct Furniture : Decorations::IDecorationController {
    const Decorations::DecorationModel& Model() const override { return model; }
    Decorations::IDecorationView* View() const override { return nullptr; }
    void SetState(Decorations::DecorationState state) override { model.State = state; }
    Decorations::DecorationModel model{"couch-1", "couch"};
};

/// A building with obstacles, one couch and a checkpoint.
struct Neighbours : Checkpoints::ICheckpointsProgress,
                    Decorations::IDecorationSystem,
                    IGridEventsEmitter,
                    IGridViewService,
                    Music::ISoundService {
    // The checkpoint row itself is open. The default of 99 lies above the 8 floors of the grid, so
    // it locks none of them.
    bool IsPositionUnlocked(Vec2Int coordinates) const override { return coordinates.y <= checkpointRow; }
    int GetCheckpointY() const override { return 1; }
    const std::vector<Decorations::IDecorationController*>& Decorations() const override { return furniture; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    Decorations::IDecorationController* Find(const std::string& id) const override
    {
        // The port hands out a changeable decoration from a const method. The cast is allowed
        // because the couch inside the fixture isn't const itself.
        return id == couch.model.Id ? const_cast<Furniture*>(&couch) : nullptr;
    }
    Decorations::IDecorationController& CreateDecorationController(const std::string&) override
    {
        return couch;
    }
    void ClearDecorations() override {}
    bool IsDecoration(const std::string&) const override { return false; }
    void OnElementAssigned(const std::string&, const Cells&) override {}
    void OnElementReleased(const std::string&, const Cells&) override {}
    void OnGridCreated(IGridController&) override {}
    void CreateViews(IGridController*) override {}
    bool IsMuted() const override { return true; }
    void SetMuted(bool) override {}
    float Volume() const override { return 0; }
    void SetVolume(float) override {}
    void SetSoundsVolume(float) override {}
    void PlaySound(std::string_view) override {}

    int checkpointRow = 99;
    Furniture couch;
    // Holds the address of the couch beside it, so a copy of this struct would still point to the
    // couch of the first one.
    std::vector<Decorations::IDecorationController*> furniture{&couch};
};

struct ObstaclesSystem : Obstacles::IObstaclesSystem {
    const std::vector<Obstacles::IObstacleController*>& Obstacles() const override { return all; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    Obstacles::IObstacleController* Find(const std::string&) const override { return nullptr; }
    Obstacles::IObstacleController& CreateObstacleController(const std::string&, int, Vec2Int) override
    {
        return *all.front();
    }
    void Remove(Obstacles::IObstacleController&) override {}
    void ClearObstacles() override {}
    bool IsObstacle(const std::string&) const override { return false; }
    Obstacles::ObstaclesSystemPersistentData GeneratePersistentData() const override { return {}; }
    void LoadPersistentData(const Obstacles::ObstaclesSystemPersistentData&) override {}
    // Doesn't own them; the fixture keeps them alive in owned. Remove and ClearObstacles do
    // nothing, so a test changes a state or this list itself.
    std::vector<Obstacles::IObstacleController*> all;
};

class CleanGridTest : public ::testing::Test {
protected:
    CleanGridTest()
    {
        container.Instance<Neighbours, Checkpoints::ICheckpointsProgress, Decorations::IDecorationSystem,
                           IGridEventsEmitter, IGridViewService, Music::ISoundService>(neighbours);
        container.Instance<ObstaclesSystem, Obstacles::IObstaclesSystem>(obstacles);
        container.Instance<GridSystem, IGridSystem>(grid);
        container.Instance(tweens);
        container.Instance(effects);
        container.Instance(tables);
        container.Single<Globals::GlobalsSystem, Globals::IGlobalsSystem>();
        // The ports are registered before grid and cleaning are injected, and the grid is created
        // last, when the system has its neighbours.
        container.Inject(grid);
        container.Inject(cleaning);
        grid.CreateGridController(3, 8);
    }
    Obstacle& Add(int row, int height, Obstacles::ObstacleState state,
                  eObstacleReward rewardType = eObstacleReward::RANDOM)
    {
        // Obstacles and their static models are allocated one by one, so the pointers kept in
        // obstacles and in each model stay valid while the vectors grow.
        auto& model = *models.emplace_back(new Obstacles::ObstacleStaticModel);
        model.Size = {1, height};
        model.RewardType = rewardType;
        Obstacle& obstacle = *owned.emplace_back(new Obstacle);
        // Stands in column 0 and is one cell wide, so two cells of its floor are free and the
        // whole floor has to stay dirty all the same.
        obstacle.model = {"", &model, 1, 0, {0, row}, state};
        obstacles.all.push_back(&obstacle);
        return obstacle;
    }
    /// How many floors are clean, counted from below.
    int CleanRows() const
    {
        int cells = 0;
        for (const ICellController* cell : grid.CurrentGrid()->Cells()) {
            cells += cell->Model().State() == CellState::CLEAN;
        }
        // A floor has 3 cells, and the division drops a remainder: 4 clean cells count as one
        // floor. It counts cells without looking at where they lie.
        return cells / 3;
    }

    Neighbours neighbours;
    ObstaclesSystem obstacles;
    Tweens tweens;
    Effects::PooledEffects effects;
    GameData::OstGameStaticModel tables;
    // Declared after the objects it refers to and before grid and cleaning, so it is destroyed
    // before the former and after the latter.
    Container container;
    GridSystem grid;
    CleanGridUseCases cleaning;
    std::vector<std::unique_ptr<Obstacle>> owned;
    std::vector<std::unique_ptr<Obstacles::ObstacleStaticModel>> models;
};

TEST_F(CleanGridTest, FloorsBecomeCleanUpToTheFirstThatSomethingBlocks)
{
    using State = Obstacles::ObstacleState;
    // Blocks floor 2, so floors 0 and 1 become clean. The one below is two high and takes floors 5
    // and 6.
    Obstacle& low = Add(2, 1, State::Active);
    Obstacle& high = Add(5, 2, State::Finished);
    const auto refresh = [this] {
        cleaning.RefreshRowsCleanState(false);
        return CleanRows();
    };
    EXPECT_EQ(refresh(), 2);
    low.model.State = State::Destroyed;
    // With floor 2 free again, the checkpoint at 3 leaves floors 0 to 3, which makes 4. Lifting it
    // adds floor 4, right below the finished obstacle.
    neighbours.checkpointRow = 3;
    EXPECT_EQ(refresh(), 4) << "the checkpoint locks what lies above it";
    neighbours.checkpointRow = 99;
    EXPECT_EQ(refresh(), 5) << "a finished obstacle blocks until it is gone";
    high.model.State = State::Destroyed;
    // This obstacle is Finished like the one before, but its reward is END_LEVEL, and that lets
    // floor 7 become clean, so the count reaches 8.
    Add(7, 1, State::Finished, eObstacleReward::END_LEVEL);
    EXPECT_EQ(refresh(), 8) << "a repaired lift is in nobody's way";
}

TEST_F(CleanGridTest, FurnitureIsCleanedWithItsWholePlace)
{
    // The couch takes floors 1 and 2. Floor 1 becomes clean in the first refresh, but the obstacle
    // on floor 2 keeps the couch dirty until both are.
    grid.AssignElement("couch-1", {1, 1}, {1, 2});
    Obstacle& obstacle = Add(2, 1, Obstacles::ObstacleState::Active);
    cleaning.RefreshRowsCleanState(false);
    EXPECT_EQ(neighbours.couch.model.State, Decorations::DecorationState::Dirty);
    obstacle.model.State = Obstacles::ObstacleState::Destroyed;
    cleaning.RefreshRowsCleanState(false);
    EXPECT_EQ(neighbours.couch.model.State, Decorations::DecorationState::Cleaned);
}

TEST_F(CleanGridTest, ASweepRunsFromLeftToRightOnAllFloorsAtOnce)
{
    Add(2, 1, Obstacles::ObstacleState::Active);
    // With animation no cell changes within the call itself.
    cleaning.RefreshRowsCleanState(true);
    EXPECT_EQ(CleanRows(), 0);
    tweens.BeginFrame();
    tweens.Update(0.01f);
    // After 0.01 seconds the first column is clean on floor 1 as well, while the second column is
    // still dirty on floor 0. The sweep goes by column, not floor by floor.
    EXPECT_EQ(grid.CurrentGrid()->Find({0, 1})->Model().State(), CellState::CLEAN);
    EXPECT_EQ(grid.CurrentGrid()->Find({1, 0})->Model().State(), CellState::DIRTY);
    tweens.Update(0.1f);
    EXPECT_EQ(CleanRows(), 2);

    obstacles.all.clear();
    // The second argument is a delay in seconds. At 0.9 nothing has begun, and at 0.9 + 0.3 = 1.2
    // the remaining 0.2 have been enough for all three columns.
    cleaning.RefreshRowsCleanState(true, 1);
    tweens.BeginFrame();
    tweens.Update(0.9f);
    EXPECT_EQ(CleanRows(), 2) << "there is something else to see first";
    tweens.Update(0.3f);
    EXPECT_EQ(CleanRows(), 8);
}

} // namespace
} // namespace Velmora::Grid
