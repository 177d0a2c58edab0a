/*
 * Turns each friend action of a player into one server call: a method creates the call through the
 * factory, fills in its parameters and passes it to Send, which starts it and reduces the answer
 * to a plain success or an error code. No list of friends is kept or changed here. Inject must
 * have filled the factory before any action is used. The installer at the end binds the system
 * together with the creators of its calls.
 */
#include "server/friends/FriendsSystem.h"

#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "server/friends/FriendCalls.h"

namespace Velmora::Server {

using namespace Friends;

void FriendsSystem::Inject(Container& container)
{
    container.Fill(_callFactory);
}

// Hides the call from the caller's handlers: success drops it, and failure passes on only its
// errorCode. Both handlers are captured by value, so they do not depend on the arguments of the
// method that was called.
void FriendsSystem::Send(CallBase& call, OnSuccess onSuccess, OnFailure onFailure)
{
    call.Call([onSuccess](CallBase&) { onSuccess(); },
              [onFailure](CallBase& failed) { onFailure(failed.errorCode); });
}

void FriendsSystem::InviteFriend(const std::string& fullNick, OnSuccess onSuccess, OnFailure onFailure)
{
    const auto call = _callFactory->Create<CallInvite>();
    call->FullNick = fullNick;
    Send(*call, onSuccess, onFailure);
}

void FriendsSystem::AcceptFriend(const std::string& fullNick, const std::string& messageId,
                                 OnSuccess onSuccess, OnFailure onFailure)
{
    const auto call = _callFactory->Create<CallAccept>();
    call->FullNick = fullNick;
    call->MessageId = messageId;
    Send(*call, onSuccess, onFailure);
}

void FriendsSystem::CancelFriend(const std::string& fullNick, const std::string& messageId,
                                 OnSuccess onSuccess, OnFailure onFailure)
{
    const auto call = _callFactory->Create<CallCancel>();
    call->FullNick = fullNick;
    call->MessageId = messageId;
    Send(*call, onSuccess, onFailure);
}

void FriendsSystem::DeleteFriends(const std::vector<std::string>& friendsFullNicks, OnSuccess onSuccess,
                                  OnFailure onFailure)
{
    const auto call = _callFactory->Create<CallRemove>();
    call->FriendsNicks = friendsFullNicks;
    Send(*call, onSuccess, onFailure);
}

void FriendsSystem::RefreshFriends(OnSuccess onSuccess, OnFailure onFailure)
{
    // This call has no parameters to fill, so the created object is used directly; the temporary
    // lives until the end of the statement, which covers the whole of Send.
    Send(*_callFactory->Create<CallRefresh>(), onSuccess, onFailure);
}

void FriendsSystem::SendGift(const std::string& fullNick, OnSuccess onSuccess, OnFailure onFailure)
{
    const auto call = _callFactory->Create<CallSendGift>();
    call->FullNick = fullNick;
    Send(*call, onSuccess, onFailure);
}

namespace {

/// Lets the players of a scene be friends.
class DIFriendSystemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.SingleAtOnce<FriendsSystem>();
        // These are the six types that the methods above ask the factory to create.
        container.SingleAtOnce<
            CallCreators<CallInvite, CallAccept, CallCancel, CallRemove, CallRefresh, CallSendGift>>();
    }
};

} // namespace

void AddFriendsTypes(Types& types)
{
    types.Add<DIFriendSystemInstaller>();
}

} // namespace Velmora::Server
