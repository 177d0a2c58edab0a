#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "monetization/chests/ChestsPersistence.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/videos/VideosPersistence.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPersistence.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "telemetry/goals/ProgressGoalsPersistence.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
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

class PendingFreeChests : public PendingSystem<GachaChests::IFreeGachaChestsSystem,
                                               std::optional<GachaChests::FreeGachaChestsPersistentModel>> {
public:
    const std::deque<std::string>& AvailableFreeGachaChests() const override { return _chests; }
    bool CanBeSkipped() const override { return false; }
    float TimeElapsed() const override { return 0; }
    float NextTime() const override { return 0; }
    int AvailableDequeues() const override { return 0; }
    int MaxDequeueStack() const override { return 0; }
    void Tick(float) override {}
    void GenerateChest() override {}
    std::optional<std::string> DequeueFreeGachaChest() override { return {}; }
    void SkipCooldown() override {}
    bool HasAvailableFreeGachaChests() const override { return false; }

private:
    std::deque<std::string> _chests;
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

/// Only tells the server of adverts, which nobody else counts.
class PendingProgressGoals : public PendingSystem<ProgressGoals::IOstProgressGoalsSystem,
                                                  ProgressGoals::OstProgressGoalExtraDataModel>,
                             public ProgressGoals::IProgressGoalsSystem {
public:
    void Inject(Container& container) { container.Fill(_callFactory); }
    void SendNoAdsConverted() override
    {
        _callFactory->Create<Server::Reports::CallNoAdsConverted>()->Call();
    }
    void SendAdViewed(double revenue, const std::string& extraInfo) override
    {
        const auto call = _callFactory->Create<Server::Reports::CallAdViewed>();
        call->Revenue = revenue;
        call->ExtraInfo = extraInfo;
        call->Call();
    }
    void Tick(float) override {}
    std::string GetCurrentGoal() const override { return {}; }
    void SendEvolutionCompleted(int) override {}
    void SendStartEvent() override {}
    void AddSession() override {}

private:
    Server::CallFactory* _callFactory = nullptr;
};

class PendingTutorialProgress : public Tutorials::ITutorialProgressService {
public:
    void Complete(const std::string&) override {}
    bool IsCompleted(const std::string&) const override { return true; }
    Tutorials::TutorialsPersistentData GeneratePersistentData() const override { return _record; }
    void LoadPersistentData(const Tutorials::TutorialsPersistentData& record) override { _record = record; }

private:
    Tutorials::TutorialsPersistentData _record;
};

/// Without tutorials all of them are done, but for the one that keeps the button of a menu locked which does
/// not exist yet.
class PendingTutorials : public Tutorials::ITutorialsSystem {
public:
    Tutorials::TutorialController* ActiveTutorial() const override { return nullptr; }
    bool IsAnyTutorialRunning() const override { return false; }
    bool AreTutorialsEditorDisabled() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void Enable() override {}
    bool TryStartTutorial(const std::vector<std::string>&) override { return false; }
    bool TryStartTutorial(const std::string&) override { return false; }
    bool TryStartAnyTutorial() override { return false; }
    void CompleteActiveTutorial() override {}
    bool IsTutorialCompleted(const std::string& id) const override { return id != "TUTORIAL_SHOP"; }
    bool IsTutorialRunning(const std::string&) const override { return false; }
    int GetTutorialIndex(const std::string&) const override { return 0; }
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
    void EnqueueRewardedAdEvent(double, const std::vector<std::string>&) override {}
};

/// No script listens yet.
class PendingTxtEvents : public TextCommands::ITxtEventService {
public:
    void AddListener(TextCommands::ITxtEventReceiver&) override {}
    void RemoveListener(TextCommands::ITxtEventReceiver&) override {}
    void SendEvent(const std::string&) override {}
    bool HasBeenFired(const std::string&) const override { return false; }
};

} // namespace Velmora
