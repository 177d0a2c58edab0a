#pragma once

#include <vector>

#include "data/player/PlayerRecords.h"
#include "data/player/SocialRecords.h"
#include "engine/files/OrderedMap.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Chests {

/// The server has drawn prizes; whoever asked for them hears of it afterwards. Copy what is needed later.
struct EventGachaCallSuccessful : IMessageBusEvent {
    explicit EventGachaCallSuccessful(const std::vector<GameData::GachaPrizesModel>& drawn) : prizes(drawn) {}
    const std::vector<GameData::GachaPrizesModel>& prizes;
};

/// Base of the calls whose answers hold prizes.
class CallWithPrizes : public CallBase {
public:
    std::vector<GameData::GachaPrizesModel> prizes;

protected:
    explicit CallWithPrizes(std::string command)
        : CallBase(std::move(command), Session::First,
                   Changes::Player | Changes::DynamicData | Changes::GameData)
    {}
    void DescribeReply(Fields& reply) override
    {
        reply("prizes", prizes)("placed", _placed)("changes", _changes);
    }
    void OnTerminatedOk() override;

private:
    /// Adds them to what the player has by now: he may have moved or used some of it since he asked.
    void TakePrizes();

    /// Where new stacks lie, by inventory. They come empty.
    OrderedMap<std::vector<GameData::Slot>> _placed;
    /// What has come and gone of each resource.
    OrderedMap<std::int32_t> _changes;
};

class CallSpinLaunch : public CallWithPrizes {
public:
    CallSpinLaunch() : CallWithPrizes("/Spin/Launch") {}
    Parameter<std::string> spin{this, "spin"};
    Parameter<std::string> variant{this, "variant"};
};

} // namespace Velmora::Server::Chests
