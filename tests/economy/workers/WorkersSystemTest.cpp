/*
 * Runs a WorkersSystem on its own, with one object in place of all six services around it. Time
 * enters through Tick, which makes the system strike obstacles and drop boxes. Both are written
 * into a journal, and a test compares that text with what it expects. The other tests load saves
 * and check how the number of workers bought turns into levels and prices.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>

#include "economy/workers/WorkersPersistence.h"
#include "economy/workers/WorkersSystem.h"
#include "engine/base/Container.h"
#include "engine/base/Random.h"

namespace Velmora::Workers {
namespace {

// Draws nothing, and throws if somebody asks for a scene object.
struct View : IWorkerView, Tracked {
    SceneObject& GetSceneObject() const override { throw std::logic_error("there is no scene"); }
    void Initialize(const std::string&) override {}
    bool IsDragging() const override { return false; }
    void SetIdle() override {}
    void SetCelebrating(Vec3) override {}
    void SetWorking() override {}
    void RefreshVisual(int, bool) override {}
    void Appear() override {}
    void ShowMergeFX() override {}
    void StopMergeFX() override {}
    void SetMergeableVisibility(bool) override {}
    void SetDirection(Vec3) override {}
};

/// Two obstacles in a row, a crane that drops boxes, and tables.
struct Neighbours : IWorkerDamageService,
                    IWorkersAutomaticService,
                    IWorkersBonusesService,
                    IWorkersEventsEmitter,
                    IWorkersRepository,
                    IWorkersViewService {
    void ApplyDamage(double damage, const std::string& id) override
    {
        // Notes the damage that was asked for, even if less health is left. The next line takes
        // away no more than there is, so health ends at 0.
        journal += fmt::format("{}-{} ", id, damage);
        health[id] -= std::min(damage, health[id]);
    }
    double GetElementHealth(const std::string& id) const override { return health.at(id); }
    // With isStuck set, an obstacle without health still does not count as destroyed.
    bool IsDestroyed(const std::string& id) const override { return !isStuck && health.at(id) <= 0; }
    bool CanSpawn() const override { return freeCells > 0; }
    bool IsAvailable() const override { return true; }
    void SpawnFreeWorker(int level) override
    {
        // Each box takes a cell, so CanSpawn turns false by itself when they run out.
        --freeCells;
        journal += fmt::format("box{} ", level);
    }
    int GetExtraMaxWorkers() const override { return 0; }
    int GetFreeWorkerSpawnTime(int baseSpawnTime) const override { return baseSpawnTime; }
    float GetPriceDiscount() const override { return 1; }
    float GetDpsBonus() const override { return 0; }
    void OnWorkerCreated(IWorkerController&) override {}
    void OnWorkerLevelUp(IWorkerController&) override {}
    void OnWorkerStartedWorking(IWorkerController&, const std::string&) override {}
    void OnWorkerStopWorking(IWorkerController&) override {}
    void OnWorkerFinishedWorking(IWorkerController& worker) override
    {
        // Called from within a Tick of the system. Giving new work right here lets the rest of the
        // same step go to the wall.
        if (health["wall"] > 0) {
            worker.SetWorkingOn("wall");
        }
    }
    const WorkersDataStaticModel* GetWorkersData(int) override { return &data; }
    // The views stay owned by this object, and the caller gets only a reference.
    IWorkerView& CreateView(WorkerModel&) override { return *views.emplace_back(new View); }

    WorkersDataStaticModel data{"1", 1, 3, 100, 1.15f, 3, 10, {10, 22}, 6};
    std::map<std::string, double> health{{"brick", 25}, {"wall", 1000}};
    std::vector<std::unique_ptr<View>> views;
    std::string journal;
    int freeCells = 9;
    bool isStuck = false;
};

class WorkersSystemTest : public ::testing::Test {
protected:
    WorkersSystemTest()
    {
        container.Instance(random);
        // One object is registered under every interface that it plays. This has to come before
        // Inject, and Initialize comes after it.
        container.Instance<Neighbours, IWorkerDamageService, IWorkersAutomaticService, IWorkersBonusesService,
                           IWorkersEventsEmitter, IWorkersRepository, IWorkersViewService>(neighbours);
        container.Inject(workers);
        workers.Initialize();
    }
    // The body runs before any member is destroyed, so the views go while the system still exists.
    ~WorkersSystemTest() override { neighbours.views.clear(); }
    std::string Tick(float seconds)
    {
        workers.Tick(seconds);
        // Hands the journal over and leaves it empty, so each check sees only its own step.
        return std::exchange(neighbours.journal, {});
    }

    // A fixed seed keeps the runs alike. The system is declared last and is therefore destroyed
    // first, before what it was given.
    Random random{1};
    Neighbours neighbours;
    Container container;
    WorkersSystem workers;
};

TEST_F(WorkersSystemTest, WhatIsLeftOfAStepGoesToTheNextObstacle)
{
    // A spawn time of 0 turns free workers off, which keeps boxes out of the journal.
    neighbours.data.WorkerSpawnTime = 0;
    workers.CreateWorkerWithLevel(1, {})->SetWorkingOn("brick");
    EXPECT_EQ(Tick(0.4f) + Tick(0.4f), "");
    EXPECT_EQ(Tick(0.4f), "brick-10 ") << "whole seconds only";
    // The 0.2 seconds left over and 4.8 make 5. The brick has 15 health and takes two strikes of
    // 10, and the other three seconds go to the wall.
    EXPECT_EQ(Tick(4.8f), "brick-20 wall-30 ");
    // The wall has 1000 - 30 = 970 left, and all of it comes in one call instead of one per
    // second.
    EXPECT_EQ(Tick(86'400), "wall-970 ") << "a day takes no longer than a second";
    EXPECT_EQ(workers.Workers()[0]->Model().State(), eWorkerState::IDLE);
}

TEST_F(WorkersSystemTest, AnObstacleThatNeitherStandsNorFallsHoldsNobodyForEver)
{
    neighbours.data.WorkerSpawnTime = 0;
    neighbours.isStuck = true;
    neighbours.health["brick"] = 0;
    workers.CreateWorkerWithLevel(1, {})->SetWorkingOn("brick");
    // The Tick has to return, although the obstacle has no health to take and does not fall
    // either.
    EXPECT_EQ(Tick(5), "");
}

TEST_F(WorkersSystemTest, FreeWorkersComeInTimeUntilThereIsNoRoom)
{
    struct Case {
        float seconds;
        int freeCells;
        const char* journal;
        int pending;
        float elapsed;
    };
    // A box comes every 10 seconds, so 25 seconds give two and leave 5. With a single cell the
    // clock stops full at 10. A whole day brings no more than three boxes.
    for (const Case& c : {Case{9, 9, "", 0, 9}, Case{25, 9, "box1 box1 ", 2, 5}, Case{25, 1, "box1 ", 1, 10},
                          Case{86'400, 9, "box1 box1 box1 ", 3, 0}, Case{25, 0, "", 0, 0}}) {
        // These two calls start each case afresh. The 9 seconds left by the first would otherwise
        // turn 25 into 34 and give three boxes.
        workers.SetPendingWorkersCount(0);
        workers.SetCurrentLevel(1);
        neighbours.freeCells = c.freeCells;
        EXPECT_EQ(Tick(c.seconds), c.journal) << c.seconds;
        EXPECT_EQ(workers.PendingWorkersCount(), c.pending) << c.seconds;
        EXPECT_EQ(workers.FreeWorkerTimeElapsed(), c.elapsed) << c.seconds;
    }
}

TEST_F(WorkersSystemTest, EachWorkerBoughtMakesTheNextOneDearerAndSomeMakeItBetter)
{
    struct Case {
        int bought, step;
        int level, freeLevel;
        double cost;
    };
    // The price grows by 1.15 with each worker bought: two make 100 * 1.15 * 1.15 = 132.25. The
    // level rises after every three, so 7 / 3 = 2 gives level 3, and it ends at 6. Free workers
    // are one level lower but at least 1. A step of 0 must not divide and leaves level 1.
    for (const Case& c : {Case{0, 3, 1, 1, 100}, Case{2, 3, 1, 1, 132.25}, Case{7, 3, 3, 2, 266.00},
                          Case{7, 0, 1, 1, 266.00}, Case{40, 3, 6, 5, 26786.35}}) {
        neighbours.data.LevelIncreaseStep = c.step;
        // The negative numbers stand for a damaged save. No negative count of pending workers may
        // come of them.
        workers.LoadPersistentData({{}, -2, -1, c.bought});
        EXPECT_EQ(workers.GetNextWorkerLevel(), c.level) << c.bought;
        EXPECT_EQ(workers.GetNextFreeWorkerLevel(), c.freeLevel) << c.bought;
        EXPECT_NEAR(workers.GetNextWorkerCost(), c.cost, 0.01 * c.cost) << c.bought;
        EXPECT_EQ(workers.PendingWorkersCount(), 0);
    }
}

TEST_F(WorkersSystemTest, ASaveMadeWithAnotherStepGoesOnWithTheSameWorker)
{
    struct Case {
        const char* what;
        int building, step;
        int saved, savedStep;
        int index;
    };
    // The index is scaled by the new step over the saved one: 192 * 12 / 24 = 96, so 192 / 24 and
    // 96 / 12 both mean the eighth step. A save without a step gives the same 96 in building 12,
    // but stays unchanged in building 3. A table without a step leaves the index alone.
    for (const Case& c :
         {Case{"the same step", 8, 12, 83, 12, 83}, Case{"twice as long", 12, 12, 192, 24, 96},
          Case{"shorter", 2, 9, 10, 3, 30}, Case{"an older save", 12, 12, 192, 0, 96},
          Case{"one of the first buildings", 3, 5, 19, 0, 19},
          Case{"a table without a step", 8, 0, 19, 16, 19}}) {
        neighbours.data.Level = c.building;
        neighbours.data.LevelIncreaseStep = c.step;
        workers.LoadPersistentData({{}, 0, 0, c.saved, c.savedStep});
        EXPECT_EQ(workers.CurrentWorkerIndex(), c.index) << c.what;
        // The current step is saved with the index, so the next load does not scale it again.
        EXPECT_EQ(workers.GeneratePersistentData().levelIncreaseStep, c.step) << c.what;
    }
}

} // namespace
} // namespace Velmora::Workers
