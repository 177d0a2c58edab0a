/*
 * Decides whether a building may be created, raised by a level, finished, cancelled or removed,
 * and keeps the buildings, their counts, the workers and the stock in step. An operation looks up
 * the building and its template and makes its checks before it changes anything; Refuse or Succeed
 * then leaves the outcome in lastOperation. Operations call one another and each new record
 * replaces the last, so the outer one writes its own at the end. Levels index the lists of a
 * template, and a building whose first construction isn't finished stands below 0. Nothing here
 * moves the clock: deadlines are compared with time as it was set.
 */
#include "template/rules/BuildingsController.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/files/Json.h"
#include "kernel/utils/Bounded.h"
#include "kernel/utils/Levels.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Rules {
namespace {

using Server::ErrorCodes;

/// What a refusal says: {0} is the building, {1} its template.
struct Explanation {
    std::int32_t errorCode;
    const char* text;
};
// Refuse uses the row it finds without testing for a miss, so a code that is newly passed to it
// needs a row here. The texts are format strings: a literal brace has to be doubled.
// BuildingsMaxWorkersUsed has no row because IsWorkerAvailable words that message itself.
constexpr Explanation explanations[]{
    {ErrorCodes::BuildingsInvalidTemplateId, "Missing template with id {1}"},
    {ErrorCodes::BuildingsInvalidInstanceId, "Missing instance with id {0}"},
    {ErrorCodes::BuildingsMainBuildingMissing, "Missing main building to build {0} with template {1}"},
    {ErrorCodes::BuildingsMaxQuantityReached, "Max amount of buildings of type {1} when building {0}"},
    {ErrorCodes::BuildingsInvalidDefinition,
     "Building construction definition with template {1} is invalid."},
    {ErrorCodes::BuildingsMaxLevelReached, "Building {0} with template {1} has reached max level."},
    {ErrorCodes::BuildingsNoResources, "Not enough resource to build {0} with template {1}"},
    {ErrorCodes::BuildingsNoProduction, "Building {0} with template {1} has no production defined."},
    {ErrorCodes::BuildingsInvalidOperation, "Invalid operation over {0} with template {1}"},
    {ErrorCodes::BuildingsInvalidMainBuildingLevel,
     "Main building level requirement not met by {0} with template {1}"},
    {ErrorCodes::BuildingsInvalidId,
     "Id {0} is not valid for new buildings. It should contain at least a letter."},
    {ErrorCodes::BuildingUsedId, "Id {0} is already in use by another building. Use unique Ids."},
    {ErrorCodes::BuildingStateInvalid,
     "Building {0} with template {1} is in a state where the operation can't be performed."},
    {ErrorCodes::BuildingsWorkerNotAvailable,
     "Building {0} with template {1} needs a worker but there is none available."},
};

struct Cost {
    std::string resource;
    std::int32_t amount;
};

// A level has two costs, read from parallel lists at the same index. A cost that isn't used names
// the resource "none", which the paying code passes over.
std::array<Cost, 2> CostsOf(const GameData::BuildingStaticModel& definition, std::int32_t level)
{
    return {{{SafeGet(definition.build_resource_1, level), SafeGet(definition.build_cost_1, level)},
             {SafeGet(definition.build_resource_2, level), SafeGet(definition.build_cost_2, level)}}};
}

void ListCosts(BuildingOperationRecord& record, const std::array<Cost, 2>& costs)
{
    for (const Cost& cost : costs) {
        record.resources.push_back(cost.resource);
        record.amounts.push_back(cost.amount);
    }
}

// The shorter of the two lists decides: five durations and four first costs make 3 the last level.
// The size is cast before the subtraction, so an empty list gives -1 rather than a huge unsigned
// number. CanCreate relies on that to refuse a template without levels.
std::int32_t LastLevel(const GameData::BuildingStaticModel& definition)
{
    return static_cast<std::int32_t>(
               std::min(definition.build_duration.size(), definition.build_cost_1.size())) -
           1;
}

} // namespace

void BuildingsController::Describe(Fields& fields)
{
    fields("lastOperation", lastOperation)("resources", resources)("time", time);
    fields("main_building_id", main_building_id)("buildings_type_quantities", buildings_type_quantities);
    fields("buildings_data", buildings_data)("buildings_templates", buildings_templates);
}

// ---- what there is

void BuildingsController::Init(const std::string& buildingsJson)
{
    std::vector<Template> read;
    ReadJson(buildingsJson, read);
    for (const Template& definition : read) {
        buildings_templates.Put(definition.id, std::make_shared<Template>(definition));
        // Sets the count back to 0, so templates have to be read before the buildings are. Done
        // the other way round, buildings already registered would drop out of the quantities.
        buildings_type_quantities[definition.id] = 0;
    }
}

void BuildingsController::Clear()
{
    ClearData();
    ClearTemplates();
}

void BuildingsController::ClearData()
{
    buildings_data.Clear();
    // Templates lose their entries here too, which does no harm because QuantityOf takes a missing
    // entry for 0. The stock, the time and the last record are left alone.
    buildings_type_quantities.clear();
}

void BuildingsController::SetTemplates(const GameData::Table<Template>& templates)
{
    // Adds to the templates that are there and, unlike Init, doesn't touch the counts.
    for (const auto& [id, definition] : templates) {
        buildings_templates.Put(id, definition);
    }
}

void BuildingsController::SetData(const GameData::Table<Instance>& buildings)
{
    for (const auto& [id, building] : buildings) {
        // A building whose id is already taken is passed over, so that it isn't counted twice. The
        // one that stands keeps its state; to replace it, call ClearData first.
        if (IsIdAvailable(id)) {
            buildings_data.Put(id, building);
            ++buildings_type_quantities[building->templateId];
        }
    }
}

std::int32_t BuildingsController::QuantityOf(const std::string& templateId) const
{
    const auto found = buildings_type_quantities.find(templateId);
    // Looks the entry up instead of using the index operator, which would add one and can't be
    // used in a const method.
    return found == buildings_type_quantities.end() ? 0 : found->second;
}

std::string BuildingsController::TemplatesList() const
{
    // A comma follows each id, the last one included: templates a and b give "[a,b,]", and none
    // give "[]".
    std::string list = "[";
    for (const auto& [id, definition] : buildings_templates) {
        list += id + ",";
    }
    return list + "]";
}

// For workers the stock holds the idle ones, not the owned ones: with 5 owned and 2 buildings
// under construction that need them, 3 are stored. The buildings must therefore be set before the
// stock is, or the busy workers would count as idle.
void BuildingsController::UpdateResource(const std::string& resource, std::int32_t owned)
{
    const GameData::ResourceStaticModel* definition = resources.GetDefinition(resource);
    const bool isWorker = definition && definition->is_worker;
    resources.Set(resource,
                  isWorker ? Bounded(std::int64_t(owned) - CalculateWorkersInUse(resource)) : owned);
}

// One ASCII letter is enough: "house_1" passes, "123" and the empty id don't. The ranges are
// spelled out, so the answer doesn't depend on the locale.
bool BuildingsController::IsValidId(const std::string& id)
{
    return std::any_of(id.begin(), id.end(),
                       [](char c) { return ('A' <= c && c <= 'Z') || ('a' <= c && c <= 'z'); });
}

// ---- what came of it

BuildingsController::Known BuildingsController::Find(const std::string& id)
{
    // The result shares ownership of the building, so it can still be read after it has left the
    // table. CancelBuild needs this, since it may destroy the building and then write a record
    // about it.
    std::shared_ptr<Instance> building = buildings_data.Share(id);
    if (!building) {
        Refuse(ErrorCodes::BuildingsInvalidInstanceId, id, "");
        return {};
    }
    const Template* definition = GetTemplate(building->templateId);
    if (!definition) {
        Refuse(ErrorCodes::BuildingsInvalidTemplateId, "", building->templateId);
        return {};
    }
    return {std::move(building), definition};
}

BuildingsController::Known BuildingsController::FindIdle(const std::string& id)
{
    // Looks at the state first and leaves the missing cases to Find: an unknown id gives null
    // here, passes the test and is refused below with the right code.
    const Instance* building = GetData(id);
    if (building && building->bIsBuilding) {
        Refuse(ErrorCodes::BuildingStateInvalid, *building);
        return {};
    }
    return Find(id);
}

BuildingsController::Known BuildingsController::FindConstruction(const std::string& id)
{
    // Find has already recorded its refusal if nothing was found, so an empty result is handed on
    // as it is.
    Known known = Find(id);
    if (known && !known.building->bIsBuilding) {
        Refuse(ErrorCodes::BuildingStateInvalid, *known.building);
        return {};
    }
    return known;
}

// Answers false in all cases, so that a check can refuse and return in one statement. The strings
// must not come from the record in lastOperation, because that is destroyed before they are read.
bool BuildingsController::Refuse(std::int32_t errorCode, const std::string& id, const std::string& templateId)
{
    const auto explanation =
        std::find_if(std::begin(explanations), std::end(explanations),
                     [&](const Explanation& candidate) { return candidate.errorCode == errorCode; });
    // A fresh record, so no costs or experience of an earlier operation remain in it.
    BuildingOperationRecord& record = lastOperation.emplace();
    record.time = time;
    record.errorCode = errorCode;
    record.message = fmt::format(fmt::runtime(explanation->text), id, templateId);
    record.buildingDataId = id;
    record.buildingTemplateId = templateId;
    return false;
}

// Replaces the last record and returns the new one for the caller to add costs or experience. The
// reference ends with the next Refuse or Succeed, so nested operations have to be over before it
// is taken.
BuildingOperationRecord& BuildingsController::Succeed(const std::string& id, const std::string& templateId)
{
    BuildingOperationRecord& record = lastOperation.emplace();
    record.time = time;
    record.success = true;
    record.errorCode = ErrorCodes::BuildingsNone;
    record.buildingDataId = id;
    record.buildingTemplateId = templateId;
    return record;
}

// Lists the price as the single cost, whether or not it was paid. Whoever carries the costs over
// has to know if the deed was free, as Do does.
BuildingOperationRecord& BuildingsController::SucceedForPremium(const Instance& building, std::int32_t price)
{
    BuildingOperationRecord& record = Succeed(building);
    record.resources = {resources.GetPremiumId()};
    record.amounts = {price};
    return record;
}

// ---- what a construction needs

std::int32_t BuildingsController::CalculateWorkerCapacity(const std::string& workerId) const
{
    // Adds up the storage of the buildings that produce this worker at their present level. A
    // building that is being raised still counts with the level it has, while one below level 0
    // adds nothing and is kept from indexing the lists. Two such buildings with room for 2 and 3
    // give 5.
    std::int64_t capacity = 0;
    for (const auto& [id, building] : buildings_data) {
        const Template* definition = buildings_templates.Find(building->templateId);
        if (definition && building->level >= 0 &&
            SafeGet(definition->resource_produced, building->level) == workerId) {
            capacity += SafeGet(definition->resource_storage, building->level);
        }
    }
    return Bounded(capacity);
}

std::int32_t BuildingsController::CalculateWorkersInUse(const std::string& workerId) const
{
    std::int32_t inUse = 0;
    for (const auto& [id, building] : buildings_data) {
        const Template* definition = buildings_templates.Find(building->templateId);
        // The condition counts as 0 or 1: each building under construction keeps one worker busy,
        // whatever its level. A building without a known template adds nothing.
        inUse += definition && building->bIsBuilding && definition->worker_required == workerId;
    }
    return inUse;
}

// Answers whether an idle worker is in stock. With recordOperation it first compares the busy
// workers with the capacity and records a refusal of its own if none are left over; without it,
// neither is counted and no record is written.
bool BuildingsController::IsWorkerAvailable(const std::string& workerId, bool recordOperation)
{
    const std::int32_t idle = resources.Get(workerId);
    const std::int32_t inUse = recordOperation ? CalculateWorkersInUse(workerId) : 0;
    const std::int32_t capacity = recordOperation ? CalculateWorkerCapacity(workerId) : 0;
    if (recordOperation && inUse >= capacity) {
        BuildingOperationRecord& record = lastOperation.emplace();
        record.time = time;
        record.errorCode = ErrorCodes::BuildingsMaxWorkersUsed;
        record.message = fmt::format(
            "There are {}/{} workers being used, so no more workers can be used. "
            "(Workers in resources = {}",
            inUse, capacity, idle);
        return false;
    }
    // A false answer from here leaves lastOperation as it was, so the caller has to write the
    // refusal, as Create and Build do.
    return idle >= 1;
}

// The template must exist, since the result of the lookup is used unchecked. "none" stands for no
// worker.
bool BuildingsController::RequiresWorker(const std::string& templateId) const
{
    return buildings_templates.Find(templateId)->worker_required != "none";
}

// Both the main building and the template must exist; CanCreate makes sure of them first. The
// limit is strict: with 2 allowed, one building lets another be made and two don't. Buildings
// still under construction count, because Register counts them at once.
bool BuildingsController::CanBeBuiltByQuantity(const std::string& templateId) const
{
    const std::int32_t mainLevel = buildings_data.Find(main_building_id)->level;
    return QuantityOf(templateId) <
           SafeGet(buildings_templates.Find(templateId)->max_per_main_building_level, mainLevel);
}

bool BuildingsController::CanBeBuiltByLevel(const std::string& templateId, std::int32_t level) const
{
    // Needs the main building to exist, which the callers in this file test first. A main building
    // at exactly the required level is enough.
    return buildings_data.Find(main_building_id)->level >= GetMainBuildingRequirement(templateId, level);
}

bool BuildingsController::CanBeBuiltByResources(const std::string& templateId, std::int32_t level) const
{
    // Compares each cost with the stock directly. The exemption for "none" lies in
    // HasEnoughResources, which Create and Build reach through CanPay.
    const auto costs = CostsOf(*buildings_templates.Find(templateId), level);
    return std::all_of(costs.begin(), costs.end(),
                       [this](const Cost& cost) { return resources.Get(cost.resource) >= cost.amount; });
}

std::int32_t BuildingsController::GetMainBuildingRequirement(const std::string& templateId,
                                                             std::int32_t level) const
{
    return SafeGet(buildings_templates.Find(templateId)->main_building_requeriment, level);
}

bool BuildingsController::HasEnoughResources(const std::string& resource, std::int32_t amount) const
{
    // A cost in "none" is always met, whatever amount stands beside it.
    return resource == "none" || resources.Get(resource) >= amount;
}

bool BuildingsController::CanPay(const Template& definition, std::int32_t level) const
{
    const auto costs = CostsOf(definition, level);
    return std::all_of(costs.begin(), costs.end(),
                       [this](const Cost& cost) { return HasEnoughResources(cost.resource, cost.amount); });
}

// The order of the checks matters: the template is looked up before the helpers that use it
// unchecked, and the main building is found before its level is read. At the end, the first
// duration is read only when LastLevel has shown that the list isn't empty.
bool BuildingsController::CanCreate(const std::string& id, const std::string& templateId)
{
    if (!IsValidId(id)) {
        return Refuse(ErrorCodes::BuildingsInvalidId, id, "");
    }
    if (!IsIdAvailable(id)) {
        return Refuse(ErrorCodes::BuildingUsedId, id, "");
    }
    const Template* definition = GetTemplate(templateId);
    if (!definition) {
        return Refuse(ErrorCodes::BuildingsInvalidTemplateId, "", templateId);
    }
    // The main building can't depend on itself, so it skips the tests of presence, quantity and
    // level. It has to be the first one created, as all others are refused without it.
    if (id != main_building_id) {
        if (IsIdAvailable(main_building_id)) {
            return Refuse(ErrorCodes::BuildingsMainBuildingMissing, id, templateId);
        }
        if (!CanBeBuiltByQuantity(templateId)) {
            return Refuse(ErrorCodes::BuildingsMaxQuantityReached, id, templateId);
        }
        if (!CanBeBuiltByLevel(templateId, 0)) {
            return Refuse(ErrorCodes::BuildingsInvalidMainBuildingLevel, id, templateId);
        }
    }
    // Without any level the building would be there and could never stand.
    if (LastLevel(*definition) < 0 || definition->build_duration[0] < 0) {
        return Refuse(ErrorCodes::BuildingsInvalidDefinition, id, templateId);
    }
    return true;
}

bool BuildingsController::CanBuild(const Known& known, std::int32_t level)
{
    const Instance& building = *known.building;
    // The main building isn't held to its own level, or it might never rise. Quantity isn't tested
    // here, because a building that rises has already been counted.
    if (building.id != main_building_id) {
        if (IsIdAvailable(main_building_id)) {
            return Refuse(ErrorCodes::BuildingsMainBuildingMissing, building);
        }
        if (!CanBeBuiltByLevel(building.templateId, level)) {
            return Refuse(ErrorCodes::BuildingsInvalidMainBuildingLevel, building);
        }
    }
    if (level > LastLevel(*known.definition)) {
        return Refuse(ErrorCodes::BuildingsMaxLevelReached, building);
    }
    if (SafeGet(known.definition->build_duration, level) < 0) {
        return Refuse(ErrorCodes::BuildingsInvalidDefinition, building);
    }
    return true;
}

// ---- construction

void BuildingsController::Register(const std::string& id, const std::string& templateId)
{
    // Counted from the moment of creation, not of completion. Destroy is the counterpart that
    // takes both the entry and the count away.
    buildings_data.Make(id).templateId = templateId;
    ++buildings_type_quantities[templateId];
}

// SecondsLeft measures from the start time set here. The production time is moved to now as well,
// as it is again on completion and on cancelling.
void BuildingsController::Start(Instance& building)
{
    building.bIsBuilding = 1;
    building.startBuildTime = time;
    building.lastProductionTime = time;
    UpdateBoostState(building.id);
}

// Raises the level by exactly one, so from here on building.level is the level just reached.
// Workers are left to the caller, because an instant construction has taken none.
void BuildingsController::Complete(Instance& building)
{
    building.bIsBuilding = 0;
    building.lastProductionTime = time;
    ++building.level;
}

std::int32_t BuildingsController::SecondsLeft(const Known& known, std::int32_t level) const
{
    // Goes below 0 once the time is over, and callers rely on the sign. Started at 100 with 60 to
    // build, it gives 30 at 130 and -10 at 170. The sum is made in 64 bits.
    return Bounded(std::int64_t(known.building->startBuildTime) +
                   SafeGet(known.definition->build_duration, level) - time);
}

bool BuildingsController::Create(const std::string& id, const std::string& templateId, bool spendResources)
{
    if (!CanCreate(id, templateId)) {
        return false;
    }
    const Template& definition = *GetTemplate(templateId);
    // Payment and workers are tested here although Build tests them too, because the registration
    // below isn't taken back if Build refuses.
    if (spendResources && !CanPay(definition, 0)) {
        return Refuse(ErrorCodes::BuildingsNoResources, id, templateId);
    }
    if (RequiresWorker(templateId) && !IsWorkerAvailable(definition.worker_required)) {
        return Refuse(ErrorCodes::BuildingsWorkerNotAvailable, id, templateId);
    }
    Register(id, templateId);
    if (!Build(id, 0, spendResources)) {
        return false;
    }
    // Replaces the record that Build has left. The costs are listed even if nothing was spent; Do
    // sees from the order that it must not carry them.
    ListCosts(Succeed(id, templateId), CostsOf(definition, 0));
    return true;
}

// The level is the one to reach, one above what stands: costs and duration are read at it, while
// Complete simply adds one. All refusals come before the worker is taken and the costs are spent,
// so a refused construction changes neither.
bool BuildingsController::Build(const std::string& id, std::int32_t level, bool spendResources)
{
    const Known known = FindIdle(id);
    if (!known || !CanBuild(known, level)) {
        return false;
    }
    const Template& definition = *known.definition;
    Instance& building = *known.building;
    const bool needsWorker = RequiresWorker(building.templateId);
    if (needsWorker && !IsWorkerAvailable(definition.worker_required)) {
        return Refuse(ErrorCodes::BuildingsWorkerNotAvailable, building);
    }
    if (spendResources && !CanPay(definition, level)) {
        return Refuse(ErrorCodes::BuildingsNoResources, building);
    }
    if (needsWorker) {
        UseWorker(definition.worker_required);
    }
    const auto costs = CostsOf(definition, level);
    for (const Cost& cost : costs) {
        if (spendResources && cost.resource != "none") {
            resources.Spend(cost.resource, cost.amount);
        }
    }
    Start(building);
    // Without a duration the building is finished at once. This has to follow Start, because
    // FinishBuild refuses a building that isn't under construction; it also frees the worker taken
    // above.
    if (SafeGet(definition.build_duration, level) == 0) {
        FinishBuild(id);
    }
    // Written after FinishBuild, whose record it replaces. Unlike Create, it lists costs only if
    // they were spent.
    BuildingOperationRecord& record = Succeed(building);
    if (spendResources) {
        ListCosts(record, costs);
    }
    return true;
}

bool BuildingsController::FinishBuild(const std::string& id)
{
    const Known known = FindConstruction(id);
    if (!known) {
        return false;
    }
    Instance& building = *known.building;
    // Zero seconds left is enough: started at 100 with 60 to build, it is refused at 159 and
    // finished at 160.
    if (SecondsLeft(known, building.level + 1) > 0) {
        return Refuse(ErrorCodes::BuildingsInvalidOperation, building);
    }
    Complete(building);
    if (RequiresWorker(building.templateId)) {
        FreeWorker(known.definition->worker_required);
    }
    // Complete has already raised the level, so this is the reward of the level just reached.
    Succeed(building).xp = SafeGet(known.definition->experience_reward, building.level);
    return true;
}

bool BuildingsController::CancelBuild(const std::string& id)
{
    const Known known = FindConstruction(id);
    if (!known) {
        return false;
    }
    Instance& building = *known.building;
    // The level under construction is one above the one that stands. Its whole cost is given back,
    // however much of the time has passed.
    const auto costs = CostsOf(*known.definition, building.level + 1);
    building.bIsBuilding = 0;
    building.lastProductionTime = time;
    for (const Cost& cost : costs) {
        resources.Store(cost.resource, cost.amount);
    }
    if (RequiresWorker(building.templateId)) {
        FreeWorker(known.definition->worker_required);
    }
    // Below 0 no level was ever finished, so nothing would be left standing and the building goes
    // altogether. A building at level 0 or above stays as it was before the construction.
    if (building.level < 0) {
        Destroy(id);
    }
    // Has to follow Destroy, which writes a record of its own without the refund.
    ListCosts(Succeed(building), costs);
    return true;
}

bool BuildingsController::Destroy(const std::string& id)
{
    // Holds the building beyond its removal, since its template and id are still read afterwards.
    // No worker is freed here; CancelBuild does that before it calls.
    const std::shared_ptr<Instance> building = buildings_data.Share(id);
    if (!building) {
        return Refuse(ErrorCodes::BuildingsInvalidInstanceId, id, "");
    }
    buildings_data.Remove(building->id);
    --buildings_type_quantities[building->templateId];
    Succeed(*building);
    return true;
}

bool BuildingsController::CheckBuildCompletion(const std::string& id)
{
    const Known known = Find(id);
    if (!known) {
        return false;
    }
    const std::int32_t next = known.building->level + 1;
    // True leaves the record of an earlier operation in place. False comes with a new one, which
    // tells an unknown building or template, a refusal, from one that isn't due, a success.
    if (next <= LastLevel(*known.definition) && SecondsLeft(known, next) < 0) {
        return true;
    }
    Succeed(*known.building);
    return false;
}

std::int32_t BuildingsController::CalculateBuildRemainingTime(const std::string& id, std::int32_t level)
{
    const Known known = Find(id);
    if (!known) {
        // Tells an unknown building or template from one whose time is over, which gives 0. The
        // overdue case writes no record.
        return -1;
    }
    const std::int32_t left = SecondsLeft(known, level);
    if (left < 0) {
        return 0;
    }
    Succeed(*known.building);
    return left;
}

// ---- construction for premium currency

std::int32_t BuildingsController::PremiumCost(const Template& definition, std::int32_t level) const
{
    // Converts the duration, treated as a resource named "time", and both costs, and adds them up:
    // 10, 5 and 0 make 15. If one of them converts to a negative number, the whole price is -1,
    // which the instant operations refuse.
    std::int64_t sum = 0;
    const auto [first, second] = CostsOf(definition, level);
    for (const Cost& cost : {Cost{"time", SafeGet(definition.build_duration, level)}, first, second}) {
        const std::int32_t worth = resources.CalculateConversionToPremium(cost.resource, cost.amount);
        if (worth < 0) {
            return -1;
        }
        sum += worth;
    }
    return Bounded(sum);
}

std::int32_t BuildingsController::CalculateCreatePremiumCost(const std::string& templateId)
{
    const Template* definition = GetTemplate(templateId);
    if (!definition) {
        Refuse(ErrorCodes::BuildingsInvalidTemplateId, "", templateId);
        return -1;
    }
    // The record says success even if the price turns out to be -1. So -1 with a success means
    // that a part has no conversion, and -1 with a refusal that the template is unknown.
    Succeed("", templateId);
    return PremiumCost(*definition, 0);
}

std::int32_t BuildingsController::CalculateBuildPremiumCost(const std::string& id, std::int32_t level)
{
    const Known known = Find(id);
    if (!known) {
        return -1;
    }
    Succeed(*known.building);
    return PremiumCost(*known.definition, level);
}

std::int32_t BuildingsController::CalculateFinishPremiumCost(const std::string& id, std::int32_t level)
{
    const Known known = Find(id);
    if (!known) {
        return -1;
    }
    Succeed(*known.building);
    // Once the time is over the seconds are below 0, so they are raised to 0 before the
    // conversion.
    return resources.CalculateConversionToPremium("time", std::max(0, SecondsLeft(known, level)));
}

bool BuildingsController::CreateInstantly(const std::string& id, const std::string& templateId,
                                          bool spendResources)
{
    if (!CanCreate(id, templateId)) {
        return false;
    }
    const std::int32_t price = PremiumCost(*GetTemplate(templateId), 0);
    if (price < 0) {
        return Refuse(ErrorCodes::BuildingsInvalidDefinition, id, templateId);
    }
    // Only compares; the spending is done by BuildInstantly. The test stands before Register
    // because the registration isn't taken back. No worker is asked for, unlike in Create.
    if (spendResources && resources.GetPremium() < price) {
        return Refuse(ErrorCodes::BuildingsNoResources, id, templateId);
    }
    Register(id, templateId);
    if (!BuildInstantly(id, 0, spendResources)) {
        return false;
    }
    SucceedForPremium(*GetData(id), price);
    return true;
}

bool BuildingsController::BuildInstantly(const std::string& id, std::int32_t level, bool spendResources)
{
    const Known known = FindIdle(id);
    if (!known || !CanBuild(known, level)) {
        return false;
    }
    Instance& building = *known.building;
    const std::int32_t price = PremiumCost(*known.definition, level);
    if (price < 0) {
        return Refuse(ErrorCodes::BuildingsInvalidDefinition, building);
    }
    // Spend both tests and pays, so it comes last among the refusals. For a free construction it
    // isn't called at all.
    if (spendResources && !resources.Spend(resources.GetPremiumId(), price)) {
        return Refuse(ErrorCodes::BuildingsNoResources, building);
    }
    // Start and Complete follow each other at the same time, so the building never waits, but its
    // times and its boost are brought up to date as in a normal construction.
    Start(building);
    Complete(building);
    SucceedForPremium(building, price).xp = SafeGet(known.definition->experience_reward, building.level);
    return true;
}

bool BuildingsController::FinishBuildInstantly(const std::string& id, bool spendResources)
{
    const Known known = FindConstruction(id);
    if (!known) {
        return false;
    }
    Instance& building = *known.building;
    const std::int32_t next = building.level + 1;
    // Time is all that is charged here, as the costs of the level belong to the start of the
    // construction.
    const std::int32_t price = resources.CalculateConversionToPremium("time", SecondsLeft(known, next));
    if (price < 0 || SafeGet(known.definition->build_duration, next) < 0) {
        return Refuse(ErrorCodes::BuildingsInvalidDefinition, building);
    }
    if (spendResources && !resources.Spend(resources.GetPremiumId(), price)) {
        return Refuse(ErrorCodes::BuildingsNoResources, building);
    }
    Complete(building);
    // The construction was begun by Build, which took a worker if the template needs one, so that
    // worker is given back. BuildInstantly takes none and has no such step.
    if (RequiresWorker(building.templateId)) {
        FreeWorker(known.definition->worker_required);
    }
    SucceedForPremium(building, price).xp = SafeGet(known.definition->experience_reward, building.level);
    return true;
}

} // namespace Velmora::Rules
