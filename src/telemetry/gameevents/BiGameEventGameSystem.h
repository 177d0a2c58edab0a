#pragma once

#include "engine/scene/Component.h"

namespace Velmora {
class Clock;
}

namespace Velmora::GameEvents {

struct IBiGameEvents;
struct IBiGameEventSystem;

/// Counts the seconds in which somebody plays.
class ActiveTimeTracker {
public:
    explicit ActiveTimeTracker(const Clock& clock) : _clock(clock) {}

    void Pause(bool pauseStatus);
    double GetActiveTime() const;
    void ResetActiveTime() { pausedDuration = Now(); }

private:
    /// Stands still in a pause: in a window without focus the game goes on.
    double Now() const;

    const Clock& _clock;
    bool _isPaused = false;
    double timeAtPause = 0;
    double pausedDuration = 0;
};

/// Drives the queue of records, and notes how long the player has played whenever he turns away.
class BiGameEventGameSystem : public Component {
public:
    void Inject(Container& container) override;
    void OnCreated() override;
    void OnUpdate(float deltaTime) override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override;
    void OnDestroyed() override;

    /// There once the scene is awake.
    ActiveTimeTracker& GoalSessionActiveTimeTracker() const { return *_goalSessionActiveTimeTracker; }

private:
    IBiGameEventSystem* _biGameEventSystem = nullptr;
    IBiGameEvents* _biGameEventUseCases = nullptr;
    Clock* _clock = nullptr;
    std::unique_ptr<ActiveTimeTracker> _sessionActiveTimeTracker;
    std::unique_ptr<ActiveTimeTracker> _goalSessionActiveTimeTracker;
    bool _hasFocus = true;
};

} // namespace Velmora::GameEvents
