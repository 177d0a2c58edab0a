#pragma once

#include <string>

#include "backend/Commands.h"
#include "data/player/SocialRecords.h"

namespace Velmora::Backend {

// What players see of each other. Here everybody goes by his public id.

constexpr std::int32_t secondsOfDay = 24 * 60 * 60;
/// Letters in the name of a player or a clan.
constexpr int longestName = 24;

/// At each login, what others may see of the player.
void ShowPlayer(Work& work);
/// Empty for a name that nobody has.
std::string PlayerOfNick(const Work& work, const std::string& nick);
std::string NickOf(const Work& work, const std::string& player);
/// After each finished building.
void CountFloor(Work& work, const std::string& goal);
void RefreshRanking(Work& work);

GameData::InBoxModel InBoxOf(const Work& work);
/// What the server has to say to everybody, to each player once.
void SendToEverybody(Work& work);
void RefreshInBox(Work& work);
void DeleteMessage(Work& work);
void ClaimMessage(Work& work);

GameData::FriendModel FriendsOf(const Work& work);
GameData::FriendModel SuggestedFriendsOf(const Work& work);
void InviteFriend(Work& work);
void AcceptFriend(Work& work);
void CancelFriend(Work& work);
void DeleteFriends(Work& work);
void RefreshFriends(Work& work);
void SendGift(Work& work);

/// Gives what begins and judges what runs. Some quests wait for the next login.
void GiveQuests(Work& work, bool isLogin);
OrderedMap<GameData::QuestDynamicModel> QuestsOf(const Work& work);
void RefreshQuests(Work& work);
void ClaimQuest(Work& work);

/// The player's own, or none.
OrderedMap<GameData::ClanDynamicModel> ClanOf(const Work& work);
/// Writes into the profile what the clan has to do with it.
void FillInClan(Work& work);
void CreateClan(Work& work);
void FindClan(Work& work);
void FindClanSuggestions(Work& work);
void GetClanInfo(Work& work);
void JoinClan(Work& work);
void LeaveClan(Work& work);
void KickPlayer(Work& work);
void UpdateClanVisuals(Work& work);

} // namespace Velmora::Backend
