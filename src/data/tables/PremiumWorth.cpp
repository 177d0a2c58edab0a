/*
 * Turns an amount of a resource into premium currency by two lists, points and their values,
 * paired by index. PremiumWorth sorts out amounts and resources without a price, then picks the
 * stepped or the interpolated reading by the resource's flag. Both readings search the whole list
 * instead of stopping early, and they fetch values through At, so a values list that is too short
 * yields 0 instead of a read past its end.
 */
#include "data/tables/PremiumWorth.h"

#include <cmath>

#include "data/tables/ServerRecords.h"
#include "kernel/utils/Bounded.h"

namespace Velmora::GameData {
namespace {

std::int32_t At(const std::vector<std::int32_t>& list, std::size_t index)
{
    return index < list.size() ? list[index] : 0;
}

} // namespace

std::int32_t PremiumWorth(const ResourceStaticModel* resource, std::int32_t amount)
{
    // Tested before the price, so a negative amount gives 0 even for a resource that has none.
    if (amount < 0) {
        return 0;
    }
    if (!resource || resource->premium_conversion_range.empty() ||
        resource->premium_conversion_value.empty()) {
        return -1;
    }
    const auto worth = resource->interpolate_conversion ? InterpolatedValueByRange : ValueByRange;
    return worth(amount, resource->premium_conversion_range, resource->premium_conversion_value);
}

std::int32_t ValueByRange(std::int32_t amount, const std::vector<std::int32_t>& ranges,
                          const std::vector<std::int32_t>& values)
{
    if (amount < At(ranges, 0)) {
        return 0;
    }
    std::size_t nearest = 0;
    // With points 10, 50, 100 and values 1, 4, 7, an amount of 60 stops at 50 and gives 4. Of
    // equal points the later one wins.
    for (std::size_t i = 0; i < ranges.size(); ++i) {
        if (ranges[i] <= amount && ranges[i] >= ranges[nearest]) {
            nearest = i;
        }
    }
    return At(values, nearest);
}

std::int32_t InterpolatedValueByRange(std::int32_t amount, const std::vector<std::int32_t>& ranges,
                                      const std::vector<std::int32_t>& values)
{
    // Below the first point the line starts at 0 with value 0: with points 100 and 1000 worth 10
    // and 80, an amount of 50 gives 5.
    std::size_t above = 0;
    double belowRange = 0;
    double belowValue = 0;
    if (amount >= At(ranges, 0)) {
        // Starting from the last entry leaves it as the upper end when no point exceeds the
        // amount.
        above = ranges.empty() ? 0 : ranges.size() - 1;
        for (std::size_t i = 0; i < ranges.size(); ++i) {
            if (ranges[i] > amount && ranges[i] < ranges[above]) {
                above = i;
            }
        }
        std::size_t below = 0;
        for (std::size_t i = 0; i < ranges.size(); ++i) {
            // Leaving out the upper end keeps two different points for amounts behind the last
            // one, so that the line can go on: 1900 gives a share of 2 and 2 * 80 - 10 = 150.
            if (ranges[i] <= amount && i != above && ranges[i] >= ranges[below]) {
                below = i;
            }
        }
        belowRange = At(ranges, below);
        belowValue = At(values, below);
    }
    const double distance = At(ranges, above) - belowRange;
    // Both ends at the same place give no slope, and the division below needs a distance other
    // than 0.
    if (distance == 0) {
        return 0;
    }
    const double share = (amount - belowRange) / distance;
    // For 400 the share is 300 / 900, which makes about 33.3 and is rounded up to 34.
    return Bounded(std::ceil(share * At(values, above) + (1 - share) * belowValue));
}

} // namespace Velmora::GameData
