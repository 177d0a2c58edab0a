/*
 * Writes a number, given as digits, in the form that a format text and a culture's marks ask for.
 * The format becomes a set of rules, the digits become a `Decimal`, and all arithmetic is done on
 * the digits themselves, so no binary fraction spoils a result. The order matters: the percentage
 * shift comes before rounding, and rounding before the digits are split into whole part and
 * decimals. The culture's marks are added last.
 */
#include "engine/base/Decimal.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "engine/base/Errors.h"

namespace Velmora {
namespace {

/// What a format text asks for.
struct NumberFormat {
    // Zeros are put in front up to this many digits. With 0, as in "#.##", a number below one has
    // no whole part at all.
    std::size_t leastWhole = 1;
    int leastDecimals = 0;
    int mostDecimals = 0;
    bool isGrouped = false;
    bool isPercentage = false;
};

NumberFormat ReadNamedFormat(std::string_view format)
{
    NumberFormat result;
    const char* end = format.data() + format.size();
    // The digits after the letter must fill the rest: "N2" asks for exactly two decimals, while
    // "N" alone, "N2x" and "N-1" are refused.
    const auto [last, error] = std::from_chars(format.data() + 1, end, result.mostDecimals);
    if (error != std::errc() || last != end || result.mostDecimals < 0 || result.mostDecimals > 20) {
        throw ArgumentError(fmt::format("\"{}\" is no format of numbers", format), "format");
    }
    result.leastDecimals = result.mostDecimals;
    result.isGrouped = true;
    result.isPercentage = format.front() == 'P';
    return result;
}

NumberFormat ReadFormat(std::string_view format)
{
    if (format.starts_with('N') || format.starts_with('P')) {
        return ReadNamedFormat(format);
    }
    if (format.empty() || format.find_first_not_of("0#,.") != format.npos) {
        throw ArgumentError(fmt::format("\"{}\" is no format of numbers", format), "format");
    }
    // Without a point this is the size of the format, so that `decimals` stays empty. "#,##0.0#"
    // gives one whole digit at least, one to two decimals, and groups.
    const std::size_t point = std::min(format.find('.'), format.size());
    const std::string_view whole = format.substr(0, point);
    const std::string_view decimals = format.substr(std::min(point + 1, format.size()));
    NumberFormat result;
    result.leastWhole = static_cast<std::size_t>(std::count(whole.begin(), whole.end(), '0'));
    result.leastDecimals = static_cast<int>(std::count(decimals.begin(), decimals.end(), '0'));
    result.mostDecimals = static_cast<int>(decimals.size());
    result.isGrouped = whole.find(',') != whole.npos;
    return result;
}

/// A number as its digits and the place of its point among them, which may lie outside.
struct Decimal {
    // The sign must be gone already. "12.5" becomes the digits "0125" with the point at 3;
    // "1.5e-7" becomes "015" with the point at -5.
    explicit Decimal(std::string_view number)
    {
        const std::size_t end = std::min(number.find('e'), number.size());
        if (end < number.size()) {
            // `std::from_chars` reads a minus but no plus, so the plus is skipped. The exponent
            // goes straight into `point`, to which the place of the written point is added below.
            const std::size_t sign = number[end + 1] == '+' ? 1 : 0;
            std::from_chars(number.data() + end + 1 + sign, number.data() + number.size(), point);
        }
        const std::string_view written = number.substr(0, end);
        point += static_cast<int>(std::min(written.find('.'), written.size())) + 1;
        // One zero more in front, for what rounding may carry there.
        digits = '0' + std::string(written);
        std::erase(digits, '.');
    }

    /// Halves go away from zero.
    void Round(int decimals)
    {
        // The number of digits that stay, counted from the front and including the extra zero.
        const int kept = point + decimals;
        // The cut lies at or before the extra zero, so the value is too small to be rounded up:
        // 1.5e-7 with two decimals has its cut at -3.
        if (kept <= 0) {
            digits = "0";
            point = 1;
        } else if (kept < static_cast<int>(digits.size())) {
            const bool isUp = digits[static_cast<std::size_t>(kept)] >= '5';
            digits.resize(static_cast<std::size_t>(kept));
            // Carries from the back. 9.996 with two decimals is cut to "0999" and becomes "1000",
            // which reads 10.00. The loop needs no check for the front, because the extra zero
            // there stops it.
            for (auto digit = digits.rbegin(); isUp; ++digit) {
                if (*digit != '9') {
                    ++*digit;
                    break;
                }
                *digit = '0';
            }
        }
    }
    bool IsZero() const { return digits.find_first_not_of('0') == digits.npos; }

    std::string Whole(std::size_t leastDigits) const
    {
        std::string whole = digits.substr(0, static_cast<std::size_t>(std::max(point, 0)));
        // A point beyond the last digit is filled up with zeros, as for 1e21.
        whole.resize(static_cast<std::size_t>(std::max(point, 0)), '0');
        // Zero loses all its digits here, and the next line gives back as many as the format
        // wants.
        whole.erase(0, whole.find_first_not_of('0'));
        whole.insert(0, leastDigits - std::min(leastDigits, whole.size()), '0');
        return whole;
    }
    std::string Decimals(int leastDigits) const
    {
        // A negative point means zeros between the point and the first digit.
        std::string decimals(static_cast<std::size_t>(std::max(-point, 0)), '0');
        decimals += digits.substr(std::min(static_cast<std::size_t>(std::max(point, 0)), digits.size()));
        // Zeros at the end go first, then come back up to the least number: 1.5 keeps "5" under
        // "0.0#" but gets "50" under "N2".
        decimals.erase(decimals.find_last_not_of('0') + 1);
        decimals.resize(std::max(decimals.size(), static_cast<std::size_t>(leastDigits)), '0');
        return decimals;
    }

    std::string digits;
    // The index in `digits` before which the point stands.
    int point = 0;
};

std::string Grouped(std::string whole, const NumberMarks& marks)
{
    // Goes from right to left, so that marks already set don't move the places still to come.
    // 1234567 gives "1,234,567" with groups of 3 and 3, and "12,34,567" with 3 and 2. A place of 0
    // gets no mark, and later groups of 0 mean no marks at all.
    int place = static_cast<int>(whole.size()) - marks.firstGroup;
    while (place > 0 && marks.laterGroups > 0) {
        whole.insert(static_cast<std::size_t>(place), marks.group);
        place -= marks.laterGroups;
    }
    return whole;
}

} // namespace

std::string WriteDecimal(std::string_view number, std::string_view format, const NumberMarks& marks)
{
    const NumberFormat rules = ReadFormat(format);
    const bool isNegative = number.starts_with('-');
    number.remove_prefix(isNegative ? 1 : 0);
    if (number == "nan") {
        return "NaN";
    }
    if (number == "inf") {
        return isNegative ? marks.minus + "∞" : "∞";
    }
    Decimal decimal(number);
    // Moving the point two places multiplies by 100 exactly: 0.125 becomes 12.5.
    decimal.point += rules.isPercentage ? 2 : 0;
    decimal.Round(rules.mostDecimals);
    std::string text = decimal.Whole(rules.leastWhole);
    if (rules.isGrouped) {
        text = Grouped(std::move(text), marks);
    }
    // No decimals, no point: 3 under "0.##" is "3".
    if (const std::string decimals = decimal.Decimals(rules.leastDecimals); !decimals.empty()) {
        text += marks.point + decimals;
    }
    if (rules.isPercentage) {
        text = marks.beforePercentage + text + marks.afterPercentage;
    }
    // Asked after rounding, so that -0.004 with two decimals reads "0.00" without a minus.
    return isNegative && !decimal.IsZero() ? marks.minus + text : text;
}

} // namespace Velmora
