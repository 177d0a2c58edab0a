/*
 * Wraps the refresh of the floors in a task that completes in the same call that starts it.
 */
#include "world/levels/TaskRefreshLevelState.h"

#include "engine/base/Container.h"
#include "world/grid/CleanGridUseCases.h"

namespace Velmora::Levels {

void TaskRefreshLevelState::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_cleanGridUseCases);
}

void TaskRefreshLevelState::DoStart()
{
    _cleanGridUseCases->RefreshRowsCleanState(false);
    Complete();
}

} // namespace Velmora::Levels
