/*
 * Pairs a pickup's model with its view in a controller, and holds the controllers in a registry
 * where they are found by id or by cell. The controller owns its model, the registry owns the
 * controllers, and callers get plain pointers or references. Inject must fill the three services
 * before a pickup is created, loaded or claimed, and Tick has to run for the registry to be
 * tidied.
 */
#pragma once

#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Tracked.h"
#include "kernel/elements/ControllerRegistry.h"

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Pickups {

/// Something that lies on a cell, with its view.
class PickupController : public IPickupController {
public:
    PickupController(PickupModel model, IPickupView& view) : _model(std::move(model)), _view(&view)
    {
        // The view gets the stored member, since the parameter has already been moved from.
        view.Initialize(_model);
    }

    const PickupModel& Model() const override { return _model; }
    IPickupView* View() const override { return _view.Get(); }
    // Changes only the model: the caller also has to move the view and update the grid, as
    // PickupsUseCases::MovePickups does.
    void SetGridPosition(Vec2Int gridPosition) override { _model.GridPosition = gridPosition; }
    /// Takes the view along.
    void Dispose();

private:
    PickupModel _model;
    Ref<IPickupView> _view;
};

/// Keeps the boxes and piles of the level that is played.
class PickupsSystem : public IPickupsSystem {
public:
    void Inject(Container& container);

    // A reference to the registry's own list, so copy it before a loop that removes pickups.
    const std::vector<IPickupController*>& Pickups() const override { return _pickups.All(); }
    void Initialize() override { ClearPickups(); }
    void Dispose() override { ClearPickups(); }
    void Tick(float) override { _pickups.Tidy(); }
    IPickupController* Find(const std::string& id) const override { return _pickups.Find(id); }
    IPickupController* Find(Vec2Int gridPosition) const override;
    IPickupController& CreatePickup(const std::string& pickup, const std::string& rewardId, double amount,
                                    Vec2Int gridPosition, const std::string& name) override;
    bool Claim(const std::string& id) override;
    void Remove(IPickupController& controller) override { _pickups.Remove(controller); }
    void ClearPickups() override { _pickups.Clear(); }
    PickupsSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const PickupsSystemPersistentData& data) override;

private:
    PickupController& Register(PickupModel model);

    ControllerRegistry<IPickupController, PickupController> _pickups;
    IPickupViewService* _viewService = nullptr;
    IPickupsClaimService* _claimService = nullptr;
    IPickupsEventsEmitter* _eventsEmitter = nullptr;
};

} // namespace Velmora::Pickups
