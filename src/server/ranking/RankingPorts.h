#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/InvariantText.h"
#include "engine/files/OrderedMap.h"

namespace Velmora::Server::Ranking {

/// A player in a ranking.
struct RankingItemModel {
    void Describe(Fields& fields) { fields("id_user", id_user)("nick", nick)("ranking_score", RankingScore); }
    /// 0 for a text that is no number.
    double ranking_score() const { return ParseNumber(RankingScore).value_or(0); }

    /// Tells players apart, but logs nobody in.
    std::string id_user;
    std::string nick;
    std::string RankingScore;
};

/// The best players, and where this one stands: 1 is the first, 0 nowhere.
struct RankingModel {
    void Describe(Fields& fields) { fields("ranking", ranking)("position", position)("score", score); }

    int GetRankingCount() const { return static_cast<int>(ranking.size()); }
    const RankingItemModel& GetRankingItem(int index) const
    {
        return ranking.at(static_cast<std::size_t>(index));
    }
    auto begin() const { return ranking.begin(); }
    auto end() const { return ranking.end(); }

    std::vector<RankingItemModel> ranking;
    std::int32_t position = 0;
    std::int32_t score = 0;
};

/// Keeps the newest copy of each ranking that the server has sent.
struct IRankingController {
    using OnRefreshRanking = Callback<void()>;

    virtual ~IRankingController() = default;
    /// None for one that never came.
    virtual const RankingModel* GetRanking(const std::string& rankingId) const = 0;
    /// Whether it is time to fetch it again.
    virtual bool IsRankingExpired(const std::string& rankingId) const = 0;
    /// The server answers with all rankings that it has.
    virtual void RefreshRanking(const std::string& rankingId, OnRefreshRanking successCallback = {},
                                OnRefreshRanking errorCallback = {}) = 0;
    /// Each replaces its older copy whole; the others stay.
    virtual void TakeRankings(OrderedMap<RankingModel> arrived) = 0;
};

} // namespace Velmora::Server::Ranking
