#pragma once

#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/attribution/AttributionPorts.h"

namespace Velmora {
class Container;
class Device;
class StoredSettings;
namespace Consent {
struct IConsentService;
}
} // namespace Velmora

namespace Velmora::Analytics {

class AnalyticsSettings;
class AppsFlyerAnalyticsProvider;
struct IAppAnalyticsService;
struct ICrashReporter;
struct IGameAnalyticsService;
struct ISocialEventsService;

/// Base of those who speak to one service each: where they override nothing, the service hears nothing.
class AnalyticsProvider : public IAnalyticsProvider {
public:
    void Initialize(const std::string&, const std::string&) override {}
    void SetUserId(const std::string&) override {}
    void SetCurrencyCode(const std::string&) override {}
    void Resume() override {}
    bool SendEventToAppsflyer(const IEvent&) override { return false; }
};

/// Speaks to the service that counts events. The example for others: a port, its stand-in in
/// `RecordedServices.cpp`, and how each event is told in `EventTable.cpp`.
class GameAnalyticsProvider : public AnalyticsProvider {
public:
    void Inject(Container& container);
    void Initialize(const std::string& country, const std::string& continent) override;
    bool SendEvent(const IEvent& event) override;

private:
    IGameAnalyticsService* _service = nullptr;
    AnalyticsSettings* _analyticsSettings = nullptr;
    Device* _device = nullptr;
};

/// Speaks to the analytics of the device's system, and to its crash reporter. Drops what comes before its
/// start.
class FirebaseAnalyticsProvider : public AnalyticsProvider {
public:
    void Inject(Container& container);
    void Initialize(const std::string& country, const std::string& continent) override;
    void SetUserId(const std::string& publicId) override;
    bool SendEvent(const IEvent& event) override;

    bool IsInitialized = false;

private:
    void TellConsent();

    IAppAnalyticsService* _service = nullptr;
    ICrashReporter* _crashReporter = nullptr;
    Consent::IConsentService* _consent = nullptr;
};

/// Speaks to the social network that shows adverts for the game.
class FacebookAnalyticsProvider : public AnalyticsProvider {
public:
    void Inject(Container& container);
    void Initialize(const std::string& country, const std::string& continent) override;
    void Resume() override;
    bool SendEvent(const IEvent& event) override;

private:
    ISocialEventsService* _service = nullptr;
    AnalyticsSettings* _analyticsSettings = nullptr;
    Device* _device = nullptr;
};

/// Tells developers, in the log, what the player's country means for his consent.
class EditorAnalyticsProvider : public AnalyticsProvider {
public:
    void Initialize(const std::string& country, const std::string& continent) override;
    /// The kinds that developers follow: the features' log takes them, which writes nothing.
    bool SendEvent(const IEvent& event) override;
};

struct AnalyticsConsentRegionCheck {
    /// Whether the law there wants the player asked.
    static bool CountryRequireConsent(const std::string& countryCode, const std::string& continentCode);
};

/// The one receiver that features see. Hands each event to the services that want it.
class AnalyticsController : public IAnalyticsProvider, public IAnalyticsAppsFlyerInfo {
public:
    void Inject(Container& container);

    void Initialize(const std::string& country, const std::string& continent) override;
    void SetUserId(const std::string& publicId) override;
    void SetCurrencyCode(const std::string& currencyCode) override;
    void Resume() override;
    bool SendEvent(const IEvent& event) override;
    bool SendEventToAppsflyer(const IEvent& event) override;
    std::string GetAppsFlyerId() const override;

private:
    GameAnalyticsProvider* GameAnalytics = nullptr;
    FacebookAnalyticsProvider* FacebookAnalytics = nullptr;
    AppsFlyerAnalyticsProvider* AppsFlyerAnalytics = nullptr;
    FirebaseAnalyticsProvider* FirebaseAnalytics = nullptr;
    EditorAnalyticsProvider* _editorAnalytics = nullptr;
    AnalyticsSettings* _analyticsSettings = nullptr;
    Device* _device = nullptr;
    StoredSettings* _storedSettings = nullptr;
};

} // namespace Velmora::Analytics
