#include "data/save/SavePorts.h"
#include "engine/Application.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "kernel/tasks/Task.h"
#include "ui/mvc/PooledByTypeController.h"
#include "ui/splash/SplashInstaller.h"
#include "ui/splash/SplashScreen.h"
#include "ui/splash/TaskRefreshSplashScreen.h"

namespace Velmora::Splash {
namespace {

/// Covers the game at once, before it is taken down to start again.
class TaskShowSplashScreen : public Task {
public:
    void Describe(Fields& fields) override
    {
        Task::Describe(fields);
        fields.Required("splashScreen", splashScreen);
    }

private:
    void DoStart() override
    {
        splashScreen->ShowInstantly();
        Complete();
    }

    Ref<SplashScreen> splashScreen;
};

/// Takes the splash screen away, wherever it is, once the building stands behind it.
class TaskHideSplashScreen : public Task {
public:
    void Inject(Container& container) override { container.Fill(_scenes); }

private:
    void DoStart() override { StartRoutine(Hide()); }
    Routine Hide();

    Scenes* _scenes = nullptr;
};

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

/// Makes the views that are asked for by type ready, once.
class TaskInitControllers : public Task {
public:
    void Inject(Container& container) override { container.Fill(pooledByTypeController); }

private:
    void DoStart() override
    {
        dontRunAgain = true;
        pooledByTypeController->Initialize();
        Complete();
    }

    Mvc::PooledByTypeController* pooledByTypeController = nullptr;
};

/// Holds the place of the regional chat in the boot graph.
class TaskInitRegionChat : public Task {};

/// The frame rate of the scene that it stands in.
class SetupTargetFrameRate : public Component {
public:
    void Describe(Fields& fields) override { fields("_frameRate", _frameRate); }
    void Inject(Container& container) override { container.Fill(_application); }
    void OnCreated() override { _application->SetTargetFrameRate(_frameRate); }

private:
    int _frameRate = 60;
    Application* _application = nullptr;
};

/// Says that the progress can't be saved and why, for as long as that is so. It is on the object that
/// listens, and shows another one.
class SaveTroubleNotice : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_panel", _panel).Required("_words", _words); }
    void Inject(Container& container) override
    {
        container.Fill(_localization);
        container.FillOptional(_messageBus); // menus are also looked at without a game
    }
    void OnCreated() override
    {
        if (_messageBus) {
            _messageBus->Subscribe<Save::SaveTroubleEvent>({this, &SaveTroubleNotice::OnTrouble});
        }
    }
    void OnDestroyed() override
    {
        if (_messageBus) {
            _messageBus->UnSubscribe<Save::SaveTroubleEvent>({this, &SaveTroubleNotice::OnTrouble});
        }
    }

private:
    void OnTrouble(const Save::SaveTroubleEvent& event)
    {
        using Reason = Save::SaveTroubleEvent::Reason;
        if (event.reason != Reason::None) {
            _words->SetText(
                _localization->Text(event.reason == Reason::NoRoom ? "UI_SAVE_NO_ROOM" : "UI_SAVE_REFUSED"));
        }
        _panel->SetActive(event.reason != Reason::None);
    }

    IMessageBus* _messageBus = nullptr;
    Localization* _localization = nullptr;
    Ref<SceneObject> _panel;
    Ref<Label> _words;
};

} // namespace

void AddSplashTypes(Types& types)
{
    types.Add<SaveTroubleNotice, SetupTargetFrameRate, SplashScreen>();
    types.Add<TaskHideSplashScreen, TaskInitControllers, TaskInitRegionChat, TaskRefreshSplashScreen,
              TaskShowSplashScreen>();
}

} // namespace Velmora::Splash
