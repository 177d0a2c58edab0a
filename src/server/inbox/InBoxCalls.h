#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::InBox {

/// Base of the calls whose answers hold the new messages to the player.
class InBoxCall : public CallBase {
protected:
    explicit InBoxCall(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
};

class CallInBoxRefresh : public InBoxCall {
public:
    CallInBoxRefresh() : InBoxCall("/InBox/Refresh") {}
};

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

    std::vector<GameData::GachaPrizesModel> prizes;

private:
    void DescribeReply(Fields& reply) override { reply("prizes", prizes); }
};

} // namespace Velmora::Server::InBox
