/*
 * Ties each port of the workers to the class that implements it, and registers the components that
 * content files name. Users ask the container for the interface, so an implementation can be
 * exchanged here without touching them.
 */
#include "economy/workers/WorkersInstaller.h"

#include "economy/workers/MergeSensorBehaviour.h"
#include "economy/workers/WorkSensorBehaviour.h"
#include "economy/workers/WorkerView.h"
#include "economy/workers/WorkersRepository.h"
#include "economy/workers/WorkersServices.h"
#include "economy/workers/WorkersSystem.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Types.h"

namespace Velmora::Workers {

void WorkersModuleInstaller::InstallBindings(Container& container)
{
    container.Single<WorkersSystem, IWorkersSystem>();
    container.Single<WorkersRepository, IWorkersRepository>();
    container.Single<WorkersViewService, IWorkersViewService>();
    container.Single<WorkerDamageService, IWorkerDamageService>();
    container.Single<WorkersEventsEmitter, IWorkersEventsEmitter>();
    container.Single<WorkersAutomaticService, IWorkersAutomaticService>();
    container.Single<WorkersBonusesService, IWorkersBonusesService>();
    container.Single<WorkersUseCases, IWorkersPurchase>();
}

void AddWorkersTypes(Types& types)
{
    // WorkerView::Initialize looks for both sensors below its own object, so they are registered
    // together with the view.
    types.Add<MergeSensorBehaviour, WorkSensorBehaviour, WorkerView>();
}

} // namespace Velmora::Workers
