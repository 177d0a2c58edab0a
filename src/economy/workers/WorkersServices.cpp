/*
 * Connects the workers with the rest of the game, one small class for each port. Blows go to the
 * obstacles, limits and prices come from the global bonuses, free workers go through the use
 * cases, and events become sounds, refreshed widgets and text events. A worker that is new or has
 * risen may also get a show of its own. The container fills the pointers in Inject, and the
 * methods use them unchecked, so Inject has to come first. The classes are local to these lines;
 * others reach them through the ports bound in InstallBindings.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "data/globals/GlobalsPorts.h"
#include "data/looks/VisualSettings.h"
#include "data/tables/LevelRows.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/workers/MergeSensorBehaviour.h"
#include "economy/workers/WorkSensorBehaviour.h"
#include "economy/workers/WorkerView.h"
#include "economy/workers/WorkersInstaller.h"
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersSystem.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/elements/ViewFactory.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "world/crane/CranesUseCases.h"
#include "world/grid/GridUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Workers {
namespace {

const std::string spawnTimeBonus = "WORKER_SPAWN_TIME"; // asked for in every frame

// Looks the obstacle up by its id on every call and keeps no pointer, so an obstacle may vanish
// between two blows.
class WorkerDamageService : public IWorkerDamageService {
public:
    void Inject(Container& container);
    /// The first tutorial has its own pace: until it is over, every blow counts the same.
    void ApplyDamage(double damage, const std::string& elementId) override;
    double GetElementHealth(const std::string& elementId) const override;
    bool IsDestroyed(const std::string& elementId) const override;

private:
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// Free workers come by the crane.
class WorkersAutomaticService : public IWorkersAutomaticService {
public:
    void Inject(Container& container);
    bool CanSpawn() const override;
    bool IsAvailable() const override;
    void SpawnFreeWorker(int level) override;

private:
    WorkersUseCases* _workersUseCases = nullptr;
    Cranes::CranesUseCases* _cranesUseCases = nullptr;
};

// Asks for the bonuses anew on each call, so a changed bonus counts from the next question on.
// Time, discount and damage are kept above a lower bound; the extra places are only rounded.
class WorkersBonusesService : public IWorkersBonusesService {
public:
    void Inject(Container& container);
    int GetExtraMaxWorkers() const override;
    int GetFreeWorkerSpawnTime(int baseSpawnTime) const override;
    float GetPriceDiscount() const override;
    float GetDpsBonus() const override;

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
};

/// A worker better than all before him in this building has his great moment. Nobody has to wait for it:
/// touches go through, and it takes itself away.
class BestWorkerShow : public Component {
public:
    void Present(int level);
    /// Also called by the clip's end.
    void Leave() { Object().Destroy(); }

    void Describe(Fields& fields) override
    {
        // Required, because Present writes to both without a null check.
        fields.Required("_portrait", _portrait).Required("_level", _level);
    }
    // The clip calls Leave by this name, so the string and the clip must change together.
    void Offer(Operations& operations) override { operations("Leave", this, &BestWorkerShow::Leave); }
    void Inject(Container& container) override { container.Fill(_assets, _localization); }

private:
    Assets* _assets = nullptr;
    Localization* _localization = nullptr;
    Ref<Image> _portrait;
    Ref<Label> _level;
};

// Turns what happens to a worker into what the player sees and hears, and sends a worker that has
// finished on to its next work.
class WorkersEventsEmitter : public IWorkersEventsEmitter {
public:
    void Inject(Container& container);
    void OnWorkerCreated(IWorkerController& worker) override;
    void OnWorkerLevelUp(IWorkerController& worker) override;
    void OnWorkerStartedWorking(IWorkerController& worker, const std::string& elementId) override;
    void OnWorkerStopWorking(IWorkerController& worker) override;
    void OnWorkerFinishedWorking(IWorkerController& worker) override;

private:
    /// Whether he is better than all before him in this building, and good enough to be celebrated.
    bool IsBestSoFar(const IWorkerController& worker) const;
    void CelebrateIfBest(const IWorkerController& worker);

    WorkersUseCases* _workersUseCases = nullptr;
    IWorkersSystem* _workersSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    Music::ISoundService* _soundService = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    ViewFactory _shows{"ShowsRoot"};
    // The show that is running, if any. It can also take itself away, so it is tested before use.
    Ref<BestWorkerShow> _show;
};

/// Puts new workers on their cells.
class WorkersViewService : public IWorkersViewService {
public:
    void Inject(Container& container);
    IWorkerView& CreateView(WorkerModel& model) override;

private:
    Grid::GridUseCases* _gridUseCases = nullptr;
    IWorkersSystem* _workersSystem = nullptr;
    ViewFactory _views{"WorkersRoot"};
};

class WorkersRepository : public IWorkersRepository {
public:
    void Inject(Container& container);
    const WorkersDataStaticModel* GetWorkersData(int level) override;

private:
    std::map<std::string, WorkersDataStaticModel> _data; // workers keep theirs
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace

void WorkerDamageService::Inject(Container& container)
{
    container.Fill(_globalsSystem, _obstaclesSystem, _tutorialsSystem);
}

void WorkerDamageService::ApplyDamage(double damage, const std::string& elementId)
{
    // A blow at an obstacle that is already gone is dropped without an error.
    if (auto* obstacle = _obstaclesSystem->Find(elementId)) {
        const bool isTutorialOver = _tutorialsSystem->IsTutorialCompleted("TUTORIAL_PICKUP");
        // Before the tutorial is completed, a damage of 3 and one of 300 both become the value of
        // the global.
        obstacle->ApplyDamage(isTutorialOver ? damage : _globalsSystem->GetInt("TUTORIAL_WORKER_DAMAGE"));
    }
}

double WorkerDamageService::GetElementHealth(const std::string& elementId) const
{
    const auto* obstacle = _obstaclesSystem->Find(elementId);
    // A missing obstacle has no health left, which agrees with IsDestroyed being true for it.
    return obstacle ? obstacle->Model().CurrentHealth : 0;
}

bool WorkerDamageService::IsDestroyed(const std::string& elementId) const
{
    const auto* obstacle = _obstaclesSystem->Find(elementId);
    // The order matters: the model may be asked only when the obstacle was found.
    return !obstacle || !obstacle->Model().IsActive();
}

void WorkersAutomaticService::Inject(Container& container)
{
    container.Fill(_workersUseCases, _cranesUseCases);
}

// Asks the crane alone. Whether there may be one more worker is a separate question, which
// CanSpawn passes to the use cases.
bool WorkersAutomaticService::IsAvailable() const
{
    return _cranesUseCases->IsAvailable();
}

bool WorkersAutomaticService::CanSpawn() const
{
    return _workersUseCases->CanSpawnWorker();
}

void WorkersAutomaticService::SpawnFreeWorker(int level)
{
    _workersUseCases->SpawnFreeWorker(level);
}

void WorkersBonusesService::Inject(Container& container)
{
    container.Fill(_bonusesSystem);
}

int WorkersBonusesService::GetExtraMaxWorkers() const
{
    // Rounded, not cut off: a sum of 1.9999 gives 2 places, where a bare cast would give 1.
    return static_cast<int>(
        std::nearbyint(_bonusesSystem->GetGlobalBonus("MAX_WORKERS", Bonuses::eStatType::ADDITIVE)));
}

int WorkersBonusesService::GetFreeWorkerSpawnTime(int baseSpawnTime) const
{
    const float bonus = _bonusesSystem->GetGlobalBonus(spawnTimeBonus, Bonuses::eStatType::ADDITIVE);
    // The bonus is seconds taken off: 60 with a bonus of 12.4 gives 47.6 and so 48. A bonus of 75
    // would give -15 and is held at 1, so the time never reaches zero.
    return std::max(1, static_cast<int>(std::nearbyint(static_cast<float>(baseSpawnTime) - bonus)));
}

float WorkersBonusesService::GetPriceDiscount() const
{
    // 1 is the neutral factor and the lowest answer: 0.8 becomes 1, while 1.25 stays.
    return std::max(1.0f, _bonusesSystem->GetGlobalBonus("WORKER_PRICE", Bonuses::eStatType::MULTIPLICATIVE));
}

float WorkersBonusesService::GetDpsBonus() const
{
    // Here 0 is neutral: a sum of -0.1 becomes 0, so this bonus can't weaken a worker.
    return std::max(0.0f, _bonusesSystem->GetGlobalBonus("WORKER_DPS", Bonuses::eStatType::ADDITIVE));
}

void BestWorkerShow::Present(int level)
{
    _portrait->SetSprite(WorkersSettings::GetSettings(*_assets)->GetPortrait(*_assets, level));
    _level->SetText(_localization->Format("UI_LEVEL_X", "UI", {std::to_string(level)}));
}

void WorkersEventsEmitter::Inject(Container& container)
{
    container.Fill(_workersUseCases, _workersSystem, _levelsSystem, _gameElementsWidget, _txtEventService,
                   _soundService, _uiSystem, _infoFxUseCases);
    // Fill doesn't reach the factory, so it gets the container by hand, before the first show is
    // created.
    _shows.Inject(container);
}

// The level must reach a threshold that rises with the building, and nobody else may have the same
// level or more. For CurrentLevel 2 and a MaxLevel of 10 the threshold is min(5, 10) = 5; for
// CurrentLevel 6 it is min(13, 10) = 10.
bool WorkersEventsEmitter::IsBestSoFar(const IWorkerController& worker) const
{
    // Who comes from other buildings has met the first levels often enough. The top level is always great.
    const int firstCelebrated =
        std::min(1 + 2 * _levelsSystem->Model().CurrentLevel, worker.Model().StaticModel->MaxLevel);
    // Whoever is gone has merged into somebody better.
    return worker.Model().Level >= firstCelebrated &&
           std::ranges::none_of(_workersSystem->Workers(), [&](const IWorkerController* other) {
               // The worker is left out of the comparison, or it would rule itself out. Because of
               // >=, a second worker of the same level gets no show.
               return other != &worker && other->Model().Level >= worker.Model().Level;
           });
}

void WorkersEventsEmitter::CelebrateIfBest(const IWorkerController& worker)
{
    if (!IsBestSoFar(worker)) {
        return;
    }
    if (_show) {
        _show->Leave(); // to somebody even better
    }
    // _show holds just one, so the earlier show had to leave first; overwritten, it could no
    // longer be taken away from here.
    _show = &_shows.Create<BestWorkerShow>("world/bestWorker");
    _show->Present(worker.Model().Level);
    _soundService->PlaySound(Music::OstSounds::EvolutionStinger);
}

void WorkersEventsEmitter::OnWorkerCreated(IWorkerController& worker)
{
    _uiSystem->RefreshMainMenu();
    CelebrateIfBest(worker);
}

void WorkersEventsEmitter::OnWorkerLevelUp(IWorkerController& worker)
{
    _uiSystem->RefreshMainMenu();
    _gameElementsWidget->Refresh();
    _soundService->PlaySound(Music::OstSounds::Merge);
    // Needs a worker that still has its view, since the effect appears at the view's position.
    _infoFxUseCases->ShowInfoFx(worker.Model().Id, "icon_upgrade", std::to_string(worker.Model().Level),
                                worker.View()->GetSceneObject().Position(), false);
    CelebrateIfBest(worker);
    // Sent last, so whoever answers it finds the menu, the widget and the show already up to date.
    _txtEventService->SendEvent("WORKER_LEVEL_UP");
}

void WorkersEventsEmitter::OnWorkerStartedWorking(IWorkerController& worker, const std::string& elementId)
{
    // Points from the worker's cell to the obstacle. The view remembers it, so an outfit put on
    // during the work turns there too.
    worker.View()->SetDirection(_workersUseCases->DirectionTo(worker.Model().GridPosition, elementId));
    _gameElementsWidget->Refresh();
    _txtEventService->SendEvent("WORKER_START_WORKING");
}

void WorkersEventsEmitter::OnWorkerStopWorking(IWorkerController&)
{
    // The worker isn't looked at, so this also works for one whose view is gone.
    _gameElementsWidget->Refresh();
}

void WorkersEventsEmitter::OnWorkerFinishedWorking(IWorkerController& worker)
{
    // Looks for the next work at once; this is how a worker gets from one obstacle to another.
    _workersUseCases->TryStartWork(worker.Model().Id, nullptr);
}

void WorkersViewService::Inject(Container& container)
{
    container.Fill(_gridUseCases, _workersSystem);
    _views.Inject(container);
}

// Claims the cell before making the view, so a failure leaves no view behind. It gives the view
// its id, name and place only; Initialize and RefreshVisual are left to the caller.
IWorkerView& WorkersViewService::CreateView(WorkerModel& model)
{
    const Grid::ICellController* cell = _gridUseCases->AssignCell(model.Id, model.GridPosition);
    if (!cell) {
        throw InvalidOperationError(fmt::format("There is no cell for '{}'.", model.Id));
    }
    // The cell may differ from the one asked for: if {3, 4} is taken and {3, 5} is given, the
    // model must say {3, 5} from now on.
    model.GridPosition = cell->Model().Coordinates();
    auto& view = _views.Create<WorkerView>("Workers/WorkerView");
    view.SetElementId(model.Id);
    // Only a label: with three workers in the list it reads "worker_03". It can repeat after one
    // was removed, so look workers up by id.
    view.Object().SetName(fmt::format("worker_{:02}", _workersSystem->Workers().size()));
    view.Object().SetPosition(cell->GetPosition());
    return view;
}

void WorkersRepository::Inject(Container& container)
{
    container.Fill(_gameData);
}

// Gives null when no row fits the level, so callers have to check.
const WorkersDataStaticModel* WorkersRepository::GetWorkersData(int level)
{
    const auto* row = GameData::RowReaching(_gameData->workers, level);
    if (!row) {
        return nullptr;
    }
    // try_emplace adds an empty entry only for a row not met before; an entry that exists is left
    // as it is, and so are the workers that point to it.
    const auto [data, isNew] = _data.try_emplace(row->id);
    if (isNew) {
        // The values go in by position: reordering the fields of WorkersDataStaticModel means
        // reordering them here too.
        data->second = {row->id,
                        row->level,
                        std::max(1, row->max_workers), // with none, a slip in the table ends the game
                        row->base_cost,
                        row->cost_multiplier,
                        row->level_increase_step,
                        row->worker_spawn_time,
                        row->dps_by_level,
                        row->max_level};
    }
    // The address stays good while the repository lives, because a std::map doesn't move its
    // entries when it grows.
    return &data->second;
}

// Has to stand beside the service classes, whose names are unknown elsewhere.
void WorkersModuleInstaller::InstallBindings(Container& container)
{
    container.Single<WorkersSystem, IWorkersSystem>();
    container.Single<WorkersRepository, IWorkersRepository>();
    container.Single<WorkersViewService, IWorkersViewService>();
    container.Single<WorkerDamageService, IWorkerDamageService>();
    container.Single<WorkersEventsEmitter, IWorkersEventsEmitter>();
    container.Single<WorkersAutomaticService, IWorkersAutomaticService>();
    container.Single<WorkersBonusesService, IWorkersBonusesService>();
    // Bound as itself and not behind a port, because the event emitter and the automatic service
    // ask for the class.
    container.Single<WorkersUseCases>();
}

void AddWorkersTypes(Types& types)
{
    // BestWorkerShow is local to these lines too, so it can be registered only here.
    types.Add<BestWorkerShow, MergeSensorBehaviour, WorkSensorBehaviour, WorkerView>();
}

} // namespace Velmora::Workers
