#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "server/settings/ErrorCodes.h"
#include "template/gacha/PrizeCalls.h"

namespace Velmora {
class Container;
class Types;
namespace GameData {
class OstGameStaticModel;
}
namespace Server {
class CallFactory;
class ServerTimeController;
class UserController;
} // namespace Server
} // namespace Velmora

namespace Velmora::Gacha {

using OnPrizes = Callback<void(const std::vector<GameData::GachaPrizesModel>& prizes)>;
using OnError = Callback<void(std::int32_t errorCode)>;

/// Sends the call unless the rules refuse it. The server's own refusals all read as `ResultCallError`.
template <class Call>
void Ask(const Tracked* owner, std::int32_t refusal, const std::shared_ptr<Call>& call,
         std::function<void(Call&)> onOk, const OnError& onError)
{
    if (refusal) {
        onError(refusal);
    } else {
        call->Call({owner, std::move(onOk)},
                   {owner, [onError](Server::CallBase&) { onError(Server::ErrorCodes::ResultCallError); }});
    }
}

/// Launches spins: the server takes the price, draws and gives the prizes.
class GachaSpinSystem : public Tracked {
public:
    void Inject(Container& container);
    void LaunchSpin(const std::string& spinId, const OnPrizes& onSuccess, const OnError& onError);

private:
    const GameData::OstGameStaticModel* _staticModel = nullptr;
    Server::ServerTimeController* _serverTime = nullptr;
    Server::UserController* _userController = nullptr;
    Server::CallFactory* _callFactory = nullptr;
};

/// `DIGachaInstaller`, for a scene with spins.
void AddGachaTypes(Types& types);

} // namespace Velmora::Gacha
