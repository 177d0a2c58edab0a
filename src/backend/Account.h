#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/player/PlayerRecords.h"
#include "engine/files/OrderedMap.h"
#include "server/profile/UserModel.h"

namespace Velmora::Backend {

/// What the server keeps of a player, besides the copy of the save.
struct Account : GameData::Belongings {
    void Describe(Fields& fields)
    {
        fields("player", player)("statistics", statistics)("progress", progress)("lastLogin", lastLogin);
        fields("token", token)("messages", messages)("quests", quests)("questGroups", questGroups);
        Belongings::Describe(fields);
        fields("freeSpins", freeSpins)("deedTime", deedTime);
    }

    GameData::StatisticsDynamicModel& StatisticOf(const std::string& id);
    /// Stops at the bounds of 32 bits.
    void Count(const std::string& statistic, std::int64_t amount);
    /// The same for what the player owns; each change is counted as earned or spent.
    void AddPremium(const std::string& resource, std::int64_t amount);
    /// What was paid for with real money is not earned.
    void AddBought(const std::string& resource, std::int64_t amount);

    Server::UserModel player;
    OrderedMap<GameData::StatisticsDynamicModel> statistics;
    OrderedMap<GameData::ProgressDynamicModel> progress;
    std::int32_t lastLogin = 0;
    /// Where messages for the player's device go.
    std::string token;
    /// Those to everybody that this player has got already.
    std::vector<std::string> messages;
    /// Also the claimed ones, until their group begins anew.
    OrderedMap<GameData::QuestDynamicModel> quests;
    OrderedMap<GameData::QuestGroupDynamicModel> questGroups;
    /// When each spin was last launched for free.
    OrderedMap<std::int32_t> freeSpins;
    /// Of the last deed that follows the clock of its rules.
    std::int32_t deedTime = 0;
};

} // namespace Velmora::Backend
