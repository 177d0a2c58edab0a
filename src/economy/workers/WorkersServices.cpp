#include "economy/workers/WorkersServices.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "data/globals/GlobalsPorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/workers/WorkerView.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "world/crane/CranesUseCases.h"
#include "world/grid/GridUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Workers {
namespace {

const std::string spawnTimeBonus = "WORKER_SPAWN_TIME"; // asked for in every frame

} // namespace

void WorkerDamageService::Inject(Container& container)
{
    container.Fill(_globalsSystem, _obstaclesSystem, _tutorialsSystem);
}

void WorkerDamageService::ApplyDamage(double damage, const std::string& elementId)
{
    if (auto* obstacle = _obstaclesSystem->Find(elementId)) {
        const bool isTutorialOver = _tutorialsSystem->IsTutorialCompleted("TUTORIAL_PICKUP");
        obstacle->ApplyDamage(isTutorialOver ? damage : _globalsSystem->GetInt("TUTORIAL_WORKER_DAMAGE"));
    }
}

double WorkerDamageService::GetElementHealth(const std::string& elementId) const
{
    const auto* obstacle = _obstaclesSystem->Find(elementId);
    return obstacle ? obstacle->Model().CurrentHealth : 0;
}

bool WorkerDamageService::IsDestroyed(const std::string& elementId) const
{
    const auto* obstacle = _obstaclesSystem->Find(elementId);
    return !obstacle || !obstacle->Model().IsActive();
}

void WorkersAutomaticService::Inject(Container& container)
{
    container.Fill(_workersUseCases, _cranesUseCases);
}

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
    return static_cast<int>(
        std::nearbyint(_bonusesSystem->GetGlobalBonus("MAX_WORKERS", Bonuses::eStatType::ADDITIVE)));
}

int WorkersBonusesService::GetFreeWorkerSpawnTime(int baseSpawnTime) const
{
    const float bonus = _bonusesSystem->GetGlobalBonus(spawnTimeBonus, Bonuses::eStatType::ADDITIVE);
    return std::max(1, static_cast<int>(std::nearbyint(static_cast<float>(baseSpawnTime) - bonus)));
}

float WorkersBonusesService::GetPriceDiscount() const
{
    return std::max(1.0f, _bonusesSystem->GetGlobalBonus("WORKER_PRICE", Bonuses::eStatType::MULTIPLICATIVE));
}

float WorkersBonusesService::GetDpsBonus() const
{
    return std::max(0.0f, _bonusesSystem->GetGlobalBonus("WORKER_DPS", Bonuses::eStatType::ADDITIVE));
}

void WorkersEventsEmitter::Inject(Container& container)
{
    container.Fill(_workersUseCases, _gameElementsWidget, _txtEventService, _soundService, _uiSystem,
                   _infoFxUseCases);
}

void WorkersEventsEmitter::OnWorkerCreated(IWorkerController&)
{
    _uiSystem->RefreshMainMenu();
}

void WorkersEventsEmitter::OnWorkerLevelUp(IWorkerController& worker)
{
    _uiSystem->RefreshMainMenu();
    _gameElementsWidget->Refresh();
    _soundService->PlaySound(Music::OstSounds::Merge);
    _infoFxUseCases->ShowInfoFx(worker.Model().Id, "icon_upgrade", std::to_string(worker.Model().Level),
                                worker.View()->GetSceneObject().Position(), false);
    _txtEventService->SendEvent("WORKER_LEVEL_UP");
}

void WorkersEventsEmitter::OnWorkerStartedWorking(IWorkerController& worker, const std::string& elementId)
{
    worker.View()->SetDirection(_workersUseCases->DirectionTo(worker.Model().GridPosition, elementId));
    _gameElementsWidget->Refresh();
    _txtEventService->SendEvent("WORKER_START_WORKING");
}

void WorkersEventsEmitter::OnWorkerStopWorking(IWorkerController&)
{
    _gameElementsWidget->Refresh();
}

void WorkersEventsEmitter::OnWorkerFinishedWorking(IWorkerController& worker)
{
    _workersUseCases->TryStartWork(worker.Model().Id, nullptr);
}

void WorkersViewService::Inject(Container& container)
{
    container.Fill(_gridUseCases, _workersSystem);
    _views.Inject(container);
}

IWorkerView& WorkersViewService::CreateView(WorkerModel& model)
{
    const Grid::ICellController* cell = _gridUseCases->AssignCell(model.Id, model.GridPosition);
    if (!cell) {
        throw InvalidOperationError(fmt::format("There is no cell for '{}'.", model.Id));
    }
    model.GridPosition = cell->Model().Coordinates();
    auto& view = _views.Create<WorkerView>("Workers/WorkerView");
    view.SetElementId(model.Id);
    view.Object().SetName(fmt::format("worker_{:02}", _workersSystem->Workers().size()));
    view.Object().SetPosition(cell->GetPosition());
    return view;
}

} // namespace Velmora::Workers
