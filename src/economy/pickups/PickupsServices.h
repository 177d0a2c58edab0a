/*
 * Declares the three services that PickupsSystem calls while a pickup lives: one makes its view,
 * one grants what it holds, one is told when it is created or claimed. The system reaches them
 * through their interfaces: the view comes before the created event, and on a claim the grant
 * comes before the claimed event. Their pointers start as null, so Inject has to run before
 * anything else is called.
 */
#pragma once

#include "economy/pickups/PickupsPorts.h"
#include "kernel/elements/ViewFactory.h"

namespace Velmora::Currencies {
class CurrenciesParticleAnimationUseCases;
}
namespace Velmora::GachaChests {
struct IGachaChestsOpening;
}
namespace Velmora::Grid {
class GridUseCases;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::MysteryBoxes {
struct IMysteryBoxesSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::PointerHint {
struct IContextualPointerHintSystem;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::TextCommands {
struct ITxtEventService;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Pickups {

class PickupViewService : public IPickupViewService {
public:
    void Inject(Container& container);
    // The system moves this model into the controller right afterwards, so a reference to it must
    // not be kept here. Changes made to it do reach the stored model.
    IPickupView& CreateView(PickupModel& model) override;

private:
    Grid::GridUseCases* _gridUseCases = nullptr;
    ViewFactory _views{"PickupsRoot"};
};

/// Grants what pickups hold.
class PickupsClaimService : public IPickupsClaimService {
public:
    void Inject(Container& container);
    void Claim(IPickupController& pickup, Vec2Int coordinates) override;

private:
    void GrantResource(const PickupModel& model, Vec2Int coordinates);
    void OpenWorkerBox(const PickupModel& model);

    Currencies::CurrenciesParticleAnimationUseCases* _currencies = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    PointerHint::IContextualPointerHintSystem* _pointerHintSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

class PickupsEventsEmitter : public IPickupsEventsEmitter {
public:
    void Inject(Container& container);
    // Only pickups made by CreatePickup come through here, not those restored from a save.
    void EmitPickupCreated(IPickupController& controller) override;
    // Comes after the pickup was removed from the system's registry, so work from this controller
    // and do not look it up by id.
    void EmitPickupClaimed(IPickupController& controller) override;

private:
    Music::ISoundService* _soundService = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// Binds all of the pickups.
struct PickupsModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Pickups
