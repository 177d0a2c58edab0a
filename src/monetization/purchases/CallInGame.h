#pragma once

#include <vector>

#include "data/player/SocialRecords.h"
#include "server/calls/CallBase.h"

namespace Velmora::Purchases {

/// Has the server sell something for a premium currency.
class CallInGame : public Server::CallBase {
public:
    /// Its own values of `result`.
    static constexpr int ERROR_INGAME_NOT_FOUND = 2;
    static constexpr int ERROR_INGAME_INSUFFICIENT_RESOURCES = 3;

    CallInGame()
        : CallBase("Buy/InGame", Server::Session::Last,
                   Server::Changes::Player | Server::Changes::DynamicData)
    {}
    Server::Parameter<std::string> inGame{this, "inGame"};
    Server::Parameter<std::string> PurchaseContext{this, "purchaseContext"};

    std::vector<GameData::GachaPrizesModel> prizes;

private:
    void DescribeReply(Fields& reply) override { reply("prizes", prizes); }
};

} // namespace Velmora::Purchases
