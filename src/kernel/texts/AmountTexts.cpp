/*
 * Turns amounts into a number and a short unit. Scale divides by 1000 until the value fits a unit,
 * and Shorten formats the result, or writes the amount in full below the table's threshold.
 * UnitUtils and ExtensionsUtil share these steps but use different tables, and only the latter
 * replaces huge amounts by a localized text.
 */
#include "kernel/texts/AmountTexts.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

#include "engine/base/Culture.h"
#include "engine/scene/Localization.h"

namespace Velmora {
namespace {

/// The names of 1000^0, 1000^1 and so on, and from which amount on they are used.
struct Units {
    double from;
    /// Just below 1000, so that no amount is shown as 1,000.00 of a unit when the next one is as good.
    double next;
    std::span<const char* const> names;
};

constexpr const char* gameNames[] = {"",   "K",  "M",  "B",  "T",  "AA", "AB", "AC", "AD", "AE",
                                     "AF", "AG", "AH", "AI", "AJ", "AK", "AL", "AM", "AN", "AO",
                                     "AP", "AQ", "AR", "AS", "AT", "AU", "AV", "AW", "AX", "AY"};
// 99,999 is written in full, although "K" exists; 100,000 becomes 100 with "K".
constexpr Units gameUnits{1e5, 999.999999, gameNames};

/// The last name is never shown: such an amount is "a lot".
constexpr const char* offerNames[] = {"",   "",   "M",  "B",  "T",  "q",  "Q",  "s",  "S",  "o",  "N",
                                      "d",  "U",  "D",  "Td", "qd", "Qd", "sd", "Sd", "Od", "Nd", "V",
                                      "Uv", "Dv", "Tv", "qv", "Qv", "sv", "Sv", "Ov", "Nv", "Tg", "Ut",
                                      "Dt", "Tt", "qt", "Qt", "st", "St", "Ot", "Nt", ""};
// The empty name for thousands is not shown: units begin at 100,000,000, which is already 100 "M".
constexpr Units offerUnits{1e8, 999.99999999, offerNames};

struct Scaled {
    double value;
    std::size_t unit;
};

Scaled Scale(double value, const Units& units)
{
    std::size_t unit = 0;
    // 1,500,000 becomes 1500, then 1.5 with unit 2, "M". At the last name the division stops and
    // the value may stay above 1000.
    while (value >= units.next && unit + 1 < units.names.size()) {
        value /= 1000;
        ++unit;
    }
    return {value, unit};
}

ShortAmount Shorten(double value, const Units& units, std::string_view format, const Cultures& cultures)
{
    // Written as a negation so that NaN, which fails every comparison, is also formatted here.
    // Negative amounts take this way too, whatever their size.
    if (!(value >= units.from)) {
        return {cultures.DeviceLanguage().Format(value, "N0"), {}};
    }
    const Scaled scaled = Scale(value, units);
    // The value must fit the float below. Infinity ends here, and so do finite amounts above about
    // 3.4e125, which is the largest float times 1000^29 for "AY".
    if (scaled.value > std::numeric_limits<float>::max()) {
        return {"∞", {}};
    }
    // Single precision: its digits are the ones that players know.
    return {cultures.Current().Format(static_cast<float>(scaled.value), format), units.names[scaled.unit]};
}

std::string Join(const ShortAmount& amount)
{
    return amount.number + ' ' + amount.unit;
}

} // namespace

ShortAmount UnitUtils::ToShortUnit(double value) const
{
    return Shorten(value, gameUnits, "N2", _cultures);
}

ShortAmount UnitUtils::ToShortNoDecimalsUnit(double value) const
{
    return Shorten(value, gameUnits, "N0", _cultures);
}

std::string UnitUtils::ToUnitReadableValue(double value) const
{
    return Join(ToShortUnit(value));
}

std::string UnitUtils::ToUnitReadableValueNoDecimals(double value) const
{
    return Join(ToShortNoDecimalsUnit(value));
}

std::string_view UnitUtils::GetUnitShortName(int index)
{
    // An index out of range gets the nearest name: -1 gives "", 100 gives "AY".
    return gameNames[std::clamp(index, 0, static_cast<int>(std::size(gameNames)) - 1)];
}

std::string UnitUtils::ToResourceValue(double amount, const std::string&) const
{
    return ToUnitReadableValue(amount);
}

std::string UnitUtils::ToNarrowValue(double amount) const
{
    // NaN and infinity have no third digit to round to, so they are left to the ordinary format.
    if (!(amount >= gameUnits.from) || std::isinf(amount)) {
        return ToUnitReadableValue(amount);
    }
    // Rounded first: 999,990 is "1.00 M", not "1,000 K".
    const double thirdDigit = std::pow(10, std::floor(std::log10(amount)) - 2);
    // Keeps three significant digits: for 123,456 the third digit counts 1000, which gives
    // 123,000.
    const double rounded = std::round(amount / thirdDigit) * thirdDigit;
    const auto [value, unit] = Scale(rounded, gameUnits);
    constexpr std::string_view formats[] = {"N2", "N1", "N0", "N0"};
    const bool isLongUnit = std::string_view(gameNames[unit]).size() > 1;
    // Each further digit before the point, and a two-letter unit, costs one decimal: 1.23 "K" uses
    // N2, 12.3 "K" uses N1, and 12.3 "AA" uses N0. The index is at most 3, hence the fourth entry.
    return Join(Shorten(rounded, gameUnits, formats[(value >= 10) + (value >= 100) + isLongUnit], _cultures));
}

ShortAmount ExtensionsUtil::ToShortNoDecimalsUnit(double value) const
{
    // Reaching the last, empty name means about 1e123 or more, infinity included. NaN stays at
    // unit 0 and goes on to Shorten.
    if (Scale(value, offerUnits).unit + 1 == offerUnits.names.size()) {
        return {_localization.Text("CM_A_LOT", "COMMON"), {}};
    }
    return Shorten(value, offerUnits, "N0", _cultures);
}

} // namespace Velmora
