#pragma once

#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {

/// Reports to nobody.
class PendingAnalytics : public Analytics::IAnalyticsProvider {
public:
    bool SendEvent(const Analytics::IEvent&) override { return true; }
};

} // namespace Velmora
