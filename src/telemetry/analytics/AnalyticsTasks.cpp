/*
 * Holds two start-up tasks that other code can reach only through the types added by
 * AddAnalyticsTasks. The first asks where the player is and starts the analytics with the answer,
 * or with placeholders if the lookup fails. The second names the player to the services and sends
 * its daily events when the stored day is not today's. Both set nothing up in their constructors,
 * so Inject has to run before DoStart.
 */
#include <fmt/format.h>

#include "data/tables/OstGameStaticModel.h"
#include "engine/Device.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "server/account/GeoIpPorts.h"
#include "server/account/LocalUser.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserController.h"
#include "telemetry/analytics/AnalyticsController.h"
#include "telemetry/analytics/DIAnalyticsControllerInstaller.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/attribution/AppsFlyerCollectors.h"

namespace Velmora::Analytics {
namespace {

/// Starts the analytics with the player's country, and tells them of each return from the background.
class TaskInitAnalytics : public Task {
public:
    void Inject(Container& container) override { container.Fill(_analyticsController, _callGeoIp); }
    void OnPause(bool isPaused) override
    {
        if (!isPaused) {
            _analyticsController->Resume();
        }
    }

protected:
    void DoStart() override;

private:
    IAnalyticsProvider* _analyticsController = nullptr;
    Server::ICallGeoIp* _callGeoIp = nullptr;
};

// Complete is called in the two callbacks and not here, so the task stays open until the lookup
// has answered in one way or the other.
void TaskInitAnalytics::DoStart()
{
    dontRunAgain = true;
    _callGeoIp->Localize({this,
                          [this](const Server::GeoIpResult& result) {
                              // A lookup that succeeds without a country gives an empty text,
                              // while a failed one gives "N/A", so the two cases stay apart. The
                              // continent is not taken from the result.
                              _analyticsController->Initialize(result.country.value_or(""), "--");
                              Complete();
                          }},
                         {this, [this] {
                              _analyticsController->Initialize("N/A", "N/A");
                              Complete();
                          }});
}

/// Tells the services who plays and, once a day, with what.
class TaskTrackAppLaunch : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_analyticsController, _gameStaticModel, _userController, _appsflyerAnalytics);
        container.Fill(_gameAnalyticsProvider, _progressCollector, _storedSettings, _clock, _device);
    }

protected:
    void DoStart() override;

private:
    // The value under this key is the day of the last daily report, not a yes or no.
    static constexpr const char* FIRST_SESSION_KEY = "af_first_session_send";

    IAnalyticsProvider* _analyticsController = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Server::UserController* _userController = nullptr;
    AppsFlyerAnalyticsProvider* _appsflyerAnalytics = nullptr;
    GameAnalyticsProvider* _gameAnalyticsProvider = nullptr;
    OstPreInitializeAppsFlyerProgressCollector* _progressCollector = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Clock* _clock = nullptr;
    Device* _device = nullptr;
};

void TaskTrackAppLaunch::DoStart()
{
    // This comes before the SESSION event, because SetAdditionalData attaches nothing while a
    // collector is missing.
    _appsflyerAnalytics->SetProgressCollector(_progressCollector);
    _analyticsController->SetUserId(Server::PublicId(_storedSettings->GetText(Server::LOCAL_USER_ID)));
    const std::chrono::sys_days date = _clock->LocalDate();
    // The day is written as a count from 1 January 1970, so 1 January 2024 becomes "19723". It is
    // the local date, so a new day begins at the player's own midnight.
    const std::string today = fmt::format("{}", date.time_since_epoch().count());
    // The test is for a different day, not a later one, so a device clock that is set back also
    // leads to a new report.
    if (_storedSettings->GetText(FIRST_SESSION_KEY) != today) {
        _gameAnalyticsProvider->SendEvent(
            DesignEvent(_device->Facts().is64Bit ? "64Bits" : "32Bits", {}, {"CPU"}, std::nullopt));
        OrderedMap<std::string> amounts;
        for (const auto& [id, resource] : _gameStaticModel->resources) {
            amounts[id] = fmt::format("{}", _userController->GetResourceAmount(id));
        }
        _appsflyerAnalytics->SendEvent(DesignEvent("SESSION", amounts, {}, 0.0f));
        // The day is stored after both events. If one of them throws, the day stays unmarked and a
        // later run tries again.
        _storedSettings->SetText(FIRST_SESSION_KEY, today);
    }
    Complete();
}

} // namespace

void AddAnalyticsTasks(Types& types)
{
    types.Add<TaskInitAnalytics, TaskTrackAppLaunch>();
}

} // namespace Velmora::Analytics
