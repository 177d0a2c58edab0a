/*
 * Implements the game's ports to outside services by writing each operation to a shared recorder
 * instead of calling a real SDK. Where the game expects an answer, such as a consent status, a
 * sign-in or a push token, the class gets it from the recorder through Ask, which takes a
 * callback, or Answer, which returns at once. Some classes also hold a little state, so that later
 * questions agree with earlier calls: flags for what is initialized, a counter of ids, a list of
 * achievements. The installer at the end binds each class to the port that the rest of the game
 * asks for.
 */
#include "telemetry/recorder/RecordedServices.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "kernel/utils/Texts.h"
#include "server/account/AuthenticationPorts.h"
#include "telemetry/achievements/AchievementsPorts.h"
#include "telemetry/analytics/AnalyticsServicePorts.h"
#include "telemetry/attribution/AttributionPorts.h"
#include "telemetry/consent/ConsentPorts.h"
#include "telemetry/notifications/LocalPushNotificationApi.h"
#include "telemetry/recorder/ServiceRecorder.h"
#include "telemetry/review/ReviewPorts.h"
#include "telemetry/support/SupportPorts.h"

namespace Velmora::Telemetry {
namespace {

/// Base of the stand-ins: one line in the log for each operation.
class RecordedService : public Tracked {
public:
    // Not virtual, so a class that needs more has to hide it and call it by name, as
    // RecordedAttribution does.
    void Inject(Container& container) { container.Fill(_recorder); }

protected:
    explicit RecordedService(const char* name) : _name(name) {}

    // The arguments are names and values by turns, such as "id", id, or a single JSON object that
    // brings its own names.
    template <class... Arguments>
    void Record(const char* operation, const Arguments&... arguments)
    {
        _recorder->Record(_name, operation, arguments...);
    }

    // Names the service both in the log and in questions to the recorder, so a change here also
    // changes which answers are found. Only the pointer is kept, hence the text must outlive the
    // object, as a string literal does.
    const char* _name;
    ServiceRecorder* _recorder = nullptr;
};

class RecordedGameAnalytics : public RecordedService, public Analytics::IGameAnalyticsService {
public:
    RecordedGameAnalytics() : RecordedService("gameAnalytics") {}

    void Initialize() override { Record("initialize"); }
    void SubscribeToAdImpressions() override { Record("subscribeToAdImpressions"); }
    void AddDesignEvent(const std::string& name, std::optional<float> value) override
    {
        // The optional goes on as it is, so the recorder itself has to cope with an event without
        // a value.
        Record("design", "name", name, "value", value);
    }
    // Without receipt and signature, which are as good as money.
    void AddBusinessEvent(const std::string& currency, std::int32_t amount, const std::string& itemType,
                          const std::string& itemId, const std::string& cartType, const std::string&,
                          const std::string&) override
    {
        Record("business", "currency", currency, "amount", amount, "itemType", itemType, "itemId", itemId,
               "cartType", cartType);
    }
    void AddResourceEvent(const std::string& flow, const std::string& currency, float amount,
                          const std::string& itemType, const std::string& itemId) override
    {
        Record("resource", "flow", flow, "currency", currency, "amount", amount, "itemType", itemType,
               "itemId", itemId);
    }
    void AddErrorEvent(const std::string& severity, const std::string& message) override
    {
        Record("error", "severity", severity, "message", message);
    }
    void AddAdEvent(const std::string& action, const std::string& type, const std::string& network,
                    const std::string& placement) override
    {
        Record("ad", "action", action, "type", type, "network", network, "placement", placement);
    }
};

class RecordedAppAnalytics : public RecordedService, public Analytics::IAppAnalyticsService {
public:
    RecordedAppAnalytics() : RecordedService("appAnalytics") {}

    void SetConsent(const std::string& purpose, bool isGranted) override
    {
        Record("setConsent", "purpose", purpose, "isGranted", isGranted);
    }
    // The name of the event becomes the operation in the log. The result is always true, so the
    // caller sees each event as accepted.
    bool LogEvent(const std::string& name, const JsonObject& parameters) override
    {
        Record(name.c_str(), parameters);
        return true;
    }
};

class RecordedCrashReporter : public RecordedService, public Analytics::ICrashReporter {
public:
    RecordedCrashReporter() : RecordedService("crashReporter") {}

    void SetCustomKey(const std::string& key, const std::string& value) override
    {
        Record("setCustomKey", "key", key, "value", value);
    }
    void SetUserId(const std::string& publicId) override { Record("setUserId", "userId", publicId); }
};

class RecordedSocialEvents : public RecordedService, public Analytics::ISocialEventsService {
public:
    RecordedSocialEvents() : RecordedService("social") {}

    bool IsInitialized() const override { return _isInitialized; }
    void Initialize(const Callback<void()>& onInitialized) override
    {
        Record("initialize");
        // Set before the callback, which runs within this same call and may already ask
        // IsInitialized.
        _isInitialized = true;
        onInitialized();
    }
    void ActivateApp() override { Record("activateApp"); }
    void LogPurchase(float amount, const std::string& currency, const JsonObject& parameters) override
    {
        Record("purchase", "amount", amount, "currency", currency, "parameters", parameters);
    }
    void LogAppEvent(const std::string& name, std::optional<float> valueToSum,
                     const JsonObject& parameters) override
    {
        Record(name.c_str(), "valueToSum", valueToSum, "parameters", parameters);
    }

private:
    bool _isInitialized = false;
};

class RecordedAttribution : public RecordedService, public Analytics::IAttributionService {
public:
    RecordedAttribution() : RecordedService("attribution") {}
    // Hides the base's Inject instead of overriding it. Without the call to the base the recorder
    // would stay null, and the first Record would fail.
    void Inject(Container& container)
    {
        RecordedService::Inject(container);
        container.Fill(_storedSettings);
    }
    // Needs the stored settings, so it has to run after Inject. It makes an id only when none is
    // stored; a later start finds the old one and GetId keeps telling the same installation.
    void OnInjected()
    {
        if (!_storedSettings->Has(installationId)) {
            _storedSettings->SetText(installationId, NewGuid());
        }
    }

    // The first text and the receiver are left aside: the log shows only the app id, and no
    // conversion data ever comes back from here.
    void Initialize(const std::string&, const std::string& appId,
                    Analytics::IConversionDataReceiver&) override
    {
        Record("initialize", "appId", appId);
    }
    void EnableTCFDataCollection() override { Record("enableTCFDataCollection"); }
    void EnableDebug() override { Record("enableDebug"); }
    void Start() override { Record("start"); }
    void SetCustomerUserId(const std::string& publicId) override
    {
        Record("setCustomerUserId", "userId", publicId);
    }
    void SetCurrencyCode(const std::string& code) override { Record("setCurrencyCode", "code", code); }
    void SetAdditionalData(const OrderedMap<std::string>& data) override
    {
        Record("setAdditionalData", "data", data);
    }
    void SendEvent(const std::string& name, const OrderedMap<std::string>& parameters) override
    {
        Record(name.c_str(), "parameters", parameters);
    }
    void LogAdRevenue(const JsonObject& revenue) override { Record("adRevenue", revenue); }
    std::string GetId() const override { return _storedSettings->GetText(installationId); }

private:
    // OnInjected writes under this key and GetId reads it. With another key, installations that
    // exist already would get a new id.
    static constexpr const char* installationId = "attribution_installation";

    StoredSettings* _storedSettings = nullptr;
};

class RecordedConsent : public RecordedService, public Consent::IConsentService {
public:
    RecordedConsent() : RecordedService("consent") {}

    void RaiseAdEventsOnMainThread() override { Record("raiseAdEventsOnMainThread"); }
    // The line in the log comes first and the question second, so the log shows the call even if
    // the answer takes its time. The result reaches the caller only through onEnd.
    void Update(bool isUnderAgeOfConsent, const Callback<void(const std::string&)>& onEnd) override
    {
        Record("update", "isUnderAgeOfConsent", isUnderAgeOfConsent);
        _recorder->Ask(_name, "update", "", onEnd);
    }
    void LoadAndShowIfRequired(const Callback<void(const std::string&)>& onEnd) override
    {
        Record("loadAndShowIfRequired");
        _recorder->Ask(_name, "loadAndShowIfRequired", "", onEnd);
    }
    // No form is ever drawn here, so none can be open, not even during LoadAndShowIfRequired.
    bool IsFormOpen() const override { return false; }
    // Only the exact answer "yes" allows ads; "no" or "Yes" would both forbid them.
    bool CanRequestAds() const override { return _recorder->Answer(_name, "canRequestAds", "yes") == "yes"; }
    /// Nobody was asked, since no form is needed.
    bool IsObtained() const override { return _recorder->Answer(_name, "status") == "obtained"; }
};

class RecordedNotifications : public RecordedService, public Notifications::INotificationScheduler {
public:
    RecordedNotifications() : RecordedService("notifications") {}

    void Initialize(const Notifications::NotificationChannel& channel) override
    {
        Record("initialize", "channel", channel.id, "name", channel.name);
        _isInitialized = true;
    }
    bool IsInitialized() const override { return _isInitialized; }
    // Nothing is kept or shown, the log is the whole effect. That is why the two methods that
    // cancel and dismiss have nothing to remove.
    int Schedule(const Notifications::ScheduledNotification& notification) override
    {
        Record("schedule", "time", Notifications::ToText(notification.deliveryTime), "title",
               notification.title, "subtitle", notification.subtitle, "data", notification.data);
        // Counts up before it returns, so the first id is 1, the next 2, and 0 is never given out.
        return ++_lastId;
    }
    void CancelAllScheduled() override { Record("cancelAllScheduled"); }
    void DismissAllDisplayed() override { Record("dismissAllDisplayed"); }
    std::optional<Notifications::ScheduledNotification> TakeOpenedNotification() override
    {
        const std::string type = _recorder->Answer(_name, "opened");
        // The exchange returns the old flag and sets it in one step: the first call gets false and
        // goes on, the second gets true and returns nothing. Since the empty answer is tested
        // first, the flag is not used up while there is no notification to hand out.
        if (type.empty() || std::exchange(_wasOpenedTaken, true)) {
            return std::nullopt;
        }
        // The data is written as a JSON map under the tracking id, which is the form that
        // ScheduledNotification promises for a notification that was touched.
        const OrderedMap<std::string> data{
            {Notifications::LocalPushNotificationAnalytics::TRACKING_ID, type}};
        // The values go by position: title, subtitle, data, delivery time, small icon, large icon.
        // A new order of the fields in ScheduledNotification would put them in the wrong places
        // without an error for the texts.
        return Notifications::ScheduledNotification{type, {}, WriteJson(data), {}, {}, {}};
    }
    // Since Schedule holds nothing back, neither a change of focus nor the passing of time has
    // anything to set off.
    void OnFocus(bool) override {}
    void Update() override {}
    // Clears only the flag. The ids go on from the last one, and an opened notification that was
    // taken stays taken.
    void TearDown() override { _isInitialized = false; }

private:
    int _lastId = 0;
    bool _isInitialized = false;
    bool _wasOpenedTaken = false;
};

class RecordedPushMessaging : public RecordedService, public Notifications::IPushMessagingService {
public:
    RecordedPushMessaging() : RecordedService("push") {}

    std::future<std::string> CheckDependencies() override
    {
        Record("checkDependencies");
        // A promise gives out its future only once and takes only one value, so each check starts
        // with a new one.
        _dependencies = {};
        // The recorder may answer at once or later; the promise holds the status in both cases,
        // and a future taken after the value was set is ready from the start. Any status but
        // "Available", such as the one passed here, makes FirebaseMessagingController log an error
        // and leave out its analytics calls.
        _recorder->Ask(_name, "checkDependencies", "UnavailableMissing",
                       Callback<void(const std::string&)>(
                           [this](const std::string& status) { _dependencies.set_value(status); }));
        return _dependencies.get_future();
    }
    // Tells the token within this call, once, and does not keep the handler. With an empty answer
    // the handler is not called, so PushTokens has nothing to send.
    void AddTokenHandler(const TokenHandler& handler) override
    {
        const std::string token = _recorder->Answer(_name, "token");
        if (!token.empty()) {
            Record("token"); // itself it is a secret
            handler(token);
        }
    }
    // No handler was kept, so there is none to remove, and messages never arrive through this
    // class.
    void RemoveTokenHandler(const TokenHandler&) override {}
    void AddMessageHandler(const MessageHandler&) override {}
    void RemoveMessageHandler(const MessageHandler&) override {}
    void SetAnalyticsCollectionEnabled(bool isEnabled) override
    {
        Record("setAnalyticsCollectionEnabled", "isEnabled", isEnabled);
    }
    void SetUserProperty(const std::string& name, const std::string& value) override
    {
        Record("setUserProperty", "name", name, "value", value);
    }
    void SetUserId(const std::string& id) override { Record("setUserId", "id", id); }
    void LogLogin() override { Record("login"); }

private:
    std::promise<std::string> _dependencies;
};

class RecordedSupport : public RecordedService, public Help::ICustomerSupport {
public:
    RecordedSupport() : RecordedService("support") {}

    // Depends on whether the recorder knows this service at all, so the game can be run both with
    // and without customer support.
    bool IsAvailable() const override { return _recorder->Has(_name); }
    // The first text is left without a name and does not reach the log.
    void Install(const std::string&, const std::string& domain, const std::string& appId,
                 const JsonObject& configuration) override
    {
        Record("install", "domain", domain, "appId", appId, "configuration", configuration);
    }
    void Login(const std::string& id, const std::string& name) override
    {
        Record("login", "id", id, "name", name);
    }
    // Logs only that a token came, not the token.
    void RegisterDeviceToken(const std::string&) override { Record("registerDeviceToken"); }
    void ShowConversation(const JsonObject& options) override { Record("showConversation", options); }
    void ShowFAQs(const JsonObject& options) override { Record("showFAQs", options); }
    void ShowFAQSection(const std::string& section, const JsonObject& options) override
    {
        Record("showFAQSection", "section", section, "options", options);
    }
    void HandlePush(const OrderedMap<std::string>& data) override { Record("handlePush", "data", data); }
};

class RecordedStoreReviews : public RecordedService, public Review::IStoreReviews {
public:
    RecordedStoreReviews() : RecordedService("review") {}

    void RequestReviewFlow(const OnResult& onEnd) override { Answer("requestReviewFlow", onEnd); }
    void LaunchReviewFlow(const OnResult& onEnd) override { Answer("launchReviewFlow", onEnd); }

private:
    // The operation is also the key of the question, so the request and the launch of the review
    // can get different answers.
    void Answer(const char* operation, const OnResult& onEnd)
    {
        Record(operation);
        _recorder->Ask(_name, operation, "PlayStoreNotFound", onEnd);
    }
};

class RecordedGameServices : public RecordedService, public Server::IGameServicesPlatform {
public:
    RecordedGameServices() : RecordedService("account") {}

    bool IsAvailable() const override { return _recorder->Has(_name); }
    // Both ways to sign in ask under the one key "signIn" and so share their answer; only the log
    // tells them apart.
    void Authenticate(const OnStatus& onEnd) override { SignIn("authenticate", onEnd); }
    void ManuallyAuthenticate(const OnStatus& onEnd) override { SignIn("manuallyAuthenticate", onEnd); }
    bool IsLocalUserAuthenticated() const override { return _isAuthenticated; }
    // Does not look at _isAuthenticated, so an id is told before the sign-in too.
    std::string LocalUserId() const override { return _recorder->Answer(_name, "user", "player"); }

private:
    void SignIn(const char* operation, const OnStatus& onEnd)
    {
        Record(operation);
        // The flag is set before onEnd, so the caller can already rely on IsLocalUserAuthenticated
        // there. Any status but success clears it, even after an earlier sign-in that worked. The
        // callback is captured by value because the answer may come after SignIn has returned.
        _recorder->Ask(_name, "signIn", "NotAvailable", {this, [this, onEnd](const std::string& status) {
                                                             _isAuthenticated = status == success;
                                                             onEnd(status);
                                                         }});
    }

    bool _isAuthenticated = false;
};

/// Keeps them until the game ends.
class RecordedAchievements : public RecordedService, public Achievements::IPlatformAchievements {
public:
    RecordedAchievements() : RecordedService("achievements") {}

    void LoadAchievements(const OnLoaded& onLoaded) override
    {
        Record("loadAchievements");
        // Hands out the address of its own list and not a copy, so later progress shows through
        // it. Pointers to single entries do not last, as a new achievement may move them all.
        onLoaded(&_achievements);
    }
    void ReportProgress(const std::string& nativeId, double percent, const OnEnd& onEnd) override
    {
        Record("reportProgress", "id", nativeId, "percent", percent);
        // Replaces the earlier progress and does not add to it: 30 followed by 50 gives 50.
        Set(nativeId, percent);
        onEnd(true);
    }
    void IncrementAchievement(const std::string& nativeId, int steps, const OnEnd& onEnd) override
    {
        Record("incrementAchievement", "id", nativeId, "steps", steps);
        // Counts the steps as points of percent on top of what is there. From 40, 25 steps lead to
        // 65; from 90 they lead to 115, which Set cuts to 100 and marks as completed. An unknown
        // id starts from a new entry.
        Set(nativeId, Find(nativeId).percentCompleted + steps);
        onEnd(true);
    }

private:
    // Adds an entry for an id that it does not know, so it never fails, but a mere look can make
    // the list grow. The reference holds only until the next entry is added.
    Achievements::PlatformAchievement& Find(const std::string& nativeId)
    {
        const auto found = std::find_if(_achievements.begin(), _achievements.end(),
                                        [&](const auto& known) { return known.nativeId == nativeId; });
        return found != _achievements.end()
                   ? *found
                   : _achievements.emplace_back(Achievements::PlatformAchievement{nativeId});
    }
    // Keeps the percent at 100 or below, and completed true exactly from 100 on: 99.5 is still
    // open. The first Find may add the entry, the second then finds the same one.
    void Set(const std::string& nativeId, double percent)
    {
        Find(nativeId).percentCompleted = std::min(percent, 100.0);
        Find(nativeId).completed = percent >= 100;
    }

    std::vector<Achievements::PlatformAchievement> _achievements;
};

} // namespace

// One recorder serves all the classes below, each of which fills it in through Inject. The second
// type of a line is the port under which the game asks for the service, so other code never names
// the classes of this unnamed namespace.
void RecordedServicesInstaller::InstallBindings(Container& container)
{
    container.Single<ServiceRecorder>();
    container.Single<RecordedGameAnalytics, Analytics::IGameAnalyticsService>();
    container.Single<RecordedAppAnalytics, Analytics::IAppAnalyticsService>();
    container.Single<RecordedCrashReporter, Analytics::ICrashReporter>();
    container.Single<RecordedSocialEvents, Analytics::ISocialEventsService>();
    container.Single<RecordedAttribution, Analytics::IAttributionService>();
    container.Single<RecordedConsent, Consent::IConsentService>();
    container.Single<RecordedNotifications, Notifications::INotificationScheduler>();
    container.Single<RecordedPushMessaging, Notifications::IPushMessagingService>();
    container.Single<RecordedSupport, Help::ICustomerSupport>();
    container.Single<RecordedStoreReviews, Review::IStoreReviews>();
    container.Single<RecordedGameServices, Server::IGameServicesPlatform>();
    container.Single<RecordedAchievements, Achievements::IPlatformAchievements>();
}

} // namespace Velmora::Telemetry
