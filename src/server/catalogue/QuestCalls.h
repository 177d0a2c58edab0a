/*
 * Declares the calls for quests and for the player's inbox. Both claims read drawn prizes from the
 * answer, the quest's from a nested record and the inbox's from a plain list. The other calls read
 * no fields of their own and rely on the player and the dynamic data, which every call here marks
 * as changed.
 */
#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Quests {

/// What the server has drawn for a quest.
struct QuestClaimCallData {
    // The list lies one level down in the answer: questGachaReward holds gacha, which holds the
    // prizes.
    void Describe(Fields& fields) { fields("gacha", gacha); }
    std::vector<GameData::GachaPrizesModel> gacha;
};

class CallQuestsClaim : public CallBase {
public:
    CallQuestsClaim() : CallBase("/Quests/Claim", Session::First, Changes::Player | Changes::DynamicData) {}
    Parameter<std::string> QuestGroup{this, "quest_group"};
    Parameter<std::string> QuestId{this, "quest_id"};
    Parameter<std::string> variant{this, "variant"};

    // Empty until DescribeReply has read the answer.
    QuestClaimCallData questGachaReward;

private:
    void DescribeReply(Fields& reply) override { reply("questGachaReward", questGachaReward); }
};

// Has no parameters of its own, so it can't be limited to one quest or group.
class CallQuestsRefresh : public CallBase {
public:
    CallQuestsRefresh() : CallBase("/Quests/Refresh", Session::First, Changes::Player | Changes::DynamicData)
    {}
};

} // namespace Velmora::Server::Quests

namespace Velmora::Server::InBox {

/// Base of the calls whose answers hold the new messages to the player.
class InBoxCall : public CallBase {
protected:
    // Fixes the session and the changed data for the whole family, so a derived call gives only
    // its command.
    explicit InBoxCall(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
};

class CallInBoxRefresh : public InBoxCall {
public:
    CallInBoxRefresh() : InBoxCall("/InBox/Refresh") {}
};

// Reads no answer of its own; what is left of the inbox has to come with the changed data.
class CallInBoxDelete : public InBoxCall {
public:
    CallInBoxDelete() : InBoxCall("/InBox/Delete") {}
    Parameter<std::string> MessageId{this, "message_id"};
};

/// Takes what a message brings.
class CallInBoxClaim : public InBoxCall {
public:
    CallInBoxClaim() : InBoxCall("/InBox/Claim") {}
    Parameter<std::string> MessageId{this, "message_id"};

    // Read straight from this call's answer. The class isn't a CallWithPrizes, so whoever sent the
    // call takes the prizes from here.
    std::vector<GameData::GachaPrizesModel> prizes;

private:
    void DescribeReply(Fields& reply) override { reply("prizes", prizes); }
};

} // namespace Velmora::Server::InBox
