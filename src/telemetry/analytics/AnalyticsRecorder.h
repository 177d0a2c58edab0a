/*
 * Declares the analytics provider that DIAnalyticsInstaller binds as IAnalyticsProvider, so that
 * TaskInitAnalytics reaches it through that interface alone. The recorder, the settings and the
 * device are held by raw pointers and not owned. They are null in a fresh object, so injection has
 * to come before use.
 */
#pragma once

#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {
class Container;
class Device;
namespace Telemetry {
class ServiceRecorder;
}
} // namespace Velmora

namespace Velmora::Analytics {

class AnalyticsSettings;

/// Notes all reports, as long as no service takes them.
class AnalyticsRecorder : public IAnalyticsProvider {
public:
    void Inject(Container& container);

    void Initialize(const std::string& country, const std::string& continent) override;
    void SetUserId(const std::string& userId) override;
    void SetCurrencyCode(const std::string& currencyCode) override;
    void Resume() override;
    bool SendEvent(const IEvent& event) override;
    bool SendEventToAppsflyer(const IEvent& event) override;

private:
    bool Record(const char* service, const IEvent& event);

    Telemetry::ServiceRecorder* _recorder = nullptr;
    AnalyticsSettings* _settings = nullptr;
    Device* _device = nullptr;
};

} // namespace Velmora::Analytics
