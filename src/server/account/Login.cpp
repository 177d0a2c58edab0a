#include "data/player/GameDynamicModel.h"
#include "data/player/GameVariableImageHelper.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "server/DICoreServerInstaller.h"
#include "server/account/AccountPorts.h"
#include "server/account/GeoIpPorts.h"
#include "server/account/LocalUser.h"
#include "server/calls/CallEvents.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {
namespace {

/// Has the player told, after each call that fails for it, that another device has taken the account over: a
/// start that ends so must not do it in silence. No restart: two devices would throw each other out without
/// end.
class SessionGuard : public IInitializable, public IDisposable {
public:
    void Inject(Container& container) { container.Fill(_messageBus); }
    void Initialize() override
    {
        _messageBus->SubscribeToGlobalBus<OnCallAnotherDeviceError>({this, &SessionGuard::OnAnotherDevice});
    }
    void Dispose() override
    {
        _messageBus->UnSubscribeFromGlobalBus<OnCallAnotherDeviceError>(
            {this, &SessionGuard::OnAnotherDevice});
    }

private:
    void OnAnotherDevice(const OnCallAnotherDeviceError& event)
    {
        Log::Warning("The player plays on another device now");
        _messageBus->Notify(AnotherDeviceEvent{});
        _messageBus->Notify(LoginErrorEvent(event.CallObject.result, event.CallObject.errorCode));
    }

    IMessageBusGlobalSubscriber* _messageBus = nullptr;
};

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

void TaskLoginOrRegister::Inject(Container& container)
{
    container.Fill(_callUserController, _serverSettings, _dynamicModel, _pictures, _callGeoIp, _messageBus);
    container.Fill(_storedSettings, _player);
}

void TaskLoginOrRegister::DoStart()
{
    ForgetPlayer();
    const auto goOn = [this, attempt = ++_attempt] {
        if (attempt == _attempt) {
            LogInOrRegister();
        }
    };
    _callGeoIp->Localize({this, [goOn](const GeoIpResult&) { goOn(); }}, {this, goOn});
}

void TaskLoginOrRegister::ForgetPlayer()
{
    *_player = UserModel();
    *_dynamicModel = GameData::GameDynamicModel();
}

void TaskLoginOrRegister::LogInOrRegister()
{
    const int attempt = _attempt;
    ICallUserController::Completed completed(this, [this, attempt] {
        if (attempt == _attempt) {
            _messageBus->Notify(LoginOkEvent());
            StartRoutine(FetchPictures());
        }
    });
    ICallUserController::Failed failed(this, [this, attempt](int result, int errorCode) {
        if (attempt == _attempt) {
            OnFailed(result, errorCode);
        }
    });
    const GeoIpResult& geoData = _callGeoIp->GeoData();
    if (_storedSettings->GetText(LOCAL_USER_ID).empty()) {
        _callUserController->Register(std::move(completed), std::move(failed), geoData);
    } else {
        _callUserController->Login(std::move(completed), std::move(failed), geoData);
    }
}

void TaskLoginOrRegister::OnFailed(int result, int errorCode)
{
    Log::Warning("The player can't be logged in: result {}, code {}", result, errorCode);
    _messageBus->Notify(LoginErrorEvent(result, errorCode));
}

Routine TaskLoginOrRegister::FetchPictures()
{
    co_await _pictures->DownloadAll(_serverSettings->S3URL());
    Complete();
}

} // namespace

void SessionInstaller::InstallBindings(Container& container)
{
    container.SingleAtOnce<SessionGuard>();
}

void AddLoginTypes(Types& types)
{
    types.Add<TaskLoginOrRegister>();
}

} // namespace Velmora::Server
