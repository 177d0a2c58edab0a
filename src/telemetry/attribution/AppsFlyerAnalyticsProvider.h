#pragma once

#include "engine/scene/Component.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "telemetry/analytics/AnalyticsController.h"

namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::Analytics {

/// The game's account with the attribution service.
class AppsFlyerSettings : public ProjectWideSettings<AppsFlyerSettings> {
public:
    void Describe(Fields& fields) override
    {
        fields("AndroidId", AndroidId)("AppKey", AppKey)("AppleId", AppleId);
    }

    std::string AndroidId;
    /// Empty in the repository; the installer fills it in.
    std::string AppKey;
    std::string AppleId;
};

/// Hears from the service which advert has led here. That decides nothing: the game's server finds the
/// campaign.
class AppsFlyerGameObject : public Component, public IConversionDataReceiver {
public:
    void didReceiveConversionData(const std::string& data) override;
    void didReceiveConversionDataWithError(const std::string& error) override;
    void onAppOpenAttribution(const std::string& data) override;
    void onAppOpenAttributionFailure(const std::string& error) override;
};

/// Speaks to the service that knows which campaign has brought the player, and tells it with each event how
/// he stands.
class AppsFlyerAnalyticsProvider : public AnalyticsProvider, public IAnalyticsAppsFlyerInfo {
public:
    void Inject(Container& container);

    void Initialize(const std::string&, const std::string&) override
    {
        SetUp("Android", &AppsFlyerSettings::AndroidId);
    }
    /// In its place on the other platform.
    void InitializeForIOS() { SetUp("iOS", &AppsFlyerSettings::AppleId); }
    void EnableDebug();
    void SetUserId(const std::string& publicId) override;
    void SetCurrencyCode(const std::string& code) override;
    bool SendEvent(const IEvent& event) override;
    std::string GetAppsFlyerId() const override;

    void StartAnalytics();
    void SetAdditionalData();
    void SetPlayerTagCollector(IAppsFlyerPlayerTagCollector* collector) { _playerTagCollector = collector; }
    void SetProgressCollector(IAppsFlyerProgressCollector* collector) { _progressCollector = collector; }
    void SetStatisticsCollector(IAppsFlyerStatisticsCollector* collector)
    {
        _statisticsCollector = collector;
    }

    /// With the version of the game.
    void Send(const std::string& name, OrderedMap<std::string> parameters);
    void SendAsItIs(const std::string& name, const OrderedMap<std::string>& parameters);
    bool IsPremium(const std::string& resource) const;

private:
    void SetUp(const char* platform, std::string AppsFlyerSettings::*appId);

    IAttributionService* _service = nullptr;
    AppsFlyerSettings* _settings = nullptr;
    AppsFlyerGameObject* _gameObject = nullptr;
    AnalyticsSettings* _analyticsSettings = nullptr;
    Device* _device = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    IAppsFlyerPlayerTagCollector* _playerTagCollector = nullptr;
    IAppsFlyerProgressCollector* _progressCollector = nullptr;
    IAppsFlyerStatisticsCollector* _statisticsCollector = nullptr;
    bool _initialized = false;
    bool _started = false;
};

} // namespace Velmora::Analytics
