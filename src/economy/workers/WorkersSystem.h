#pragma once

#include <algorithm>

#include "economy/workers/WorkerController.h"
#include "kernel/elements/ControllerRegistry.h"

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Workers {

/// Keeps the workers of the level that is played, lets them work, and sends a free one from time to time.
class WorkersSystem : public IWorkersSystem {
public:
    void Inject(Container& container);

    const std::vector<IWorkerController*>& Workers() const override { return _workers.All(); }
    int MaxWorkers() const override;
    bool MaxWorkersReached() const override { return TotalWorkersCount() >= MaxWorkers(); }
    int TotalWorkersCount() const override;
    int PendingWorkersCount() const override { return _pendingWorkersCount; }
    void SetPendingWorkersCount(int count) override { _pendingWorkersCount = std::max(count, 0); }
    float FreeWorkerTimeElapsed() const override { return _freeWorkerTimeElapsed; }
    int FreeWorkerSpawnRate() const override;
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    void RefreshWorkersState() override;
    void SetCurrentLevel(int level) override;
    IWorkerController* Find(const std::string& workerId) const override { return _workers.Find(workerId); }
    IWorkerController* CreateWorkerWithLevel(int level, Vec2Int coordinates) override;
    void ClearWorkers() override { _workers.Clear(); }
    void RemoveWorkerController(const std::string& workerId) override;
    double GetNextWorkerCost() const override;
    int GetNextWorkerLevel() const override;
    int GetNextFreeWorkerLevel() const override;
    int CurrentWorkerIndex() const override { return _currentWorkerIndex; }
    const WorkersDataStaticModel& Data() const override { return *_data; }
    void UpgradeWorkerIndex() override { ++_currentWorkerIndex; }
    WorkersSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const WorkersSystemPersistentData& data) override;

private:
    static constexpr float REFRESH_TIME = 1;

    void TickWork(float deltaTime);
    void TickFreeWorkers(float deltaTime);
    WorkerController& Create(const std::string& id, int level, Vec2Int coordinates);
    /// How many were bought, in steps of today: with another step the same number would be a worker of
    /// another level, for thousands of times the price.
    int WorkerIndexIn(const WorkersSystemPersistentData& data) const;

    ControllerRegistry<IWorkerController, WorkerController> _workers;
    WorkerNeighbours _neighbours;
    /// Before the game has started, and without a table, there can be no workers.
    const WorkersDataStaticModel _noData;
    const WorkersDataStaticModel* _data = &_noData;
    double _elapsedSinceRefresh = 0;
    /// Workers bought on this level: it makes the next one dearer.
    int _currentWorkerIndex = 0;
    int _pendingWorkersCount = 0;
    float _freeWorkerTimeElapsed = 0;
    IWorkersViewService* _viewService = nullptr;
    IWorkersRepository* _repository = nullptr;
    IWorkersAutomaticService* _automaticService = nullptr;
};

} // namespace Velmora::Workers
