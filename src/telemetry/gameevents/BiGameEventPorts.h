#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"

namespace Velmora::GameEvents {

struct BiGameEventModel;

enum class eResourceEventType { SINK = 0, EARN = 1 };

/// Notes what the player did. Features call it at the moments that count; until the game says how it stands,
/// nothing is noted.
struct IBiGameEvents {
    virtual ~IBiGameEvents() = default;
    virtual void EnqueueSessionStart() = 0;
    /// How long the player has played since the start, in seconds.
    virtual void EnqueueEndSessionEvent(double sessionTime) = 0;
    /// The time that the player has spent on this goal so far.
    virtual void EnqueueGoalDurationEvent() = 0;
    virtual void EnqueueGoalEvent() = 0;
    /// The amount is the balance afterwards.
    virtual void EnqueueResourceEvent(eResourceEventType eventType, double amount,
                                      const std::string& resource,
                                      const std::vector<std::string>& parameters) = 0;
    /// Something that every player does once, such as a lesson.
    virtual void EnqueueUniqueObjectiveEvent(const std::string& objective, const std::vector<double>& values,
                                             const std::vector<std::string>& parameters) = 0;
    /// Something that is done again and again: the values add up.
    virtual void EnqueueMultipleObjectiveEvent(const std::string& objective,
                                               const std::vector<double>& values,
                                               const std::vector<std::string>& parameters) = 0;
    /// A rewarded video was watched to its end. The price is what it earned.
    virtual void EnqueueRewardedAdEvent(double price, const std::vector<std::string>& parameters) = 0;
    virtual void EnqueueInterstitialAdEvent(double price, const std::vector<std::string>& parameters) = 0;
    virtual void EnqueueBannerAdEvent(double price) = 0;
    virtual void EnqueueErrorEvent(const std::string& errorMessage, const std::string& stackTrace,
                                   const std::string& errorType) = 0;
};

/// Says how the game stands, for the records of what players do.
struct IBiGameEventModelProvider {
    virtual ~IBiGameEventModelProvider() = default;
    virtual std::string GetCurrentGoal() = 0;
    virtual std::vector<std::string> GetCurrentSubGoals() = 0;
    virtual bool GetNoAds() = 0;
    virtual std::int32_t GetAdsViewed() = 0;
    virtual std::vector<std::string> GetPlayerTags() = 0;
    virtual std::int32_t GetVariant() = 0;
    virtual OrderedMap<double> GetCurrentResources() = 0;
    /// A record that says all of this, and nothing yet of what happened.
    virtual BiGameEventModel CreateEventModelBase() = 0;
    virtual bool ShouldStoreUniqueEvent(const std::string& eventName) = 0;
};

/// The queue of such records, which travels to the server with its calls.
struct IBiGameEventSystem {
    virtual ~IBiGameEventSystem() = default;
    /// The server decides. While it is off the queue takes, sends and says nothing.
    virtual bool SystemActive() const = 0;
    /// The records to send, as a JSON list.
    virtual std::string SerializedEvents() = 0;
    /// None until the game has one.
    virtual IBiGameEventModelProvider* DataProvider() = 0;
    /// A call that carries records is on its way.
    virtual bool SendingEvents() const = 0;
    virtual void EnableAutoSend() = 0;
    virtual void DisableAutoSend() = 0;
    /// Begins with what the last run could not send.
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Who hands it over takes it back before it goes.
    virtual void SetDataProvider(IBiGameEventModelProvider* provider) = 0;
    virtual void PrintAllData() = 0;
    virtual void EnqueueEvent(const BiGameEventModel& event) = 0;
    /// Takes the place of what was noted for the same session. It travels once that session is over.
    virtual void EnqueueSessionEvent(const BiGameEventModel& event) = 0;
    /// Drops what has arrived.
    virtual void CleanEvents() = 0;
    virtual void SetSendingFlag(bool isSending) = 0;
    virtual void MarkEventsAsSending() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual void SaveData() = 0;
    virtual void ForceSendEvents() = 0;
};

} // namespace Velmora::GameEvents
