#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "server/account/AccountPorts.h"

namespace Velmora {
class Container;
class Device;
class IMessageBusGlobalSubscriber;
class Localization;
namespace Analytics {
struct IAnalyticsAppsFlyerInfo;
struct IAnalyticsProvider;
} // namespace Analytics
namespace GameData {
class OstGameStaticModel;
}
} // namespace Velmora

namespace Velmora::Server {

class CallBase;
class CallFactory;
class CallUserRegisterLoginBase;
struct IAuthenticationSystem;
class UserModel;

/// Sends the calls that begin a session or change the player's account, with all that they must tell.
class CallUserController : public ICallUserController {
public:
    void Inject(Container& container);

    void Register(Completed completed, Failed failed, const GeoIpResult& geoData) override;
    void Login(Completed completed, Failed failed, const GeoIpResult& geoData) override;

    /// Told the error code.
    using Refused = Callback<void(int errorCode)>;
    void ChangeNick(const std::string& newNick, Completed completed, Refused refused);
    void ChangeAvatar(const std::string& newAvatar, Completed completed, Refused refused);
    void FillWarehouse(const std::string& resource, Completed completed, Refused refused);
    void ConvertResource(const std::string& resource, std::int32_t amount, Completed completed,
                         Refused refused);
    void ResolveAttribution(Completed completed, Refused refused);

private:
    void DescribeDevice(CallUserRegisterLoginBase& call, const GeoIpResult& geoData) const;
    void TrackRegister();

    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    Analytics::IAnalyticsAppsFlyerInfo* _attributionInfo = nullptr;
    /// None on devices without a game service of their own.
    IAuthenticationSystem* _authenticationSystem = nullptr;
    CallFactory* _callFactory = nullptr;
    Device* _device = nullptr;
    GameData::OstGameStaticModel* _gameData = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Localization* _localization = nullptr;
    UserModel* _player = nullptr;
};

} // namespace Velmora::Server
