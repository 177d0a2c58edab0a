#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Installer.h"
#include "telemetry/notifications/PushTokens.h"

namespace Velmora {
class Assets;
class Localization;
class Types;
} // namespace Velmora

namespace Velmora::Notifications {

class LocalPushNotificationApi;

/// Binds what plans notifications. Belongs to the first scene.
class NotificationsInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<LocalPushNotificationApi> localPushNotificationApi;
};

/// Starts the service of messages from outside. For games without `LocalPushNotificationApi`: both would send
/// the same token.
class FirebaseMessagingController : public Component {
public:
    void Inject(Container& container) override;
    void OnDestroyed() override { _pushTokens.Dispose(); }

    /// Goes on once the service has looked for what it needs, whatever it has found.
    void Initialize(const Callback<void()>& next);
    void Dispose() { _pushTokens.Dispose(); }

private:
    Routine CheckDependencies(Callback<void()> next);

    PushTokens _pushTokens{"#firebase#", true};
    IPushMessagingService* _service = nullptr;
    Device* _device = nullptr;
};

void AddNotificationsTypes(Types& types);

/// Reports what a notification would lack.
void CheckNotifications(Assets& assets, const Localization& texts,
                        const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::Notifications
