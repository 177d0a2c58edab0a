/*
 * Adds the splash screen, the frame rate component and five tasks to the registry that the caller
 * passes in, components first.
 */
#include "ui/splash/SplashTypes.h"

#include "engine/scene/Types.h"
#include "ui/splash/SplashScreen.h"
#include "ui/splash/SplashTasks.h"
#include "ui/splash/TaskRefreshSplashScreen.h"

namespace Velmora::Splash {

void AddSplashTypes(Types& types)
{
    types.Add<SetupTargetFrameRate, SplashScreen>();
    types.Add<TaskHideSplashScreen, TaskInitControllers, TaskInitRegionChat, TaskRefreshSplashScreen,
              TaskShowSplashScreen>();
}

} // namespace Velmora::Splash
