/*
 * Turns what happens to an obstacle into views, effects, sounds, menus, tutorials, cell states and
 * saves, and binds the obstacle services in the container. The events emitter is handed the
 * controller at each step of an obstacle's life and branches on the type in its static model to
 * decide which systems hear of it. Two scene components go the other way: they climb from their
 * own object to a view and find the obstacle from there. All of them hold plain pointers filled by
 * Inject, which therefore has to run before they do any work.
 */
#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <string>

#include "data/looks/VisualSettings.h"
#include "data/save/SavePorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ViewFactory.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/BarrierShow.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/checkpoints/WorkFollower.h"
#include "world/effects/PooledEffects.h"
#include "world/effects/Shaking.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstacleView.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/obstacles/ObstaclesSystem.h"
#include "world/obstacles/ObstaclesUseCases.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Obstacles {
namespace {

// Reads through the static model without a test, so each model needs one. ObstaclesSystem keeps
// that rule by throwing before it builds a model without it.
eObstacleType TypeOf(const IObstacleController& obstacle)
{
    return obstacle.Model().StaticModel->Type;
}

using Effect = Ref<SceneObject> GeneralSettings::*;

// Gives the settings field to play, not the object in it. Null means no effect, and PlayEffect
// skips it: a checkpoint gets null here because its effect belongs to its destruction.
Effect FinishedEffectOf(eObstacleType type)
{
    switch (type) {
        case eObstacleType::BASIC:
            return &GeneralSettings::obstacleDestroyFx;
        case eObstacleType::END_LEVEL:
            return &GeneralSettings::endLevelFinishedFx;
        case eObstacleType::APARTMENT:
            return &GeneralSettings::apartmentFinishedFx;
        default:
            return nullptr;
    }
}

// An apartment has one effect on finishing and another here. Rubble and the lift get null, since
// theirs has already been chosen for finishing.
Effect DestroyEffectOf(eObstacleType type)
{
    switch (type) {
        case eObstacleType::CHECKPOINT:
            return &GeneralSettings::checkpointDestroyFx;
        case eObstacleType::APARTMENT:
            return &GeneralSettings::apartmentDestroyFx;
        default:
            return nullptr;
    }
}

class ObstaclesViewService : public IObstaclesViewService {
public:
    void Inject(Container& container);
    IObstacleView& CreateView(const std::string& elementId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    ViewFactory _views{"ObstaclesRoot"};
};

/// What the rest of the game does about a blow: cells become free, floors clean, progress is saved.
class ObstacleEventsEmitter : public IObstaclesEventsEmitter {
public:
    void Inject(Container& container);
    void OnObstacleClicked(IObstacleController& obstacle) override;
    void OnObstacleCreated(IObstacleController& obstacle) override;
    void OnObstacleDamaged(IObstacleController& obstacle, double damageAmount) override;
    void OnObstacleFinished(IObstacleController& obstacle) override;
    void OnObstacleDestroyed(IObstacleController& obstacle) override;
    void OnObstacleLoaded(IObstacleController& obstacle) override;

private:
    void OpenMenu(const char* menuId, const IObstacleController& obstacle);
    /// A short text over it. Impatient fingers do not pile up the same one.
    void AskForWorkers(const IObstacleController& obstacle);
    void PlayEffect(const IObstacleController& obstacle, Ref<SceneObject> GeneralSettings::*effect);
    static void ShowHealth(const IObstacleController& obstacle);
    /// They were hidden behind the apartment until now.
    void ActivateApartmentCells(const IObstacleController& obstacle);

    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Checkpoints::WorkFollower* _workFollower = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Localization* _localization = nullptr;
    ObstaclesUseCases* _obstaclesUseCases = nullptr;
    UI::InfoFXUseCases* _infoFx = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

/// Belongs to a barrier or a lift that is free of rubble: it calls the player only once it leads on.
class Invitation : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_open", _open)("_closed", _closed); }
    void Inject(Container& container) override
    {
        container.Fill(_checkpointsUseCases, _levelsSystem, _obstaclesSystem);
    }
    // Forgets the cached answer, so the next level is looked for again after each enabling, and
    // updates at once so that no stale marker stays visible until the next frame.
    void OnEnabled() override
    {
        _hasNextLevel.reset();
        OnUpdate(0);
    }
    /// Nobody says when the last home below has been opened.
    void OnUpdate(float) override
    {
        // With no view above it, or a view whose id belongs to no obstacle, this counts as closed.
        const auto* view = Object().GetUpwards<ObstacleView>();
        const IObstacleController* obstacle = view ? _obstaclesSystem->Find(view->Id()) : nullptr;
        const bool isOpen = obstacle && LeadsOn(*obstacle);
        _open->SetActive(isOpen);
        // The closed marker may be missing, while the open one is used without a test and has to
        // be set.
        if (_closed) {
            _closed->SetActive(!isOpen);
        }
    }

private:
    // Only a lift needs a next level; a barrier passes that half of the test without one. Both
    // also need every apartment below to be unlocked, so a lift with a next level but one locked
    // home below stays closed.
    bool LeadsOn(const IObstacleController& obstacle)
    {
        // This runs on each update, so the costly search is made once and kept. A level that turns
        // up meanwhile is noticed only after the next enabling.
        if (!_hasNextLevel) {
            _hasNextLevel = _levelsSystem->ExistNextLevel();
        }
        return (*_hasNextLevel || TypeOf(obstacle) != eObstacleType::END_LEVEL) &&
               !_checkpointsUseCases->IsAnyApartmentBelowLocked(obstacle);
    }

    std::optional<bool> _hasNextLevel; // files are looked for
    Ref<SceneObject> _open;
    Ref<SceneObject> _closed;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    IObstaclesSystem* _obstaclesSystem = nullptr;
};

/// Belongs to the splinters that fly at each blow of a worker's hammer: then what it works on shakes.
class HammerBlow : public Component {
public:
    void Inject(Container& container) override { container.Fill(_obstaclesSystem, _workersSystem); }
    void OnEnabled() override;

private:
    IObstaclesSystem* _obstaclesSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace

void ObstaclesViewService::Inject(Container& container)
{
    container.Fill(_gridElements);
    _views.Inject(container);
}

// ObstaclesSystem passes the id of the static model here, not the id made from the coordinates, so
// the grid elements are asked by kind and not by place.
IObstacleView& ObstaclesViewService::CreateView(const std::string& elementId)
{
    return _views.Create<ObstacleView>(_gridElements->GetView(elementId),
                                       fmt::format("assigned to obstacle '{}'", elementId));
}

void ObstacleEventsEmitter::Inject(Container& container)
{
    container.Fill(_gridSystem, _cleanGridUseCases, _checkpointsUseCases, _gameElementsWidget, _saveService,
                   _tutorialsSystem, _workersSystem, _soundService, _effects, _levelsSystem, _infoFx,
                   _localization, _obstaclesUseCases, _uiSystem, _workFollower);
}

// A lift has three outcomes: its menu if a next level exists, even while it is still blocked;
// otherwise the hint while it is active; and nothing once it is done. Rubble has no menu and gets
// the hint.
void ObstacleEventsEmitter::OnObstacleClicked(IObstacleController& obstacle)
{
    switch (TypeOf(obstacle)) {
        case eObstacleType::APARTMENT:
            OpenMenu("APARTMENT", obstacle);
            break;
        case eObstacleType::CHECKPOINT:
            OpenMenu("CHECKPOINT", obstacle);
            break;
        case eObstacleType::END_LEVEL:
            if (_levelsSystem->ExistNextLevel()) {
                OpenMenu("END_LEVEL", obstacle);
            } else if (obstacle.Model().IsActive()) {
                AskForWorkers(obstacle);
            } // else the button over it says that there is none yet
            break;
        default:
            AskForWorkers(obstacle);
            break;
    }
}

void ObstacleEventsEmitter::AskForWorkers(const IObstacleController& obstacle)
{
    const std::string& id = obstacle.Model().Id;
    // The obstacle's id is also the key of the text, which is how a second tap finds the first
    // text still shown. An obstacle that already has a worker gets no text, as there is nothing to
    // ask for.
    if (!_obstaclesUseCases->IsObstacleFocused(id) && !_infoFx->IsShown(id)) {
        // Not so near to the walls that the longest language has no room.
        const Vec3 center = obstacle.View()->CenterPosition();
        // A centre at x 2.2 and z 4 puts the text at x 1.5 and z 4.3; one at x -0.4 keeps its x.
        // The height is 0 whatever the centre has.
        const Vec3 position{std::clamp(center.x, -1.5f, 1.5f), 0, center.z + 0.3f};
        _infoFx->ShowInfoFx(id, "", _localization->Text("UI_OBSTACLE_LOCKED"), position, false);
    }
}

void ObstacleEventsEmitter::OpenMenu(const char* menuId, const IObstacleController& obstacle)
{
    // The id is set before the menu is shown, so that it opens on this obstacle and not on the one
    // before. If no controller of that kind is found, nothing opens.
    if (auto* menu = _uiSystem->FindController<ElementMenus::IElementMenu>(menuId)) {
        menu->SetData(obstacle.Model().Id);
        _uiSystem->ShowMenu(menuId);
    }
}

void ObstacleEventsEmitter::OnObstacleCreated(IObstacleController&)
{
    _gameElementsWidget->Refresh();
}

// Passes a share and not points: 30 of 120 gives 0.25. Static because it needs nothing but the
// obstacle, and without a view it does nothing.
void ObstacleEventsEmitter::ShowHealth(const IObstacleController& obstacle)
{
    const ObstacleModel& model = obstacle.Model();
    if (IObstacleView* view = obstacle.View()) {
        view->ShowHealth(static_cast<float>(model.CurrentHealth / model.Health()));
    }
}

// The amount is ignored and the bar is worked out from the model, so the model has to hold the new
// health before this is called.
void ObstacleEventsEmitter::OnObstacleDamaged(IObstacleController& obstacle, double)
{
    ShowHealth(obstacle);
    _gameElementsWidget->Refresh();
    if (TypeOf(obstacle) == eObstacleType::CHECKPOINT) {
        _tutorialsSystem->TryStartTutorial("TUTORIAL_TIME_SKIP");
    }
}

void ObstacleEventsEmitter::OnObstacleFinished(IObstacleController& obstacle)
{
    // The effect takes its position from the view, so it is placed before the view falls apart.
    PlayEffect(obstacle, FinishedEffectOf(TypeOf(obstacle)));
    if (obstacle.View()) {
        obstacle.View()->FallApart();
    }
    _gameElementsWidget->Refresh();
    // The cast gives null both when no menu is open and when the topmost one is not about an
    // element, so one test covers both.
    if (auto* menu = dynamic_cast<ElementMenus::IElementMenu*>(_uiSystem->TopMostMenu())) {
        menu->Renew(); // perhaps it says that this one is in the way
    }
    _workersSystem->RefreshWorkersState();
    switch (TypeOf(obstacle)) {
        case eObstacleType::END_LEVEL:
            // The lift has its rows refreshed now, whereas rubble and barriers wait for
            // OnObstacleDestroyed, where their cells are released.
            _cleanGridUseCases->RefreshRowsCleanState(false);
            _soundService->PlaySound(Music::OstSounds::FixedElevator);
            _workFollower->OnLiftRepaired();
            break;
        case eObstacleType::APARTMENT:
            ActivateApartmentCells(obstacle);
            _soundService->PlaySound(Music::OstSounds::ObstacleDestroyed);
            break;
        case eObstacleType::BASIC:
            _soundService->PlaySound(Music::OstSounds::ObstacleDestroyed);
            break;
        // A checkpoint gets no sound and no change of cells at this point; its floors follow when
        // it is destroyed.
        default:
            break;
    }
    _tutorialsSystem->TryStartAnyTutorial();
    // Comes last, once cells and workers have been brought up to date, so that the save does not
    // miss them.
    _saveService->Save(nullptr);
}

void ObstacleEventsEmitter::OnObstacleDestroyed(IObstacleController& obstacle)
{
    const eObstacleType type = TypeOf(obstacle);
    PlayEffect(obstacle, DestroyEffectOf(type));
    // An apartment keeps its cells, which became dirty when it was finished and belong to its
    // home. The others give theirs back before the rows are refreshed, or the refresh would still
    // meet them as occupied.
    if (type != eObstacleType::APARTMENT) {
        _gridSystem->ReleaseElement(obstacle.Model().Id, true);
    }
    _gameElementsWidget->Refresh();
    const bool isBarrier = type == eObstacleType::CHECKPOINT;
    if (!isBarrier) { // it leads the view itself
        _workFollower->OnCleared(obstacle);
    }
    // A barrier passes the length of its show and the others 0, so only a checkpoint's rows are
    // refreshed with that time taken into account.
    _cleanGridUseCases->RefreshRowsCleanState(true, isBarrier ? Checkpoints::BarrierShow::length : 0);
    _saveService->Save(nullptr);
}

// Brings the surroundings in line with a loaded state without repeating the event: no effect,
// sound, tutorial or save, as nothing has happened just now.
void ObstacleEventsEmitter::OnObstacleLoaded(IObstacleController& obstacle)
{
    ShowHealth(obstacle);
    const ObstacleModel& model = obstacle.Model();
    const eObstacleType type = TypeOf(obstacle);
    // Not active covers both finished and destroyed, so an apartment opens its cells in either
    // state. It is the only type with work to do before it is destroyed.
    if (type == eObstacleType::APARTMENT && !model.IsActive()) {
        ActivateApartmentCells(obstacle);
    }
    if (model.IsDestroyed()) {
        if (type != eObstacleType::APARTMENT) {
            _gridSystem->ReleaseElement(model.Id, true);
        }
        // Passes false where OnObstacleDestroyed passes true, and needs the cells released first
        // just as that method does.
        _cleanGridUseCases->RefreshRowsCleanState(false);
        if (type == eObstacleType::CHECKPOINT) {
            _checkpointsUseCases->CheckpointUnlocked(model.Id, model.GridPosition);
        }
    }
}

// Callers need not test anything: a type without an effect or an obstacle without a view simply
// plays nothing.
void ObstacleEventsEmitter::PlayEffect(const IObstacleController& obstacle,
                                       Ref<SceneObject> GeneralSettings::*effect)
{
    if (effect && obstacle.View()) {
        _effects->Play(effect, obstacle.Model().Id, obstacle.View()->CleanFxPosition());
    }
}

// Cells know their occupant, so the whole grid is searched for this id. It works because an
// apartment's cells are never released here. Every match becomes dirty, whatever state it had
// before.
void ObstacleEventsEmitter::ActivateApartmentCells(const IObstacleController& obstacle)
{
    for (Grid::ICellController* cell : _gridSystem->CurrentGrid()->Cells()) {
        if (cell->IsOccupiedBy(obstacle.Model().Id)) {
            cell->SetState(Grid::CellState::DIRTY);
        }
    }
}

// Follows a chain from the splinters up to the worker's view, to the worker that owns it, to the
// element assigned to him and to that obstacle's view. A missing link, such as an assigned element
// that is no obstacle, ends it without a shake.
void HammerBlow::OnEnabled()
{
    const auto* view = Object().GetUpwards<Workers::IWorkerView>(); // none on a stage of developers
    for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
        if (!view || worker->View() != view) {
            continue;
        }
        const IObstacleController* obstacle = _obstaclesSystem->Find(worker->Model().AssignedElement);
        if (obstacle && obstacle->View()) {
            if (auto* shaking = obstacle->View()->GetSceneObject().Get<Effects::Shaking>()) {
                shaking->Shake();
            }
        }
    }
}

// The system, the emitter and the view service are also bound to their interfaces, which is how
// ObstaclesSystem asks for the last two. ObstaclesUseCases has no interface and is filled in by
// its class.
void ObstaclesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<ObstaclesSystem, IObstaclesSystem>();
    container.Single<ObstaclesUseCases>();
    container.Single<ObstacleEventsEmitter, IObstaclesEventsEmitter>();
    container.Single<ObstaclesViewService, IObstaclesViewService>();
    ObstaclesRepositoryInstaller::InstallBindings(container);
    ObstaclesRewardsInstaller::InstallBindings(container);
}

// HammerBlow and Invitation live in the unnamed namespace and cannot be named outside this source,
// so they have to be registered here.
void AddObstaclesTypes(Types& types)
{
    types.Add<HammerBlow, Invitation, ObstacleView>();
}

} // namespace Velmora::Obstacles
