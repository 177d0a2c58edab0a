#pragma once

#include <string>

namespace Velmora::Server {
class CallHandler;
}

namespace Velmora::ProgressGoals {

struct OstProgressGoalExtraDataModel;

/// Tells the server what the player has reached.
struct IProgressGoalsSystem {
    virtual ~IProgressGoalsSystem() = default;
    virtual void SendGoal(const std::string& goalId) = 0;
    /// The data is a JSON text. What is empty is left out.
    virtual void SendGoalWithExtraData(const std::string& goalId, const std::string& extraData,
                                       const std::string& tag2, const std::string& tag3,
                                       const std::string& tag4, const Server::CallHandler& onSuccess,
                                       const Server::CallHandler& onFail) = 0;
    /// Adverts were bought away.
    virtual void SendNoAdsConverted() = 0;
    /// An advert has earned something. The information is a JSON text.
    virtual void SendAdViewed(double revenue, const std::string& extraInfo) = 0;
    virtual void SendEventCompletedWithExtraData(const std::string& eventId, const std::string& extraData,
                                                 const std::string& tag2, const std::string& tag3,
                                                 const std::string& tag4,
                                                 const Server::CallHandler& onSuccess,
                                                 const Server::CallHandler& onFail) = 0;
};

/// Reports how long the player took from one building to the next.
struct IOstProgressGoalsSystem {
    virtual ~IOstProgressGoalsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void ResetGoalData() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual std::string GetCurrentGoal() const = 0;
    virtual void SendEvolutionCompleted(int level) = 0;
    virtual void SendStartEvent() = 0;
    virtual void SendNoAdsConverted() = 0;
    virtual void AddSession() = 0;
    virtual OstProgressGoalExtraDataModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const OstProgressGoalExtraDataModel& data) = 0;
};

/// Names the goal that the player is after.
struct IOstProgressGoalsService {
    virtual ~IOstProgressGoalsService() = default;
    virtual std::string GetCurrentGoalID() const = 0;
};

} // namespace Velmora::ProgressGoals
