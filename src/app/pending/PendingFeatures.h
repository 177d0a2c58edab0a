#pragma once

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/videos/VideosPersistence.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPersistence.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "telemetry/goals/ProgressGoalsPersistence.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "tutorial/dialog/DialogPorts.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPersistence.h"
#include "tutorial/tutorials/TutorialsPorts.h"

namespace Velmora {

/// A system that does nothing but hand back its part of the save as it was loaded, so that no progress is
/// lost.
template <class Port, class Record>
class PendingSystem : public Port {
public:
    void Initialize() override {}
    void Dispose() override {}
    Record GeneratePersistentData() const override { return _record; }
    void LoadPersistentData(const Record& record) override { _record = record; }

protected:
    Record _record;
};

class PendingOffers : public PendingSystem<Offers::IOffersSystem, Offers::OffersSystemPersistentData> {
public:
    void Tick(float) override {}
    bool IsActive(const std::string&) const override { return false; }
};

class PendingSpinningWheel
    : public PendingSystem<SpinningWheel::ISpinningWheelSystem, SpinningWheel::SpinningWheelPersistentModel>,
      public SpinningWheel::ISpinningWheelUseCases {
public:
    bool IsSpinningWheelAvailable() const override { return false; }
    bool HasDailyFreeSpin() const override { return false; }
    int AvailableAdSpins() const override { return 0; }
    int MaxAdSpins() const override { return 0; }
    const std::vector<SpinningWheel::SpinningWheelRewardModel>& Rewards() const override { return _rewards; }
    int NextAdTimeElapsed() const override { return 0; }
    bool HasCooldown() const override { return false; }
    void Tick(float) override {}
    int GetSecondsUntilNextAdSpin() const override { return 0; }
    void LaunchSpinningWheel(Callback<void(const SpinningWheel::SpinningWheelRewardModel&)>,
                             Callback<void()> onError) override
    {
        onError();
    }

private:
    std::vector<SpinningWheel::SpinningWheelRewardModel> _rewards;
};

/// There always is a video, and it counts as watched the moment it is asked for.
class PendingVideos : public Videos::IVideoSystem {
public:
    bool HasNoAds() const override { return _record.hasNoAds; }
    int TotalVideosWatched() const override { return 0; }
    bool IsVideoAvailable() const override { return true; }
    void ShowVideo(const std::string& context, Callback<void()> onVideoWatched, Callback<void()>) override
    {
        Log::Info("#Video# The game has no videos yet: none was shown for {}", context);
        onVideoWatched();
    }
    void EnableNoAds() override { _record.hasNoAds = true; }
    Videos::VideoPersistentModel GeneratePersistenceData() const override { return _record; }
    void LoadPersistenceData(const Videos::VideoPersistentModel& record) override { _record = record; }

private:
    Videos::VideoPersistentModel _record;
};

class PendingProgressGoals : public PendingSystem<ProgressGoals::IOstProgressGoalsSystem,
                                                  ProgressGoals::OstProgressGoalExtraDataModel> {
public:
    void Tick(float) override {}
    std::string GetCurrentGoal() const override { return {}; }
    void SendEvolutionCompleted(int) override {}
    void SendStartEvent() override {}
    void AddSession() override {}
};

class PendingTutorialProgress : public Tutorials::ITutorialProgressService {
public:
    Tutorials::TutorialsPersistentData GeneratePersistentData() const override { return _record; }
    void LoadPersistentData(const Tutorials::TutorialsPersistentData& record) override { _record = record; }

private:
    Tutorials::TutorialsPersistentData _record;
};

/// Without tutorials all of them are done.
class PendingTutorials : public Tutorials::ITutorialsSystem {
public:
    bool IsAnyTutorialRunning() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void Enable() override {}
    bool TryStartTutorial(const std::string&) override { return false; }
    bool TryStartAnyTutorial() override { return false; }
    bool IsTutorialCompleted(const std::string&) const override { return true; }
    bool IsTutorialRunning(const std::string&) const override { return false; }
};

class PendingDialog : public Dialog::IDialogService {
public:
    bool IsVisible() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
};

class PendingPointerHint : public PointerHint::IContextualPointerHintSystem {
public:
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    void OnActionPerformed(PointerHint::eContextualPointerHintActionId) override {}
    void CheckCurrentHintAvailabilty() override {}
};

/// Nobody collects records of what players do yet.
class PendingGameEvents : public GameEvents::IBiGameEvents {
public:
    void EnqueueGoalDurationEvent() override {}
    void EnqueueGoalEvent() override {}
    void EnqueueResourceEvent(GameEvents::eResourceEventType, double, const std::string&,
                              const std::string&) override
    {}
};

/// No script listens yet.
class PendingTxtEvents : public TextCommands::ITxtEventService {
public:
    void SendEvent(const std::string&) override {}
};

} // namespace Velmora
