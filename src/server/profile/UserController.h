#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/Reactive.h"
#include "server/profile/UserModel.h"

namespace Velmora {
class Container;
}

namespace Velmora::Server {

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
    /// None when the player has not linked this network.
    const UserModel::SocialNetworkData* GetSocialNetworkDataByName(const std::string& socialNetwork) const;

private:
    Subscription Keep(Subscription subscription);

    UserModel* _player = nullptr;
    std::vector<Subscription> localSubscriptions;
};

} // namespace Velmora::Server
