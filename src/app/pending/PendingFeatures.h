#pragma once

#include <map>
#include <string>

#include "economy/cards/CardsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPersistence.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "engine/base/Container.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/chests/ChestsPersistence.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPersistence.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/timetravels/TimeTravelsPersistence.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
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
#include "world/levels/LevelsPorts.h"
#include "world/timedjobs/TimedJobsPorts.h"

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

private:
    Record _record;
};

class PendingWheelbarrows : public PendingSystem<Wheelbarrows::IWheelbarrowsSystem,
                                                 Wheelbarrows::WheelbarrowsSystemPersistentData> {
public:
    const std::vector<Wheelbarrows::IWheelbarrowController*>& Wheelbarrows() const override { return _none; }
    void SetCurrentLevel(int) override {}
    void ClearWheelbarrows() override {}

private:
    std::vector<Wheelbarrows::IWheelbarrowController*> _none;
};

class PendingMysteryBoxes : public PendingSystem<MysteryBoxes::IMysteryBoxesSystem,
                                                 MysteryBoxes::MysteryBoxesSystemPersistentData> {
public:
    void Tick(float, bool) override {}
    void SetCurrentLevel(int) override {}
    bool Claim(const std::string&) override { return false; }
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
    void Tick(float) override {}
};

class PendingTimeTravels
    : public PendingSystem<TimeTravels::ITimeTravelsSystem, TimeTravels::TimeTravelsSystemPersistentModel> {};

class PendingFreeChests : public PendingSystem<GachaChests::IFreeGachaChestsSystem,
                                               std::optional<GachaChests::FreeGachaChestsPersistentModel>> {
public:
    void Tick(float) override {}
    bool HasAvailableFreeGachaChests() const override { return false; }
};

/// Instead of what a chest holds it brings four fragments of common cards, unseen, and the game goes on.
class PendingChests : public GachaChests::IGachaChestsOpening {
public:
    void Inject(Container& container) { container.Fill(_cardsSystem, _levelsSystem); }
    void LaunchGachaChest(const std::string& gachaChestId, GachaChests::eRewardsMenuType,
                          Callback<void()> onComplete, Callback<void()> onRewardsAdded) override
    {
        for (int i = 0; i < 4 && !gachaChestId.empty(); ++i) {
            DealFragment();
        }
        onRewardsAdded();
        onComplete();
    }

private:
    /// To the card that has got the fewest so far.
    void DealFragment()
    {
        std::map<int, std::string> cardsByFragments;
        for (const Cards::ICardController* card : _cardsSystem->Cards()) {
            const Cards::CardModel& model = card->Model();
            int fragments = model.Fragments;
            for (int level = 1; level <= model.Level; ++level) {
                fragments += model.GetFragmentsToLevelUp(level);
            }
            if (model.StaticModel->Rarity == "COMMON" &&
                model.StaticModel->UnlockAtLevel <= _levelsSystem->Model().CurrentLevel) {
                cardsByFragments.emplace(fragments, model.Id());
            }
        }
        if (!cardsByFragments.empty()) {
            _cardsSystem->AddFragments(cardsByFragments.begin()->second, 1);
        }
    }

    Cards::ICardsSystem* _cardsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

class PendingBonusX2 : public BonusX2::IBonusX2UseCases {
public:
    bool IsX2Available() const override { return false; }
};

class PendingVideos : public Videos::IVideoSystem {
public:
    bool HasNoAds() const override { return _record.hasNoAds; }
    bool IsVideoAvailable() const override { return false; }
    void ShowVideo(const std::string&, Callback<void()>, Callback<void()> onVideoCanceled) override
    {
        onVideoCanceled();
    }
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

/// Without tutorials all of them are done, but for the one that keeps the button of a menu locked which does
/// not exist yet.
class PendingTutorials : public Tutorials::ITutorialsSystem {
public:
    bool IsAnyTutorialRunning() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void Enable() override {}
    bool TryStartTutorial(const std::string&) override { return false; }
    bool TryStartAnyTutorial() override { return false; }
    bool IsTutorialCompleted(const std::string& id) const override { return id != "TUTORIAL_SHOP"; }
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

class PendingTimedJobs : public TimedJobs::ITimedJobsSystem {
public:
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
};

} // namespace Velmora
