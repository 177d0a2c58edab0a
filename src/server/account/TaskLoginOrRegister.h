#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {
class IMessageBusGlobalSubscriber;
class StoredSettings;
namespace GameData {
class GameDynamicModel;
class GameVariableImageHelper;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

class CoreServerSettings;
struct ICallGeoIp;
struct ICallUserController;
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
    void LogInOrRegister();
    void OnFailed(int result, int errorCode);
    Routine FetchPictures();

    ICallUserController* _callUserController = nullptr;
    CoreServerSettings* _serverSettings = nullptr;
    GameData::GameDynamicModel* _dynamicModel = nullptr;
    GameData::GameVariableImageHelper* _pictures = nullptr;
    ICallGeoIp* _callGeoIp = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    StoredSettings* _storedSettings = nullptr;
    UserModel* _player = nullptr;
    /// Answers to an earlier start of the task come too late.
    int _attempt = 0;
};

} // namespace Velmora::Server
