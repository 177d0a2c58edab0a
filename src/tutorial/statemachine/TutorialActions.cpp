#include <fmt/format.h>

#include <utility>

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "tutorial/statemachine/StateMachineTutorialsInstaller.h"
#include "tutorial/statemachine/TutorialController.h"
#include "ui/audio/AudioPorts.h"
#include "ui/clickfilter/FilteredInputModule.h"

namespace Velmora::Core::Tutorial {
namespace {

constexpr const char* nobodysName = "fdsagdfhgfdhdgasd";

/// Lets the player touch one object. The machine hears "OnTouchHandled" when he does, and "OnTouchUnhandled"
/// when he touches anything else.
class FilterInput : public TutorialAction {
public:
    void Describe(Fields& fields) override
    {
        fields("clickableObject", clickableObject);
        fields("clickableWithoutCallbackObjects", clickableWithoutCallbackObjects);
    }

private:
    void OnEnter() override
    {
        InputFilter::FilteredInputModule& module = Controller().InputModule();
        module.clickableObject = clickableObject;
        module.clickableWithoutCallbackObjects = clickableWithoutCallbackObjects;
        module.onTouchUnhandled = {this, [this] { Machine().SendEvent("OnTouchUnhandled"); }};
        module.onTouchHandled = {this, [this] { Machine().SendEvent("OnTouchHandled"); }};
        Finish();
    }

    std::string clickableObject = nobodysName;
    std::vector<std::string> clickableWithoutCallbackObjects;
};

class PlaySound : public TutorialAction {
public:
    void Describe(Fields& fields) override { fields.Required("soundName", soundName); }
    void Inject(Container& container) override { container.Fill(soundService); }

private:
    void OnEnter() override
    {
        soundService->PlaySound(soundName);
        Finish();
    }

    std::string soundName;
    Music::ISoundService* soundService = nullptr;
};

class SetTutorialProgress : public TutorialAction {
public:
    void Describe(Fields& fields) override { fields("progressLevel", progressLevel); }

private:
    void OnEnter() override
    {
        Controller().SetProgress(progressLevel);
        Finish();
    }

    int progressLevel = 0;
};

/// Reports that the player has come this far, with all steps before that were not reported yet.
class TrackTutorialStep : public TutorialAction {
public:
    void Describe(Fields& fields) override { fields("tutorialStep", tutorialStep); }

private:
    void OnEnter() override
    {
        TutorialController& controller = Controller();
        const int tracked = controller.GetTrackingProgress();
        for (int step = tracked + 1; step <= tutorialStep; ++step) {
            controller.AnalyticsProvider().SendEvent(Analytics::DesignEvent(
                std::to_string(step), {}, {"Tutorial", controller.TutorialId()}, 0.0f));
        }
        if (tracked < tutorialStep) {
            controller.SetTrackingProgress(tutorialStep);
        }
        Finish();
    }

    int tutorialStep = 0;
};

/// Ends all tutorials that tasks have begun, in every scene.
class TaskStopAllTutorials : public Task {
    void DoStart() override
    {
        for (TaskInitTutorial* task : Object().GetScene()->All().FindAll<TaskInitTutorial>()) {
            task->StopTutorial();
        }
        Complete();
    }
};

/// Binds each tutorial by the name of its progress.
class DITutorialControllersInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields.Required("tutorials", tutorials); }
    void InstallBindings(Container& container) override
    {
        for (const Ref<TutorialController>& tutorial : tutorials) {
            container.Instance(*tutorial, tutorial->progressId());
        }
    }

private:
    std::vector<Ref<TutorialController>> tutorials;
};

} // namespace

TutorialController& TutorialAction::Controller() const
{
    return *Ref<TutorialController>(Object().GetUpwards<TutorialController>());
}

void UnfilterInput::OnEnter()
{
    Unfilter(Controller().InputModule());
    Finish();
}

void UnfilterInput::Unfilter(InputFilter::FilteredInputModule& inputModule)
{
    inputModule.clickableObject.clear();
    inputModule.clickableWithoutCallbackObjects.clear();
    inputModule.onTouchUnhandled = nullptr;
    inputModule.onTouchHandled = nullptr;
}

void FinishTutorial::OnEnter()
{
    Finish();
    DoFinishTutorial();
}

void FinishTutorial::DoFinishTutorial()
{
    TutorialController& controller = Controller();
    UnfilterInput::Unfilter(controller.InputModule());
    controller.ForgetCurrentTutorial();
    controller.TrackTutorialCompletion();
    _finishCallback();
}

void TaskInitTutorial::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields.Required("tutorial", tutorial);
}

void TaskInitTutorial::DoStart()
{
    if (!tutorial || !tutorial->CanBeEnabled()) {
        Complete();
        return;
    }
    tutorial->finishCallback = {this, [this] { Complete(); }};
    tutorial->Enable();
}

void TaskInitTutorial::StopTutorial()
{
    if (tutorial) {
        tutorial->ResetTutorial();
        tutorial->Disable();
    }
}

void AddStateMachineTutorialTypes(Types& types)
{
    types.ReserveName(nobodysName);
    types.Add<TutorialController, DITutorialControllersInstaller, TaskInitTutorial, TaskStopAllTutorials>();
    types.Add<FilterInput, UnfilterInput, FinishTutorial, PlaySound, SetTutorialProgress, TrackTutorialStep,
              ResumableTutorialStep>();
}

} // namespace Velmora::Core::Tutorial
