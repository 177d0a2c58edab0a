/*
 * Binds a small set of analytics in which AnalyticsRecorder stands behind IAnalyticsProvider, next
 * to one ServiceRecorder and the settings. Code that asks for the interface, such as
 * TaskInitAnalytics, needs no change when another provider is bound in its place.
 */
#include "telemetry/analytics/DIAnalyticsInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Types.h"
#include "telemetry/analytics/AnalyticsRecorder.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "telemetry/analytics/TaskInitAnalytics.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Analytics {

void DIAnalyticsInstaller::Describe(Fields& fields)
{
    fields("settings", settings);
}

void DIAnalyticsInstaller::InstallBindings(Container& container)
{
    BindSettings(container, settings);
    container.Single<Telemetry::ServiceRecorder>();
    container.Single<AnalyticsRecorder, IAnalyticsProvider>();
}

void AddAnalyticsTypes(Types& types)
{
    types.Add<AnalyticsSettings, DIAnalyticsInstaller, TaskInitAnalytics>();
}

} // namespace Velmora::Analytics
