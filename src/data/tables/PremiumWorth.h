#pragma once

#include <cstdint>
#include <vector>

namespace Velmora::GameData {

struct ResourceStaticModel;

/// What an amount is worth in premium currency, by the resource's own table: the same for the game and its
/// server. -1 for what has no price, because it has no definition or no table.
std::int32_t PremiumWorth(const ResourceStaticModel* resource, std::int32_t amount);

// The tables' two kinds. A missing entry counts as 0.

/// The value of the largest point that is not above the amount.
std::int32_t ValueByRange(std::int32_t amount, const std::vector<std::int32_t>& ranges,
                          const std::vector<std::int32_t>& values);
/// On a line between the two points around the amount, from 0 before the first and onwards behind the last;
/// rounded up.
std::int32_t InterpolatedValueByRange(std::int32_t amount, const std::vector<std::int32_t>& ranges,
                                      const std::vector<std::int32_t>& values);

} // namespace Velmora::GameData
