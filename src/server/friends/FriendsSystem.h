#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Server {

class CallBase;
class CallFactory;

/// What a player can do with his friends. The server judges and answers with the new list, which the game's
/// dynamic data then holds.
class FriendsSystem : public Tracked {
public:
    void Inject(Container& container);

    using OnSuccess = Callback<void()>;
    using OnFailure = Callback<void(std::int32_t errorCode)>;

    void InviteFriend(const std::string& fullNick, OnSuccess onSuccess = {}, OnFailure onFailure = {});
    void AcceptFriend(const std::string& fullNick, const std::string& messageId, OnSuccess onSuccess = {},
                      OnFailure onFailure = {});
    /// Turns an invitation down.
    void CancelFriend(const std::string& fullNick, const std::string& messageId, OnSuccess onSuccess = {},
                      OnFailure onFailure = {});
    void DeleteFriends(const std::vector<std::string>& friendsFullNicks, OnSuccess onSuccess = {},
                       OnFailure onFailure = {});
    void RefreshFriends(OnSuccess onSuccess = {}, OnFailure onFailure = {});
    void SendGift(const std::string& fullNick, OnSuccess onSuccess = {}, OnFailure onFailure = {});

private:
    static void Send(CallBase& call, OnSuccess onSuccess, OnFailure onFailure);

    CallFactory* _callFactory = nullptr;
};

/// `DIFriendSystemInstaller`, for scenes whose players meet.
void AddFriendsTypes(Types& types);

} // namespace Velmora::Server
