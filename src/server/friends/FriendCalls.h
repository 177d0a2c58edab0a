/*
 * Defines the requests about friends, each a command with the parameters it carries under their
 * keys. An invitation derives straight from CallBase and declares no changes, while the others
 * share FriendsCall, which declares changes to the player and the dynamic data.
 */
#pragma once

#include <vector>

#include "server/calls/CallBase.h"

namespace Velmora::Server::Friends {

class CallInvite : public CallBase {
public:
    CallInvite() : CallBase("Friends/Invite", Session::First) {}
    Parameter<std::string> FullNick{this, "nick", Sent::Once};
};

/// Base of the calls whose answers hold the new list of friends.
class FriendsCall : public CallBase {
protected:
    // Protected, so it serves derived calls only. A new call whose answer brings the list of
    // friends should derive from here to get the same session and change flags.
    explicit FriendsCall(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
};

class CallAccept : public FriendsCall {
public:
    CallAccept() : FriendsCall("Friends/Accept") {}
    Parameter<std::string> FullNick{this, "nick", Sent::Once};
    Parameter<std::string> MessageId{this, "message_id"};
};

/// Turns an invitation down.
class CallCancel : public FriendsCall {
public:
    CallCancel() : FriendsCall("Friends/Cancel") {}
    Parameter<std::string> FullNick{this, "nick", Sent::Once};
    Parameter<std::string> MessageId{this, "message_id"};
};

class CallRemove : public FriendsCall {
public:
    CallRemove() : FriendsCall("Friends/Delete") {}
    // A list, so one request can name several friends.
    Parameter<std::vector<std::string>> FriendsNicks{this, "nicks"};
};

class CallRefresh : public FriendsCall {
public:
    CallRefresh() : FriendsCall("Friends/Refresh") {}
};

class CallSendGift : public FriendsCall {
public:
    CallSendGift() : FriendsCall("Friends/SendGift") {}
    Parameter<std::string> FullNick{this, "nick", Sent::Once};
};

} // namespace Velmora::Server::Friends
