#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace Velmora {

/// The nearest number that 32 bits can hold: sums and prices stop there instead of turning round.
inline std::int32_t Bounded(std::int64_t number)
{
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(number, Limits::min(), Limits::max()));
}
/// Without its fraction. What is no number counts as 0.
inline std::int32_t Bounded(double number)
{
    using Limits = std::numeric_limits<std::int32_t>;
    return std::isnan(number)
               ? 0
               : static_cast<std::int32_t>(std::clamp<double>(number, Limits::min(), Limits::max()));
}

} // namespace Velmora
