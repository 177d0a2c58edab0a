/*
 * Starts the analytics once the lookup of the player's country has answered, and passes each
 * return from the background on to them. The task completes inside the callbacks, so it stays open
 * until then. A failed lookup still starts the analytics, with "N/A" for both places.
 */
#include "telemetry/analytics/TaskInitAnalytics.h"

#include "engine/base/Container.h"
#include "server/account/GeoIpPorts.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Analytics {

void TaskInitAnalytics::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_analyticsController, _callGeoIp);
}

void TaskInitAnalytics::DoStart()
{
    dontRunAgain = true;
    _callGeoIp->Localize({this,
                          [this](const Server::GeoIpResult& result) {
                              _analyticsController->Initialize(result.country.value_or(""), "--");
                              Complete();
                          }},
                         {this, [this] {
                              _analyticsController->Initialize("N/A", "N/A");
                              Complete();
                          }});
}

void TaskInitAnalytics::OnPause(bool isPaused)
{
    if (!isPaused) {
        _analyticsController->Resume();
    }
}

} // namespace Velmora::Analytics
