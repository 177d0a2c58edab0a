#pragma once

#include <chrono>
#include <cstdint>

namespace Velmora {

/// Whole seconds since 1970. The game, its saves and its server count so.
template <class Clock, class Duration>
std::int32_t ToTimestamp(std::chrono::time_point<Clock, Duration> date)
{
    return static_cast<std::int32_t>(
        std::chrono::duration_cast<std::chrono::seconds>(date.time_since_epoch()).count());
}

inline std::chrono::sys_seconds ToDate(std::int32_t timestamp)
{
    return std::chrono::sys_seconds(std::chrono::seconds(timestamp));
}

/// Midnight at the start of the date's week.
template <class Clock, class Duration>
std::chrono::time_point<Clock, std::chrono::days> StartOfWeek(std::chrono::time_point<Clock, Duration> date,
                                                              std::chrono::weekday firstDay)
{
    const auto day = std::chrono::floor<std::chrono::days>(date);
    return day - (std::chrono::weekday(day) - firstDay);
}

} // namespace Velmora
