#pragma once

#include <string>

#include "world/drag/SensorBaseBehaviour.h"

namespace Velmora::Workers {

class WorkersUseCases;
struct IWorkerController;
struct IWorkersSystem;

/// Shows with whom a carried worker can merge, and merges it with the one that the finger is on.
class MergeSensorBehaviour : public DragAndDrop::SensorBaseBehaviour {
public:
    void Initialize(const std::string& workerId) { _workerId = workerId; }
    bool CanMerge() const { return GetPointingWorker() != nullptr; }
    /// After a merge the carried worker is gone.
    bool TryMerge();
    void ShowMergeables();
    void HideMergeables();
    /// Marks the worker that the finger is on.
    void ShowMergeableFX() { MoveMergeFX(GetPointingWorker()); }

    void Inject(Container& container) override;

private:
    /// Only one that it can merge with.
    IWorkerController* GetPointingWorker() const;
    void MoveMergeFX(const IWorkerController* target);

    std::string _workerId;
    std::string _fxWorkerId;
    IWorkersSystem* _workersSystem = nullptr;
    WorkersUseCases* _workersUseCases = nullptr;
};

} // namespace Velmora::Workers
