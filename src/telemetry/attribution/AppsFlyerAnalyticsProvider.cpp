/*
 * Carries events and facts about the player to the AppsFlyer service, and logs what comes back
 * about installs and opened links. SetUp hands over the keys and StartAnalytics begins the
 * reporting; each takes effect once, and the caller has to keep them in that order. SendEvent
 * refreshes the additional data and then goes through the event table, whose functions call back
 * into Send or SendAsItIs on this same object.
 */
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"

#include <fmt/format.h>

#include "data/tables/OstGameStaticModel.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "telemetry/analytics/EventTable.h"

namespace Velmora::Analytics {

// Like the three callbacks after it, this one only writes the text to the log. Nothing is parsed
// or kept.
void AppsFlyerGameObject::didReceiveConversionData(const std::string& data)
{
    Log::Info("#AppsFlyer# didReceiveConversionData: {}", data);
}

void AppsFlyerGameObject::didReceiveConversionDataWithError(const std::string& error)
{
    Log::Info("#AppsFlyer# didReceiveConversionDataWithError: {}", error);
}

void AppsFlyerGameObject::onAppOpenAttribution(const std::string& data)
{
    Log::Info("#AppsFlyer# onAppOpenAttribution: {}", data);
}

void AppsFlyerGameObject::onAppOpenAttributionFailure(const std::string& error)
{
    Log::Info("#AppsFlyer# onAppOpenAttributionFailure: {}", error);
}

void AppsFlyerAnalyticsProvider::Inject(Container& container)
{
    container.Fill(_service, _settings, _gameObject, _analyticsSettings, _device, _gameStaticModel);
    // The collectors may be missing at this point and be set later, so SetAdditionalData checks
    // them at each use.
    container.FillOptional(_playerTagCollector, _progressCollector, _statisticsCollector);
}

// The platform is only a word for the log. The member pointer picks which app id of the settings
// is used, so one function serves platforms whose ids differ.
void AppsFlyerAnalyticsProvider::SetUp(const char* platform, std::string AppsFlyerSettings::*appId)
{
    if (_initialized) {
        return;
    }
    Log::Info("#AppsFlyer# Initializing for {}.", platform);
    _service->Initialize(_settings->AppKey, _settings->*appId, *_gameObject);
    // Lets the service read the player's consent choices as kept under the TCF standard. It
    // belongs before Start, so that the first report can already carry them.
    _service->EnableTCFDataCollection();
    Log::Info("#AppsFlyer# Initialization done.");
    // Set last, so if Initialize throws, a later call tries again.
    _initialized = true;
}

void AppsFlyerAnalyticsProvider::EnableDebug()
{
    Log::Info("#AppsFlyer# Enabling debug for AppsFlyer.");
    _service->EnableDebug();
}

void AppsFlyerAnalyticsProvider::StartAnalytics()
{
    if (!_started) {
        _service->Start();
        _started = true;
    }
}

void AppsFlyerAnalyticsProvider::SetUserId(const std::string& publicId)
{
    Log::Info("#AppsFlyer# Setting user ID");
    _service->SetCustomerUserId(publicId);
}

void AppsFlyerAnalyticsProvider::SetCurrencyCode(const std::string& code)
{
    Log::Info("#AppsFlyer# Setting currency code as {}", code);
    _service->SetCurrencyCode(code);
}

bool AppsFlyerAnalyticsProvider::SendEvent(const IEvent& event)
{
    // The switch is asked for each event, and only here: a direct call to Send or SendAsItIs goes
    // past it. The answer is true in every case, so neither a switched-off build nor a refused
    // event shows up as a failure to the caller.
    if (_analyticsSettings->AreAnalyticsEnabled(_device->Facts().isDebugBuild)) {
        // This has to come before Tell, because the service attaches the data to events sent after
        // it is set.
        SetAdditionalData();
        Tell(*this, event, &EventTellings::attribution);
    }
    return true;
}

std::string AppsFlyerAnalyticsProvider::GetAppsFlyerId() const
{
    return _service->GetId();
}

void AppsFlyerAnalyticsProvider::SetAdditionalData()
{
    const auto isThere = [](const void* collector, const char* name) {
        if (!collector) {
            // The name fills both places, so "PlayerTagCollector" gives "No
            // IAppsFlyerPlayerTagCollector provided, use SetPlayerTagCollector or inject it."
            Log::Error("FATAL ERROR: No IAppsFlyer{0} provided, use Set{0} or inject it.", name);
        }
        return collector != nullptr;
    };
    // The checks stop at the first missing collector, so only that one is logged. With any of them
    // missing no data is set at all, but the event itself is still sent.
    if (!isThere(_playerTagCollector, "PlayerTagCollector") ||
        !isThere(_progressCollector, "ProgressCollector") ||
        !isThere(_statisticsCollector, "StatisticsCollector")) {
        return;
    }
    // The service takes texts only. This format ignores the device's language, so 1.5 is "1.5"
    // everywhere and never "1,5".
    const auto text = [](auto number) { return fmt::format("{}", number); };
    const OrderedMap<std::string> data{{"player_tag_1", _playerTagCollector->GetPlayerTag1()},
                                       {"player_tag_2", _playerTagCollector->GetPlayerTag2()},
                                       {"player_tag_3", _playerTagCollector->GetPlayerTag3()},
                                       {"player_tag_4", _playerTagCollector->GetPlayerTag4()},
                                       {"current_goal", _progressCollector->GetCurrentGoal()},
                                       {"first_version", text(_statisticsCollector->GetFirstVersion())},
                                       {"total_purchases", text(_statisticsCollector->GetTotalPurchases())},
                                       {"sessions", text(_statisticsCollector->GetTotalSessions())},
                                       {"bought_gems", text(_statisticsCollector->GetBoughtGems())},
                                       {"earned_gems", text(_statisticsCollector->GetEarnedGems())},
                                       {"spent_gems", text(_statisticsCollector->GetSpentGems())},
                                       {"ads_viewed", text(_statisticsCollector->GetAdsViewed())},
                                       {"total_usd", text(_statisticsCollector->GetTotalUsd())}};
    Log::Info("#AppsFlyer# Setting additional data as:");
    for (const auto& [key, value] : data) {
        Log::Info("#AppsFlyer# {}={}", key, value);
    }
    _service->SetAdditionalData(data);
}

void AppsFlyerAnalyticsProvider::Send(const std::string& name, OrderedMap<std::string> parameters)
{
    // The map was taken by value, so the caller's own stays as it was. An "af_param_1" that the
    // caller had filled in is overwritten.
    parameters["af_param_1"] = _device->Facts().version;
    SendAsItIs(name, parameters);
}

void AppsFlyerAnalyticsProvider::SendAsItIs(const std::string& name,
                                            const OrderedMap<std::string>& parameters)
{
    _service->SendEvent(name, parameters);
}

bool AppsFlyerAnalyticsProvider::IsPremium(const std::string& resource) const
{
    // An unknown resource has no model and counts as not premium, so AttributeSpending reports
    // nothing for it.
    const GameData::ResourceStaticModel* model = _gameStaticModel->GetResource(resource);
    return model && model->premium;
}

} // namespace Velmora::Analytics
