#pragma once

#include <vector>

#include "engine/files/OrderedMap.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server::Ranking {

struct RankingItemModel {
    void Describe(Fields& fields)
    {
        fields("id_user", id_user)("nick", nick)("ranking_score", ranking_score);
    }
    /// Tells players apart, but logs nobody in.
    std::string id_user;
    std::string nick;
    /// A number.
    std::string ranking_score;
};

/// The best players, and where this one stands.
struct RankingModel {
    void Describe(Fields& fields) { fields("ranking", ranking)("position", position)("score", score); }
    std::vector<RankingItemModel> ranking;
    std::int32_t position = 0;
    std::int32_t score = 0;
};

struct RankingData {
    void Describe(Fields& fields) { fields("rankings", rankings); }
    OrderedMap<RankingModel> rankings;
};

class CallRefreshRanking : public CallBase {
public:
    CallRefreshRanking() : CallBase("/User/RefreshRanking", Session::First) {}

    RankingData rankingData;

private:
    void DescribeReply(Fields& reply) override { reply("rankingData", rankingData); }
};

/// Has the server look for new fights of the player.
class CallRefreshCombatLog : public CallBase {
public:
    CallRefreshCombatLog() : CallBase("CombatLog/RefreshData") {}
    Parameter<std::string> UserId{this, "id_user"};
    Parameter<std::int32_t> Time{this, "time"};
};

} // namespace Velmora::Server::Ranking
