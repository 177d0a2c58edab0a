/*
 * Changes the case of texts and reads numbers from them without regard to the device's language.
 * Case goes through ICU, numbers through `std::from_chars`, which knows no locale. Since that is
 * strict, blanks, a plus and commas between groups are taken away before it sees the text, and
 * whatever it leaves unread makes the whole text invalid.
 */
#include "engine/base/InvariantText.h"

#include <unicode/bytestream.h>
#include <unicode/casemap.h>

#include <algorithm>
#include <charconv>

namespace Velmora {
namespace {

using MapCase = void (*)(const char* locale, std::uint32_t options, icu::StringPiece text,
                         icu::ByteSink& sink, icu::Edits* edits, UErrorCode& error);

std::string WithCase(std::string_view text, MapCase mapCase)
{
    std::string result;
    icu::StringByteSink<std::string> sink(&result, static_cast<std::int32_t>(text.size()));
    UErrorCode error = U_ZERO_ERROR;
    // The empty locale is ICU's root, with no language's special rules. The result may be longer
    // than the text: "ß" becomes "SS".
    mapCase("", 0, icu::StringPiece(text.data(), static_cast<std::int32_t>(text.size())), sink, nullptr,
            error);
    return result;
}

std::string_view WithoutBlanksAndPlus(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) {
        return {};
    }
    text = text.substr(first, text.find_last_not_of(blanks) - first + 1);
    // `std::from_chars` refuses a plus. "+-5" keeps its plus and so fails, where dropping it would
    // let "-5" through.
    if (text.starts_with('+') && !text.starts_with("+-")) {
        text.remove_prefix(1);
    }
    return text;
}

template <class Number>
std::optional<Number> ParseAll(std::string_view text)
{
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // A rest such as in "12a", an empty text and a number out of range all give none.
    if (error != std::errc() || end != text.data() + text.size()) {
        return std::nullopt;
    }
    return number;
}

} // namespace

std::string ToUpper(std::string_view text)
{
    return WithCase(text, icu::CaseMap::utf8ToUpper);
}

std::string ToLower(std::string_view text)
{
    return WithCase(text, icu::CaseMap::utf8ToLower);
}

std::optional<std::int64_t> ParseWhole(std::string_view text)
{
    return ParseAll<std::int64_t>(WithoutBlanksAndPlus(text));
}

std::optional<double> ParseNumber(std::string_view text)
{
    std::string digits(WithoutBlanksAndPlus(text));
    // The standard library also reads "inf" and "nan".
    if (digits.find_first_not_of("0123456789+-.,eE") != digits.npos || digits.starts_with(',')) {
        return std::nullopt;
    }
    // Commas are dropped only before the point: "1,234.5" reads 1234.5, but "1.2,3" keeps its
    // comma and fails. Their distance isn't checked, so "1,5" reads 15.
    const auto endOfWhole =
        digits.begin() + static_cast<std::ptrdiff_t>(std::min(digits.find('.'), digits.size()));
    digits.erase(std::remove(digits.begin(), endOfWhole, ','), endOfWhole);
    return ParseAll<double>(digits);
}

} // namespace Velmora
