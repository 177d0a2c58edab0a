#include "economy/pickups/PickupsServices.h"

#include <fmt/format.h>

#include "data/save/SavePorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupView.h"
#include "economy/pickups/PickupsSystem.h"
#include "economy/pickups/PickupsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "world/grid/GridUseCases.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Pickups {

void PickupViewService::Inject(Container& container)
{
    container.Fill(_gridUseCases);
    _views.Inject(container);
}

IPickupView& PickupViewService::CreateView(PickupModel& model)
{
    const Grid::ICellController* cell = ShouldOccupyCell(ToPickup(model.Type))
                                            ? _gridUseCases->AssignCell(model.Id, model.GridPosition)
                                            : _gridUseCases->FindCellInside(model.GridPosition);
    if (!cell) {
        throw InvalidOperationError(fmt::format("There is no cell for '{}'.", model.Id));
    }
    model.GridPosition = cell->Model().Coordinates();
    auto& view = _views.Create<PickupView>("Pickups/PickupView");
    view.Object().SetPosition(cell->GetPosition());
    return view;
}

void PickupsClaimService::Inject(Container& container)
{
    container.Fill(_currencies, _gachaChests, _gridUseCases, _mysteryBoxesSystem, _pointerHintSystem,
                   _workersSystem);
}

void PickupsClaimService::Claim(IPickupController& pickup, Vec2Int coordinates)
{
    const PickupModel& model = pickup.Model();
    switch (ToPickup(model.Type)) {
        case ePickup::RESOURCE:
            GrantResource(model, coordinates);
            break;
        case ePickup::WORKER:
            OpenWorkerBox(model);
            break;
        case ePickup::CHEST:
            _gachaChests->LaunchGachaChest(model.RewardId, GachaChests::eRewardsMenuType::CHEST_BACKGROUND,
                                           {});
            break;
        case ePickup::MYSTERY_BOX:
            _mysteryBoxesSystem->Claim(model.RewardId);
            break;
        case ePickup::NONE:
            Log::Error("Pickup '{}' claimed not implemented.", model.Type);
    }
}

void PickupsClaimService::GrantResource(const PickupModel& model, Vec2Int coordinates)
{
    _currencies->AddCurrency(ToStaticId(ToResource(model.RewardId)), model.Amount, {"", "", "PICKUP_CLAIM"},
                             _gridUseCases->FindCell(coordinates)->View()->GetSceneObject());
}

void PickupsClaimService::OpenWorkerBox(const PickupModel& model)
{
    // First its own place under the cap becomes free.
    _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() - 1);
    _workersSystem->CreateWorkerWithLevel(static_cast<int>(model.Amount), model.GridPosition);
    _pointerHintSystem->OnActionPerformed(PointerHint::eContextualPointerHintActionId::OpenWorkerBox);
}

void PickupsEventsEmitter::Inject(Container& container)
{
    container.Fill(_soundService, _gameElementsWidget, _saveService, _txtEventService, _tutorialsSystem);
}

void PickupsEventsEmitter::EmitPickupCreated(IPickupController& controller)
{
    _tutorialsSystem->TryStartAnyTutorial();
    _gameElementsWidget->Refresh();
    if (ToPickup(controller.Model().Type) == ePickup::CHEST) {
        _soundService->PlaySound(Music::OstSounds::ToolboxCreated);
    }
    _saveService->Save(nullptr);
}

void PickupsEventsEmitter::EmitPickupClaimed(IPickupController& controller)
{
    _gameElementsWidget->Refresh();
    _txtEventService->SendEvent("PICKUP_COLLECTED/" + controller.Model().Type);
    const ePickup type = ToPickup(controller.Model().Type);
    if (type != ePickup::CHEST && type != ePickup::NONE) {
        _soundService->PlaySound(Music::OstSounds::OpenBox);
    }
    _saveService->Save(nullptr);
}

void PickupsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<PickupsSystem, IPickupsSystem>();
    container.Single<PickupViewService, IPickupViewService>();
    container.Single<PickupsClaimService, IPickupsClaimService>();
    container.Single<PickupsEventsEmitter, IPickupsEventsEmitter>();
    container.Single<PickupsUseCases, Grid::IPickupCells>();
}

} // namespace Velmora::Pickups
