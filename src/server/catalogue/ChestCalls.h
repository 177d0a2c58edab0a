/*
 * Declares the calls that open chests or launch a spin, and the event that announces drawn prizes.
 * The calls that draw share CallWithPrizes, which reads the prizes from the answer and overrides
 * OnTerminatedOk; those for chests add the chest's id and a time through CallChestsBase.
 */
#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Chests {

/// The server has drawn prizes; whoever asked for them hears of it afterwards.
struct EventGachaCallSuccessful : IMessageBusEvent {
    explicit EventGachaCallSuccessful(const std::vector<GameData::GachaPrizesModel>& drawn) : prizes(drawn) {}
    // Refers to the list given to the constructor, so the event must not outlive that list.
    const std::vector<GameData::GachaPrizesModel>& prizes;
};

/// Base of the calls whose answers hold prizes.
class CallWithPrizes : public CallBase {
public:
    // Filled by DescribeReply. A derived class that overrides DescribeReply must call this one
    // too, or its prizes stay empty.
    std::vector<GameData::GachaPrizesModel> prizes;

protected:
    explicit CallWithPrizes(std::string command)
        : CallBase(std::move(command), Session::First,
                   Changes::Player | Changes::DynamicData | Changes::GameData)
    {}
    void DescribeReply(Fields& reply) override { reply("prizes", prizes); }
    void OnTerminatedOk() override;
};

// Only starts the opening: it marks the same data as changed as CallWithPrizes does, but derives
// from CallBase and so reads no prizes.
class CallStartOpen : public CallBase {
public:
    CallStartOpen()
        : CallBase("/ChestsService/StartOpen", Session::First,
                   Changes::Player | Changes::DynamicData | Changes::GameData)
    {}
    Parameter<std::string> Id{this, "id"};
    Parameter<std::int32_t> Time{this, "time", Sent::AsText};
};

/// Base of the calls that open a chest.
class CallChestsBase : public CallWithPrizes {
public:
    Parameter<std::string> Id{this, "id"};
    Parameter<std::int32_t> Time{this, "time", Sent::AsText};

protected:
    using CallWithPrizes::CallWithPrizes;
};

class CallOpenInstantly : public CallChestsBase {
public:
    CallOpenInstantly() : CallChestsBase("/ChestsService/OpenInstantly") {}
};

class CallFinishOpen : public CallChestsBase {
public:
    CallFinishOpen() : CallChestsBase("/ChestsService/FinishOpen") {}
};

class CallFinishOpenInstantly : public CallChestsBase {
public:
    CallFinishOpenInstantly() : CallChestsBase("/ChestsService/FinishOpenInstantly") {}
};

// Goes to another service than its siblings, with the same parameters and the same handling of
// prizes.
class CallFinishOpenFree : public CallChestsBase {
public:
    CallFinishOpenFree() : CallChestsBase("/FreeChestsService/FinishOpen") {}
};

// Derives from CallWithPrizes directly, since a spin has no chest id or time to send.
class CallSpinLaunch : public CallWithPrizes {
public:
    CallSpinLaunch() : CallWithPrizes("/Spin/Launch") {}
    Parameter<std::string> spin{this, "spin"};
    Parameter<std::string> variant{this, "variant"};
};

} // namespace Velmora::Server::Chests
