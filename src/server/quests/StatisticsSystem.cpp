/*
 * Reads and raises the player's statistics directly in the game's dynamic model and keeps no copy,
 * so a read shows whatever was last written there. An unknown id gives a reader the caller's
 * default, but makes AddProgress throw, as no entry is created here. Inject has to run first,
 * since the model pointer is used without a check.
 */
#include "server/quests/StatisticsSystem.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Container.h"

namespace Velmora::Server {

void StatisticsSystem::Inject(Container& container)
{
    container.Fill(_gameDynamicModel);
}

void StatisticsSystem::AddProgress(const std::string& statisticId, std::int32_t amount)
{
    GameData::StatisticsDynamicModel* statistic = _gameDynamicModel->statistics.Find(statisticId);
    if (!statistic) {
        throw std::invalid_argument(fmt::format(
            "No statistic found with id {}. Make sure it's being created by the server and loaded "
            "in the game dynamic model during login/register.",
            statisticId));
    }
    // Adding in 64 bits keeps the sum from overflowing before the cap: 2147483647 plus 5 is
    // 2147483652, which is then cut to 2147483647.
    const std::int64_t sum = std::int64_t(statistic->int_value) + std::max(amount, 0);
    statistic->int_value =
        static_cast<int>(std::min<std::int64_t>(sum, std::numeric_limits<std::int32_t>::max()));
}

std::int32_t StatisticsSystem::GetProgressValue(const std::string& statisticId,
                                                std::int32_t defaultValue) const
{
    const auto* statistic = _gameDynamicModel->statistics.Find(statisticId);
    return statistic ? statistic->int_value : defaultValue;
}

std::string StatisticsSystem::GetProgressMessage(const std::string& statisticId,
                                                 const std::string& defaultValue) const
{
    const auto* statistic = _gameDynamicModel->statistics.Find(statisticId);
    return statistic ? statistic->string_value : defaultValue;
}

} // namespace Velmora::Server
