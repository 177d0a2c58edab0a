#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"

namespace Velmora::GameEvents {

enum class eResourceEventType { SINK = 0, EARN = 1 };

/// Notes what the player did. Features call it at the moments that count.
struct IBiGameEvents {
    virtual ~IBiGameEvents() = default;
    /// The time that the player has spent on this goal so far.
    virtual void EnqueueGoalDurationEvent() = 0;
    virtual void EnqueueGoalEvent() = 0;
    /// The amount is the balance afterwards.
    virtual void EnqueueResourceEvent(eResourceEventType eventType, double amount,
                                      const std::string& resource, const std::string& context) = 0;
    /// Something that every player does once, such as a lesson.
    virtual void EnqueueUniqueObjectiveEvent(const std::string& objective, const std::vector<int>& values,
                                             const std::vector<std::string>& parameters) = 0;
    /// A rewarded video was watched to its end. The price is what it earned.
    virtual void EnqueueRewardedAdEvent(double price, const std::vector<std::string>& parameters) = 0;
};

/// Says how the game stands, for the records of what players do.
struct IBiGameEventModelProvider {
    virtual ~IBiGameEventModelProvider() = default;
    virtual std::string GetCurrentGoal() = 0;
    virtual std::vector<std::string> GetCurrentSubGoals() = 0;
    virtual bool GetNoAds() = 0;
    virtual std::int32_t GetAdsViewed() = 0;
    virtual std::int32_t GetVariant() = 0;
    virtual OrderedMap<double> GetCurrentResources() = 0;
};

/// The queue of such records, which travels to the server with its calls.
struct IBiGameEventSystem {
    virtual ~IBiGameEventSystem() = default;
    virtual bool SystemActive() const = 0;
    /// The records to send, as a JSON list.
    virtual std::string SerializedEvents() = 0;
    /// None until the game has one.
    virtual IBiGameEventModelProvider* DataProvider() = 0;
    /// A call that carries records is on its way.
    virtual bool SendingEvents() const = 0;
    virtual void SetSendingFlag(bool isSending) = 0;
    virtual void MarkEventsAsSending() = 0;
    /// Drops what has arrived.
    virtual void CleanEvents() = 0;
};

} // namespace Velmora::GameEvents
