#include "backend/Account.h"

#include <algorithm>
#include <limits>

namespace Velmora::Backend {
namespace {

std::int32_t Sum(std::int32_t value, std::int64_t amount)
{
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(value + amount, Limits::min(), Limits::max()));
}

} // namespace

Statistic& Account::StatisticOf(const std::string& id)
{
    Statistic& statistic = statistics[id];
    statistic.id = id;
    return statistic;
}

void Account::Count(const std::string& statistic, std::int64_t amount)
{
    std::int32_t& value = StatisticOf(statistic).int_value;
    value = Sum(value, amount);
}

void Account::AddPremium(const std::string& resource, std::int64_t amount)
{
    Reactive<std::int32_t>& held = player.resources[resource];
    held.Set(Sum(held.Get(), amount));
    Count((amount < 0 ? "SPENT_" : "EARNED_") + resource, amount < 0 ? -amount : amount);
}

void Account::AddBought(const std::string& resource, std::int64_t amount)
{
    Reactive<std::int32_t>& held = player.resources[resource];
    held.Set(Sum(held.Get(), amount));
    Count("BOUGHT_" + resource, amount);
}

} // namespace Velmora::Backend
