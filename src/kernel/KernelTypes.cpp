#include "kernel/KernelTypes.h"

#include "engine/scene/Types.h"
#include "kernel/diagnostics/DiAssertionSystemInstaller.h"
#include "kernel/enums/GridElement.h"
#include "kernel/messaging/DIMessageBusInstaller.h"
#include "kernel/pools/ObjectPool.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/DIKernelInstaller.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/SceneController.h"
#include "kernel/tasks/DITaskManagerInstaller.h"
#include "kernel/tasks/KernelTasks.h"
#include "kernel/tasks/Task.h"
#include "kernel/tasks/TaskInitLocale.h"
#include "kernel/tasks/TaskManager.h"
#include "kernel/utils/DIColorLibraryInstaller.h"

namespace Velmora {

void AddKernelTypes(Types& types)
{
    types.Add<GridElement, ObstacleGridElement>();
    types.Add<ColorLibrary, DIColorLibraryInstaller, ObjectPool>();
    types.Add<DebugSettings, DiAssertionSystemInstaller>();
    types.Add<DIMessageBusInstaller>();
    types.Add<DITaskManagerInstaller, Task, TaskManager, TaskManagerSettings>();
    types.Add<DIKernelInstaller, GameSettings, Kernel, KernelSettings, RestartManager, SceneController>();
    types.Add<TaskEnableInactivityCheck, TaskEnterInitialScene, TaskEnterScene, TaskInitLocale, TaskRestart,
              TaskSetSceneContext, TaskStartKernel, TaskStopKernel, TaskStopWebCallEngine, TaskUnloadScene,
              TaskWait>();
}

} // namespace Velmora
