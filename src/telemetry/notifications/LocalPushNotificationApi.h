#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "telemetry/notifications/NotificationsPorts.h"

namespace Velmora {
class Clock;
class Device;
class Localization;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace Server {
class UserModel;
}
} // namespace Velmora

namespace Velmora::Notifications {

class PushTokens;

/// Reminds the player some days after he stopped playing.
struct PlayNotification {
    void Describe(Fields& fields);

    int daysWithoutPlaying = 1;
    std::string titleKey;
    std::string tickerKey;
    std::string trackingType;
};

/// Reminds the player at an hour of a day after his first one.
struct WakeUpNotification {
    void Describe(Fields& fields);

    int daysFromRegister = 1;
    int hour = 19;
    std::string titleKey;
    std::string tickerKey;
    std::string trackingType;
};

/// What a generator wants the player to know, at a time when he is awake.
struct PendingNotification {
    PendingNotification(std::string itsTitle, std::string itsSubTitle, std::string itsTrackingType,
                        LocalTime wantedDate);
    /// So many seconds from now.
    PendingNotification(std::string itsTitle, std::string itsSubTitle, std::string itsTrackingType,
                        const Clock& clock, double delay);

    /// A line of JSON.
    std::string ToString() const;

    std::string title;
    std::string subTitle;
    /// Runs past at the top of the screen; at first the subtitle.
    std::string tickerText;
    std::string trackingType;
    LocalTime date;
    /// The address of a picture.
    std::string imageUrl;
    int dictionaryId = -1;
};

/// Tells which notification has brought the player back.
struct LocalPushNotificationAnalytics {
    static constexpr const char* TRACKING_ID = "TrackingType";

    void SendNotificationEvent(const OrderedMap<std::string>& userData) const;

    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
};

class LocalPushNotificationGenerator;

/// Plans notifications when the player leaves, and cancels them when he is back. Belongs to the first scene.
class LocalPushNotificationApi : public Component {
public:
    LocalPushNotificationApi();
    ~LocalPushNotificationApi() override;
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;
    void OnUpdate(float deltaTime) override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override;
    void OnDestroyed() override;

    /// Of all reminders.
    void AddTextKeys(std::vector<std::string>& keys) const;
    void SubscribeNotificationGenerator(LocalPushNotificationGenerator& generator);
    void UnsubscribeNotificationGenerator(LocalPushNotificationGenerator& generator);

private:
    void CheckClickedNotification();
    void RefreshNotifications(bool send);
    void CancelNotifications();
    void SendNotifications();
    void Schedule(const std::string& title, const std::string& subtitle, const std::string& trackingType,
                  LocalTime date);
    std::string Text(const std::string& key) const;

    std::string iconSmall = "icon_small";
    std::string iconLarge = "icon_large";
    std::vector<PlayNotification> playNotifications;
    std::vector<WakeUpNotification> wakeUpNotifications;
    bool initialized = false;
    bool notificationsSent = false;
    std::vector<Ref<LocalPushNotificationGenerator>> notificacionGenerators;
    LocalPushNotificationAnalytics _notificationAnalytics;
    std::unique_ptr<PushTokens> _pushTokens;

    INotificationScheduler* _manager = nullptr;
    Server::UserModel* _userModel = nullptr;
    Clock* _clock = nullptr;
    Device* _device = nullptr;
    Localization* _localization = nullptr;
};

/// Base of those who know from the state of the game what the player would like to hear.
class LocalPushNotificationGenerator : public Component {
public:
    void Inject(Container& container) override;
    void OnDestroyed() override;
    LocalPushNotificationApi& LocalPushSystem() const { return *_localPushSystem; }
    virtual std::vector<PendingNotification> GenerateNotifications() = 0;

private:
    LocalPushNotificationApi* _localPushSystem = nullptr;
};

LocalTime LocalNow(const Clock& clock);
/// "2026-12-23 18:30:00"
std::string ToText(LocalTime time);

} // namespace Velmora::Notifications
