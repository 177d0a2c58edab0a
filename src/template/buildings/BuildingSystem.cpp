/*
 * Carries out deeds on buildings on the device first and then tells the server. A public deed
 * packs its arguments into an order for Do, which sets the time, lets the rules decide and, only
 * on success, brings the warehouse and the list in line and sends the matching call. The table of
 * sendings, indexed by the deed, picks that call and says how its answer is judged and reported.
 * Answers come back later: a success may be tracked as moved resources, a failure is reported and
 * asks for a restart. Init has to run first, because it gives the rules their templates and
 * records.
 */
#include "template/buildings/BuildingSystem.h"

#include <fmt/format.h>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/utils/Texts.h"
#include "server/calls/CallFactory.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "server/settings/ErrorCodes.h"
#include "telemetry/analytics/AnalyticsPorts.h"
#include "template/buildings/BuildingCalls.h"
#include "template/rules/BuildingsController.h"

namespace Velmora::Buildings {
namespace {

using namespace Server::Buildings;
using Rules::BuildingOrder;
using Rules::EBuildingDeed;
using Server::ErrorCodes;
using Record = GameData::BuildingDynamicModel;

/// What follows a deed: its call, the state of the building that the answer should find, and what is
/// reported.
struct Sending {
    std::shared_ptr<CallBuildingsBase> (*make)(const Server::CallFactory& calls, const BuildingOrder& order);
    /// The level is the one before the deed.
    bool (*isAsForeseen)(const Record& building, std::int32_t level);
    /// What the resources were moved for; none is reported without it.
    const char* event;
    const char* errorName;
    /// {0} is the building, {1} its template, {2} the level.
    const char* errorText;
};

// Which fields are filled is settled at compile time by the type of the call, so one template
// serves the whole table. A call type without one of these fields still compiles, because its
// branch is dropped.
template <class Call>
std::shared_ptr<CallBuildingsBase> Make(const Server::CallFactory& calls, const BuildingOrder& order)
{
    const std::shared_ptr<Call> call = calls.Create<Call>();
    if constexpr (!std::is_same_v<Call, CallCreateMainBuilding>) { // there is only one
        call->Id = order.id;
    }
    if constexpr (requires { call->StaticId; }) {
        call->StaticId = order.templateId;
    }
    // Only a refusal to spend is written. Otherwise the call keeps the value it was created with.
    if constexpr (std::is_base_of_v<CallConstruction, Call>) {
        if (!order.spendResources) {
            call->SpendResources = false;
        }
    }
    return call;
}

// For deeds whose answer is not compared with the record. Where the event is null, too, the
// success handler stops before it asks, so of these only Collect gets here.
bool Always(const Record&, std::int32_t)
{
    return true;
}

/// In the order of the deeds.
const Sending sendings[]{
    {&Make<CallCreate>, [](const Record& building, std::int32_t) { return building.level == 0; }, "Build",
     "BUILDING_CREATE_FAILED", "Failed to create building of type {1}"},
    {&Make<CallCreateInstantly>,
     [](const Record& building, std::int32_t) { return building.level == 0 && !building.bIsBuilding; },
     "Build", "BUILDING_CREATE_INSTANTLY_FAILED", "Failed to create building of type {1} using premium"},
    {&Make<CallLevelUp>,
     [](const Record& building, std::int32_t level) {
         // The level rises when construction starts, not when it ends: ordered at level 3, the
         // building should stand at 4 and still be under construction.
         return building.level == level + 1 && building.bIsBuilding;
     },
     "Build", "BUILDING_CREATE_FAILED", "Failed to upgrade building {0}({1}) to level {2}"},
    {&Make<CallLevelUpInstantly>,
     [](const Record& building, std::int32_t level) {
         // As for the plain upgrade, from 3 to 4, but the construction must already be over.
         return building.level == level + 1 && !building.bIsBuilding;
     },
     "Build", "BUILDING_BUILD_INSTANTLY_FAILED",
     "Failed to upgrade building {0}({1}) to level {2} using premium"},
    {&Make<CallCancelLevelUp>,
     [](const Record& building, std::int32_t level) {
         // A cancelled upgrade falls back by one level, from 4 to 3. An order at level 0, or at
         // the -1 of an unknown building, never passes, so no resources are reported for it.
         return level > 0 && building.level == level - 1 && !building.bIsBuilding;
     },
     "Cancel", "BUILDING_CANCEL_FAILED", "Failed to cancel construction of building {0}({1})"},
    {&Make<CallFinishLevelUp>, &Always, nullptr, "BUILDING_FINISH_FAILED",
     "Failed to finish construction of building {0}({1})"},
    {&Make<CallFinishLevelUpInstantly>,
     [](const Record& building, std::int32_t level) {
         // The level already rose at the start, so finishing leaves it alone: ordered at 4, the
         // building is still at 4 and only the construction flag has gone.
         return building.level == level && !building.bIsBuilding;
     },
     "Build", "BUILDING_FINISH_INSTANTLY_FAILED", "Failed to finish building {0}({1}) using premium"},
    {&Make<CallBoost>, [](const Record& building, std::int32_t) { return building.bIsBoosted != 0; }, "Boost",
     "BUILDING_BOOST_FAILED", "Failed to boost production of building {0}({1})"},
    {&Make<CallProduce>, &Always, nullptr, "BUILDING_PRODUCE_FAILED",
     "Failed to produce resources from building {0}({1})"},
    {&Make<CallCollect>, &Always, "Collect", "BUILDING_COLLECT_FAILED",
     "Failed to collect resources from building {0}({1})"},
};

} // namespace

void BuildingSystem::Inject(Container& container)
{
    // The field points to const tables while Fill is handed a pointer to the plain type, so a
    // local one stands in between.
    GameData::OstGameStaticModel* tables = nullptr;
    container.Fill(_buildingsController, _buildingWarehouse, tables, _gameDynamicModel, _analyticsProvider);
    container.Fill(_player, _serverTime, _callFactory, _messageBus, _clock, _random);
    _gameStaticModel = tables;
}

// Can be run again: what the rules and the list held from before is cleared before the present
// tables and records are set.
void BuildingSystem::Init()
{
    // The next failed call may ask for a restart again. Nothing else resets this flag.
    _isOutOfStep = false;
    _buildingsController->Clear();
    _buildingsController->SetTemplates(_gameStaticModel->buildings);
    _buildingsController->SetData(_gameDynamicModel->buildings);
    _buildingsController->resources.InitWithArray(_gameStaticModel->resources);
    buildings.clear();
    // The list holds objects from the warehouse, so that must be filled before. A record without a
    // building there is left out.
    for (const auto& [id, record] : _gameDynamicModel->buildings) {
        if (std::shared_ptr<Building> building = _buildingWarehouse->Find(id)) {
            buildings.push_back(std::move(building));
        }
    }
}

// ---- deeds

std::int32_t BuildingSystem::Create(const std::string& id, const std::string& templateId, bool spendResources)
{
    // Nothing stands before a creation, so the level is -1, as LevelOf answers for an unknown id.
    // The checks for both creating deeds ignore it.
    return Do(EBuildingDeed::Create, {id, templateId, -1, spendResources});
}

std::int32_t BuildingSystem::CreateInstantly(const std::string& id, const std::string& templateId,
                                             bool spendResources)
{
    return Do(EBuildingDeed::CreateInstantly, {id, templateId, -1, spendResources});
}

std::int32_t BuildingSystem::Build(const std::string& id, std::int32_t level, bool spendResources)
{
    // The level is the caller's and means the one that stands: 3 asks for 4. The template can stay
    // empty, since reports take it from the operation record.
    return Do(EBuildingDeed::Build, {id, "", level, spendResources});
}

std::int32_t BuildingSystem::BuildInstantly(const std::string& id, std::int32_t level, bool spendResources)
{
    return Do(EBuildingDeed::BuildInstantly, {id, "", level, spendResources});
}

std::int32_t BuildingSystem::CancelBuild(const std::string& id)
{
    // LevelOf is read before Do runs, and so before the rules can change the record. The answer
    // needs this earlier level for its comparison.
    return Do(EBuildingDeed::CancelBuild, {id, "", LevelOf(id)});
}

std::int32_t BuildingSystem::FinishBuild(const std::string& id, bool spendResources)
{
    return Do(EBuildingDeed::FinishBuild, {id, "", LevelOf(id), spendResources});
}

std::int32_t BuildingSystem::FinishBuildInstantly(const std::string& id, bool spendResources)
{
    return Do(EBuildingDeed::FinishBuildInstantly, {id, "", LevelOf(id), spendResources});
}

std::int32_t BuildingSystem::BoostProduction(const std::string& id)
{
    return Do(EBuildingDeed::BoostProduction, {id, "", LevelOf(id)});
}

// Works through the record that the rules leave in lastOperation, so it has to be read right after
// Do, before another deed replaces it.
std::int32_t BuildingSystem::CollectResources(const std::string& id)
{
    const bool isDone = Do(EBuildingDeed::Collect, {id, "", LevelOf(id)}) == ErrorCodes::BuildingsNone;
    // A refused deed gives 0 without a look at the record. After one that is done, the rules must
    // have left at least one amount, because front needs an element. Only that first amount is
    // returned.
    return isDone ? _buildingsController->lastOperation->amounts.front() : 0;
}

std::int32_t BuildingSystem::ProduceAndCollectResources(const std::string& id)
{
    // The code is dropped on purpose of the flow: collecting is tried even when producing was
    // refused, and the result is that of the collecting alone.
    Do(EBuildingDeed::Produce, {id, "", LevelOf(id)});
    return CollectResources(id);
}

// The one way for all deeds. A refused deed changes neither warehouse nor list and sends nothing,
// so the caller only has its code to go by.
std::int32_t BuildingSystem::Do(EBuildingDeed deed, const BuildingOrder& order)
{
    // The rules judge by the time they were last given, so it must be fresh before they decide.
    // Send later puts the same time on the call.
    UpdateTime();
    const std::int32_t code = Rules::Do(deed, order, *_buildingsController, Owner());
    if (code == ErrorCodes::BuildingsNone) {
        // The building is registered or removed before the call goes out, so an answer finds the
        // warehouse already in line.
        UpdateBuilding(order.id);
        Send(deed, order);
    }
    return code;
}

// Put together anew for each use, so the rules get the main character of that moment.
Rules::BuildingOwner BuildingSystem::Owner() const
{
    return {_player->resources, _gameDynamicModel->buildings, _gameDynamicModel->GetMainCharacter()};
}

std::int32_t BuildingSystem::LevelOf(const std::string& id) const
{
    const Record* building = _gameDynamicModel->buildings.Find(id);
    return building ? building->level : -1;
}

// Compares the player's records with the warehouse instead of asking which deed was done. A record
// without a building adds one, a building without a record is taken out, and when both or neither
// exist there is nothing to do, as after an upgrade.
void BuildingSystem::UpdateBuilding(const std::string& id)
{
    const std::shared_ptr<Record> record = _gameDynamicModel->buildings.Share(id);
    const std::shared_ptr<Building> known = _buildingWarehouse->Find(id);
    if (record && !known) {
        const auto added =
            std::make_shared<Building>(_gameStaticModel->buildings.Share(record->templateId), record);
        _buildingWarehouse->RegisterAndResolve(id, added);
        buildings.push_back(added);
    } else if (known && !record) {
        // The local pointer keeps the building alive until it has left both the list and the
        // warehouse.
        std::erase(buildings, known);
        _buildingWarehouse->Unregister(id);
    }
}

void BuildingSystem::Send(EBuildingDeed deed, const BuildingOrder& order)
{
    // The deed's number is the index, so the table needs one entry for each deed in the order of
    // the enumeration. A deed added in only one of the two places would send the wrong call or
    // read past the end.
    const Sending& sending = sendings[static_cast<int>(deed)];
    // A copy, because the answer comes later and further deeds may have replaced lastOperation by
    // then.
    const Rules::BuildingOperationRecord record = *_buildingsController->lastOperation;
    // Only the plain creation of the main building has a call of its own. The check, event and
    // error texts remain those of Create.
    const bool isMain = deed == EBuildingDeed::Create && order.id == _buildingsController->main_building_id;
    const std::shared_ptr<CallBuildingsBase> call =
        (isMain ? &Make<CallCreateMainBuilding> : sending.make)(*_callFactory, order);
    call->Time = _buildingsController->time;
    call->Call({this,
                [this, &sending, record, level = order.level](CallBuildingsBase&) {
                    // Looked up again by id, as the building may have changed or gone since. If an
                    // upgrade from 3 to 4 is cancelled before its answer arrives, the level is 3
                    // again and no "Build" is tracked.
                    const Record* building = _gameDynamicModel->buildings.Find(record.buildingDataId);
                    if (sending.event && building && sending.isAsForeseen(*building, level)) {
                        Track(sending.event, record);
                    }
                }},
               {this, [this, &sending, record, level = order.level](CallBuildingsBase& failed) {
                    using Analytics::ErrorEvent;
                    // The text comes from the table and is not known at compile time, hence the
                    // runtime format. Texts may leave out arguments: creation uses only {1}.
                    const std::string what =
                        fmt::format(fmt::runtime(sending.errorText), record.buildingDataId,
                                    record.buildingTemplateId, level);
                    _analyticsProvider->SendEvent(
                        ErrorEvent(sending.errorName, ErrorEvent::ESeverity::Error,
                                   fmt::format("{} with error code {}", what, failed.errorCode)));
                    SendSyncErrorEvent(failed.errorCode);
                }});
}

void BuildingSystem::SendSyncErrorEvent(std::int32_t errorCode)
{
    // The exchange sets the flag and hands back its old value, so only the first failure since
    // Init gets past this line.
    if (std::exchange(_isOutOfStep, true)) {
        return; // other deeds were on their way, too: the game restarts already
    }
    Server::SyncErrorEvent event;
    event.ErrorCode = errorCode;
    _messageBus->Notify(event);
}

// Sends one event for each resource that moved. The event's name decides both the direction and
// how the item is called.
void BuildingSystem::Track(const std::string& event, const Rules::BuildingOperationRecord& record) const
{
    using Analytics::ResourceEvent;
    const GameData::BuildingStaticModel* definition =
        _gameStaticModel->buildings.Find(record.buildingTemplateId);
    const bool isGain = event == "Cancel" || event == "Collect";
    // Gains are booked under the template's id, spending under its name. A boosted template named
    // "Mill" becomes "BOOST-Mill", apart from the cost of building it.
    const std::string item = isGain             ? definition->id
                             : event == "Boost" ? "BOOST-" + definition->name
                                                : definition->name;
    // Resources and amounts run in parallel, so the index pairs them. Amounts of 50 and 0 give a
    // single event, for the first resource.
    for (std::size_t i = 0; i < record.resources.size(); ++i) {
        if (record.amounts[i] != 0) {
            _analyticsProvider->SendEvent(
                ResourceEvent(isGain ? ResourceEvent::EType::Addition : ResourceEvent::EType::Substraction,
                              event, item, static_cast<float>(record.amounts[i]), record.resources[i]));
        }
    }
}

// ---- questions

bool BuildingSystem::CheckBuildCompletion(const std::string& id)
{
    return _buildingsController->CheckBuildCompletion(id);
}

std::int32_t BuildingSystem::GetPremiumForResource(const std::string& resourceName, std::int32_t amount) const
{
    return _buildingsController->resources.CalculateConversionToPremium(resourceName, amount);
}

std::int32_t BuildingSystem::CalculateBuildRemainingTime(const std::string& id, std::int32_t level)
{
    UpdateTime();
    return _buildingsController->CalculateBuildRemainingTime(id, level);
}

std::int32_t BuildingSystem::CalculateRemainingBoostTime(const std::string& id)
{
    UpdateTime();
    return _buildingsController->CalculateRemainingBoostTime(id);
}

bool BuildingSystem::UpdateBoostState(const std::string& id)
{
    // Brings the rules the player's resources as well as the time, unlike the two questions above,
    // before the state of the boost is settled.
    Update();
    return _buildingsController->UpdateBoostState(id);
}

std::int32_t BuildingSystem::GetMaxCapacity(const std::string& resourceName) const
{
    return Rules::GetMaxCapacity(*_buildingsController, resourceName);
}

std::string BuildingSystem::GetNewBuildingId(const std::string& templateId) const
{
    // The fixed id is what Send later recognises the main building by. Others get a fresh id from
    // clock and random numbers.
    return templateId == _buildingsController->main_building_id ? templateId
                                                                : GenerateNewId(*_clock, *_random);
}

void BuildingSystem::UpdateTime()
{
    // The server's time, not the device's, so that the rules and the call's time stamp follow the
    // server's clock.
    _buildingsController->UpdateTime(_serverTime->GetServerTimestamp());
}

void BuildingSystem::UpdateResources()
{
    Rules::UpdateResources(*_buildingsController, Owner());
}

void BuildingSystem::Update()
{
    UpdateTime();
    UpdateResources();
}

} // namespace Velmora::Buildings
