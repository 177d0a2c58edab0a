#pragma once

#include <cstdint>
#include <string>

namespace Velmora {

class Localization;

enum class TIME_UNIT { SECOND, MINUTE, HOUR, DAY };

/// Writes how long something takes, with the player's names of the units: "1h 5s".
class TimeFormatter {
public:
    explicit TimeFormatter(const Localization& localization) : _localization(localization) {}

    /// For a timer that counts down: steps get coarser the more time is left, and "0s" shows at the end only.
    std::string FormatTimeLeft(float secondsLeft) const;
    std::string FormatLocalizedTimeUnit(std::int64_t value, TIME_UNIT unit) const;
    std::string GetTimeUnitShortName(TIME_UNIT unit) const;

    /// The units that are not 0, from the highest down; a negative number of units allows all. Parts of a
    /// second are dropped. `reduceUnitSize` writes the names smaller than the numbers.
    std::string ToShortReadableTime(double seconds, int maxTimeUnits, TIME_UNIT lowestTimeUnit,
                                    TIME_UNIT highestTimeUnit, bool reduceUnitSize) const;

private:
    std::string TwoUnits(std::int64_t seconds, TIME_UNIT unit) const;

    const Localization& _localization;
};

} // namespace Velmora
