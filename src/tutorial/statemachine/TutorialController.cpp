#include "tutorial/statemachine/TutorialController.h"

#include <utility>

#include "data/player/GameDynamicModel.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "kernel/settings/GameSettings.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
#include "server/profile/UserModel.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "ui/clickfilter/FilteredInputModule.h"

namespace Velmora::Core::Tutorial {

void TutorialController::Inject(Container& container)
{
    container.Fill(userModel, inputModule, analyticsProvider, gameDynamicModel, callFactory);
    container.Fill(_gameSettings, _device);
}

void TutorialController::Offer(Operations& operations)
{
    operations("Enable", this, &TutorialController::Enable)("Disable", this, &TutorialController::Disable);
    operations("SkipTutorial", this, &TutorialController::SkipTutorial);
}

void TutorialController::OnCreated()
{
    fsm = Object().Get<StateMachine>();
}

bool TutorialController::CanBeEnabled() const
{
    if (!fsm || (_device->Facts().isDebugBuild && _gameSettings->TUTORIAL_DISABLED)) {
        return false;
    }
    auto* condition = Object().Get<ITutorialCondition>();
    return !(condition && !condition->CanEnableTutorial()) && !IsTutorialCompleted();
}

// ---- begin and end

void TutorialController::Enable()
{
    if (isRunning || !fsm) {
        return;
    }
    for (MachineState* state : fsm->States()) {
        for (StateAction* action : state->Actions()) {
            if (auto* finish = dynamic_cast<FinishTutorial*>(action)) {
                finish->_finishCallback = {this, [this] { OnFinished(); }};
            }
        }
    }
    if (MachineState* start = FindStart()) {
        isRunning = true;
        userModel->isTutorialRunning = true;
        userModel->currentTutorialId = tutorialId;
        fsm->SetEnabled(true);
        fsm->Start(*start);
        return;
    }
    if (SetProgress(COMPLETED_PROGRESS_LEVEL)) {
        TrackTutorialCompletion();
    }
    finishCallback();
}

MachineState* TutorialController::FindStart() const
{
    ResumableTutorialStep* earliest = nullptr;
    MachineState* start = nullptr;
    for (MachineState* state : fsm->States()) {
        ResumableTutorialStep* last = nullptr;
        bool isChosen = true;
        for (StateAction* action : state->Actions()) {
            last = dynamic_cast<ResumableTutorialStep*>(action);
            isChosen = isChosen && IsEarlierValidResumableStep(last, earliest);
        }
        if (isChosen) {
            start = state;
            earliest = last;
        }
    }
    return start;
}

bool TutorialController::IsEarlierValidResumableStep(ResumableTutorialStep* newStep,
                                                     const ResumableTutorialStep* previousEarliestStep)
{
    return newStep && newStep->ShouldResume() &&
           (!previousEarliestStep || newStep->tutorialStep < previousEarliestStep->tutorialStep);
}

void TutorialController::Disable()
{
    if (std::exchange(isRunning, false)) {
        UnfilterInput::Unfilter(*inputModule); // or nothing could be touched any more
    }
    if (userModel->currentTutorialId == tutorialId) {
        ForgetCurrentTutorial();
    }
    StopMachine();
}

void TutorialController::OnFinished()
{
    StopMachine();
    isRunning = false;
    finishCallback();
}

void TutorialController::StopMachine()
{
    if (fsm) {
        fsm->Stop();
        fsm->SetEnabled(false);
    }
}

void TutorialController::ForgetCurrentTutorial()
{
    userModel->isTutorialRunning = false;
    userModel->currentTutorialId.clear();
}

void TutorialController::SkipTutorial()
{
    ResumableTutorialStep* earliest = nullptr;
    FinishTutorial* finish = nullptr;
    const std::vector<MachineState*> states = fsm ? fsm->States() : std::vector<MachineState*>();
    for (const MachineState* state : states) {
        for (StateAction* action : state->Actions()) {
            auto* step = dynamic_cast<ResumableTutorialStep*>(action);
            if (IsEarlierValidResumableStep(step, earliest)) {
                earliest = step;
                break;
            }
            finish = finish ? finish : dynamic_cast<FinishTutorial*>(action);
        }
    }
    if (!earliest || !finish) {
        Log::Warning("The tutorial {} can't be skipped: it has no {}", tutorialId,
                     earliest ? "end" : "step left");
        return;
    }
    const int first = earliest->tutorialStep;
    for (const MachineState* state : states) {
        for (StateAction* action : state->Actions()) {
            auto* step = dynamic_cast<ResumableTutorialStep*>(action);
            if (step && step->tutorialStep >= first) {
                step->SkipTutorialStep();
            }
        }
    }
    finish->DoFinishTutorial();
}

// ---- what the server keeps

int TutorialController::GetProgress() const
{
    return gameDynamicModel->GetProgressLevel(progressId());
}

bool TutorialController::SetProgress(int level)
{
    const auto* known = gameDynamicModel->progress.Find(progressId());
    if (known && (known->currentLevel == COMPLETED_PROGRESS_LEVEL ||
                  (level != COMPLETED_PROGRESS_LEVEL && known->currentLevel >= level))) {
        return false;
    }
    DoSetProgress(level, progressId());
    return true;
}

int TutorialController::GetTrackingProgress() const
{
    return gameDynamicModel->GetProgressLevel(trackingProgressId());
}

bool TutorialController::SetTrackingProgress(int level)
{
    const auto* known = gameDynamicModel->progress.Find(trackingProgressId());
    if (known && known->currentLevel >= level) {
        return false;
    }
    DoSetProgress(level, trackingProgressId());
    return true;
}

void TutorialController::DoSetProgress(int level, const std::string& id)
{
    const auto call = callFactory->Create<Server::Reports::CallProgressSet>();
    call->chapter = id;
    call->currentLevel = level;
    call->Call();
}

void TutorialController::TrackTutorialCompletion()
{
    analyticsProvider->SendEvent(Analytics::TutorialCompletionEvent(tutorialId));
}

} // namespace Velmora::Core::Tutorial
