/*
 * Carries out what the game does with pickups: collecting one by id or by cell, gathering lasting
 * resources and chests, and shifting boxes by rows. Collecting goes through CollectPickup, which
 * checks that the content can be granted, plays the effect, frees the cell and then claims.
 * TakeChests does not take that path: it removes the chests without a claim and leaves their
 * reward ids to the caller.
 */
#include "economy/pickups/PickupsUseCases.h"

#include <algorithm>

#include "data/looks/VisualSettings.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "monetization/chests/ChestsPorts.h"
#include "ui/shell/InfoFXUseCases.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/GridUseCases.h"

namespace Velmora::Pickups {

bool ShouldOccupyCell(ePickup type)
{
    return type == ePickup::WORKER || type == ePickup::MYSTERY_BOX;
}

void PickupsUseCases::Inject(Container& container)
{
    container.Fill(_pickupsSystem, _currenciesSystem, _gachaChestSystem, _gridSystem, _gridUseCases, _effects,
                   _infoFxUseCases, _workersSystem);
}

void PickupsUseCases::CollectPickup(const std::string& id)
{
    const IPickupController* pickup = _pickupsSystem->Find(id);
    if (!pickup || !CanBeGiven(pickup->Model())) {
        return;
    }
    // The effect needs the position of the view, so it plays before Claim takes the pickup away.
    PlayCollectEffect(*pickup);
    _gridSystem->ReleaseElement(id, false);
    _pickupsSystem->Claim(id);
}

bool PickupsUseCases::CollectLastingResources()
{
    bool hasCollected = false;
    // A copy, because CollectPickup removes pickups from the system while this loop runs.
    const std::vector<IPickupController*> pickups = _pickupsSystem->Pickups();
    for (const IPickupController* pickup : pickups) {
        const PickupModel& model = pickup->Model();
        if (model.Type == ePickup::RESOURCE && ToResource(model.RewardId) != eResource::MONEY) {
            // The id is copied as well, since it lives in the model of the pickup that is being
            // removed.
            CollectPickup(std::string(model.Id));
            hasCollected = true;
        }
    }
    return hasCollected;
}

std::vector<std::string> PickupsUseCases::TakeChests()
{
    std::vector<std::string> chests;
    const std::vector<IPickupController*> pickups = _pickupsSystem->Pickups();
    for (IPickupController* pickup : pickups) {
        if (pickup->Model().Type == ePickup::CHEST) {
            chests.push_back(pickup->Model().RewardId);
            _pickupsSystem->Remove(*pickup);
        }
    }
    return chests;
}

bool PickupsUseCases::CanBeGiven(const PickupModel& pickup) const
{
    switch (pickup.Type) {
        case ePickup::RESOURCE: {
            const auto known = _currenciesSystem->CurrencyTypes();
            return std::ranges::count(known, ToStaticId(ToResource(pickup.RewardId))) > 0;
        }
        case ePickup::CHEST:
            return _gachaChestSystem->GetGachaChestRewardsAmounts(pickup.RewardId).has_value();
        // With a limit of 5, a count of 5 passes and 6 does not, so the box has to wait.
        case ePickup::WORKER:
            // The tables may allow fewer workers than when the box was paid.
            return _workersSystem->TotalWorkersCount() <= _workersSystem->MaxWorkers();
        default:
            return true;
    }
}

void PickupsUseCases::PlayCollectEffect(const IPickupController& pickup)
{
    // Without a view there is no position to play at, but the claim still goes on.
    if (!pickup.View()) {
        return;
    }
    const PickupModel& model = pickup.Model();
    const Vec3 position = pickup.View()->GetSceneObject().Position();
    if (ShouldOccupyCell(model.Type)) {
        _effects->Play(&GeneralSettings::boxDestroyFx, model.Id, position);
    } else if (model.Type == ePickup::RESOURCE) {
        // Neighbours are often collected one after the other: their amounts float on two lines.
        const float line = model.GridPosition.x % 2 == 0 ? 0 : 0.5f;
        // Column 4 gets an offset of 0 and column 5 one of 0.5 on z, so two neighbours in a row
        // land on different lines.
        _infoFxUseCases->ShowAmount(model.Id, model.RewardId, model.Amount, position + Vec3{0, 0, line});
    }
}

void PickupsUseCases::TryCollectPickupAtPosition(Vec2Int coordinates)
{
    if (const IPickupController* pickup = _pickupsSystem->Find(coordinates)) {
        CollectPickup(std::string(pickup->Model().Id));
    }
}

void PickupsUseCases::MovePickups(int rows)
{
    const std::vector<IPickupController*> pickups = _pickupsSystem->Pickups();
    for (IPickupController* pickup : pickups) {
        const PickupModel& model = pickup->Model();
        if (!ShouldOccupyCell(model.Type)) {
            continue;
        }
        // Releasing first frees the old cell for boxes that are moved after this one.
        _gridSystem->ReleaseElement(model.Id, false);
        // For 2 rows, a box on (3, 4) asks for (3, 6). The cell that comes back may be another
        // one, so the model and the view both take their place from it and not from the request.
        if (const auto* cell = _gridUseCases->AssignCell(model.Id, model.GridPosition + Vec2Int{0, rows})) {
            pickup->SetGridPosition(cell->Model().Coordinates());
            pickup->View()->GetSceneObject().SetPosition(cell->GetPosition());
        }
    }
}

} // namespace Velmora::Pickups
