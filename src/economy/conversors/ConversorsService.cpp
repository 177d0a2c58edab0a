/*
 * Turns the two parallel number lists of a conversor into prices and amounts. A query finds the
 * conversor by its pair of resources, then reads an end of the lists or interpolates between
 * points with HeightAt. Paying and receiving use the same lists with the axes swapped. A missing
 * conversor gives zeros.
 */
#include "economy/conversors/ConversorsService.h"

#include <cmath>
#include <vector>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/utils/Levels.h"

namespace Velmora::Conversors {
namespace {

/// How high the line through the points is at `x`: as high as its ends beyond them. Lists that are in no
/// order or not equally long still give a value.
float HeightAt(float x, const std::vector<int>& xs, const std::vector<int>& ys)
{
    // Guards the size() - 1 below, which would wrap around on an empty list.
    if (xs.empty()) {
        return 0;
    }
    // A point without a partner in the shorter list counts as 0.
    const auto height = [&](std::size_t i) { return i < ys.size() ? static_cast<float>(ys[i]) : 0; };
    // The two searches close in from opposite ends. For xs 10, 20, ys 100, 300 and x = 15, lower
    // stops at 0 and upper at 1, giving 100 + 5 * 200 / 10 = 200. For x = 25 both stop at 1, for x
    // = 5 both at 0.
    std::size_t lower = xs.size() - 1;
    while (lower > 0 && x < static_cast<float>(xs[lower])) {
        --lower;
    }
    std::size_t upper = 0;
    while (upper < xs.size() - 1 && x > static_cast<float>(xs[upper])) {
        ++upper;
    }
    // Covers an x on a point or beyond the ends, and keeps repeated xs from causing a division by
    // zero. Among repeated points the later one wins.
    if (xs[lower] == xs[upper]) {
        return height(lower);
    }
    const float way = static_cast<float>(xs[upper]) - static_cast<float>(xs[lower]);
    return height(lower) + (x - static_cast<float>(xs[lower])) * (height(upper) - height(lower)) / way;
}

} // namespace

void ConversorsService::Inject(Container& container)
{
    container.Fill(_gameData);
}

const GameData::ConversorStaticModel* ConversorsService::Find(const std::string& sinkResourceId,
                                                              const std::string& earnResourceId) const
{
    // The direction matters: a list from gems to blueprints does not answer for blueprints to
    // gems. If several rows match, the first one is used.
    for (const auto& [id, conversor] : _gameData->conversors) {
        if (conversor->sink_resource_id == sinkResourceId && conversor->earn_resource_id == earnResourceId) {
            return conversor.get();
        }
    }
    return nullptr;
}

const GameData::ConversorStaticModel* ConversorsService::GetStaticModel(const std::string& id) const
{
    const GameData::ConversorStaticModel* conversor = _gameData->conversors.Find(id);
    if (!conversor) {
        Log::Error("Static model not found for conversor {}", id);
    }
    return conversor;
}

const GameData::ConversorStaticModel* ConversorsService::GetStaticModel(
    const std::string& sinkResourceId, const std::string& earnResourceId) const
{
    const GameData::ConversorStaticModel* conversor = Find(sinkResourceId, earnResourceId);
    if (!conversor) {
        Log::Error("Static model not found for conversor earn resoruce {} sink resource {}", earnResourceId,
                   sinkResourceId);
    }
    return conversor;
}

bool ConversorsService::CanBeConverted(const std::string& sinkResourceId,
                                       const std::string& earnResourceId) const
{
    // Uses the silent Find, so merely asking about a pair logs no error.
    return Find(sinkResourceId, earnResourceId) != nullptr;
}

ConversionInterval ConversorsService::GetLowestIntervals(const std::string& sinkResourceId,
                                                         const std::string& earnResourceId) const
{
    const auto* conversor = GetStaticModel(sinkResourceId, earnResourceId);
    return conversor ? ConversionInterval{static_cast<float>(
                                              SafeGet(conversor->sink_resource_per_amount_intervals, 0)),
                                          static_cast<float>(SafeGet(conversor->earn_amount_intervals, 0))}
                     : ConversionInterval();
}

ConversionInterval ConversorsService::GetHighestIntervals(const std::string& sinkResourceId,
                                                          const std::string& earnResourceId) const
{
    const auto* conversor = GetStaticModel(sinkResourceId, earnResourceId);
    // Takes the last entry of each list by itself, not the largest value. Sink 10, 20, 30 with
    // earn 1, 2 gives 30 and 2.
    const auto last = [](const std::vector<int>& list) {
        return list.empty() ? 0 : static_cast<float>(list.back());
    };
    return conversor ? ConversionInterval{last(conversor->sink_resource_per_amount_intervals),
                                          last(conversor->earn_amount_intervals)}
                     : ConversionInterval();
}

float ConversorsService::GetAmountConverted(const std::string& sinkResourceId,
                                            const std::string& earnResourceId, int amountToPay) const
{
    const auto* conversor = GetStaticModel(sinkResourceId, earnResourceId);
    return conversor
               ? HeightAt(static_cast<float>(amountToPay), conversor->sink_resource_per_amount_intervals,
                          conversor->earn_amount_intervals)
               : 0;
}

int ConversorsService::GetAmountNeededToConvert(const std::string& sinkResourceId,
                                                const std::string& earnResourceId,
                                                float amountToConvert) const
{
    const auto* conversor = GetStaticModel(sinkResourceId, earnResourceId);
    // The wanted amount is looked up among the earn values. With sink 10, 20 and earn 100, 300,
    // wanting 150 costs 10 + 50 * 10 / 200 = 12.5, so 13. Anything below 100 still costs the first
    // point's 10.
    return conversor ? static_cast<int>(std::ceil(HeightAt(amountToConvert, conversor->earn_amount_intervals,
                                                           conversor->sink_resource_per_amount_intervals)))
                     : 0;
}

} // namespace Velmora::Conversors
