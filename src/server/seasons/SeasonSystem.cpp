/*
 * Builds seasons and their rewards from the tables, tells where the present moment lies in a
 * season, and picks the reward a player has earned. Initialize needs the tables from Inject and
 * fills the list that later lookups by id search. No dates are stored: PeriodOf works out the
 * current UTC day, week or month for each question, and durations, elapsed and remaining seconds
 * follow from that span. Rewards are judged against the rankings that the ranking controller holds
 * at the time.
 */
#include "server/seasons/SeasonSystem.h"

#include <algorithm>
#include <chrono>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Clock.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/clock/ServerClockPorts.h"
#include "server/ranking/RankingPorts.h"

namespace Velmora::Server::Seasons {
namespace {

// Gives the fallback for a negative index or one past the end, so callers may probe the lists of a
// table row without knowing their lengths.
template <class T>
T At(const std::vector<T>& list, int index, T otherwise)
{
    return index >= 0 && index < std::ssize(list) ? list[static_cast<std::size_t>(index)] : otherwise;
}

/// Whether the reward is for the player at this place of the ranking.
bool IsFor(const GameData::SeasonRewardStaticModel& reward, const Ranking::RankingModel& ranking, int place)
{
    // The first kind of condition that is set decides alone: score, then position, then percent.
    // The lower score bound is included and the upper is not, so 100 to 200 takes 199.5 but leaves
    // 200 to the next band.
    if (reward.min_elo > 0 || reward.max_elo > 0) {
        const double score = ranking.GetRankingItem(place).ranking_score();
        return reward.min_elo <= score && score < reward.max_elo;
    }
    if (reward.position > 0) {
        // Places count from 0 and positions from 1, so position 3 covers places 0 to 2, that is,
        // the best three and not just the third.
        return place <= reward.position - 1;
    }
    // In a ranking of one there is no share: 0 of 0 is no number.
    const float share = static_cast<float>(place) / static_cast<float>(ranking.GetRankingCount() - 1) * 100;
    // The first place is 0 percent and the last is 100. Among 11 players, place 1 is 10 percent,
    // so a reward for 10 percent goes to the best two.
    return reward.percent > 0 && share <= static_cast<float>(reward.percent);
}

} // namespace

EnumNames NamesOf(ESeasonMode)
{
    static constexpr EnumName names[]{{"Synchronous", 0}, {"Asynchronous", 1}};
    return names;
}

EnumNames NamesOf(ESeasonPeriod)
{
    static constexpr EnumName names[]{{"DAILY", 0}, {"WEEKLY", 1}, {"MONTHLY", 2}};
    return names;
}

std::string SeasonReward::GetResourceName(int index) const
{
    // The type is spelled out because deduction would get std::string from the list and const
    // char* from the literal, and fail.
    return At<std::string>(_template->resources, index, "none");
}

int SeasonReward::GetResourceAmount(int index) const
{
    return At(_template->amounts, index, 0);
}

std::string SeasonReward::GetItemName(int index) const
{
    return At<std::string>(_template->items, index, "");
}

int SeasonReward::GetItemAmount(int index) const
{
    return At(_template->item_amounts, index, 0);
}

// Only the address of the table row is kept, so the row must outlive the season.
Season::Season(const GameData::SeasonStaticModel& definition)
    : _template(&definition),
      _mode(ParseEnum(definition.mode, LetterCase::Ignore, ESeasonMode::Synchronous)),
      _period(ParseEnum(definition.start, LetterCase::Ignore, ESeasonPeriod::DAILY))
{}

std::string Season::GetRankingName(int index) const
{
    return At<std::string>(_template->ranking_names, index, "");
}

bool Season::IsWeekDayIgnored(int dayIndex) const
{
    return std::ranges::find(_template->ignore_week_days, dayIndex) != _template->ignore_week_days.end();
}

void SeasonSystem::Inject(Container& container)
{
    container.Fill(_gameData, _rankingController, _time, _clock);
}

void SeasonSystem::Initialize()
{
    for (const auto& [seasonId, definition] : _gameData->seasons) {
        Season& season = _seasons.emplace_back(*definition);
        for (const auto& [id, reward] : _gameData->seasonRewards) {
            // The text may stand anywhere in the reward's id, and one reward may join several
            // seasons. Rewards keep the order in which the table is walked, which matters to
            // SelectReward.
            if (id.find(definition->prizes_prefix) != id.npos) {
                season.rewards.emplace_back(*reward);
            }
        }
    }
}

const Season* SeasonSystem::FindSeason(const std::string& seasonId) const
{
    const auto found = std::ranges::find(_seasons, seasonId, &Season::Id);
    return found == _seasons.end() ? nullptr : &*found;
}

SeasonSystem::Span SeasonSystem::PeriodOf(const Season& season) const
{
    using namespace std::chrono;
    const sys_days today = floor<days>(sys_seconds(seconds(_clock->UtcSeconds())));
    const auto span = [](sys_days start, sys_days end) {
        const auto secondsOf = [](sys_days day) {
            return static_cast<int>(sys_seconds(day).time_since_epoch().count());
        };
        return Span{secondsOf(start), secondsOf(end)};
    };
    switch (season.Period()) {
        case ESeasonPeriod::DAILY:
            break;
        case ESeasonPeriod::WEEKLY: {
            // The difference of two weekdays is always 0 to 6 days, so a Sunday goes back six days
            // to its Monday instead of forward by one.
            const sys_days monday = today - (weekday(today) - Monday);
            return span(monday, monday + days(7));
        }
        case ESeasonPeriod::MONTHLY: {
            const year_month_day date(today);
            return span(date.year() / date.month() / 1,
                        date.year() / date.month() / last); // its last day is left out
        }
    }
    // A daily season runs from midnight to midnight UTC. The end of a span is the first second
    // that no longer belongs to it.
    return span(today, today + days(1));
}

const Season* SeasonSystem::GetFirstNotFinishedSeason() const
{
    const auto found =
        std::ranges::find_if(_seasons, [this](const Season& season) { return !HasFinished(season.Id()); });
    return found == _seasons.end() ? nullptr : &*found;
}

bool SeasonSystem::HasFinished(const std::string& seasonId) const
{
    const Season* season = FindSeason(seasonId);
    return season && _time->Time() >= PeriodOf(*season).end;
}

bool SeasonSystem::HasStarted(const std::string& seasonId) const
{
    // The lookup is needed because the elapsed time of an unknown season is 0, which would pass
    // for started.
    return FindSeason(seasonId) && CalculateSecondsElapsed(seasonId, false) >= 0;
}

bool SeasonSystem::IsPreSeason(const std::string& seasonId) const
{
    return FindSeason(seasonId) &&
           CalculateSecondsElapsed(seasonId, true) < CalculatePreSeasonDuration(seasonId);
}

int SeasonSystem::CalculateDuration(const std::string& seasonId, bool includePreSeason) const
{
    const Season* season = FindSeason(seasonId);
    if (!season) {
        return 0;
    }
    const Span period = PeriodOf(*season);
    // The pre-season is the first part of the period. A week has 604800 seconds; with a pre-season
    // of 86400, the season proper has 518400.
    return period.end - period.start - (includePreSeason ? 0 : season->Template().pre_season_duration);
}

int SeasonSystem::CalculatePreSeasonDuration(const std::string& seasonId) const
{
    return CalculateDuration(seasonId, true) - CalculateDuration(seasonId, false);
}

int SeasonSystem::CalculateSecondsElapsed(const std::string& seasonId, bool includePreSeason) const
{
    const Season* season = FindSeason(seasonId);
    // Without the pre-season the count is negative until the season proper starts: 3600 seconds
    // into a period with a pre-season of 86400, it is -82800.
    return season ? _time->Time() - PeriodOf(*season).start -
                        (includePreSeason ? 0 : season->Template().pre_season_duration)
                  : 0;
}

int SeasonSystem::CalculateSecondsRemaining(const std::string& seasonId) const
{
    // Counts to the end of the period, during the pre-season too: 518400 - (-82800) is 601200,
    // which is the week less the 3600 seconds gone. Unlike the pre-season's remainder, this is not
    // held at 0.
    return CalculateDuration(seasonId, false) - CalculateSecondsElapsed(seasonId, false);
}

int SeasonSystem::CalculatePreSeasonSecondsRemaining(const std::string& seasonId) const
{
    return std::max(CalculatePreSeasonDuration(seasonId) - CalculateSecondsElapsed(seasonId, true), 0);
}

std::vector<const SeasonReward*> SeasonSystem::SelectRewards(const std::string& userId,
                                                             const std::string& seasonId) const
{
    std::vector<const SeasonReward*> selected;
    const Season* season = FindSeason(seasonId);
    for (int i = 0; season && i < season->RankingsCount(); ++i) {
        if (const std::string ranking = season->GetRankingName(i); !ranking.empty()) {
            // A ranking that yields no reward adds a null, so callers must check each entry.
            // Unnamed rankings are skipped, so an index here need not match the season's ranking
            // index.
            selected.push_back(SelectReward(userId, ranking, seasonId));
        }
    }
    return selected;
}

const SeasonReward* SeasonSystem::SelectReward(const std::string& userId, const std::string& rankingId,
                                               const std::string& seasonId) const
{
    const Season* season = FindSeason(seasonId);
    const Ranking::RankingModel* ranking = _rankingController->GetRanking(rankingId);
    if (!season || !ranking) {
        return nullptr;
    }
    // Rewards form the outer loop, so the first suitable one in the season's order wins, even if a
    // later one is narrower: a top 10 reward listed before a top 3 reward also takes the winner.
    // The pointer returned leads into the season's own list.
    for (const SeasonReward& reward : season->rewards) {
        for (int place = 0; place < ranking->GetRankingCount(); ++place) {
            if (ranking->GetRankingItem(place).id_user == userId &&
                IsFor(reward.Template(), *ranking, place)) {
                return &reward;
            }
        }
    }
    return nullptr;
}

namespace {

/// Gives a scene the seasons of the tables.
class DISeasonsInstaller : public Installer {
public:
    void InstallBindings(Container& container) override { container.SingleAtOnce<SeasonSystem>(); }
};

} // namespace

void AddSeasonsTypes(Types& types)
{
    types.Add<DISeasonsInstaller>();
}

} // namespace Velmora::Server::Seasons
