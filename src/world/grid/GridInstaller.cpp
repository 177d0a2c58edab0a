/*
 * Registers the grid's classes with the container in three groups: domain, services and use cases.
 * GridModuleInstaller runs all three, so a caller that wants the whole grid needs just that one.
 * The view type goes to a separate registry through AddGridTypes.
 */
#include "world/grid/GridInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "world/grid/CellView.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridServices.h"
#include "world/grid/GridSystem.h"
#include "world/grid/GridUseCases.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/grid/LoadGridFromJsonUseCases.h"

namespace Velmora::Grid {

void GridDomainInstaller::InstallBindings(Container& container)
{
    container.Single<GridSystem, IGridSystem>();
}

void GridServicesInstaller::InstallBindings(Container& container)
{
    container.Single<GridEventsEmitter, IGridEventsEmitter>();
    container.Single<GridViewService, IGridViewService>();
}

void GridUseCasesInstaller::InstallBindings(Container& container)
{
    container.Single<GridUseCases>();
    container.Single<CleanGridUseCases>();
    container.Single<LoadGridFromJsonUseCases>();
    container.Single<LoadGridElementsUseCases>();
}

void GridModuleInstaller::InstallBindings(Container& container)
{
    GridDomainInstaller::InstallBindings(container);
    GridServicesInstaller::InstallBindings(container);
    GridUseCasesInstaller::InstallBindings(container);
}

// Not part of GridModuleInstaller: it takes the type registry instead of the container and has to
// be called on its own.
void AddGridTypes(Types& types)
{
    types.Add<CellView>();
}

} // namespace Velmora::Grid
