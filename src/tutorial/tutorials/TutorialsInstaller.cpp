/*
 * Connects the tutorials to the scene, the text commands and the rest of the game.
 * TaskTryStartTutorial enables ITutorialsSystem and asks it for a first tutorial; a
 * TxtTutorialController then hands its script to the command engine, together with a callback that
 * ends the tutorial. The end passes through the system to TutorialEventsListener, which saves it
 * and reports it. The pointers used on this path are filled by the Inject methods, so injection
 * has to come before any event, start or listener call.
 */
#include "tutorial/tutorials/TutorialsInstaller.h"

#include "data/save/SavePorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialConditions.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsSystem.h"
#include "ui/shell/OstUISystem.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Tutorials {
namespace {

/// A tutorial that a script carries out.
class TxtTutorialController : public TutorialController {
public:
    void Event(const std::string& eventName) override { _txtEventService->SendEvent(eventName); }

    void Describe(Fields& fields) override
    {
        TutorialController::Describe(fields);
        fields.Required("_textAsset", _textAsset);
    }
    void Inject(Container& container) override
    {
        TutorialController::Inject(container);
        container.Fill(_txtEventService, _txtCommandEngine, _tutorialsSystem);
    }

protected:
    void StartTutorialInternal() override;

private:
    std::shared_ptr<TextAsset> _textAsset;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    TextCommands::ITxtCommandEngine* _txtCommandEngine = nullptr;
    ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// All tutorials of the scene stand below it.
class DefaultTutorialControllerRepository : public Installer, public ITutorialControllerRepository {
public:
    void InstallBindings(Container& container) override
    {
        // Binds this very component and not a new object, because GetTutorialControllers searches
        // below the scene object on which it stands.
        container.Instance<DefaultTutorialControllerRepository, ITutorialControllerRepository>(*this);
    }
    std::vector<TutorialController*> GetTutorialControllers() const override
    {
        return Object().GetAllBelow<TutorialController>();
    }
};

class DefaultTutorialSettingsRepository : public ITutorialSettingsRepository {
public:
    bool AreTutorialsDisabled() const override { return false; }
};

/// What the game does when a tutorial begins or ends: menus show what is unlocked, progress is saved.
class TutorialEventsListener : public ITutorialEventsListener {
public:
    void Inject(Container& container)
    {
        container.Fill(_uiSystem, _gameElementsWidget, _saveService, _gameEvents, _tutorialsSystem);
    }
    void OnTutorialStarted(TutorialController&) override
    {
        _uiSystem->RefreshMainMenu();
        _gameElementsWidget->Refresh();
    }
    void OnTutorialAutocompleted(TutorialController&) override {}
    void OnTutorialFinished(TutorialController& tutorial) override
    {
        // The system has already recorded the tutorial as completed, so the save below includes
        // it. The next tutorial is tried only after this method returns, so what is refreshed,
        // saved and reported here still belongs to the one that ended.
        _gameElementsWidget->Refresh();
        _saveService->Save(nullptr);
        const std::string id = tutorial.Id();
        // Counts from 0 in the order of the scene: the third registered tutorial gives 2. Moving
        // tutorials in the hierarchy therefore changes the number that is reported.
        const double index = _tutorialsSystem->GetTutorialIndex(id);
        _gameEvents->EnqueueUniqueObjectiveEvent("TUTORIAL", {index}, {id});
    }
    void OnReturnToGameplay() override {}

private:
    UI::OstUISystem* _uiSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
    ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// The last step into the game: from now on tutorials may begin.
class TaskTryStartTutorial : public Task {
public:
    void Inject(Container& container) override
    {
        Task::Inject(container);
        container.Fill(_tutorialsSystem);
    }

private:
    void DoStart() override
    {
        // Has to come first, because the system refuses every start until it is enabled. The task
        // then completes whether or not a tutorial has begun, and does not wait for a lesson to
        // end.
        _tutorialsSystem->Enable();
        _tutorialsSystem->TryStartAnyTutorial();
        Complete();
    }

    ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace

void TxtTutorialController::StartTutorialInternal()
{
    const Callback<void()> complete(this, [this] { _tutorialsSystem->CompleteActiveTutorial(); });
    try {
        _txtCommandEngine->Launch(_textAsset ? _textAsset->text : "", complete, Id());
    } catch (const std::exception& exception) {
        // The lesson is lost, the game is not: whatever waits for it is open now.
        Log::Exception("The tutorial " + Id(), exception);
        // A script that fails to launch counts as completed. Otherwise its tutorial would stay the
        // active one, and no other could start.
        complete();
    }
}

void TutorialModuleInstaller::InstallBindings(Container& container)
{
    container.Single<TutorialsSystem, ITutorialsSystem>();
    container.Single<TutorialProgressService, ITutorialProgressService>();
    container.Single<TutorialEventsListener, ITutorialEventsListener>();
    container.Single<DefaultTutorialSettingsRepository, ITutorialSettingsRepository>();
}

void AddTutorialsTypes(Types& types)
{
    types.Add<TxtTutorialController, DefaultTutorialControllerRepository, TaskTryStartTutorial>();
    AddConditionsTypes(types);
}

} // namespace Velmora::Tutorials
