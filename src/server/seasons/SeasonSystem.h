#pragma once

#include <string>
#include <vector>

#include "data/tables/ServerRecords.h"
#include "engine/base/Container.h"

namespace Velmora {
class Clock;
class Types;
namespace GameData {
class OstGameStaticModel;
}
} // namespace Velmora

namespace Velmora::Server {

struct ITimeProvider;
namespace Ranking {
struct IRankingController;
}

namespace Seasons {

enum class ESeasonMode { Synchronous, Asynchronous };
enum class ESeasonPeriod { DAILY, WEEKLY, MONTHLY };
EnumNames NamesOf(ESeasonMode);
EnumNames NamesOf(ESeasonPeriod);

/// A reward as its row says it. Asked for what it does not bring, it answers "none", 0 or an empty text.
class SeasonReward {
public:
    explicit SeasonReward(const GameData::SeasonRewardStaticModel& definition) : _template(&definition) {}

    const GameData::SeasonRewardStaticModel& Template() const { return *_template; }
    const std::string& Id() const { return _template->id; }
    std::string GetResourceName(int index) const;
    int GetResourceAmount(int index) const;
    std::string GetItemName(int index) const;
    int GetItemAmount(int index) const;

private:
    const GameData::SeasonRewardStaticModel* _template;
};

/// A competition and what it brings, best first.
class Season {
public:
    explicit Season(const GameData::SeasonStaticModel& definition);

    const GameData::SeasonStaticModel& Template() const { return *_template; }
    const std::string& Id() const { return _template->id; }
    ESeasonMode Mode() const { return _mode; }
    ESeasonPeriod Period() const { return _period; }
    int RankingsCount() const { return static_cast<int>(_template->ranking_names.size()); }
    /// Empty for an index that is none.
    std::string GetRankingName(int index) const;
    bool IsWeekDayIgnored(int dayIndex) const;

    std::vector<SeasonReward> rewards;

private:
    const GameData::SeasonStaticModel* _template;
    ESeasonMode _mode;
    ESeasonPeriod _period;
};

/// Tells how far the seasons are and what a player would get now. Periods go by the device's date, what has
/// passed of them by the server's clock. For a season that there is not, all answers are none, 0 and false.
class SeasonSystem : public IInitializable {
public:
    void Inject(Container& container);
    /// Makes the seasons of the tables.
    void Initialize() override;

    const Season* FindSeason(const std::string& seasonId) const;
    const Season* GetFirstNotFinishedSeason() const;
    bool HasFinished(const std::string& seasonId) const;
    bool HasStarted(const std::string& seasonId) const;
    bool IsPreSeason(const std::string& seasonId) const;

    // In seconds.

    int CalculateDuration(const std::string& seasonId, bool includePreSeason) const;
    int CalculatePreSeasonDuration(const std::string& seasonId) const;
    int CalculateSecondsElapsed(const std::string& seasonId, bool includePreSeason) const;
    int CalculateSecondsRemaining(const std::string& seasonId) const;
    int CalculatePreSeasonSecondsRemaining(const std::string& seasonId) const;

    /// One for each ranking of the season, or none there.
    std::vector<const SeasonReward*> SelectRewards(const std::string& userId,
                                                   const std::string& seasonId) const;
    const SeasonReward* SelectReward(const std::string& userId, const std::string& rankingId,
                                     const std::string& seasonId) const;

private:
    struct Span {
        int start = 0;
        int end = 0;
    };
    Span PeriodOf(const Season& season) const;

    std::vector<Season> _seasons;
    GameData::OstGameStaticModel* _gameData = nullptr;
    Ranking::IRankingController* _rankingController = nullptr;
    ITimeProvider* _time = nullptr;
    Clock* _clock = nullptr;
};

/// `DISeasonsInstaller`, for scenes that show seasons. They need rankings, too.
void AddSeasonsTypes(Types& types);

} // namespace Seasons
} // namespace Velmora::Server
