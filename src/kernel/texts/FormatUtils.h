#pragma once

#include <string>
#include <string_view>

#include "kernel/enums/Enums.h"

namespace Velmora {

class Cultures;
class TimeFormatter;

/// Writes multipliers, and what a card or a checkpoint adds.
class FormatUtils {
public:
    FormatUtils(const Cultures& cultures, const TimeFormatter& times) : _cultures(cultures), _times(times) {}

    /// With a small "x" before it.
    static std::string ToXValue(std::string_view text);
    std::string ToXValue(float value) const;
    /// In the way of the bonus: "+3", "-20s", "+25%" or a multiplier.
    std::string ToBonusValue(float value, eBonus bonus) const;

private:
    const Cultures& _cultures;
    const TimeFormatter& _times;
};

} // namespace Velmora
