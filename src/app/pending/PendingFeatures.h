#pragma once

#include <string>
#include <vector>

#include "engine/base/Container.h"
#include "monetization/offers/OffersPersistence.h"
#include "monetization/offers/OffersPorts.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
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

/// Without tutorials all of them are done.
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
    bool IsTutorialCompleted(const std::string&) const override { return true; }
    bool IsTutorialRunning(const std::string&) const override { return false; }
    int GetTutorialIndex(const std::string&) const override { return 0; }
};

class PendingDialog : public Dialog::IDialogService {
public:
    bool IsVisible() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void FinishCurrentDialog() override {}
    void Show(Callback<void()> onComplete) override { onComplete(); }
    void Hide(Callback<void()> onComplete) override { onComplete(); }
    void SetBoxData(const Dialog::DialogBoxData&) override {}
    void SetBoxOffset(Vec2) override {}
    void SetColors(const std::string&) override {}
    void ShowExtraImage(const std::string&) override {}
    void HideExtraImage() override {}
    void ShowArrow() override {}
    void HideArrow() override {}
    void ShowMessage(const Dialog::DialogMessageData&, const Dialog::DialogTitleData*,
                     Callback<void()> onLineDispatched) override
    {
        onLineDispatched();
    }
    void ShowMessage(const Dialog::DialogMessageData&, const Dialog::DialogTitleData*,
                     const Dialog::DialogBoxData&, Callback<void()> onLineDispatched) override
    {
        onLineDispatched();
    }
    const Dialog::DialogCharacterData* GetActiveCharacterData(const std::string&) const override
    {
        return nullptr;
    }
    void ShowCharacter(const Dialog::DialogCharacterData&) override {}
    void HideCharacter(const std::string&, Dialog::eCharacterAlignment) override {}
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
