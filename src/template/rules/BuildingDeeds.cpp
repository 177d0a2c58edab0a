/*
 * Carries out one deed of a player on one building and brings the outcome into his stock, his
 * buildings and his experience. Do picks a row of the table by the deed, gives the rules the
 * player's stock and lets the row's rule decide. The rule leaves a record in lastOperation, and
 * Carry applies the recorded amounts in the way that the row names. A refusal returns before
 * anything of the owner is touched. The rules must know the buildings beforehand, because the
 * stock of idle workers is worked out from them.
 */
#include "template/rules/BuildingDeeds.h"

#include <algorithm>

#include "kernel/utils/Bounded.h"
#include "server/settings/ErrorCodes.h"
#include "template/rules/BuildingsController.h"

namespace Velmora::Rules {
namespace {

using Rules = BuildingsController;
using Order = BuildingOrder;

/// What becomes of the amounts in the record.
enum class Carried { Nothing, Costs, Refund, Harvest };

// The rule answers whether it succeeded and must leave a record in lastOperation either way,
// because Do reads the error code from it after a refusal and the amounts after a success.
struct Deed {
    bool (*rule)(Rules& rules, const Order& order);
    Carried carried;
    bool givesExperience;
};

// The template's produce_when_full chooses between two ways of producing; an unknown building or
// template goes to ProduceResources. The answer is read from the record, not from the call.
bool Produce(Rules& rules, const Order& order)
{
    const GameData::BuildingDynamicModel* building = rules.GetData(order.id);
    const GameData::BuildingStaticModel* definition =
        building ? rules.GetTemplate(building->templateId) : nullptr;
    if (definition && !definition->produce_when_full) {
        rules.ProduceCombinedResources(order.id);
    } else {
        rules.ProduceResources(order.id);
    }
    return rules.lastOperation->success;
}

/// What a building that makes nothing holds can be collected all the same.
bool Collect(Rules& rules, const Order& order)
{
    // The answer isn't looked at: the collecting that follows decides alone.
    Produce(rules, order);
    rules.CollectResources(order.id);
    return rules.lastOperation->success;
}

/// In the order of the enumeration.
constexpr Deed deeds[]{
    {[](Rules& rules, const Order& order) {
         return rules.Create(order.id, order.templateId, order.spendResources);
     },
     Carried::Costs, false},
    {[](Rules& rules, const Order& order) {
         return rules.CreateInstantly(order.id, order.templateId, order.spendResources);
     },
     Carried::Costs, true},
    {[](Rules& rules, const Order& order) {
         // The order names the level that stands, the rule wants the one to reach: 2 becomes 3,
         // and the default of -1 becomes 0.
         return rules.Build(order.id, order.level + 1, order.spendResources);
     },
     Carried::Costs, false},
    {[](Rules& rules, const Order& order) {
         return rules.BuildInstantly(order.id, order.level + 1, order.spendResources);
     },
     Carried::Costs, true},
    {[](Rules& rules, const Order& order) { return rules.CancelBuild(order.id); }, Carried::Refund, false},
    {[](Rules& rules, const Order& order) { return rules.FinishBuild(order.id); }, Carried::Costs, true},
    {[](Rules& rules, const Order& order) {
         return rules.FinishBuildInstantly(order.id, order.spendResources);
     },
     Carried::Costs, true},
    {[](Rules& rules, const Order& order) {
         rules.UpdateBoostState(order.id); // the last one may be over, and only one side knows yet
         return rules.BoostProduction(order.id);
     },
     Carried::Costs, false},
    {&Produce, Carried::Nothing, false},
    {&Collect, Carried::Harvest, false},
};

/// Answers by how much the player's stock has changed.
std::int32_t Carry(Carried carried, const std::string& resource, std::int32_t amount, const Rules& rules,
                   const BuildingOwner& owner)
{
    auto held = owner.resources.find(resource);
    if (carried == Carried::Nothing || held == owner.resources.end() || amount == 0) {
        return 0;
    }
    const std::int32_t before = held->second.Get();
    // Reckoned in 64 bits, so that a large stock and a large amount can't overflow. A harvest of
    // 25 onto 90 with a capacity of 100 gives 115, is cut to 100 and answers 10.
    std::int64_t after = std::int64_t(before) + (carried == Carried::Costs ? -amount : amount);
    if (carried != Carried::Costs) {
        after = std::min<std::int64_t>(after, GetMaxCapacity(rules, resource));
    }
    if (carried == Carried::Harvest) {
        after = std::max<std::int64_t>(after, before); // whoever has bought more than he can hold keeps it
    }
    held.value().Set(Bounded(after));
    return held->second.Get() - before;
}

} // namespace

std::int32_t GetMaxCapacity(const BuildingsController& rules, const std::string& resource)
{
    const GameData::ResourceStaticModel* definition = rules.resources.GetDefinition(resource);
    // The larger one counts: buildings that hold 50 and a minimum of 100 give 100. Without a
    // definition the minimum is 0.
    return std::max(rules.CalculateMaxCapacity(resource),
                    definition ? definition->min_warehouse_capacity : 0);
}

void UpdateResources(BuildingsController& rules, const BuildingOwner& owner)
{
    // Goes by the defined resources rather than the owned ones. What the player lacks is set to 0,
    // so no amount from an earlier order stays behind.
    for (const auto& [id, definition] : rules.resources.definitions) {
        const auto held = owner.resources.find(id);
        rules.UpdateResource(id, held == owner.resources.end() ? 0 : held->second.Get());
    }
}

std::int32_t Do(EBuildingDeed deed, const BuildingOrder& order, BuildingsController& rules,
                const BuildingOwner& owner)
{
    const Deed& row = deeds[static_cast<int>(deed)];
    UpdateResources(rules, owner);
    if (!row.rule(rules, order)) {
        return rules.lastOperation->errorCode;
    }
    // The reference holds through the loop because Carry gets the rules as const and doesn't
    // replace the record.
    BuildingOperationRecord& record = *rules.lastOperation;
    // Null if the deed has removed the building, as cancelling a first construction does. The
    // owner then loses his entry too.
    const std::shared_ptr<GameData::BuildingDynamicModel> building = rules.buildings_data.Share(order.id);
    // A rule may list costs even if nothing was to be paid, so the order has the last word here.
    // Refunds and harvests are carried regardless.
    const bool isFree = row.carried == Carried::Costs && !order.spendResources;
    for (std::size_t i = 0; i < record.resources.size(); ++i) {
        const std::int32_t carried = Carry(isFree ? Carried::Nothing : row.carried, record.resources[i],
                                           record.amounts[i], rules, owner);
        if (row.carried == Carried::Harvest) { // what the player has no room for stays where it was
            // Must come before the amount is overwritten. Of 25 collected with room for 10, 15 go
            // back into the building and the record then says 10.
            building->storedResources += record.amounts[i] - carried;
            record.amounts[i] = carried;
        }
    }
    if (building) {
        owner.buildings.Put(order.id, building);
    } else {
        owner.buildings.Remove(order.id);
    }
    if (row.givesExperience && record.xp && owner.mainCharacter) {
        Reactive<std::int32_t>& xp = owner.mainCharacter->xp;
        xp.Set(Bounded(std::int64_t(xp.Get()) + record.xp));
    }
    return record.errorCode;
}

} // namespace Velmora::Rules
