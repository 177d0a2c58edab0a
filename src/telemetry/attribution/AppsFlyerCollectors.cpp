/*
 * Looks up what the provider tells of the player at the moment it asks; no answer is kept here.
 * The current goal has two sources, the stored settings and the goals system, and the second hands
 * its place back to the first when it is disposed of.
 */
#include "telemetry/attribution/AppsFlyerCollectors.h"

#include "data/player/GameDynamicModel.h"
#include "engine/files/StoredSettings.h"
#include "server/profile/UserModel.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/goals/ProgressGoalsPorts.h"

namespace Velmora::Analytics {

std::string AppsFlyerPlayerTagCollector::GetPlayerTag1() const
{
    return _player->player_tag_1();
}

std::int32_t AppsFlyerStatisticsCollector::Count(const char* statistic) const
{
    const GameData::StatisticsDynamicModel* found = _gameDynamicModel->statistics.Find(statistic);
    return found ? found->int_value : 0;
}

float AppsFlyerStatisticsCollector::Number(const char* statistic) const
{
    const GameData::StatisticsDynamicModel* found = _gameDynamicModel->statistics.Find(statistic);
    return found ? found->float_value : 0;
}

std::string OstPreInitializeAppsFlyerProgressCollector::GetCurrentGoal() const
{
    return _storedSettings->GetText("CURRENT_GOAL");
}

// The provider holds a bare pointer to its collector, so it has to get the earlier one back before
// this one is gone.
void OstAppsFlyerProgressCollector::Dispose()
{
    _provider->SetProgressCollector(_beforeTheGame);
}

std::string OstAppsFlyerProgressCollector::GetCurrentGoal() const
{
    return _progressGoalsSystem->GetCurrentGoal();
}

} // namespace Velmora::Analytics
