/*
 * Keeps the rankings that the server sends and tells when they have grown old. RefreshRanking
 * starts a call, whose good end moves the map of the reply into TakeRankings; there each ranking
 * is stored and stamped with the time from which its expiry is judged. The installer binds the
 * settings, the controller and the creator of the call.
 */
#include "server/ranking/RankingController.h"

#include "engine/base/Clock.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "server/calls/CallFactory.h"
#include "server/ranking/RankingCalls.h"

namespace Velmora::Server::Ranking {

void CallRefreshRanking::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_rankingController);
}

void CallRefreshRanking::OnTerminatedOk()
{
    // This has to come before the base method, so that a success callback which asks GetRanking
    // already finds the new data.
    _rankingController->TakeRankings(std::move(_rankingData.rankings));
    CallBase::OnTerminatedOk();
}

void RankingController::Inject(Container& container)
{
    container.Fill(_clock, _settings, _callFactory);
}

const RankingModel* RankingController::GetRanking(const std::string& rankingId) const
{
    const auto found = _rankings.find(rankingId);
    return found == _rankings.end() ? nullptr : &found->second;
}

bool RankingController::IsRankingExpired(const std::string& rankingId) const
{
    const auto refreshed = _refreshTimes.find(rankingId);
    // A ranking without a stamp counts as expired, so a first fetch is due. The limit itself is
    // included: with 1800 seconds, a ranking taken at 100 expires at exactly 1900.
    return refreshed == _refreshTimes.end() ||
           _clock->RealTime() - refreshed->second >= _settings->expirationDuration;
}

void RankingController::RefreshRanking(const std::string&, OnRefreshRanking successCallback,
                                       OnRefreshRanking errorCallback)
{
    _callFactory->Create<CallRefreshRanking>()->Call([successCallback](CallBase&) { successCallback(); },
                                                     [errorCallback](CallBase&) { errorCallback(); });
}

void RankingController::TakeRankings(OrderedMap<RankingModel> arrived)
{
    for (auto ranking = arrived.begin(); ranking != arrived.end(); ++ranking) {
        // The old entry is destroyed here, so a pointer that GetRanking gave out for this id must
        // not be used after a refresh.
        _rankings.erase(ranking.key());
        _rankings[ranking.key()] = std::move(ranking.value());
        _refreshTimes[ranking.key()] = _clock->RealTime();
    }
}

namespace {

/// Gives a scene the rankings of the server.
class DIRankingInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("rankingSettings", _rankingSettings); }
    void InstallBindings(Container& container) override
    {
        BindSettings(container, _rankingSettings);
        container.SingleAtOnce<RankingController, IRankingController>();
        container.SingleAtOnce<CallCreators<CallRefreshRanking>>();
    }

private:
    std::shared_ptr<RankingSettings> _rankingSettings;
};

} // namespace

void AddRankingTypes(Types& types)
{
    types.Add<DIRankingInstaller, RankingSettings>();
}

} // namespace Velmora::Server::Ranking
