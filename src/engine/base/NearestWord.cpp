/*
 * Finds the known word closest to a mistyped one and phrases it as a hint. `Suggestion` asks
 * `NearestWord`, which measures each candidate with `Distance`.
 */
#include "engine/base/NearestWord.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <numeric>
#include <utility>

namespace Velmora {
namespace {

/// How many letters must be changed, added or dropped to turn one word into the other; case counts for
/// nothing.
std::size_t Distance(std::string_view a, std::string_view b)
{
    // `row[j]` is the distance from the letters of `a` read so far to the first j of `b`. One row
    // is enough, as only the one before is needed.
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), std::size_t{0});
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i + 1);
        for (std::size_t j = 0; j < b.size(); ++j) {
            const bool isSame = std::tolower(static_cast<unsigned char>(a[i])) ==
                                std::tolower(static_cast<unsigned char>(b[j]));
            const std::size_t replaced = diagonal + (isSame ? 0 : 1);
            // Keeps the old value for the next column before it is overwritten.
            diagonal = row[j + 1];
            row[j + 1] = std::min({replaced, row[j + 1] + 1, row[j] + 1});
        }
    }
    return row.back();
}

} // namespace

std::string NearestWord(std::string_view word, const std::vector<std::string_view>& known)
{
    std::string_view nearest;
    // Allows a third of the letters to differ, but at least two: up to 8 letters allow 2, 9 allow
    // 3. Ties go to the earlier candidate.
    std::size_t least = std::max<std::size_t>(2, word.size() / 3) + 1;
    for (const std::string_view candidate : known) {
        const std::size_t distance = Distance(word, candidate);
        if (distance < least) {
            least = distance;
            nearest = candidate;
        }
    }
    return std::string(nearest);
}

std::string Suggestion(std::string_view word, const std::vector<std::string_view>& known)
{
    const std::string nearest = NearestWord(word, known);
    // Empty without a near word, so it can be appended to a message as it is.
    return nearest.empty() ? nearest : fmt::format(" (did you mean \"{}\"?)", nearest);
}

} // namespace Velmora
