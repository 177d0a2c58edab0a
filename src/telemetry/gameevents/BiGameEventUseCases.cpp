/*
 * Turns what happens in the game into named events with number values and text parameters, and
 * queues them in the event system. Many methods only choose a name and order the data for Enqueue,
 * which asks the system for its provider at each call and drops the event if there is none. The
 * playtime and goal duration events are built by hand, because one goes to another queue method
 * and the other reads fields of the base model. Inject must run first, since the pointers it fills
 * are used unchecked.
 */
#include "telemetry/gameevents/BiGameEventUseCases.h"

#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"
#include "engine/scene/Scenes.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/gameevents/BiGameEventGameSystem.h"
#include "telemetry/gameevents/BiGameEventModel.h"

namespace Velmora::GameEvents {

void BiGameEventUseCases::Inject(Container& container)
{
    container.Fill(_biGameEventSystem, _gameDynamicModel, _coreServerSettings, _scenes);
}

std::optional<int> BiGameEventUseCases::SessionCount() const
{
    // A missing statistic gives an empty result, so a caller can tell it from a count of 0. The
    // event methods put 0 in its place.
    const auto* statistic = _gameDynamicModel->statistics.Find("NUM_SESSIONS");
    return statistic ? std::optional(statistic->int_value) : std::nullopt;
}

void BiGameEventUseCases::Enqueue(const char* name, std::vector<double> values, Parameters parameters)
{
    if (IBiGameEventModelProvider* provider = _biGameEventSystem->DataProvider()) {
        // The provider fills the base model. Only the name, values and parameters are replaced
        // here, and whatever else it has set goes along.
        BiGameEventModel event = provider->CreateEventModelBase();
        event.event_name = name;
        event.event_values = std::move(values);
        event.event_params = std::move(parameters);
        _biGameEventSystem->EnqueueEvent(event);
    }
}

void BiGameEventUseCases::StartSession()
{
    const std::optional<int> count = SessionCount();
    // With 4 remembered and a count of 5, the start is queued and 5 is remembered. A second call
    // that still finds 5 does nothing.
    if (count != _lastSessionCount) {
        _lastSessionCount = count.value_or(0);
        EnqueueSessionStart();
        // Comes after the enqueue, so that the new session start is already in the queue.
        _biGameEventSystem->ForceSendEvents();
    }
}

void BiGameEventUseCases::EnqueueSessionStart()
{
    Enqueue("session_start", {static_cast<double>(SessionCount().value_or(0))}, {});
}

void BiGameEventUseCases::EnqueueEndSessionEvent(double sessionTime)
{
    if (IBiGameEventModelProvider* provider = _biGameEventSystem->DataProvider()) {
        BiGameEventModel event = provider->CreateEventModelBase();
        event.event_name = "playtime";
        // The order carries the meaning: first the time, then the session count.
        event.event_values = {sessionTime, static_cast<double>(SessionCount().value_or(0))};
        event.event_params = {_coreServerSettings->Session()};
        // Session events have their own entry into the system, which is why Enqueue is not used
        // here.
        _biGameEventSystem->EnqueueSessionEvent(event);
    }
}

void BiGameEventUseCases::EnqueueGoalDurationEvent()
{
    IBiGameEventModelProvider* provider = _biGameEventSystem->DataProvider();
    // The scenes are searched only when there is a provider, so the one check below covers both
    // pointers.
    const auto* gameSystem = provider ? _scenes->FindAny<BiGameEventGameSystem>() : nullptr;
    if (!gameSystem) {
        return;
    }
    ActiveTimeTracker& tracker = gameSystem->GoalSessionActiveTimeTracker();
    BiGameEventModel event = provider->CreateEventModelBase();
    event.event_name = "ingoal_time";
    event.event_values = {tracker.GetActiveTime(), static_cast<double>(SessionCount().value_or(0))};
    // The session must stay in third place. Without a subgoal the second place stays empty instead
    // of being left out.
    event.event_params = {event.current_goal, std::nullopt, _coreServerSettings->Session()};
    if (!event.current_subgoals.empty()) {
        event.event_params[1] = event.current_subgoals.front();
    }
    _biGameEventSystem->EnqueueEvent(event);
    // The next event counts from here. A call that returned early has not touched the tracker, so
    // no time is lost by it.
    tracker.ResetActiveTime();
}

void BiGameEventUseCases::EnqueueGoalEvent()
{
    Enqueue("goal_reached", {}, {});
}

void BiGameEventUseCases::EnqueueResourceEvent(eResourceEventType eventType, double amount,
                                               const std::string& resource,
                                               const std::vector<std::string>& parameters)
{
    // Whatever is not SINK is reported as "earn".
    EnqueueAbout(eventType == eResourceEventType::SINK ? "sink" : "earn", resource, {amount}, parameters);
}

void BiGameEventUseCases::EnqueueAbout(const char* name, const std::string& subject,
                                       const std::vector<double>& values,
                                       const std::vector<std::string>& parameters)
{
    // The resource "wood" with the parameters {"shop"} becomes {"wood", "shop"}.
    Parameters all{subject};
    all.insert(all.end(), parameters.begin(), parameters.end());
    Enqueue(name, values, std::move(all));
}

void BiGameEventUseCases::EnqueueUniqueObjectiveEvent(const std::string& objective,
                                                      const std::vector<double>& values,
                                                      const std::vector<std::string>& parameters)
{
    IBiGameEventModelProvider* provider = _biGameEventSystem->DataProvider();
    // The provider decides whether this objective is recorded; if it says no, nothing is queued.
    // The multiple variant below queues without asking.
    if (provider && provider->ShouldStoreUniqueEvent(objective)) {
        EnqueueAbout("unique_objective", objective, values, parameters);
    }
}

void BiGameEventUseCases::EnqueueMultipleObjectiveEvent(const std::string& objective,
                                                        const std::vector<double>& values,
                                                        const std::vector<std::string>& parameters)
{
    EnqueueAbout("multiple_objective", objective, values, parameters);
}

void BiGameEventUseCases::EnqueueRewardedAdEvent(double price, const std::vector<std::string>& parameters)
{
    // The iterator pair copies each string into an optional one, which is what Parameters holds.
    Enqueue("ad_rewarded", {price}, {parameters.begin(), parameters.end()});
}

void BiGameEventUseCases::EnqueueInterstitialAdEvent(double price, const std::vector<std::string>& parameters)
{
    Enqueue("ad_interstitial", {price}, {parameters.begin(), parameters.end()});
}

void BiGameEventUseCases::EnqueueBannerAdEvent(double price)
{
    Enqueue("ad_banner", {price}, {});
}

void BiGameEventUseCases::EnqueueErrorEvent(const std::string& errorMessage, const std::string& stackTrace,
                                            const std::string& errorType)
{
    Enqueue("error", {}, {errorMessage, stackTrace, errorType});
}

} // namespace Velmora::GameEvents
