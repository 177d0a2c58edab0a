#pragma once

#include <functional>

#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Analytics {

class AppsFlyerAnalyticsProvider;
struct IAppAnalyticsService;
struct IGameAnalyticsService;
struct ISocialEventsService;

/// Tells a service of an event in that service's words. False when the service could not take it.
template <class Service>
using Telling = std::function<bool(Service&, const IEvent&)>;

/// How each service is told of one kind of event. A service without a way is told nothing, and that is fine.
struct EventTellings {
    Telling<IGameAnalyticsService> gameAnalytics;
    Telling<IAppAnalyticsService> appAnalytics;
    Telling<ISocialEventsService> social;
    Telling<AppsFlyerAnalyticsProvider> attribution;
};

/// Goes by the exact type of the event.
const EventTellings& TellingsOf(const IEvent& event);

template <class Service>
bool Tell(Service& service, const IEvent& event, Telling<Service> EventTellings::*column)
{
    const Telling<Service>& tell = TellingsOf(event).*column;
    return !tell || tell(service, event);
}

} // namespace Velmora::Analytics
