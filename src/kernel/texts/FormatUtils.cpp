#include "kernel/texts/FormatUtils.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Culture.h"
#include "kernel/texts/TimeFormatter.h"

namespace Velmora {
namespace {

constexpr std::string_view shares[] = {"GENERATOR_SPEED", "BOX_PROFITS", "WHEELBARROW_PROBABILITY",
                                       "OBSTACLE_PROFITS", "WORKER_DPS"};

} // namespace

std::string FormatUtils::ToXValue(std::string_view text)
{
    return "<size=80%>x</size>" + std::string(text);
}

std::string FormatUtils::ToXValue(float value) const
{
    // 1.5 is not 2.
    const bool isWhole = value == std::round(value);
    return ToXValue(_cultures.Current().Format(value, isWhole ? "N0" : "0.##"));
}

std::string FormatUtils::ToBonusValue(float value, std::string_view bonusType) const
{
    if (bonusType == "MAX_WORKERS") {
        return '+' + _cultures.Current().Format(value, "N0");
    }
    if (bonusType == "WORKER_SPAWN_TIME") {
        return '-' + _times.ToShortReadableTime(value, 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
    }
    if (std::ranges::find(shares, bonusType) != std::end(shares)) {
        std::string percentage = _cultures.Current().Format(value, "P0");
        std::erase(percentage, ' ');
        return '+' + percentage;
    }
    return ToXValue(value);
}

} // namespace Velmora
