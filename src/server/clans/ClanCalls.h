/*
 * Declares the calls that create, find, join, leave and change clans. Apart from the ids that a
 * search finds, the answers have no fields of their own here: the clans' records arrive with the
 * dynamic data. Calls that alter the player's own membership mark the player as changed as well.
 */
#pragma once

#include <vector>

#include "engine/files/OrderedMap.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Clans {

// The sender picks the clan's id, so it knows which record to look for once the answer is in.
class CallCreateClan : public CallBase {
public:
    CallCreateClan() : CallBase("Clan/CreateClan", Session::Last, Changes::Player | Changes::DynamicData) {}
    Parameter<std::string> ClanId{this, "clanId"};
    Parameter<std::string> ClanName{this, "name"};
    Parameter<std::string> ClanDescription{this, "description"};
    Parameter<OrderedMap<std::string>> ClanVisuals{this, "visuals"};
};

/// Base of the calls that look for clans. The clans themselves come with the dynamic data.
class ClanSearch : public CallBase {
public:
    // Only ids, in the order of the answer. Whoever sent the search looks each one up among the
    // clans that came with the dynamic data.
    std::vector<std::string> clanIds;

protected:
    explicit ClanSearch(std::string command)
        : CallBase(std::move(command), Session::Last, Changes::DynamicData)
    {}
    void DescribeReply(Fields& reply) override { reply("clanIds", clanIds); }
};

class CallFindClan : public ClanSearch {
public:
    CallFindClan() : ClanSearch("Clan/FindClan") {}
    Parameter<std::string> FuzzyName{this, "fuzzyName"};
};

// Has no parameters: unlike CallFindClan it gives the server no name to go by.
class CallFindClanSuggestions : public ClanSearch {
public:
    CallFindClanSuggestions() : ClanSearch("Clan/FindSuggestions") {}
};

// Has no reply of its own to read; the clan is to be looked up by the same id after the dynamic
// data has been taken in.
class CallGetClanInfo : public CallBase {
public:
    CallGetClanInfo() : CallBase("Clan/GetClanInfo", Session::Last, Changes::DynamicData) {}
    Parameter<std::string> ClanId{this, "clanId"};
};

// Marks the player as changed too, since his model holds the id of his clan.
class CallJoinClan : public CallBase {
public:
    CallJoinClan() : CallBase("Clan/JoinClan", Session::Last, Changes::Player | Changes::DynamicData) {}
    Parameter<std::string> ClanId{this, "clanId"};
};

// Concerns another member, so the player's own model isn't marked as changed.
class CallKickPlayerFromClan : public CallBase {
public:
    CallKickPlayerFromClan() : CallBase("Clan/KickPlayer", Session::Last, Changes::DynamicData) {}
    Parameter<std::string> ClanId{this, "clanId"};
    Parameter<std::string> MemberId{this, "memberId"};
};

class CallLeaveClan : public CallBase {
public:
    CallLeaveClan() : CallBase("Clan/LeaveClan", Session::Last, Changes::Player | Changes::DynamicData) {}
    Parameter<std::string> ClanId{this, "clanId"};
};

/// Changes the clan that the player leads; what isn't set stays.
class CallUpdateClanDetails : public CallBase {
public:
    CallUpdateClanDetails() : CallBase("Clan/UpdateClanVisuals", Session::Last, Changes::DynamicData) {}
    // Carries no clan id. A parameter that the sender leaves alone is how it says that this detail
    // stays as it is.
    Parameter<std::string> Description{this, "description"};
    Parameter<OrderedMap<std::string>> Visuals{this, "visuals"};
};

} // namespace Velmora::Server::Clans
