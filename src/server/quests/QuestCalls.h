/*
 * Describes the calls that claim a quest and refresh the quests, with the rewards drawn for a
 * claim. Both are declared as changing the player and the dynamic data, so their replies can bring
 * new amounts and records as well.
 */
#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Quests {

/// What the server has drawn for a quest.
struct QuestClaimCallData {
    void Describe(Fields& fields) { fields("gacha", gacha); }
    std::vector<GameData::GachaPrizesModel> gacha;
};

class CallQuestsClaim : public CallBase {
public:
    CallQuestsClaim() : CallBase("/Quests/Claim", Session::First, Changes::Player | Changes::DynamicData) {}
    Parameter<std::string> QuestGroup{this, "quest_group"};
    Parameter<std::string> QuestId{this, "quest_id"};
    Parameter<std::string> variant{this, "variant"};

    QuestClaimCallData questGachaReward;

private:
    // The drawn rewards sit one level down, as gacha inside questGachaReward.
    void DescribeReply(Fields& reply) override { reply("questGachaReward", questGachaReward); }
};

class CallQuestsRefresh : public CallBase {
public:
    CallQuestsRefresh() : CallBase("/Quests/Refresh", Session::First, Changes::Player | Changes::DynamicData)
    {}
};

} // namespace Velmora::Server::Quests
