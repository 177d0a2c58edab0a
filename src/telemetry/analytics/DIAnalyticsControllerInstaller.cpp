/*
 * Binds the full set of analytics: the recorded services, one provider for each outside service,
 * the collectors that feed AppsFlyer, and AnalyticsController as the IAnalyticsProvider that the
 * tasks talk to. AddAnalyticsTypes registers the installer with its settings and then adds the
 * tasks through AddAnalyticsTasks.
 */
#include "telemetry/analytics/DIAnalyticsControllerInstaller.h"

#include "engine/base/Container.h"
#include "engine/files/Secrets.h"
#include "engine/scene/Types.h"
#include "telemetry/analytics/AnalyticsController.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/attribution/AppsFlyerCollectors.h"
#include "telemetry/recorder/RecordedServices.h"

namespace Velmora::Analytics {

void DIAnalyticsControllerInstaller::Describe(Fields& fields)
{
    fields("analyticsSettings", analyticsSettings)("appsFlyerSettings", appsFlyerSettings);
    // InstallBindings dereferences this object without a check, so it is required here.
    fields.Required("appsFlyerGameObject", appsFlyerGameObject);
}

void DIAnalyticsControllerInstaller::InstallBindings(Container& container)
{
    Telemetry::RecordedServicesInstaller::InstallBindings(container);
    container.Single<GameAnalyticsProvider>();
    container.Single<FacebookAnalyticsProvider>();
    container.Single<AppsFlyerAnalyticsProvider>();
    BindSettings(container, appsFlyerSettings);
    // A key that is already in the settings wins, and only an empty one is filled from the
    // secrets. BindSettings has to come first because the pointer is used right after it, and the
    // key has to be in place before AppsFlyerAnalyticsProvider::SetUp reads it.
    if (appsFlyerSettings->AppKey.empty()) {
        appsFlyerSettings->AppKey = container.Get<Secrets>().Get("attribution_key");
    }
    container.Instance(*appsFlyerGameObject);
    container.Single<AppsFlyerStatisticsCollector, IAppsFlyerStatisticsCollector>();
    container.Single<AppsFlyerPlayerTagCollector, IAppsFlyerPlayerTagCollector>();
    container.Single<OstPreInitializeAppsFlyerProgressCollector, IAppsFlyerProgressCollector>();
    container.Single<FirebaseAnalyticsProvider>();
    container.Single<EditorAnalyticsProvider>();
    container.Single<AnalyticsController, IAnalyticsProvider, IAnalyticsAppsFlyerInfo>();
    BindSettings(container, analyticsSettings);
}

void AddAnalyticsTypes(Types& types)
{
    types.Add<AnalyticsSettings, AppsFlyerGameObject, AppsFlyerSettings, DIAnalyticsControllerInstaller>();
    AddAnalyticsTasks(types);
}

} // namespace Velmora::Analytics
