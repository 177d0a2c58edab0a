/*
 * Spreads analytics events over several outside services, each wrapped in a provider that decides
 * whether it may send. A provider passes the event to Tell with a pointer to its own member of
 * EventTellings, which selects how that service is told. AnalyticsController sits in front: it
 * starts the providers with the player's country and continent, then routes each event by its
 * exact type. Initialize has to come before the events, because the Firebase provider refuses them
 * until then. The returned bools are merged only from the providers whose answer counts.
 */
#include "telemetry/analytics/AnalyticsController.h"

#include <algorithm>
#include <typeinfo>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "server/account/LocalUser.h"
#include "telemetry/analytics/AnalyticsServicePorts.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "telemetry/analytics/EventTable.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/consent/ConsentPorts.h"

namespace Velmora::Analytics {

// ---- game analytics

void GameAnalyticsProvider::Inject(Container& container)
{
    container.Fill(_service, _analyticsSettings, _device);
}

void GameAnalyticsProvider::Initialize(const std::string&, const std::string&)
{
    _service->Initialize();
    _service->SubscribeToAdImpressions();
}

// The answer is true whether the event was told, refused by Tell or held back by the settings, so
// callers learn nothing from it.
bool GameAnalyticsProvider::SendEvent(const IEvent& event)
{
    if (_analyticsSettings->AreAnalyticsEnabled(_device->Facts().isDebugBuild)) {
        Tell(*_service, event, &EventTellings::gameAnalytics);
    }
    return true;
}

// ---- app analytics

void FirebaseAnalyticsProvider::Inject(Container& container)
{
    container.Fill(_service, _crashReporter, _consent);
}

void FirebaseAnalyticsProvider::Initialize(const std::string& country, const std::string& continent)
{
    Log::Info("#Firebase# Initializing analytics");
    // Consent is told before IsInitialized is set, so no event passes through this provider ahead
    // of it. Elsewhere the service gets no consent call from here.
    if (AnalyticsConsentRegionCheck::CountryRequireConsent(country, continent)) {
        TellConsent();
    }
    IsInitialized = true;
}

// One answer covers all four purposes: they are granted together or denied together.
void FirebaseAnalyticsProvider::TellConsent()
{
    const bool isGranted = _consent->IsObtained();
    for (const char* purpose : {"analytics_storage", "ad_storage", "ad_user_data", "ad_personalization"}) {
        _service->SetConsent(purpose, isGranted);
    }
    Log::Info("#Firebase# Consent status set to {}", isGranted ? "Granted" : "Denied");
}

// The id goes to the crash reporter as a custom key and not to the analytics service. It does not
// wait for Initialize.
void FirebaseAnalyticsProvider::SetUserId(const std::string& publicId)
{
    _crashReporter->SetCustomKey("UserId", publicId);
}

bool FirebaseAnalyticsProvider::SendEvent(const IEvent& event)
{
    // Before Initialize the && stops at the flag, so Tell is not called, and the event is dropped
    // with false rather than queued.
    return IsInitialized && Tell(*_service, event, &EventTellings::appAnalytics);
}

// ---- the social network

void FacebookAnalyticsProvider::Inject(Container& container)
{
    container.Fill(_service, _analyticsSettings, _device);
}

void FacebookAnalyticsProvider::Initialize(const std::string&, const std::string&)
{
    if (_service->IsInitialized()) {
        _service->ActivateApp();
    } else {
        // The app is activated only once the service calls back. The lambda copies the service
        // pointer instead of capturing this, so it doesn't depend on the provider.
        _service->Initialize(Callback<void()>([service = _service] { service->ActivateApp(); }));
    }
}

void FacebookAnalyticsProvider::Resume()
{
    // When the start is still under way nothing is lost by skipping, as the callback given in
    // Initialize activates the app.
    if (_service->IsInitialized()) {
        _service->ActivateApp();
    }
}

bool FacebookAnalyticsProvider::SendEvent(const IEvent& event)
{
    // Being switched off counts as success, so true comes back without a call to Tell. Otherwise
    // the result is Tell's own.
    return !_analyticsSettings->AreAnalyticsEnabled(_device->Facts().isDebugBuild) ||
           Tell(*_service, event, &EventTellings::social);
}

// ---- the log

bool AnalyticsConsentRegionCheck::CountryRequireConsent(const std::string& countryCode,
                                                        const std::string& continentCode)
{
    static constexpr const char* _CountryCodesWithRequiredConsent[]{
        "AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE", "GR", "HU", "IE",
        "IT", "LV", "LT", "LU", "MT", "NL", "PL", "PT", "RO", "SK", "SI", "ES", "SE"};
    const auto* end = std::end(_CountryCodesWithRequiredConsent);
    // Both codes must match, in capitals. "FR" with "EU" gives true; "CH" with "EU" gives false
    // because the list lacks it, and "N/A" for the continent gives false whatever the country.
    return continentCode == "EU" &&
           std::find(std::begin(_CountryCodesWithRequiredConsent), end, countryCode) != end;
}

void EditorAnalyticsProvider::Initialize(const std::string& country, const std::string& continent)
{
    Log::Info("#geoip# {}{} ({})",
              AnalyticsConsentRegionCheck::CountryRequireConsent(country, continent)
                  ? "Detected required consent beacuse the player is in "
                  : "Player DO NOT require consent beacuse they are in ",
              country, continent);
}

bool EditorAnalyticsProvider::SendEvent(const IEvent& event)
{
    // On a reference to a polymorphic type typeid yields the class of the actual object. The match
    // is exact, so a class derived from one of these would be answered with false.
    const std::type_info& kind = typeid(event);
    return kind == typeid(DesignEvent) || kind == typeid(ResourceEvent) || kind == typeid(ErrorEvent) ||
           kind == typeid(BusinessEvent) || kind == typeid(VideoAdEvent);
}

// ---- all of them

void AnalyticsController::Inject(Container& container)
{
    container.Fill(GameAnalytics, FacebookAnalytics, AppsFlyerAnalytics, FirebaseAnalytics, _editorAnalytics);
    container.Fill(_analyticsSettings, _device, _storedSettings);
}

void AnalyticsController::Initialize(const std::string& country, const std::string& continent)
{
    GameAnalytics->Initialize(country, continent);
    FacebookAnalytics->Initialize(country, continent);
    FirebaseAnalytics->Initialize(country, continent);
    _editorAnalytics->Initialize(country, continent);
    if (_storedSettings->GetText(Server::LOCAL_USER_ID).empty()) { // the device has never registered
        // Sent at every start until a user id is stored. The 0.0f is a real value, not the same as
        // leaving the value out.
        AppsFlyerAnalytics->SendEvent(DesignEvent("INIT", {}, {}, 0.0f));
    }
}

void AnalyticsController::SetUserId(const std::string& publicId)
{
    // The other providers inherit an empty SetUserId, so calling them would do nothing.
    AppsFlyerAnalytics->SetUserId(publicId);
    FirebaseAnalytics->SetUserId(publicId);
}

void AnalyticsController::SetCurrencyCode(const std::string& currencyCode)
{
    AppsFlyerAnalytics->SetCurrencyCode(currencyCode);
}

void AnalyticsController::Resume()
{
    FacebookAnalytics->Resume();
}

// With analytics off, nobody is called and the answer is true. Otherwise a DesignEvent goes to
// game analytics and Firebase, and other kinds also go to Facebook and AppsFlyer. Only Firebase
// and Facebook shape the result: a LoginEvent sent before Firebase has started returns false even
// if Facebook took it.
bool AnalyticsController::SendEvent(const IEvent& event)
{
    if (!_analyticsSettings->AreAnalyticsEnabled(_device->Facts().isDebugBuild)) {
        return true;
    }
    GameAnalytics->SendEvent(event);
    const bool wasLogged = FirebaseAnalytics->SendEvent(event);
    // The exact type check is what makes the static_cast below valid.
    if (typeid(event) == typeid(DesignEvent)) {
        // There are far too many of them for the others. This one tells them that the player is back.
        if (static_cast<const DesignEvent&>(event).Name == "AWAKE") {
            AppsFlyerAnalytics->SendEvent(event);
        }
        // Facebook was not asked, so Firebase's answer stands alone.
        return wasLogged;
    }
    // Kept in a local instead of being chained with &&, so that Facebook and AppsFlyer still get
    // the event after Firebase has refused it.
    const bool wasShared = FacebookAnalytics->SendEvent(event);
    AppsFlyerAnalytics->SendEvent(event);
    return wasLogged && wasShared;
}

bool AnalyticsController::SendEventToAppsflyer(const IEvent& event)
{
    // The provider's own result is dropped, so the true below doesn't say that the event was
    // taken.
    AppsFlyerAnalytics->SendEvent(event);
    return true;
}

std::string AnalyticsController::GetAppsFlyerId() const
{
    return AppsFlyerAnalytics->GetAppsFlyerId();
}

} // namespace Velmora::Analytics
