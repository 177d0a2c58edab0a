/*
 * Defines the call that fetches the rankings: "rankingData" in the reply is read into a map keyed
 * by ranking id, and a good end of the call passes that map on to the ranking controller.
 */
#pragma once

#include "server/calls/CallBase.h"
#include "server/ranking/RankingPorts.h"

namespace Velmora::Server::Ranking {

struct RankingData {
    void Describe(Fields& fields) { fields("rankings", rankings); }
    OrderedMap<RankingModel> rankings;
};

/// Hands the rankings over before any handler runs.
class CallRefreshRanking : public CallBase {
public:
    CallRefreshRanking() : CallBase("/User/RefreshRanking", Session::First) {}
    void Inject(Container& container) override;

private:
    void DescribeReply(Fields& reply) override { reply("rankingData", _rankingData); }
    void OnTerminatedOk() override;

    RankingData _rankingData;
    IRankingController* _rankingController = nullptr;
};

} // namespace Velmora::Server::Ranking
