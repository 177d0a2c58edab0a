#pragma once

#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "world/drag/MergeSensor.h"

namespace Velmora::Workers {

/// Shows with whom a carried worker can merge, and merges it.
class MergeSensorBehaviour : public DragAndDrop::MergeSensor<IWorkersSystem, &IWorkersSystem::Workers,
                                                             WorkersUseCases, &IWorkerView::IsDragging> {};

} // namespace Velmora::Workers
