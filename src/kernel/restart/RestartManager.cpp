/*
 * Starts the restart graph on request or on a sync error, and keeps two switches and a last touch
 * time for the minimized and inactivity checks, which are made by others. Restart and
 * DisableRestart change the switches directly, while EnableRestart goes through the setter that
 * also renews the touch time. Independently, a routine begun at the first update compares the
 * local date with a stored one and sends an analytics event when they differ.
 */
#include "kernel/restart/RestartManager.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/SceneObject.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/profile/ProfilePorts.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {
namespace {

constexpr const char* LAST_AWAKE_KEY_DAY = "af_awake_event_sent";

} // namespace

void RestartManager::Describe(Fields& fields)
{
    fields("restartTasks", restartTasks);
}

void RestartManager::Inject(Container& container)
{
    container.Fill(_messageBus, _analyticsProvider, _storedSettings, _clock);
}

void RestartManager::OnCreated()
{
    if (!restartTasks) {
        restartTasks = Object().Get<TaskManager>();
    }
    _messageBus->SubscribeToGlobalBus<Server::SyncErrorEvent>({this, &RestartManager::OnSyncError});
}

void RestartManager::OnFirstUpdate()
{
    StartRoutine(ReportEachDay());
}

void RestartManager::OnDestroyed()
{
    _messageBus->UnSubscribeFromGlobalBus<Server::SyncErrorEvent>({this, &RestartManager::OnSyncError});
}

void RestartManager::Restart()
{
    if (!restartTasks) {
        throw std::logic_error("there is no task manager to restart the game with");
    }
    // Back to the state of a newly made manager: the minimized check is on, and the inactivity
    // check waits until something enables it. A failed start above leaves both as they were.
    _isMinimizedCheckDisabled = false;
    _isInactivityCheckDisabled = true;
    restartTasks->StartTasks();
}

void RestartManager::EnableRestart()
{
    _isMinimizedCheckDisabled = false;
    SetInactivityCheckDisabled(false);
}

void RestartManager::DisableRestart()
{
    _isMinimizedCheckDisabled = true;
    _isInactivityCheckDisabled = true;
}

void RestartManager::SetInactivityCheckDisabled(bool isDisabled)
{
    _isInactivityCheckDisabled = isDisabled;
    if (!isDisabled) {
        // Without this, the time spent with the check disabled would count as inactivity as soon
        // as it is enabled.
        _lastTouchTime = _clock->GameTime();
    }
}

void RestartManager::OnSyncError(const Server::SyncErrorEvent&)
{
    Log::Error("Sync Error event received");
    Restart();
}

Routine RestartManager::ReportEachDay()
{
    const Seconds interval{90};
    while (true) {
        // The wait comes first, so a session shorter than 90 seconds reports nothing.
        co_await interval;
        ReportAwake();
    }
}

void RestartManager::ReportAwake()
{
    const std::chrono::year_month_day date = _clock->LocalDate();
    const std::string today =
        fmt::format("{:04}-{:02}-{:02}", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                    static_cast<unsigned>(date.day()));
    // Any other date counts as a new day, also an earlier one after the clock was set back.
    if (_storedSettings->GetText(LAST_AWAKE_KEY_DAY) != today) {
        _analyticsProvider->SendEvent(Analytics::DesignEvent("AWAKE", {}, {}, 0.0f));
        _storedSettings->SetText(LAST_AWAKE_KEY_DAY, today);
    }
}

} // namespace Velmora
