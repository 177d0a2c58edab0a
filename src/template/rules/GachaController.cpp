/*
 * Draws prizes from weighted chests. Launch picks a chest, goes through its rows in order, and for
 * each successful roll draws a prize from the row's category, trying to avoid what this launch has
 * already won. Afterwards the amounts may be shifted so that chosen rows reach a fixed total.
 * Launch lowers `qty` inside `gachas` itself, so a later launch of the same definition goes on
 * with what is left.
 */
#include "template/rules/GachaController.h"

#include <algorithm>
#include <deque>

#include "engine/base/InvariantText.h"
#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "kernel/utils/Bounded.h"

namespace Velmora::Rules {
namespace {

// There is at least one piece, even for an empty text, so callers may take the first without
// asking.
std::vector<std::string> Split(const std::string& text, char separator)
{
    std::vector<std::string> pieces{""};
    for (const char c : text) {
        if (c == separator) {
            pieces.emplace_back();
        } else {
            pieces.back() += c;
        }
    }
    return pieces;
}

std::int32_t Whole(const std::string& text)
{
    return Bounded(ParseWhole(text).value_or(0));
}

/// What each row has won that nobody had won before, the latest first.
using Columns = std::vector<std::deque<PrizeResult*>>;

/// Moves the amounts of the chosen rows, within their ranges, until they add up to the total.
void ForceTotal(const Chest& chest, const Columns& columns)
{
    std::vector<PrizeResult*> forced;
    for (const std::optional<std::int32_t>& column : chest.force_qty_columns) {
        // An empty optional compares as less than 1 and is skipped here, like a number beyond the
        // last row.
        if (column >= 1 && static_cast<std::size_t>(*column) <= columns.size()) {
            const auto& results = columns[static_cast<std::size_t>(*column) - 1];
            forced.insert(forced.end(), results.begin(), results.end());
        }
    }
    std::int64_t missing = chest.force_total;
    for (const PrizeResult* result : forced) {
        missing -= result->value;
    }
    for (PrizeResult* result : forced) {
        // Each amount takes as much of the difference as its range allows and passes on the rest.
        // For a total of 10 with 3 and 4, both from 2-5, 3 are missing: the first goes to 5, the
        // second to 5. If all ranges are used up, the total is missed.
        const std::int64_t wanted = result->value + missing;
        result->value = Bounded(missing < 0 ? std::max<std::int64_t>(wanted, result->min)
                                            : std::min<std::int64_t>(wanted, result->max));
        missing = wanted - result->value;
        if (missing == 0) {
            return;
        }
    }
}

} // namespace

std::int32_t PrizeChest::GetMin() const
{
    return Whole(Split(force_qty, '-').front());
}

std::int32_t PrizeChest::GetMax() const
{
    const std::vector<std::string> ends = Split(force_qty, '-');
    return Whole(ends.size() > 1 ? ends[1] : ends[0]);
}

std::int32_t PrizeChest::GetFinalQuantity(Random& random) const
{
    // The upper end of Range is exclusive, hence the 1 on top, added in 64 bits because the
    // maximum may be the largest integer.
    return random.Range(GetMin(), Bounded(std::int64_t(GetMax()) + 1));
}

void GachaController::SetDefinition(const std::string& text)
{
    ReadJson(text, *this);
}

void GachaController::RemoveJsonFromCategoriesPrizes(const std::string& json)
{
    for (auto category = categories.begin(); category != categories.end(); ++category) {
        // Compares the whole text, so a choice such as "%a,b" stays when "a" is removed. A
        // category may end up empty; Launch passes over it.
        std::erase_if(category.value(), [&](const PrizeCategory& prize) { return prize.json == json; });
    }
}

Chest* GachaController::GetRandomChest(const std::string& gachaName)
{
    const auto gacha = gachas.find(gachaName);
    if (gacha == gachas.end()) {
        return nullptr;
    }
    std::int64_t total = 0;
    for (const Chest& chest : gacha->second) {
        total += chest.weight;
    }
    std::int64_t drawn = _random.Range(0, Bounded(total));
    for (Chest& chest : gachas[gachaName]) {
        // With weights 1 and 3 the draw is 0 to 3: 0 picks the first chest, 1 to 3 the second. A
        // chest of weight 0 can't bring the number below 0 and is never picked.
        drawn -= chest.weight;
        if (drawn < 0) {
            return &chest;
        }
    }
    return nullptr;
}

// The category must not be empty, which Launch checks before calling.
PrizeResult GachaController::Draw(const PrizeChest& row, const std::vector<PrizeCategory>& category)
{
    const PrizeCategory& prize =
        category[static_cast<std::size_t>(_random.Range(0, static_cast<int>(category.size())))];
    PrizeResult result;
    result.type = prize.type;
    result.json = prize.json;
    if (result.json.starts_with('%')) {
        const std::vector<std::string> choice = Split(result.json.substr(1), ',');
        result.json = choice[static_cast<std::size_t>(_random.Range(0, static_cast<int>(choice.size())))];
    }
    result.highlight = row.highlight;
    result.value = row.GetFinalQuantity(_random);
    result.min = row.GetMin();
    result.max = row.GetMax();
    return result;
}

std::optional<std::vector<PrizeResult>> GachaController::Launch(const std::string& gachaName)
{
    constexpr int tries = 15;
    if (!gachas.contains(gachaName)) {
        return std::nullopt;
    }
    Chest* chest = GetRandomChest(gachaName);
    if (!chest) {
        return std::vector<PrizeResult>();
    }
    // A deque keeps its elements in place on push_back; in a vector the pointers in `columns`
    // would break as it grows.
    std::deque<PrizeResult> results; // the columns point into it
    Columns columns(chest->prizes.size());
    for (std::size_t column = 0; column < columns.size(); ++column) {
        PrizeChest& row = chest->prizes[column];
        const auto category = categories.find(row.category);
        if (category == categories.end() || category->second.empty()) {
            continue;
        }
        const double probability = row.probability.value_or(1);
        // Each draw is rolled for separately, 0.25 winning on 0 to 2499, and the first miss ends
        // the row with its remaining `qty` untouched.
        for (; row.qty >= 1 && _random.Range(0, 10000) < probability * 10000; --row.qty) {
            PrizeResult result;
            bool isNew = false;
            // If every try repeats an earlier prize, the last one is won all the same. It stays
            // out of `columns`, so ForceTotal neither counts nor changes it.
            for (int i = 0; i < tries && !isNew; ++i) {
                result = Draw(row, category->second);
                isNew = std::none_of(results.begin(), results.end(), [&](const PrizeResult& other) {
                    return other.type == result.type && other.json == result.json;
                });
            }
            results.push_back(std::move(result));
            if (isNew) {
                columns[column].push_front(&results.back());
            }
        }
    }
    if (chest->force_total > 0) {
        ForceTotal(*chest, columns);
    }
    return std::vector<PrizeResult>(results.begin(), results.end());
}

} // namespace Velmora::Rules
