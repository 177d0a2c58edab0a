/*
 * Starts level 1 through the levels system that injection supplied, and completes the task in the
 * same call.
 */
#include "app/pending/TaskLoadFirstLevel.h"

#include "engine/Container.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora {

void TaskLoadFirstLevel::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_levelsSystem);
}

void TaskLoadFirstLevel::DoStart()
{
    _levelsSystem->StartLevel(1);
    Complete();
}

} // namespace Velmora
