/*
 * Finds the worker under the pointer that the carried one can merge with, marks the candidates and
 * merges on request. Everything starts from the id of the carried worker, and
 * WorkersUseCases::CanMerge decides both the marks and the target. MoveMergeFX remembers which
 * worker shows the effect, so that it can be stopped when the target changes.
 */
#include "economy/workers/MergeSensorBehaviour.h"

#include <utility>

#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "world/grid/GridPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::Workers {

void MergeSensorBehaviour::Inject(Container& container)
{
    SensorBaseBehaviour::Inject(container);
    container.Fill(_workersSystem, _workersUseCases);
}

IWorkerController* MergeSensorBehaviour::GetPointingWorker() const
{
    const IWorkerController* carried = _workersSystem->Find(_workerId);
    // Only a worker that is being dragged can have a target.
    if (!carried || !carried->View() || !carried->View()->IsDragging()) {
        return nullptr;
    }
    const Grid::ICellController* cell = Pointer().FindCell();
    if (!cell || !_workersUseCases->CanMerge(_workerId, cell->Model().OccupantId())) {
        return nullptr;
    }
    return _workersSystem->Find(cell->Model().OccupantId());
}

bool MergeSensorBehaviour::TryMerge()
{
    IWorkerController* target = GetPointingWorker();
    if (target) {
        _workersUseCases->Merge(*target, _workerId);
    }
    return target != nullptr;
}

void MergeSensorBehaviour::ShowMergeables()
{
    for (const IWorkerController* worker : _workersSystem->Workers()) {
        if (IWorkerView* view = worker->View()) {
            view->SetMergeableVisibility(_workersUseCases->CanMerge(_workerId, worker->Model().Id));
        }
    }
}

void MergeSensorBehaviour::HideMergeables()
{
    // Stops the effect as well, which would otherwise outlast the marks.
    MoveMergeFX(nullptr);
    for (const IWorkerController* worker : _workersSystem->Workers()) {
        if (IWorkerView* view = worker->View()) {
            view->SetMergeableVisibility(false);
        }
    }
}

void MergeSensorBehaviour::MoveMergeFX(const IWorkerController* target)
{
    const std::string targetId = target ? target->Model().Id : std::string();
    const std::string previousId = std::exchange(_fxWorkerId, targetId);
    // The same target again changes nothing, so repeated calls do not restart its effect.
    if (previousId == targetId) {
        return;
    }
    // Kept as an id and looked up here, because the worker may have gone since.
    const IWorkerController* previous = _workersSystem->Find(previousId);
    if (previous && previous->View()) {
        previous->View()->StopMergeFX();
    }
    if (target && target->View()) {
        target->View()->ShowMergeFX();
    }
}

} // namespace Velmora::Workers
