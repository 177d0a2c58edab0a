/*
 * Creates, stores, claims and saves the pickups of a level. CreatePickup registers a controller
 * once the view service has found it a cell, then the emitter refreshes the widget and saves.
 * Claim runs the other way: the claim service grants the contents by type, the controller leaves
 * the registry and the emitter reports it, within one save scope. Loading shares Register with
 * creation but sends no events. The view service writes the cell it got back into the model, which
 * keeps lookups and saves in line with the view.
 */
#include <fmt/format.h>

#include <cmath>

#include "data/save/SavePorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupView.h"
#include "economy/pickups/PickupsInstaller.h"
#include "economy/pickups/PickupsPersistence.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/pickups/PickupsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Tracked.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ControllerRegistry.h"
#include "kernel/elements/ViewFactory.h"
#include "kernel/utils/Texts.h"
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
namespace {

// Finds a cell for each new pickup and puts a view there; it may change the model's position on
// the way.
class PickupViewService : public IPickupViewService {
public:
    void Inject(Container& container);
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

// Does what has to follow a creation or a claim: sounds, widget, tutorials, events and the save.
// It keeps nothing of the pickup.
class PickupsEventsEmitter : public IPickupsEventsEmitter {
public:
    void Inject(Container& container);
    void EmitPickupCreated(IPickupController& controller) override;
    void EmitPickupClaimed(IPickupController& controller) override;

private:
    Music::ISoundService* _soundService = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// Something that lies on a cell, with its view.
class PickupController : public IPickupController {
public:
    PickupController(PickupModel model, IPickupView& view) : _model(std::move(model)), _view(&view)
    {
        // Takes the member: the parameter has been moved from by now.
        view.Initialize(_model);
    }

    const PickupModel& Model() const override { return _model; }
    IPickupView* View() const override { return _view.Get(); }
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

    const std::vector<IPickupController*>& Pickups() const override { return _pickups.All(); }
    void Initialize() override { ClearPickups(); }
    void Dispose() override { ClearPickups(); }
    void Tick(float) override { _pickups.Tidy(); }
    IPickupController* Find(const std::string& id) const override { return _pickups.Find(id); }
    IPickupController* Find(Vec2Int gridPosition) const override;
    IPickupController& CreatePickup(ePickup pickup, const std::string& rewardId, double amount,
                                    Vec2Int gridPosition, const std::string& name) override;
    bool Claim(const std::string& id) override;
    void Remove(IPickupController& controller) override { _pickups.Remove(controller); }
    void ClearPickups() override
    {
        _pickups.Clear();
        // Left in place, the unknown records of one level would end up in the save of the next.
        _unknown.clear();
    }
    PickupsSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const PickupsSystemPersistentData& data) override;

private:
    PickupController& Register(PickupModel model);

    ControllerRegistry<IPickupController, PickupController> _pickups;
    /// Of a newer version, which will find them again.
    std::vector<PickupPersistentModel> _unknown;
    IPickupViewService* _viewService = nullptr;
    IPickupsClaimService* _claimService = nullptr;
    IPickupsEventsEmitter* _eventsEmitter = nullptr;
    Save::ISaveService* _saveService = nullptr;
};

} // namespace

// Clearing the reference makes a second call do nothing.
void PickupController::Dispose()
{
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

void PickupsSystem::Inject(Container& container)
{
    container.Fill(_viewService, _claimService, _eventsEmitter, _saveService);
}

IPickupController* PickupsSystem::Find(Vec2Int gridPosition) const
{
    return _pickups.FindIf(
        [&](const PickupController& pickup) { return pickup.Model().GridPosition == gridPosition; });
}

// Throws for NONE and for a taken position before anything is made. The id joins the type's text
// and a new GUID, so two pickups of one type don't collide.
IPickupController& PickupsSystem::CreatePickup(ePickup pickup, const std::string& rewardId, double amount,
                                               Vec2Int gridPosition, const std::string& name)
{
    if (pickup == ePickup::NONE) {
        throw ArgumentError("Pickup identifier cannot be null or empty.", "pickup");
    }
    if (Find(gridPosition)) {
        throw InvalidOperationError(fmt::format(
            "Grid position ({}, {}) is already occupied by another pickup.", gridPosition.x, gridPosition.y));
    }
    PickupController& created = Register(
        {fmt::format("{}-{}", EnumText(pickup), NewGuid()), pickup, rewardId, amount, gridPosition, name});
    // Comes after Register, since the emitter saves and the new pickup has to be in the list by
    // then.
    _eventsEmitter->EmitPickupCreated(created);
    return created;
}

PickupController& PickupsSystem::Register(PickupModel model)
{
    // Has to run before the move, because it may correct the position in the model. If it throws,
    // nothing has been added.
    IPickupView& view = _viewService->CreateView(model);
    return _pickups.Add(std::make_unique<PickupController>(std::move(model), view));
}

bool PickupsSystem::Claim(const std::string& id)
{
    PickupController* pickup = _pickups.Find(id);
    if (!pickup) {
        return false;
    }
    // What it held and what remains of it are saved together.
    const Save::SaveScope scope(*_saveService);
    _claimService->Claim(*pickup, pickup->Model().GridPosition);
    // Removed before the emitter runs, so the save it asks for no longer holds the pickup. The
    // emitter still reads the controller's model, so this order relies on Remove not freeing it at
    // once.
    _pickups.Remove(*pickup);
    _eventsEmitter->EmitPickupClaimed(*pickup);
    return true;
}

PickupsSystemPersistentData PickupsSystem::GeneratePersistentData() const
{
    PickupsSystemPersistentData data;
    for (const IPickupController* pickup : _pickups.All()) {
        const PickupModel& model = pickup->Model();
        // The name isn't written, so after loading a pickup's object is named by its type.
        data.models.push_back({model.Id, EnumText(model.Type), model.RewardId, model.Amount,
                               model.GridPosition.x, model.GridPosition.y});
    }
    // Unknown records go back unchanged, behind the known ones.
    data.models.insert(data.models.end(), _unknown.begin(), _unknown.end());
    return data;
}

// Replaces whatever was there. Records without an id or a type are dropped, and letter case in the
// type doesn't matter.
void PickupsSystem::LoadPersistentData(const PickupsSystemPersistentData& data)
{
    ClearPickups();
    for (const PickupPersistentModel& saved : data.models) {
        if (saved.id.empty() || saved.type.empty()) {
            continue;
        }
        const auto type = ParseEnum(saved.type, LetterCase::Ignore, ePickup::NONE);
        if (type == ePickup::NONE) {
            Log::Warning("Nobody knows what '{}' is: it stays in the save.", saved.type);
            _unknown.push_back(saved);
        } else {
            // Old saves hold parts of gems and blueprints.
            const bool isMoney = ToResource(saved.rewardId) == eResource::MONEY;
            // Money keeps its fraction and all else is rounded up: 2.3 gems become 3, while 2.3 of
            // money stays as it is.
            const double amount = isMoney ? saved.amount : std::ceil(saved.amount);
            // Keeps the saved id and goes past the emitter, so loading plays no sounds, starts no
            // tutorials and asks for no save.
            Register({saved.id, type, saved.rewardId, amount, {saved.gridX, saved.gridY}, {}});
        }
    }
}

void PickupViewService::Inject(Container& container)
{
    container.Fill(_gridUseCases);
    _views.Inject(container);
}

IPickupView& PickupViewService::CreateView(PickupModel& model)
{
    // Types that occupy their cell are assigned one in the grid under the pickup's id; for the
    // others a cell is only looked up.
    const Grid::ICellController* cell = ShouldOccupyCell(model.Type)
                                            ? _gridUseCases->AssignCell(model.Id, model.GridPosition)
                                            : _gridUseCases->FindCellInside(model.GridPosition);
    if (!cell) {
        throw InvalidOperationError(fmt::format("There is no cell for '{}'.", model.Id));
    }
    // The grid may give another cell than the one asked for: with (3, 2) wanted and (4, 2) given,
    // the model now says (4, 2), and both Find and the save agree with what is seen.
    model.GridPosition = cell->Model().Coordinates();
    // Without its template it can't be tapped, but whoever is dropped there still collects it.
    auto& view = _views.Provide<PickupView>("Pickups/PickupView");
    view.Object().SetPosition(cell->GetPosition());
    return view;
}

void PickupsClaimService::Inject(Container& container)
{
    container.Fill(_currencies, _gachaChests, _gridUseCases, _mysteryBoxesSystem, _pointerHintSystem,
                   _workersSystem);
}

// Only hands out the contents; taking the pickup off the floor is left to PickupsSystem::Claim.
void PickupsClaimService::Claim(IPickupController& pickup, Vec2Int coordinates)
{
    const PickupModel& model = pickup.Model();
    switch (model.Type) {
        case ePickup::RESOURCE:
            GrantResource(model, coordinates);
            break;
        case ePickup::WORKER:
            OpenWorkerBox(model);
            break;
        case ePickup::CHEST:
            _gachaChests->LaunchGachaChest({model.RewardId}, {});
            break;
        case ePickup::MYSTERY_BOX:
            _mysteryBoxesSystem->Claim(model.RewardId);
            break;
        case ePickup::NONE:
            Log::Error("Pickup '{}' claimed not implemented.", EnumText(model.Type));
    }
}

void PickupsClaimService::GrantResource(const PickupModel& model, Vec2Int coordinates)
{
    // The cell's object serves as the source, not the pickup's own, so it doesn't depend on a
    // pickup that is removed right after the claim.
    const SceneObject& cell = _gridUseCases->FindCell(coordinates)->View()->GetSceneObject();
    _currencies->AddCurrency(ToStaticId(ToResource(model.RewardId)), model.Amount, {"", "", "PICKUP_CLAIM"},
                             {.source = &cell});
}

void PickupsClaimService::OpenWorkerBox(const PickupModel& model)
{
    // First its own place under the cap becomes free.
    _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() - 1);
    // Amount holds the worker's level here; the cast would drop a fraction, but loading has
    // rounded those up already.
    _workersSystem->CreateWorkerWithLevel(static_cast<int>(model.Amount), model.GridPosition);
    _pointerHintSystem->OnActionPerformed(PointerHint::eContextualPointerHintActionId::OpenWorkerBox);
}

void PickupsEventsEmitter::Inject(Container& container)
{
    container.Fill(_soundService, _gameElementsWidget, _saveService, _txtEventService, _tutorialsSystem);
}

// Tutorials get their chance first and the save comes last, so it can take in what a tutorial
// changed at once.
void PickupsEventsEmitter::EmitPickupCreated(IPickupController& controller)
{
    _tutorialsSystem->TryStartAnyTutorial();
    _gameElementsWidget->Refresh();
    if (controller.Model().Type == ePickup::CHEST) {
        _soundService->PlaySound(Music::OstSounds::ToolboxCreated);
    }
    _saveService->Save(nullptr);
}

// Runs when the pickup has left the registry already, so it has to work from the controller it is
// given and not look it up by id.
void PickupsEventsEmitter::EmitPickupClaimed(IPickupController& controller)
{
    _gameElementsWidget->Refresh();
    _txtEventService->SendEvent("PICKUP_COLLECTED/" + EnumText(controller.Model().Type));
    const ePickup type = controller.Model().Type;
    // Chests make no box sound here; the claim service has launched their own opening instead.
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
    // Bound by its own class, as PickupView asks for it, and as a single one: the stroke that a
    // view begins must be the one that is ticked.
    container.Single<PickupStroke>();
}

void AddPickupsTypes(Types& types)
{
    types.Add<PickupView>();
}

} // namespace Velmora::Pickups
