#pragma once

#include <chrono>
#include <future>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/files/OrderedMap.h"

namespace Velmora::Notifications {

/// A date on the clock of the device, wherever it is.
using LocalTime = std::chrono::local_seconds;

/// One that the device is to show later.
struct ScheduledNotification {
    std::string title;
    std::string subtitle;
    /// Comes back when the player touches it: a JSON map of texts. May be empty.
    std::string data;
    LocalTime deliveryTime;
    std::string smallIcon;
    std::string largeIcon;
};

/// What the device's settings call the game's notifications, and how loud these are.
struct NotificationChannel {
    enum class EStyle { None, Default, Popup };
    enum class EPrivacy { Public, Private, Secret };

    std::string id;
    std::string name;
    std::string description;
    bool canShowBadge = true;
    bool enableLights = false;
    bool enableVibration = true;
    bool highPriority = false;
    EStyle style = EStyle::Popup;
    EPrivacy privacy = EPrivacy::Public;
    /// In milliseconds, off and on by turns. Without one the device has its own.
    std::vector<int> vibrationPattern;
};

/// Shows notifications while the game is away. It holds back what is scheduled until the game leaves the
/// foreground, and counts the badges by itself.
struct INotificationScheduler {
    virtual ~INotificationScheduler() = default;
    virtual void Initialize(const NotificationChannel& channel) = 0;
    virtual bool IsInitialized() const = 0;
    /// Tells the id of the notification.
    virtual int Schedule(const ScheduledNotification& notification) = 0;
    virtual void CancelAllScheduled() = 0;
    virtual void DismissAllDisplayed() = 0;
    /// The one that the player touched to come here.
    virtual std::optional<ScheduledNotification> TakeOpenedNotification() = 0;
    virtual void OnFocus(bool hasFocus) = 0;
    virtual void Update() = 0;
    virtual void TearDown() = 0;
};

/// A message from the game's server, or from another sender, that the device has got.
struct PushMessage {
    std::string from;
    OrderedMap<std::string> data;
};

/// Brings messages to the device while the game is away. The sender needs a token for that.
struct IPushMessagingService {
    using TokenHandler = Delegate<void(const std::string& token)>;
    using MessageHandler = Delegate<void(const PushMessage& message)>;

    virtual ~IPushMessagingService() = default;
    /// Ready at any time and on any thread: "Available", or what is missing.
    virtual std::future<std::string> CheckDependencies() = 0;
    /// May tell a token within this call.
    virtual void AddTokenHandler(const TokenHandler& handler) = 0;
    virtual void RemoveTokenHandler(const TokenHandler& handler) = 0;
    virtual void AddMessageHandler(const MessageHandler& handler) = 0;
    virtual void RemoveMessageHandler(const MessageHandler& handler) = 0;

    // Its own analytics.

    virtual void SetAnalyticsCollectionEnabled(bool isEnabled) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void LogLogin() = 0;
};

} // namespace Velmora::Notifications
