#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "kernel/messaging/IMessageBus.h"

namespace Velmora::Achievements {

/// An achievement as the device's game service knows it.
struct PlatformAchievement {
    std::string nativeId;
    bool completed = false;
    /// 0 to 100.
    double percentCompleted = 0;
};

/// Keeps the achievements of whoever is signed in with the device's game service.
struct IPlatformAchievements {
    using OnEnd = Callback<void(bool hasSucceeded)>;
    /// None when they could not be had.
    using OnLoaded = Callback<void(const std::vector<PlatformAchievement>* achievements)>;

    virtual ~IPlatformAchievements() = default;
    virtual void LoadAchievements(const OnLoaded& onLoaded) = 0;
    virtual void ReportProgress(const std::string& nativeId, double percent, const OnEnd& onEnd) = 0;
    virtual void IncrementAchievement(const std::string& nativeId, int steps, const OnEnd& onEnd) = 0;
};

/// Knows what the service calls the game's achievements.
struct IAchievementsContainer {
    virtual ~IAchievementsContainer() = default;
    /// Empty for one that it does not know.
    virtual std::string GetAchivementNativeId(const std::string& name) const = 0;
};

/// Unlocks achievements and adds to them, by the names that the game gives them.
struct IAchievementSystem {
    virtual ~IAchievementSystem() = default;
    virtual bool IsUnlocked(const std::string& id) const = 0;
    /// True when it was sent; whether it has arrived the bus tells.
    virtual bool Unlock(const std::string& id) = 0;
    virtual bool AddProgress(const std::string& id, int progressDelta) = 0;
    /// 0 to 100.
    virtual double GetProgress(const std::string& id) const = 0;
    /// None when it is not known or not loaded yet.
    virtual const PlatformAchievement* FindAchievement(const std::string& id) const = 0;
};

/// The service has confirmed something.
struct AchievementEvent : IMessageBusEvent {
    AchievementEvent(std::string id, std::string nativeId) : Id(std::move(id)), NativeId(std::move(nativeId))
    {}
    std::string Id;
    std::string NativeId;
};
struct AchievementUnlockedEvent : AchievementEvent {
    using AchievementEvent::AchievementEvent;
};
struct AchievementProgressUpdatedEvent : AchievementEvent {
    AchievementProgressUpdatedEvent(std::string id, std::string nativeId, int progressDelta)
        : AchievementEvent(std::move(id), std::move(nativeId)), ProgressDelta(progressDelta)
    {}
    int ProgressDelta;
};

} // namespace Velmora::Achievements
