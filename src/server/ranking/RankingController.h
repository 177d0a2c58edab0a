#pragma once

#include "engine/files/Asset.h"
#include "server/ranking/RankingPorts.h"

namespace Velmora {
class Clock;
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;

namespace Ranking {

/// How long a ranking counts as new.
class RankingSettings : public Asset {
public:
    void Describe(Fields& fields) override { fields("expirationDuration", expirationDuration); }
    /// In seconds.
    float expirationDuration = 1800;
};

class RankingController : public IRankingController {
public:
    void Inject(Container& container);

    const RankingModel* GetRanking(const std::string& rankingId) const override;
    bool IsRankingExpired(const std::string& rankingId) const override;
    void RefreshRanking(const std::string& rankingId, OnRefreshRanking successCallback = {},
                        OnRefreshRanking errorCallback = {}) override;
    void TakeRankings(OrderedMap<RankingModel> arrived) override;

private:
    OrderedMap<RankingModel> _rankings;
    /// In real time since the start.
    OrderedMap<double> _refreshTimes;
    Clock* _clock = nullptr;
    RankingSettings* _settings = nullptr;
    CallFactory* _callFactory = nullptr;
};

/// `DIRankingInstaller` and the settings, for scenes that show rankings.
void AddRankingTypes(Types& types);

} // namespace Ranking
} // namespace Velmora::Server
