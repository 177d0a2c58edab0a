/*
 * Compares the buildings in the warehouse with what it remembered last time, about once a second,
 * and sends events for new and finished ones. Where a construction is due it first finishes it
 * through the building system. Nothing happens until it is both initialized and enabled.
 */
#include "template/buildings/BuildingsEventsDispatcher.h"

#include "data/warehouses/DataWarehouse.h"
#include "server/settings/ErrorCodes.h"
#include "template/buildings/BuildingSystem.h"

namespace Velmora::Buildings {

void BuildingsEventsDispatcher::Inject(Container& container)
{
    container.Fill(_buildingsWarehouse, _messageBus, _buildingSystem);
}

void BuildingsEventsDispatcher::Initialize()
{
    if (!_isInitialized) {
        _isInitialized = true;
        // Buildings that exist at the start are remembered at once, so they are not announced as
        // created.
        Remember();
    }
}

void BuildingsEventsDispatcher::Enable()
{
    _timeElapsed = 0;
    _isEnabled = true;
}

void BuildingsEventsDispatcher::Tick(float deltaTime)
{
    if (!_isEnabled || !_isInitialized) {
        return;
    }
    // The check falls on the tick after the cycle is full: with steps of 0.5, two ticks add up to
    // 1 and the third one checks.
    if (_timeElapsed < checkCycle) {
        _timeElapsed += deltaTime;
        return;
    }
    _timeElapsed = 0;
    std::vector<std::shared_ptr<Building>> present; // who hears of one may create or cancel others
    for (const auto& [id, building] : *_buildingsWarehouse) {
        present.push_back(building);
    }
    for (const std::shared_ptr<Building>& building : present) {
        Check(building);
    }
    Remember();
}

void BuildingsEventsDispatcher::Check(const std::shared_ptr<Building>& building)
{
    const auto before = _buildingsStateHistory.find(building->Id());
    if (before == _buildingsStateHistory.end()) {
        _messageBus->Notify(BuildingCreatedEvent{{}, building});
        return;
    }
    const bool hasFinished = before->second && !building->IsBuilding();
    const bool isDue = building->IsBuilding() && _buildingSystem->CalculateBuildRemainingTime(
                                                     building->Id(), building->Level() + 1) <= 0;
    // A building finished by someone else is only announced. One that is due is announced only if
    // finishing succeeds; otherwise it is tried again next cycle.
    if (hasFinished ||
        (isDue && _buildingSystem->FinishBuild(building->Id(), true) == Server::ErrorCodes::BuildingsNone)) {
        _messageBus->Notify(BuildingFinishedEvent{{}, building});
    }
}

void BuildingsEventsDispatcher::Remember()
{
    for (const auto& [id, building] : *_buildingsWarehouse) {
        _buildingsStateHistory[id] = building->IsBuilding();
    }
}

} // namespace Velmora::Buildings
