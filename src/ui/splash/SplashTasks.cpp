#include "ui/splash/SplashTasks.h"

#include "engine/Application.h"
#include "engine/base/Container.h"
#include "engine/scene/Scenes.h"
#include "ui/mvc/PooledByTypeController.h"
#include "ui/splash/SplashScreen.h"

namespace Velmora::Splash {

void TaskShowSplashScreen::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields.Required("splashScreen", splashScreen);
}

void TaskShowSplashScreen::DoStart()
{
    splashScreen->ShowInstantly();
    Complete();
}

void TaskHideSplashScreen::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_scenes);
}

void TaskHideSplashScreen::DoStart()
{
    StartRoutine(Hide());
}

Routine TaskHideSplashScreen::Hide()
{
    const Ref<SplashScreen> splash = _scenes->FindAny<SplashScreen>();
    while (splash && !splash->IsVisible()) {
        co_await NextFrame{}; // it is still coming in, and would not listen
    }
    if (splash) {
        splash->Hide();
    }
    const Seconds rest{1};
    co_await rest;
    Complete();
}

void TaskInitControllers::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(pooledByTypeController);
}

void TaskInitControllers::DoStart()
{
    dontRunAgain = true;
    pooledByTypeController->Initialize();
    Complete();
}

void SetupTargetFrameRate::Describe(Fields& fields)
{
    fields("_frameRate", _frameRate);
}

void SetupTargetFrameRate::Inject(Container& container)
{
    container.Fill(_application);
}

void SetupTargetFrameRate::OnCreated()
{
    _application->SetTargetFrameRate(_frameRate);
}

} // namespace Velmora::Splash
