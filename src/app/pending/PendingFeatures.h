#pragma once

#include <string>
#include <vector>

#include "engine/base/Container.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "telemetry/goals/ProgressGoalsPersistence.h"
#include "telemetry/goals/ProgressGoalsPorts.h"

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

/// Nobody collects records of what players do yet.
class PendingGameEvents : public GameEvents::IBiGameEvents {
public:
    void EnqueueGoalDurationEvent() override {}
    void EnqueueGoalEvent() override {}
    void EnqueueResourceEvent(GameEvents::eResourceEventType, double, const std::string&,
                              const std::string&) override
    {}
    void EnqueueUniqueObjectiveEvent(const std::string&, const std::vector<int>&,
                                     const std::vector<std::string>&) override
    {}
    void EnqueueRewardedAdEvent(double, const std::vector<std::string>&) override {}
};

} // namespace Velmora
