/*
 * Writes multipliers and bonuses for display. ToBonusValue picks a signed count, time or
 * percentage by the kind of bonus, and falls back to a multiplier.
 */
#include "kernel/texts/FormatUtils.h"

#include <cmath>

#include "engine/base/Culture.h"
#include "kernel/texts/TimeFormatter.h"

namespace Velmora {

std::string FormatUtils::ToXValue(std::string_view text)
{
    return "<size=80%>x</size>" + std::string(text);
}

std::string FormatUtils::ToXValue(float value) const
{
    // 1.5 is not 2.
    const bool isWhole = value == std::round(value);
    // 2 gives "2", while 1.5 keeps its fraction, with two decimals at most.
    return ToXValue(_cultures.Current().Format(value, isWhole ? "N0" : "0.##"));
}

std::string FormatUtils::ToBonusValue(float value, eBonus bonus) const
{
    switch (bonus) {
        case eBonus::MAX_WORKERS:
            return '+' + _cultures.Current().Format(value, "N0");
        case eBonus::WORKER_SPAWN_TIME:
            return '-' + _times.ToShortReadableTime(value, 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
        case eBonus::BOX_PROFITS:
        case eBonus::OBSTACLE_PROFITS:
        case eBonus::GENERATOR_SPEED:
        case eBonus::WHEELBARROW_PROBABILITY:
        case eBonus::WORKER_DPS: {
            // "P0" multiplies by 100, and some cultures put a space before the sign: 0.25 may come
            // out as "25 %" and ends as "+25%".
            std::string percentage = _cultures.Current().Format(value, "P0");
            std::erase(percentage, ' ');
            return '+' + percentage;
        }
        default:
            return ToXValue(value);
    }
}

} // namespace Velmora
