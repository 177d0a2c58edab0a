/*
 * Turns the player's account actions into server calls: each method creates its call through the
 * CallFactory, fills the parameters and passes the outcome to the caller's callbacks. Register and
 * Login share DescribeDevice and announce EventUserLoaded when they succeed; registration also
 * reports what the player starts with. The remaining actions go through Send, which hands a
 * failure on as an error code alone.
 */
#include "server/account/CallUserController.h"

#include "data/tables/OstGameStaticModel.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "server/account/AccountCalls.h"
#include "server/account/AuthenticationPorts.h"
#include "server/account/GeoIpPorts.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/PurchaseCalls.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "telemetry/attribution/AttributionPorts.h"

namespace Velmora::Server {
namespace {

// Fits the caller's callbacks to those of CallBase. The result of a failed call is dropped here,
// while Register and Login pass it along with the error code.
void Send(CallBase& call, CallUserController::Completed completed, CallUserController::Refused refused)
{
    call.Call([completed = std::move(completed)](CallBase&) { completed(); },
              [refused = std::move(refused)](CallBase& failed) { refused(failed.errorCode); });
}

} // namespace

void CallUserController::Inject(Container& container)
{
    container.Fill(_analyticsProvider, _callFactory, _device, _gameData, _messageBus, _localization, _player);
    container.Fill(_attributionInfo);
    // A game may bind no authentication system. The pointer then stays null, which is why Register
    // tests it first.
    container.FillOptional(_authenticationSystem);
}

void CallUserController::Register(Completed completed, Failed failed, const GeoIpResult& geoData)
{
    // Sent before the call, so it counts attempts, including those that fail.
    _analyticsProvider->SendEventToAppsflyer(Analytics::DesignEvent("TRY_REGISTER", {}, {}, 0.0f));
    const auto call = _callFactory->Create<CallUserRegister>();
    DescribeDevice(*call, geoData);
    call->AppsflyerId = _attributionInfo->GetAppsFlyerId();
    // The account goes along only when the player is signed in already. Login doesn't send it.
    if (_authenticationSystem && _authenticationSystem->IsAuthenticated()) {
        call->SocialNetworkId = _authenticationSystem->GetUserId();
        call->SocialNetwork = _authenticationSystem->SocialNetworkName();
    }
    call->Call(
        [this, completed = std::move(completed)](CallBase&) {
            // Reads the id and the resources from the player, so it has to wait until registration
            // has succeeded.
            TrackRegister();
            completed();
            // Comes after the caller's callback, so whoever hears the event finds that callback's
            // work done. Login keeps the same order.
            _messageBus->Notify(EventUserLoaded());
        },
        [failed = std::move(failed)](CallBase& ended) { failed(ended.result, ended.errorCode); });
}

void CallUserController::Login(Completed completed, Failed failed, const GeoIpResult& geoData)
{
    const auto call = _callFactory->Create<CallUserLogin>();
    DescribeDevice(*call, geoData);
    call->Call(
        [this, completed = std::move(completed)](CallBase&) {
            completed();
            _messageBus->Notify(EventUserLoaded());
        },
        [failed = std::move(failed)](CallBase& ended) { failed(ended.result, ended.errorCode); });
}

void CallUserController::DescribeDevice(CallUserRegisterLoginBase& call, const GeoIpResult& geoData) const
{
    const std::string& language = _localization->Language();
    // Only the part before the underscore is sent: "pt_BR" gives "pt". Without one, find returns
    // npos and substr keeps the whole text, so "en" stays "en".
    call.lang = language.substr(0, language.find('_'));
    call.country = geoData.country;
    const DeviceFacts& device = _device->Facts();
    // A device without an advertising id sends its model name instead, so this field doesn't
    // always tell one device from another.
    call.IDFA = device.advertisingId.empty() ? device.model : device.advertisingId;
    call.IDFV = device.uniqueId;
}

void CallUserController::TrackRegister()
{
    // Walks the game's resources, not the player's, so one that the tables don't have is left out.
    // A resource that he lacks, or holds none of, sends no event: with 500 of one and 0 of
    // another, only the 500 are reported.
    for (const auto& [id, resource] : _gameData->resources) {
        const auto held = _player->resources.find(id);
        if (held != _player->resources.end() && held->second.Get() > 0) {
            _analyticsProvider->SendEvent(
                Analytics::ResourceEvent(Analytics::ResourceEvent::EType::Addition, "START", "START",
                                         static_cast<float>(held->second.Get()), id));
        }
    }
    // Set before the registration event, so the user id is known to the provider when that event
    // is sent. The id passes through PublicId rather than going out as it is stored.
    _analyticsProvider->SetUserId(PublicId(_player->id_user));
    _analyticsProvider->SendEvent(Analytics::CompleteRegistrationEvent());
}

void CallUserController::ChangeNick(const std::string& newNick, Completed completed, Refused refused)
{
    const auto call = _callFactory->Create<CallUpdateNick>();
    call->nick = newNick;
    Send(*call, std::move(completed), std::move(refused));
}

void CallUserController::ChangeAvatar(const std::string& newAvatar, Completed completed, Refused refused)
{
    const auto call = _callFactory->Create<CallChangeAvatar>();
    call->Avatar = newAvatar;
    // Wraps the caller's callback so that the change is reported only once the server has accepted
    // it, and before the caller goes on.
    Completed report([this, completed = std::move(completed)] {
        _analyticsProvider->SendEvent(Analytics::DesignEvent("PLAYER:AVATAR_CHANGE", {}, {}, std::nullopt));
        completed();
    });
    Send(*call, std::move(report), std::move(refused));
}

void CallUserController::FillWarehouse(const std::string& resource, Completed completed, Refused refused)
{
    const auto call = _callFactory->Create<Purchases::CallUserFillWarehouse>();
    call->resource = resource;
    // Nothing is checked here beforehand; when the call fails, the caller learns the reason
    // through refused.
    Send(*call, std::move(completed), std::move(refused));
}

void CallUserController::ConvertResource(const std::string& resource, std::int32_t amount,
                                         Completed completed, Refused refused)
{
    const auto call = _callFactory->Create<Purchases::CallUserConvertResource>();
    call->resource = resource;
    call->amount = amount;
    // Resource and amount go out as given, so a caller has to be ready for a refusal.
    Send(*call, std::move(completed), std::move(refused));
}

void CallUserController::ResolveAttribution(Completed completed, Refused refused)
{
    const auto call = _callFactory->Create<CallResolveAttribution>();
    // Asked for at each call and not kept here, just as in Register.
    call->AppsFlyerId = _attributionInfo->GetAppsFlyerId();
    Send(*call, std::move(completed), std::move(refused));
}

} // namespace Velmora::Server
