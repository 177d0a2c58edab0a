#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/files/Reactive.h"
#include "server/profile/UserModel.h"

namespace Velmora {
class Container;
class IMessageBusGlobalSubscriber;
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;

/// Reads and changes the player's profile for the rest of the game. Before the login the profile is empty:
/// amounts are 0, and changes do nothing. What is changed here only foresees the server's next reply.
class UserController {
public:
    void Inject(Container& container);

    /// 0 for a resource that the server does not keep.
    std::int32_t GetResourceAmount(const std::string& resourceName) const;
    /// The new amount. Nothing stops at 0, but at the bounds of 32 bits.
    std::int32_t AddResourceAmount(const std::string& resourceName, std::int64_t amount);
    std::int32_t SpendResource(const std::string& resourceName, std::int64_t amount)
    {
        return AddResourceAmount(resourceName, -amount);
    }

    /// Foresees what the server will do: pays and adds at once, and has the game restart if it refuses. False
    /// when the player lacks a resource, or would have to pay with all that he has of the premium one, or
    /// when the resource has no price.
    bool ConvertResourcesFromPremium(const std::string& premiumResource, const std::string& resourceName,
                                     std::int32_t amount);

    using OnAmount = Callback<void(const std::int32_t&)>;
    Subscription SubscribeElo(OnAmount lambda);
    /// None for a resource that the server does not keep.
    Subscription SubscribeLocal(const std::string& resourceName, OnAmount lambda);
    void UnSubscribeLocal(Subscription subscription);
    /// Ends all that were handed out.
    void UnSubscribeLocalAll();

    const std::string& GetIdUser() const { return _player->id_user; }
    const std::string& GetNick() const { return _player->nick.Get(); }
    std::int32_t GetElo() const { return _player->elo.Get(); }
    const std::string& GetShieldUntil() const { return _player->shield_until; }
    const std::string& GetLastAttackRecieved() const { return _player->last_attack_recieved; }
    const OrderedMap<UserModel::SocialNetworkData>& GetSocialNetworkData() const
    {
        return _player->social_network_data;
    }
    /// The level of the player's main character; -1 when there is none.
    std::int32_t GetUserCurrentLevel() const;
    /// None when the player has not linked this network.
    const UserModel::SocialNetworkData* GetSocialNetworkDataByName(const std::string& socialNetwork) const;

private:
    Subscription Keep(Subscription subscription);

    UserModel* _player = nullptr;
    CallFactory* _callFactory = nullptr;
    GameData::GameDynamicModel* _dynamicModel = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    GameData::OstGameStaticModel* _staticModel = nullptr;
    std::vector<Subscription> localSubscriptions;
};

} // namespace Velmora::Server
