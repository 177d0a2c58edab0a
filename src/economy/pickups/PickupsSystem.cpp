/*
 * Keeps the pickups in a registry and runs their life: creation, claim, save and load. New and
 * loaded pickups both go through Register, which makes the view and then the controller, but only
 * new ones are checked for a taken cell and announced. A claim goes to the claim service, then the
 * registry, then the events emitter.
 */
#include "economy/pickups/PickupsSystem.h"

#include <fmt/format.h>

#include "economy/pickups/PickupsPersistence.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "kernel/utils/Texts.h"

namespace Velmora::Pickups {

void PickupController::Dispose()
{
    // Setting the view to null makes a second call do nothing.
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

void PickupsSystem::Inject(Container& container)
{
    container.Fill(_viewService, _claimService, _eventsEmitter);
}

IPickupController* PickupsSystem::Find(Vec2Int gridPosition) const
{
    return _pickups.FindIf(
        [&](const PickupController& pickup) { return pickup.Model().GridPosition == gridPosition; });
}

IPickupController& PickupsSystem::CreatePickup(const std::string& pickup, const std::string& rewardId,
                                               double amount, Vec2Int gridPosition, const std::string& name)
{
    if (pickup.empty()) {
        throw ArgumentError("Pickup identifier cannot be null or empty.", "pickup");
    }
    if (Find(gridPosition)) {
        throw InvalidOperationError(fmt::format(
            "Grid position ({}, {}) is already occupied by another pickup.", gridPosition.x, gridPosition.y));
    }
    // The guid keeps the ids of pickups of one type apart: the type "box" gives an id that starts
    // with "box-".
    PickupController& created =
        Register({fmt::format("{}-{}", pickup, NewGuid()), pickup, rewardId, amount, gridPosition, name});
    _eventsEmitter->EmitPickupCreated(created);
    return created;
}

PickupController& PickupsSystem::Register(PickupModel model)
{
    IPickupView& view = _viewService->CreateView(model);
    return _pickups.Add(std::make_unique<PickupController>(std::move(model), view));
}

bool PickupsSystem::Claim(const std::string& id)
{
    PickupController* pickup = _pickups.Find(id);
    if (!pickup) {
        return false;
    }
    // The grant comes first, while the pickup is still registered. The controller is used again
    // after Remove, so the registry must keep it alive until the event has gone out.
    _claimService->Claim(*pickup, pickup->Model().GridPosition);
    _pickups.Remove(*pickup);
    _eventsEmitter->EmitPickupClaimed(*pickup);
    return true;
}

PickupsSystemPersistentData PickupsSystem::GeneratePersistentData() const
{
    PickupsSystemPersistentData data;
    for (const IPickupController* pickup : _pickups.All()) {
        const PickupModel& model = pickup->Model();
        // The name is not saved, so a loaded pickup comes back with an empty one.
        data.models.push_back(
            {model.Id, model.Type, model.RewardId, model.Amount, model.GridPosition.x, model.GridPosition.y});
    }
    return data;
}

void PickupsSystem::LoadPersistentData(const PickupsSystemPersistentData& data)
{
    ClearPickups();
    for (const PickupPersistentModel& saved : data.models) {
        // An entry without an id or a type is skipped, and the others still load.
        if (!saved.id.empty() && !saved.type.empty()) {
            Register({saved.id, saved.type, saved.rewardId, saved.amount, {saved.gridX, saved.gridY}, {}});
        }
    }
}

} // namespace Velmora::Pickups
