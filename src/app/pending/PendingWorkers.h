/*
 * Answers for the workers and their purchase as if the roster were empty: the list and the counts
 * hold nothing, lookups and creation give null, and the actions have no effect. The one thing it
 * keeps is the persistent record, which passes from loading to generating unchanged.
 */
#pragma once

#include "economy/workers/WorkersPersistence.h"
#include "economy/workers/WorkersPorts.h"

namespace Velmora {

/// Nobody can be hired yet.
class PendingWorkers : public Workers::IWorkersSystem, public Workers::IWorkersPurchase {
public:
    const std::vector<Workers::IWorkerController*>& Workers() const override { return _workers; }
    int MaxWorkers() const override { return 12; }
    bool MaxWorkersReached() const override { return false; }
    int TotalWorkersCount() const override { return 0; }
    int PendingWorkersCount() const override { return 0; }
    void SetPendingWorkersCount(int) override {}
    float FreeWorkerTimeElapsed() const override { return 0; }
    int FreeWorkerSpawnRate() const override { return 0; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    void RefreshWorkersState() override {}
    void SetCurrentLevel(int) override {}
    Workers::IWorkerController* Find(const std::string&) const override { return nullptr; }
    // Gives null just as Find does, so a caller has to check the result before using it.
    Workers::IWorkerController* CreateWorkerWithLevel(int, Vec2Int) override { return nullptr; }
    void ClearWorkers() override {}
    void RemoveWorkerController(const std::string&) override {}
    double GetNextWorkerCost() const override { return 30; }
    int GetNextWorkerLevel() const override { return 1; }
    int GetNextFreeWorkerLevel() const override { return 1; }
    int CurrentWorkerIndex() const override { return 0; }
    int LevelIncreaseStep() const override { return 5; }
    void UpgradeWorkerIndex() override {}
    Workers::WorkersSystemPersistentData GeneratePersistentData() const override { return _record; }
    // Keeps the loaded record whole, so that GeneratePersistentData gives the same one back and
    // workers in an existing save aren't lost by a session that can't use them.
    void LoadPersistentData(const Workers::WorkersSystemPersistentData& record) override { _record = record; }
    bool CanPurchaseWorker() const override { return false; }
    void PurchaseWorker() override {}

private:
    std::vector<Workers::IWorkerController*> _workers;
    Workers::WorkersSystemPersistentData _record;
};

} // namespace Velmora
