#include "kernel/KernelTypes.h"

#include "engine/Types.h"
#include "kernel/enums/GridElement.h"
#include "kernel/messaging/DIMessageBusInstaller.h"
#include "kernel/tasks/DITaskManagerInstaller.h"
#include "kernel/tasks/Task.h"
#include "kernel/tasks/TaskManager.h"

namespace Velmora {

void AddKernelTypes(Types& types)
{
    types.Add<GridElement, ObstacleGridElement>();
    types.Add<DIMessageBusInstaller>();
    types.Add<DITaskManagerInstaller, Task, TaskManager, TaskManagerSettings>();
}

} // namespace Velmora
