/*
 * Brings the boot from an empty player to a logged-in one: it clears the models, waits for the
 * country look-up, registers or logs in, fetches pictures and then completes. The later steps run
 * from callbacks. _attempt ties these to the start that made them, so the answers to a stopped or
 * repeated start do nothing.
 */
#include "server/account/TaskLoginOrRegister.h"

#include "data/player/GameDynamicModel.h"
#include "data/player/GameVariableImageHelper.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "server/account/AccountPorts.h"
#include "server/account/GeoIpPorts.h"
#include "server/account/LocalUser.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {

void TaskLoginOrRegister::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_callUserController, _serverSettings, _dynamicModel, _pictures, _callGeoIp, _messageBus);
    container.Fill(_storedSettings, _player);
}

void TaskLoginOrRegister::DoStart()
{
    ForgetPlayer();
    // The first start sets _attempt to 1 and keeps 1 here; a stop makes it 2, so a late answer no
    // longer matches.
    const auto goOn = [this, attempt = ++_attempt] {
        if (attempt == _attempt) {
            LogInOrRegister();
        }
    };
    // May answer within this call, so the models and _attempt must be ready before it. A failed
    // look-up goes on as well.
    _callGeoIp->Localize({this, [goOn](const GeoIpResult&) { goOn(); }}, {this, goOn});
}

// Overwrites the objects in place, so pointers to them stay valid.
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

} // namespace Velmora::Server
