/*
 * Changes a player's counters and resources, adding in 64 bits and then bounding the sum, so that
 * a stored number stops at its limit and doesn't wrap around.
 */
#include "backend/Account.h"

#include "kernel/utils/Bounded.h"

namespace Velmora::Backend {
GameData::StatisticsDynamicModel& Account::StatisticOf(const std::string& id)
{
    GameData::StatisticsDynamicModel& statistic = statistics[id];
    statistic.id = id;
    return statistic;
}

void Account::Count(const std::string& statistic, std::int64_t amount)
{
    std::int32_t& value = StatisticOf(statistic).int_value;
    value = Bounded(value + amount);
}

void Account::AddPremium(const std::string& resource, std::int64_t amount)
{
    Reactive<std::int32_t>& held = player.resources[resource];
    held.Set(Bounded(held.Get() + amount));
    // A change of -30 adds 30 to SPENT_. The asked amount is counted, even where the balance
    // itself stopped at a bound.
    Count((amount < 0 ? "SPENT_" : "EARNED_") + resource, amount < 0 ? -amount : amount);
}

void Account::AddBought(const std::string& resource, std::int64_t amount)
{
    Reactive<std::int32_t>& held = player.resources[resource];
    held.Set(Bounded(held.Get() + amount));
    Count("BOUGHT_" + resource, amount);
}

} // namespace Velmora::Backend
