/*
 * Translates between the names and the numbers of an enumeration by walking its list of members,
 * with plain numbers as the way out in both directions.
 */
#include "engine/base/Enum.h"

#include <algorithm>
#include <charconv>

namespace Velmora {
namespace {

// Changes A to Z alone, so the device's language has no say.
char Lower(char letter)
{
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter;
}

bool AreEqual(std::string_view a, std::string_view b, LetterCase letterCase)
{
    if (letterCase == LetterCase::Exact) {
        return a == b;
    }
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return Lower(x) == Lower(y); });
}

} // namespace

std::optional<int> ParseEnum(EnumNames names, std::string_view text, LetterCase letterCase)
{
    // Names come before numbers.
    for (const EnumName& member : names) {
        if (AreEqual(member.name, text, letterCase)) {
            return member.value;
        }
    }
    int number = 0;
    const char* end = text.data() + text.size();
    // Takes a minus, but no plus and no blanks. The number needs no member; one too large for an
    // int gives none.
    const auto [last, error] = std::from_chars(text.data(), end, number);
    if (text.empty() || error != std::errc() || last != end) {
        return std::nullopt;
    }
    return number;
}

std::string EnumText(EnumNames names, int value)
{
    // Where members share a value, the first in the list gives the name.
    for (const EnumName& member : names) {
        if (member.value == value) {
            return member.name;
        }
    }
    return std::to_string(value);
}

} // namespace Velmora
