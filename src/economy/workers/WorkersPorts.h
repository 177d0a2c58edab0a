#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Workers {

struct WorkersSystemPersistentData;

enum class eWorkerState { IDLE, WORKING };

/// How workers are on one level of the game.
struct WorkersDataStaticModel {
    std::string Id;
    int Level = 1;
    int MaxWorkers = 0;
    double BaseCost = 0;
    float CostMultiplier = 1;
    int LevelIncreaseStep = 0;
    /// Seconds between free workers.
    int WorkerSpawnTime = 0;
    std::vector<float> DpsByLevel;
    int MaxLevel = 1;
};

// ---- what the workers offer

/// One worker as it is.
struct WorkerModel {
    std::string Id;
    const WorkersDataStaticModel* StaticModel = nullptr;
    int Level = 1;
    Vec2Int GridPosition;
    /// The id of the obstacle that it works on; empty when it rests.
    std::string AssignedElement;

    eWorkerState State() const
    {
        return AssignedElement.empty() ? eWorkerState::IDLE : eWorkerState::WORKING;
    }
    /// Damage a second.
    double DPS() const;
    bool IsAtMaxLevel() const { return Level >= StaticModel->MaxLevel; }
};

/// What shows a worker in the world.
struct IWorkerView {
    virtual ~IWorkerView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual void Initialize(const std::string& id) = 0;
    virtual bool IsDragging() const = 0;
    virtual void SetIdle() = 0;
    virtual void SetCelebrating(Vec3 forward) = 0;
    virtual void SetWorking() = 0;
    virtual void RefreshVisual(int level, bool showFx) = 0;
    /// It is new here, and glad about it.
    virtual void Appear() = 0;
    virtual void ShowMergeFX() = 0;
    virtual void StopMergeFX() = 0;
    /// The ring around a worker that the dragged one can merge with.
    virtual void SetMergeableVisibility(bool isMergeable) = 0;
    /// Where it looks.
    virtual void SetDirection(Vec3 direction) = 0;
};

struct IWorkerController {
    virtual ~IWorkerController() = default;
    virtual const WorkerModel& Model() const = 0;
    /// None once it is gone.
    virtual IWorkerView* View() const = 0;
    virtual void SetGridPosition(Vec2Int position) = 0;
    virtual void SetWorkingOn(const std::string& elementId) = 0;
    virtual void StopWorking() = 0;
    virtual void RefreshState() = 0;
    virtual void LevelUp() = 0;
};

/// Keeps the workers of the level that is played and lets them work.
struct IWorkersSystem {
    virtual ~IWorkersSystem() = default;
    /// In the order of their creation. One blow may change the list: walk over a copy.
    virtual const std::vector<IWorkerController*>& Workers() const = 0;
    virtual int MaxWorkers() const = 0;
    /// Those in their boxes count too.
    virtual bool MaxWorkersReached() const = 0;
    virtual int TotalWorkersCount() const = 0;
    /// Boxes that are promised or not yet opened.
    virtual int PendingWorkersCount() const = 0;
    virtual void SetPendingWorkersCount(int count) = 0;
    /// Seconds since the last free worker.
    virtual float FreeWorkerTimeElapsed() const = 0;
    /// Seconds from one free worker to the next.
    virtual int FreeWorkerSpawnRate() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    /// Lets everyone without work look for some.
    virtual void RefreshWorkersState() = 0;
    virtual void SetCurrentLevel(int level) = 0;
    virtual IWorkerController* Find(const std::string& workerId) const = 0;
    /// None when there are enough already.
    virtual IWorkerController* CreateWorkerWithLevel(int level, Vec2Int coordinates) = 0;
    virtual void ClearWorkers() = 0;
    virtual void RemoveWorkerController(const std::string& workerId) = 0;
    virtual double GetNextWorkerCost() const = 0;
    virtual int GetNextWorkerLevel() const = 0;
    virtual int GetNextFreeWorkerLevel() const = 0;
    /// How many were bought on this level. Every so many the next one has a higher level.
    virtual int CurrentWorkerIndex() const = 0;
    /// How workers are on this level.
    virtual const WorkersDataStaticModel& Data() const = 0;
    /// One more was bought: the next one has another price and perhaps another level.
    virtual void UpgradeWorkerIndex() = 0;
    virtual WorkersSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const WorkersSystemPersistentData& data) = 0;
};

// ---- what the workers need

struct IWorkerDamageService {
    virtual ~IWorkerDamageService() = default;
    virtual void ApplyDamage(double damage, const std::string& elementId) = 0;
    virtual double GetElementHealth(const std::string& elementId) const = 0;
    /// What is gone or finished counts as destroyed.
    virtual bool IsDestroyed(const std::string& elementId) const = 0;
};

struct IWorkersAutomaticService {
    virtual ~IWorkersAutomaticService() = default;
    virtual bool CanSpawn() const = 0;
    virtual bool IsAvailable() const = 0;
    virtual void SpawnFreeWorker(int level) = 0;
};

struct IWorkersBonusesService {
    virtual ~IWorkersBonusesService() = default;
    virtual int GetExtraMaxWorkers() const = 0;
    virtual int GetFreeWorkerSpawnTime(int baseSpawnTime) const = 0;
    virtual float GetPriceDiscount() const = 0;
    virtual float GetDpsBonus() const = 0;
};

struct IWorkersEventsEmitter {
    virtual ~IWorkersEventsEmitter() = default;
    virtual void OnWorkerCreated(IWorkerController& worker) = 0;
    virtual void OnWorkerLevelUp(IWorkerController& worker) = 0;
    virtual void OnWorkerStartedWorking(IWorkerController& worker, const std::string& elementId) = 0;
    virtual void OnWorkerStopWorking(IWorkerController& worker) = 0;
    virtual void OnWorkerFinishedWorking(IWorkerController& worker) = 0;
};

struct IWorkersRepository {
    virtual ~IWorkersRepository() = default;
    virtual const WorkersDataStaticModel* GetWorkersData(int level) = 0;
};

struct IWorkersViewService {
    virtual ~IWorkersViewService() = default;
    /// Gives the worker its cell, or another one when that is not free.
    virtual IWorkerView& CreateView(WorkerModel& model) = 0;
};

} // namespace Velmora::Workers
