/*
 * Measures how long somebody has played and turns changes of focus into queued records.
 * `OnCreated` must run before the first change of focus, since it builds both trackers from the
 * injected clock. Each update ticks the queue, and each loss of focus notes the played time and
 * saves.
 */
#include "telemetry/gameevents/BiGameEventGameSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::GameEvents {

double ActiveTimeTracker::Now() const
{
    return _isPaused ? timeAtPause : _clock.RealTime();
}

// `_isPaused` changes last because `Now` must still answer for the old state; a second pause thus
// keeps the first `timeAtPause`. Paused at 100 and resumed at 130, it adds 30, so at 150 the
// active time is 120.
void ActiveTimeTracker::Pause(bool pauseStatus)
{
    if (pauseStatus) {
        timeAtPause = Now();
    } else {
        pausedDuration += _clock.RealTime() - Now();
    }
    _isPaused = pauseStatus;
    Log::Info("ACTIVE TIMER. <color=#FF1010>Paused {}</color>", pausedDuration);
}

double ActiveTimeTracker::GetActiveTime() const
{
    const double time = Now() - pausedDuration;
    Log::Info("ACTIVE TIMER. <color=#10FF10>Active time {}</color>", time);
    return time;
}

void BiGameEventGameSystem::Inject(Container& container)
{
    container.Fill(_biGameEventSystem, _biGameEventUseCases, _clock);
}

void BiGameEventGameSystem::OnCreated()
{
    _sessionActiveTimeTracker = std::make_unique<ActiveTimeTracker>(*_clock);
    _goalSessionActiveTimeTracker = std::make_unique<ActiveTimeTracker>(*_clock);
    _biGameEventSystem->Initialize();
}

void BiGameEventGameSystem::OnUpdate(float deltaTime)
{
    _biGameEventSystem->Tick(deltaTime);
}

void BiGameEventGameSystem::OnFocus(bool hasFocus)
{
    _hasFocus = hasFocus;
    // Pausing comes first, so that the time noted below stands still; saving comes last, so that
    // what was just noted is stored too.
    _sessionActiveTimeTracker->Pause(!hasFocus);
    _goalSessionActiveTimeTracker->Pause(!hasFocus);
    if (!hasFocus) {
        _biGameEventUseCases->EnqueueEndSessionEvent(_sessionActiveTimeTracker->GetActiveTime());
        _biGameEventUseCases->EnqueueGoalDurationEvent();
        _biGameEventSystem->SaveData();
    }
}

/// A phone takes the focus away before it ends a game; whoever closes a window ends it at once.
void BiGameEventGameSystem::OnQuit()
{
    if (_hasFocus) {
        OnFocus(false);
    }
}

void BiGameEventGameSystem::OnDestroyed()
{
    _biGameEventSystem->Dispose();
}

} // namespace Velmora::GameEvents
