#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {
class Device;
class IMessageBusGlobalSubscriber;
class Localization;
class StoredSettings;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace GameData {
class GameDynamicModel;
class GameVariableImageHelper;
class OstGameStaticModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;
class CallUserRegisterLoginBase;
class CoreServerSettings;
struct ICallGeoIp;
class UserModel;

/// Logs the player in or, on the first start, registers him. Completes once the game's data and the player's
/// are there; an error is published, and the boot waits.
class TaskLoginOrRegister : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;
    void DoStop() override { ++_attempt; }

private:
    void ForgetPlayer();
    void LogIn();
    void Register();
    void Send(CallUserRegisterLoginBase& call, bool isRegistration);
    void TrackRegister();
    Routine FetchPictures();

    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    CallFactory* _callFactory = nullptr;
    CoreServerSettings* _serverSettings = nullptr;
    Device* _device = nullptr;
    GameData::GameDynamicModel* _dynamicModel = nullptr;
    GameData::GameVariableImageHelper* _pictures = nullptr;
    GameData::OstGameStaticModel* _gameData = nullptr;
    ICallGeoIp* _callGeoIp = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Localization* _localization = nullptr;
    StoredSettings* _storedSettings = nullptr;
    UserModel* _player = nullptr;
    /// Answers to an earlier start of the task come too late.
    int _attempt = 0;
};

} // namespace Velmora::Server
