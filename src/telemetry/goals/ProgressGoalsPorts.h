#pragma once

#include <string>

namespace Velmora::ProgressGoals {

struct OstProgressGoalExtraDataModel;

/// Tells the server what the player has reached.
struct IProgressGoalsSystem {
    virtual ~IProgressGoalsSystem() = default;
    /// Adverts were bought away.
    virtual void SendNoAdsConverted() = 0;
    /// An advert has earned something. The information is a JSON text.
    virtual void SendAdViewed(double revenue, const std::string& extraInfo) = 0;
};

/// Reports how long the player took from one building to the next.
struct IOstProgressGoalsSystem {
    virtual ~IOstProgressGoalsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual std::string GetCurrentGoal() const = 0;
    virtual void SendEvolutionCompleted(int level) = 0;
    virtual void SendStartEvent() = 0;
    virtual void SendNoAdsConverted() = 0;
    virtual void AddSession() = 0;
    virtual OstProgressGoalExtraDataModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const OstProgressGoalExtraDataModel& data) = 0;
};

} // namespace Velmora::ProgressGoals
