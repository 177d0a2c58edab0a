#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/StateMachine.h"
#include "kernel/tasks/Task.h"

namespace Velmora {
class Device;
class GameSettings;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace GameData {
class GameDynamicModel;
}
namespace InputFilter {
class FilteredInputModule;
}
namespace Server {
class CallFactory;
class UserModel;
} // namespace Server
} // namespace Velmora

namespace Velmora::Core::Tutorial {

class ResumableTutorialStep;

using OnTutorialFinished = Callback<void()>;

/// Beside a controller: may keep its tutorial from starting.
struct ITutorialCondition {
    virtual ~ITutorialCondition() = default;
    virtual bool CanEnableTutorial() = 0;
};

/// Runs the tutorial that the state machine on its object describes. How far the player has come is kept by
/// the server alone: the level that a machine sets with `SetTutorialProgress`, and the last step that was
/// reported. Both only rise.
///
/// It begins at the last state that holds nothing but steps that want to go on, the earliest one of them
/// first; a state without actions counts as such. When there is none, the tutorial is done.
class TutorialController : public Component {
public:
    static constexpr int COMPLETED_PROGRESS_LEVEL = 100000;

    bool CanBeEnabled() const;
    void Enable();
    void Disable();
    bool IsRunning() const { return isRunning; }
    bool IsTutorialCompleted() const { return GetProgress() == COMPLETED_PROGRESS_LEVEL; }

    /// -1 when nothing is known.
    int GetProgress() const;
    /// False when it would change nothing.
    bool SetProgress(int level);
    int GetTrackingProgress() const;
    bool SetTrackingProgress(int level);
    void TrackTutorialCompletion();

    virtual void ResetTutorial() {}
    /// Skips the steps that are left, and ends the tutorial.
    virtual void SkipTutorial();

    const std::string& TutorialId() const { return tutorialId; }
    std::string progressId() const { return "tutorial_" + tutorialId; }
    std::string trackingProgressId() const { return "tutorial_track_" + tutorialId; }
    InputFilter::FilteredInputModule& InputModule() const { return *inputModule; }
    Analytics::IAnalyticsProvider& AnalyticsProvider() const { return *analyticsProvider; }
    /// Nobody is in a tutorial any more.
    void ForgetCurrentTutorial();

    OnTutorialFinished finishCallback;

    void Describe(Fields& fields) override { fields.Required("tutorialId", tutorialId); }
    void Inject(Container& container) override;
    void Offer(Operations& operations) override;
    void OnCreated() override;
    void OnDisabled() override { Disable(); }

private:
    static bool IsEarlierValidResumableStep(ResumableTutorialStep* newStep,
                                            const ResumableTutorialStep* previousEarliestStep);
    MachineState* FindStart() const;
    void OnFinished();
    void StopMachine();
    void DoSetProgress(int level, const std::string& id);

    Ref<StateMachine> fsm;
    std::string tutorialId;
    Server::UserModel* userModel = nullptr;
    InputFilter::FilteredInputModule* inputModule = nullptr;
    Analytics::IAnalyticsProvider* analyticsProvider = nullptr;
    GameData::GameDynamicModel* gameDynamicModel = nullptr;
    Server::CallFactory* callFactory = nullptr;
    bool isRunning = false;
    GameSettings* _gameSettings = nullptr;
    Device* _device = nullptr;
};

// ---- what the machines of tutorials can do

class TutorialAction : public StateAction {
protected:
    TutorialController& Controller() const;
};

/// Everything can be touched again.
class UnfilterInput : public TutorialAction {
public:
    static void Unfilter(InputFilter::FilteredInputModule& inputModule);

protected:
    void OnEnter() override;
};

/// A place at which the tutorial can go on after a restart. What wants to be one derives from this.
class ResumableTutorialStep : public TutorialAction {
public:
    virtual bool ShouldResume() { return false; }
    virtual void SkipTutorialStep() {}

    int tutorialStep = -1;

    void Describe(Fields& fields) override { fields("tutorialStep", tutorialStep); }

protected:
    void OnEnter() override { Finish(); }
};

/// Ends the tutorial. That it is done is for a `SetTutorialProgress` to say, in a state before this one.
class FinishTutorial : public TutorialAction {
public:
    virtual void DoFinishTutorial();

protected:
    void OnEnter() override;

private:
    friend class TutorialController;
    OnTutorialFinished _finishCallback;
};

/// Waits until its tutorial has come to its end, or is not needed.
class TaskInitTutorial : public Task {
public:
    void StopTutorial();
    void Describe(Fields& fields) override;

protected:
    void DoStart() override;

private:
    Ref<TutorialController> tutorial;
};

} // namespace Velmora::Core::Tutorial
