#pragma once

#include <chrono>
#include <cstdint>

namespace Velmora {

/// Whole seconds from 1970 to the date, in 64 bits: also for what lies centuries away. Cut off towards 1970.
template <class Clock, class Duration>
std::int64_t UnixTimestampFromDateTime(std::chrono::time_point<Clock, Duration> date)
{
    return std::chrono::duration_cast<std::chrono::duration<std::int64_t>>(date.time_since_epoch()).count();
}

} // namespace Velmora
