/*
 * An analytics provider that ignores its setup and reports each event as sent. Overriding
 * `SendEvent` is enough to watch both ways of sending, since the other one calls it.
 */
#pragma once

#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {

/// Analytics of which only the events matter.
struct FakeAnalytics : Analytics::IAnalyticsProvider {
    void Initialize(const std::string&, const std::string&) override {}
    void SetUserId(const std::string&) override {}
    void SetCurrencyCode(const std::string&) override {}
    void Resume() override {}
    bool SendEvent(const Analytics::IEvent&) override { return true; }
    bool SendEventToAppsflyer(const Analytics::IEvent& event) override { return SendEvent(event); }
};

} // namespace Velmora
