#include "server/account/TaskLoginOrRegister.h"

#include "data/player/GameDynamicModel.h"
#include "data/player/GameVariableImageHelper.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/Container.h"
#include "engine/Device.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/StoredSettings.h"
#include "server/account/GeoIpPorts.h"
#include "server/account/LocalUser.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallFactory.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Server {

void TaskLoginOrRegister::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_analyticsProvider, _callFactory, _serverSettings, _device, _dynamicModel, _pictures);
    container.Fill(_gameData, _callGeoIp, _messageBus, _localization, _storedSettings, _player);
}

void TaskLoginOrRegister::DoStart()
{
    ForgetPlayer();
    const auto goOn = [this, attempt = ++_attempt] {
        if (attempt != _attempt) {
            return;
        }
        if (_storedSettings->GetText(LOCAL_USER_ID).empty()) {
            Register();
        } else {
            LogIn();
        }
    };
    _callGeoIp->Localize({this, [goOn](const GeoIpResult&) { goOn(); }}, {this, goOn});
}

void TaskLoginOrRegister::ForgetPlayer()
{
    *_player = UserModel();
    *_dynamicModel = GameData::GameDynamicModel();
}

void TaskLoginOrRegister::Register()
{
    _analyticsProvider->SendEventToAppsflyer(Analytics::DesignEvent("TRY_REGISTER", {}, {}, 0.0f));
    const auto call = _callFactory->Create<CallUserRegister>();
    call->AppsflyerId = std::string(); // no service that would know it
    Send(*call, true);
}

void TaskLoginOrRegister::LogIn()
{
    Send(*_callFactory->Create<CallUserLogin>(), false);
}

void TaskLoginOrRegister::Send(CallUserRegisterLoginBase& call, bool isRegistration)
{
    const std::string& language = _localization->Language();
    call.lang = language.substr(0, language.find('_'));
    call.country = _callGeoIp->GeoData().country;
    call.IDFA = _device->Facts().advertisingId;
    call.IDFV = _device->Facts().uniqueId;
    const int attempt = _attempt;
    call.Call({this,
               [this, attempt, isRegistration](CallUserRegisterLoginBase&) {
                   if (attempt != _attempt) {
                       return;
                   }
                   if (isRegistration) {
                       TrackRegister();
                   }
                   _messageBus->Notify(LoginOkEvent());
                   StartRoutine(FetchPictures());
                   _messageBus->Notify(EventUserLoaded());
               }},
              {this, [this, attempt](CallUserRegisterLoginBase& failed) {
                   if (attempt == _attempt) {
                       Log::Warning("The player can't be logged in: result {}, code {}", failed.result,
                                    failed.errorCode);
                       _messageBus->Notify(LoginErrorEvent(failed.result, failed.errorCode));
                   }
               }});
}

void TaskLoginOrRegister::TrackRegister()
{
    for (const auto& [id, resource] : _gameData->resources) {
        const auto held = _player->resources.find(id);
        if (held != _player->resources.end() && held->second.Get() > 0) {
            _analyticsProvider->SendEvent(
                Analytics::ResourceEvent(Analytics::ResourceEvent::EType::Addition, "START", "START",
                                         static_cast<float>(held->second.Get()), id));
        }
    }
    _analyticsProvider->SetUserId(_player->id_user);
    _analyticsProvider->SendEvent(Analytics::CompleteRegistrationEvent());
}

Routine TaskLoginOrRegister::FetchPictures()
{
    co_await _pictures->DownloadAll(_serverSettings->S3URL());
    Complete();
}

} // namespace Velmora::Server
