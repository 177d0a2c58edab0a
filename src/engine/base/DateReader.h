#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string_view>

namespace Velmora {

enum class DateOrder { DayFirst, MonthFirst };

/// Seconds since 1970 in UTC of texts such as "31/12/2025", "12/31/2025 9:05 PM" or "2025-12-31T21:05:00Z".
/// The offset counts where the text names no time zone.
std::optional<std::int64_t> ReadDate(std::string_view text, DateOrder order, std::chrono::seconds offset);

} // namespace Velmora
