/*
 * Turns elapsed seconds into resources in a building's own storage and hands them over to the
 * player's stock. The static formulas reckon the yield; the two producing methods work out how
 * much room there is, and Produce then fills storedResources and moves lastProductionTime forward.
 * Collecting empties that storage, and a boost is a paid flag with a start time that the formulas
 * read. All of it relies on `time` and on the stock in `resources`, so both have to be up to date
 * before a call.
 */
#include <algorithm>
#include <cmath>

#include "kernel/utils/Bounded.h"
#include "kernel/utils/Levels.h"
#include "server/settings/ErrorCodes.h"
#include "template/rules/BuildingsController.h"

namespace Velmora::Rules {

using Server::ErrorCodes;

// Times are in seconds and production is per hour: 1800 seconds at 120 bring 60. The cast to
// double comes before the subtraction, so it can't overflow.
double BuildingsController::CalculateRegularProduction(double production, std::int32_t lastCollectionTime,
                                                       std::int32_t currentTime)
{
    return (double(currentTime) - lastCollectionTime) / 3600 * production;
}

double BuildingsController::CalculateBoostedProduction(double production, std::int32_t lastCollectionTime,
                                                       std::int32_t boostStartTime,
                                                       std::int32_t boostDuration, double boostFactor,
                                                       std::int32_t currentTime)
{
    const double end = double(boostStartTime) + boostDuration;
    // Only the overlap of the boost with the time since the last collection counts. Collected at
    // 0, boosted from 100 for 200 seconds and now at 250, it is 250 - 100 = 150 seconds; at 3600
    // an hour and a factor of 2 that adds 150 to the regular 250.
    const double overlap = std::min<double>(end, currentTime) - std::max(boostStartTime, lastCollectionTime);
    return overlap < 1 ? 0 : (boostFactor - 1) * (overlap / 3600 * production);
}

double BuildingsController::CalculateProduction(double production, std::int32_t lastCollectionTime,
                                                std::int32_t boostStartTime, std::int32_t boostDuration,
                                                double boostFactor, std::int32_t currentTime)
{
    return CalculateRegularProduction(production, lastCollectionTime, currentTime) +
           CalculateBoostedProduction(production, lastCollectionTime, boostStartTime, boostDuration,
                                      boostFactor, currentTime);
}

bool BuildingsController::CanProduce(const Known& known)
{
    const Instance& building = *known.building;
    if (building.bIsBuilding || building.level < 0) {
        return Refuse(ErrorCodes::BuildingStateInvalid, building);
    }
    if (SafeGet(known.definition->resource_production, building.level) <= 0) {
        return Refuse(ErrorCodes::BuildingsNoProduction, building);
    }
    return true;
}

std::int32_t BuildingsController::Produce(const Known& known, std::int64_t room)
{
    const Template& definition = *known.definition;
    Instance& building = *known.building;
    const double rate = SafeGet(definition.resource_production, building.level);
    const double total = CalculateProduction(rate, building.lastProductionTime, building.boostStartTime,
                                             definition.boost_duration, definition.boost_factor, time);
    // Whole units only, and no more than there is room for. Room is negative when the storage is
    // overfull, and the total when `time` lies before the last production; both end as 0 here.
    const std::int32_t produced = std::max(0, Bounded(std::min(std::floor(total), double(room))));
    if (produced > 0) {
        building.storedResources += produced;
        // Parts of a unit, and what found no room, are kept as time. It never runs back: above a unit a
        // second more would come again than was left.
        const double left = std::floor((total - produced) * std::ceil(1 / (rate / 3600)));
        // At 1000 an hour, 10 seconds make 2.78: 2 are stored, a unit takes 3.6 seconds, rounded
        // up to 4, and 0.78 * 4 leaves 3 whole seconds to count again. When nothing was produced
        // the time stays untouched, so short intervals add up to a unit.
        building.lastProductionTime = std::max(building.lastProductionTime, Bounded(time - left));
    }
    // The yield above was reckoned from the boost's times, not from its flag, so switching the
    // flag off afterwards loses nothing. It must come before Succeed below, since UpdateBoostState
    // leaves a record of its own.
    if (total > 0) {
        UpdateBoostState(building.id);
    }
    BuildingOperationRecord& record = Succeed(building);
    record.resources = {SafeGet(definition.resource_produced, building.level)};
    record.amounts = {produced};
    return produced;
}

std::int32_t BuildingsController::ProduceResources(const std::string& id)
{
    const Known known = Find(id);
    if (!known) {
        return 0;
    }
    const Instance& building = *known.building;
    if (!known.definition->produce_when_full) {
        // Refuse answers false, which becomes an amount of 0.
        return Refuse(ErrorCodes::BuildingsInvalidOperation, building);
    }
    if (!CanProduce(known)) {
        return 0;
    }
    return Produce(known, std::int64_t(SafeGet(known.definition->resource_storage, building.level)) -
                              building.storedResources);
}

std::int32_t BuildingsController::ProduceCombinedResources(const std::string& id)
{
    const Known known = FindIdle(id);
    if (!known || !CanProduce(known)) {
        return 0;
    }
    const Instance& building = *known.building;
    if (known.definition->produce_when_full) {
        return Refuse(ErrorCodes::BuildingsInvalidOperation, building);
    }
    // What the player owns takes up room as well: with a storage of 500, 100 waiting and 350
    // owned, only 50 more can be produced.
    const std::int32_t owned = resources.Get(SafeGet(known.definition->resource_produced, building.level));
    return Produce(known, std::int64_t(SafeGet(known.definition->resource_storage, building.level)) -
                              building.storedResources - owned);
}

bool BuildingsController::UpdateLastProductionTime(const std::string& id)
{
    const Known known = Find(id);
    if (!known) {
        return false;
    }
    Instance& building = *known.building;
    const std::int32_t rate = SafeGet(known.definition->resource_production, building.level);
    if (rate <= 0) {
        return Refuse(ErrorCodes::BuildingsNoProduction, building);
    }
    // Time that has passed until now is dropped without producing anything. The record carries the
    // hourly rate, not an amount that was moved.
    building.lastProductionTime = time;
    BuildingOperationRecord& record = Succeed(building);
    record.resources = {SafeGet(known.definition->resource_produced, building.level)};
    record.amounts = {rate};
    return true;
}

std::int32_t BuildingsController::CollectResources(const std::string& id)
{
    const Known known = Find(id);
    if (!known) {
        return 0;
    }
    Instance& building = *known.building;
    const std::string resource = SafeGet(known.definition->resource_produced, building.level);
    const std::int32_t amount = std::exchange(building.storedResources, 0);
    // Has to be reckoned before Store below, or the collected amount would count twice for
    // buildings that look at the player's stock too.
    const std::int64_t held =
        std::int64_t(amount) + (known.definition->produce_when_full ? 0 : resources.Get(resource));
    // Produce leaves the time alone while there is no room, so a full building would be paid for
    // its idle time right after collecting. Starting again from now prevents that; below the limit
    // the time stays, and the begun unit with it.
    if (held >= SafeGet(known.definition->resource_storage, building.level)) {
        building.lastProductionTime = time;
    }
    resources.Store(resource, amount);
    BuildingOperationRecord& record = Succeed(building);
    record.resources = {resource};
    record.amounts = {amount};
    return amount;
}

std::int32_t BuildingsController::RemoveResources(const std::string& id, std::int32_t amount)
{
    const Known known = Find(id);
    if (!known) {
        return 0;
    }
    Instance& building = *known.building;
    // The inner max keeps the upper bound from falling below 0, which std::clamp doesn't allow.
    // Asked for 50 with 30 stored, it removes 30 and records -30.
    const std::int32_t removed = std::clamp(amount, 0, std::max(0, building.storedResources));
    building.storedResources -= removed;
    BuildingOperationRecord& record = Succeed(building);
    record.resources = {SafeGet(known.definition->resource_produced, building.level)};
    record.amounts = {-removed};
    return removed;
}

bool BuildingsController::BoostProduction(const std::string& id)
{
    const Known known = Find(id);
    if (!known) {
        return false;
    }
    Instance& building = *known.building;
    // The flag decides, not the time: a boost that has run out still blocks a new one until the
    // flag is cleared, as UpdateBoostState does.
    if (building.bIsBoosted) {
        return Refuse(ErrorCodes::BuildingsInvalidOperation, building);
    }
    const std::int32_t price = SafeGet(known.definition->boost_cost, building.level);
    // Spend is check and payment in one, so it comes before the building is changed.
    if (!resources.Spend(resources.GetPremiumId(), price)) {
        return Refuse(ErrorCodes::BuildingsNoResources, building);
    }
    building.bIsBoosted = 1;
    building.boostStartTime = time;
    SucceedForPremium(building, price);
    return true;
}

std::int32_t BuildingsController::BoostTimeLeft(const Known& known) const
{
    return Bounded(std::int64_t(known.building->boostStartTime) + known.definition->boost_duration - time);
}

bool BuildingsController::UpdateBoostState(const std::string& id)
{
    const Known known = Find(id);
    if (!known) {
        return false;
    }
    Instance& building = *known.building;
    // Exactly 0 seconds left still counts as boosted: started at 100 for 60 seconds, the flag
    // holds at 160 and goes at 161. Construction ends it early. The flag is only ever cleared
    // here, and boostStartTime stays for the production formulas.
    if (BoostTimeLeft(known) < 0 || building.bIsBuilding) {
        building.bIsBoosted = 0;
    }
    Succeed(building);
    return building.bIsBoosted;
}

std::int32_t BuildingsController::CalculateRemainingBoostTime(const std::string& id)
{
    const Known known = Find(id);
    return known ? std::max(0, BoostTimeLeft(known)) : 0;
}

std::int32_t BuildingsController::CalculateMaxCapacity(const std::string& resource) const
{
    std::int64_t capacity = 0;
    for (const auto& [id, building] : buildings_data) {
        const Template* definition = buildings_templates.Find(building->templateId);
        // Only buildings that produce nothing count as stores; the storage of a producer is its
        // own. A level below 0 adds no capacity. The sum is kept in 64 bits and bounded at the
        // end.
        if (definition && building->level >= 0 &&
            SafeGet(definition->resource_produced, building->level) == resource &&
            SafeGet(definition->resource_production, building->level) == 0) {
            capacity += SafeGet(definition->resource_storage, building->level);
        }
    }
    return Bounded(capacity);
}

std::int32_t BuildingsController::CalculateCurrentAmount(const std::string& resource) const
{
    std::int64_t amount = 0;
    for (const auto& [id, building] : buildings_data) {
        const Template* definition = buildings_templates.Find(building->templateId);
        if (definition && SafeGet(definition->resource_produced, building->level) == resource) {
            amount += building->storedResources;
        }
    }
    return Bounded(amount);
}

} // namespace Velmora::Rules
