/*
 * Makes ids, rewrites names, joins lists and finds enum members by name. The functions that deal
 * with names share the small letter helpers below. An empty text or list is refused with an
 * exception where there would be nothing to write.
 */
#include "kernel/utils/Texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"
#include "engine/base/Crypto.h"
#include "engine/base/Errors.h"
#include "engine/base/Random.h"

namespace Velmora {
namespace {

// Names are plain letters, whatever language the device speaks.

bool IsUpper(char c)
{
    return c >= 'A' && c <= 'Z';
}

bool IsLower(char c)
{
    return c >= 'a' && c <= 'z';
}

bool IsBlank(char c)
{
    return c == ' ' || (c >= '\t' && c <= '\r');
}

char ToUpper(char c)
{
    return IsLower(c) ? static_cast<char>(c - 'a' + 'A') : c;
}

char ToLower(char c)
{
    return IsUpper(c) ? static_cast<char>(c - 'A' + 'a') : c;
}

} // namespace

std::string GenerateNewId(const Clock& clock, Random& random)
{
    // Starting at 100000 gives the random part six digits at least.
    return fmt::format("ID{}-{}", clock.UtcSeconds(), random.Range(100000, std::numeric_limits<int>::max()));
}

std::string NewGuid()
{
    // Not from the game's chance: a run with the same seed on the same save would make the same ids again.
    return ToHex(UnguessableBytes(16));
}

std::string ToDashSeparated(std::string_view text)
{
    if (text.empty()) {
        throw ArgumentError("an empty text has no words", "text");
    }
    std::string separated(1, text.front());
    for (std::size_t i = 1; i + 1 < text.size(); ++i) {
        // A capital starts a new word here just after a small letter. In "Level Up" the blank
        // becomes the underscore, and the U after it adds no second one.
        if (IsUpper(text[i]) && IsLower(text[i - 1])) {
            separated += '_';
        }
        separated += IsBlank(text[i]) ? '_' : text[i];
    }
    // The last character is outside the loop and is added unchanged, so "planB" stays as it is; a
    // single character is already there.
    return text.size() > 1 ? separated + text.back() : separated;
}

std::string ToReadableString(const std::vector<std::string>& elements, std::string_view separator)
{
    if (elements.empty()) {
        throw InvalidOperationError("there is nothing to read");
    }
    return fmt::format("{}", fmt::join(elements, separator));
}

std::optional<int> FindMember(EnumNames names, std::string_view text)
{
    std::string upper(text);
    std::string lower(text);
    std::transform(upper.begin(), upper.end(), upper.begin(), ToUpper);
    std::transform(lower.begin(), lower.end(), lower.begin(), ToLower);
    // One spelling is tried on all members before the next, so an exact match wins. A member in
    // mixed case, such as "Gold", is found by its exact name alone.
    for (const std::string_view wanted : {text, std::string_view(upper), std::string_view(lower)}) {
        for (const EnumName& member : names) {
            if (member.name == wanted) {
                return member.value;
            }
        }
    }
    return std::nullopt;
}

} // namespace Velmora
