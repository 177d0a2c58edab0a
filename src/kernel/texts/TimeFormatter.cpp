/*
 * Turns seconds into short texts such as "1h 5m", with unit names from the localization. The
 * countdown picks its own units and rounds up, while the general form takes the range of units
 * from its caller and drops fractions. Both look up sizes and names in one table.
 */
#include "kernel/texts/TimeFormatter.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Localization.h"

namespace Velmora {
namespace {

struct UnitOfTime {
    std::int64_t seconds;
    const char* shortName;
};

// Stands in the order of TIME_UNIT, as UnitFor uses the enum's value as the index.
constexpr UnitOfTime units[] = {
    {1, "CM_SECOND_SHORT"}, {60, "CM_MINUTE_SHORT"}, {3600, "CM_HOUR_SHORT"}, {86400, "CM_DAY_SHORT"}};

const UnitOfTime& UnitFor(TIME_UNIT unit)
{
    return units[static_cast<std::size_t>(unit)];
}

/// Whatever takes longer never ends, and its seconds fit into no whole number.
constexpr double never = 1e15;

} // namespace

std::string TimeFormatter::GetTimeUnitShortName(TIME_UNIT unit) const
{
    return _localization.Text(UnitFor(unit).shortName, "COMMON");
}

std::string TimeFormatter::FormatLocalizedTimeUnit(std::int64_t value, TIME_UNIT unit) const
{
    return std::to_string(value) + GetTimeUnitShortName(unit);
}

std::string TimeFormatter::TwoUnits(std::int64_t seconds, TIME_UNIT unit) const
{
    // There must be a smaller unit, so SECOND is not allowed here. 90061 seconds in days give 1
    // day and a rest of 3661, which is 1 hour; the minute left over is dropped.
    const auto lower = static_cast<TIME_UNIT>(static_cast<int>(unit) - 1);
    std::string text = FormatLocalizedTimeUnit(seconds / UnitFor(unit).seconds, unit);
    const std::int64_t rest = seconds % UnitFor(unit).seconds / UnitFor(lower).seconds;
    return rest == 0 ? text : text + ' ' + FormatLocalizedTimeUnit(rest, lower);
}

std::string TimeFormatter::FormatTimeLeft(float secondsLeft) const
{
    // Written with a not, so that NaN ends here too and never reaches the conversion to a whole
    // number.
    if (!(secondsLeft > 0)) {
        return FormatLocalizedTimeUnit(0, TIME_UNIT::SECOND);
    }
    if (secondsLeft >= never) {
        return "∞";
    }
    const auto seconds = static_cast<std::int64_t>(std::ceil(secondsLeft));
    if (seconds >= UnitFor(TIME_UNIT::DAY).seconds) {
        return TwoUnits(seconds, TIME_UNIT::DAY);
    }
    if (seconds >= UnitFor(TIME_UNIT::HOUR).seconds) {
        return TwoUnits(seconds, TIME_UNIT::HOUR);
    }
    if (seconds >= UnitFor(TIME_UNIT::MINUTE).seconds) {
        return FormatLocalizedTimeUnit(seconds / UnitFor(TIME_UNIT::MINUTE).seconds, TIME_UNIT::MINUTE);
    }
    // Up to 4 shows as 5, then tens are cut down, but not below 10: 7 gives 10, 23 gives 20, 59
    // gives 50.
    return FormatLocalizedTimeUnit(seconds < 5 ? 5 : std::max<std::int64_t>(seconds / 10 * 10, 10),
                                   TIME_UNIT::SECOND);
}

std::string TimeFormatter::ToShortReadableTime(double seconds, int maxTimeUnits, TIME_UNIT lowestTimeUnit,
                                               TIME_UNIT highestTimeUnit, bool reduceUnitSize) const
{
    if (seconds >= never) {
        return "∞";
    }
    std::int64_t rest = seconds > 0 ? static_cast<std::int64_t>(seconds) : 0;
    std::string text;
    int written = 0;
    for (int i = static_cast<int>(highestTimeUnit); i >= static_cast<int>(lowestTimeUnit); --i) {
        const auto unit = static_cast<TIME_UNIT>(i);
        const std::int64_t count = rest / UnitFor(unit).seconds;
        rest %= UnitFor(unit).seconds;
        // A zero is written just for the lowest unit and just when nothing stands before it, so 0
        // seconds still give a text. 3605 from hours to seconds skips the minutes.
        if (count == 0 && (written > 0 || unit != lowestTimeUnit)) {
            continue;
        }
        const std::string name = GetTimeUnitShortName(unit);
        text += (text.empty() ? "" : " ") + std::to_string(count) +
                (reduceUnitSize ? "<size=75%>" + name + "</size>" : name);
        if (++written == maxTimeUnits) {
            break;
        }
    }
    return text;
}

} // namespace Velmora
