/*
 * Runs one worker's level, assignment and damage over time. Elapsed seconds go through
 * OnSecondElapsed to WorkOn, which spends just enough of them to bring the element down and lets
 * RefreshState end the work. The view is optional throughout, while the model and the events carry
 * on without it.
 */
#include "economy/workers/WorkerController.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"
#include "kernel/utils/Levels.h"

namespace Velmora::Workers {

double WorkerModel::DPS() const
{
    return GetByLevel(StaticModel->DpsByLevel, Level);
}

void WorkerController::BindView(IWorkerView& view)
{
    _view = &view;
    view.Initialize(_model.Id);
    view.RefreshVisual(_model.Level, false);
}

void WorkerController::SetWorkingOn(const std::string& elementId)
{
    _model.AssignedElement = elementId;
    if (_view) {
        _view->SetWorking();
    }
    _neighbours.eventsEmitter->OnWorkerStartedWorking(*this, elementId);
}

void WorkerController::StopWorking()
{
    _model.AssignedElement.clear();
    if (_view) {
        _view->SetIdle();
    }
    _neighbours.eventsEmitter->OnWorkerStopWorking(*this);
}

void WorkerController::RefreshState()
{
    if (!_model.AssignedElement.empty() && _neighbours.damageService->IsDestroyed(_model.AssignedElement)) {
        // Stopped before the finish is announced, so a listener can assign new work without having
        // it cleared.
        StopWorking();
        _neighbours.eventsEmitter->OnWorkerFinishedWorking(*this);
    }
}

void WorkerController::LevelUp()
{
    ++_model.Level;
    if (_view) {
        _view->RefreshVisual(_model.Level, true);
        if (_model.State() == eWorkerState::WORKING) {
            _view->SetWorking(); // the new outfit starts at rest
        }
    }
    _neighbours.eventsEmitter->OnWorkerLevelUp(*this);
}

void WorkerController::OnSecondElapsed(int seconds)
{
    while (seconds > 0 && !_model.AssignedElement.empty()) {
        // A copy, because finishing clears AssignedElement while WorkOn still refers to the id.
        // Seconds left over go to whatever a listener assigns next.
        const std::string element = _model.AssignedElement;
        const int used = WorkOn(element, seconds);
        seconds -= used;
        if (used == 0 && _model.AssignedElement == element) {
            return; // it has no health, yet it stands: nothing will ever change that
        }
    }
}

int WorkerController::WorkOn(const std::string& elementId, int seconds)
{
    const IWorkerDamageService& damageService = *_neighbours.damageService;
    const double health =
        damageService.IsDestroyed(elementId) ? 0 : damageService.GetElementHealth(elementId);
    const double damage = (1 + _neighbours.bonusesService->GetDpsBonus()) * _model.DPS();
    // With health 25, damage 10 and 5 seconds, 2.5 rounds up to 3, so 30 damage is dealt and 2
    // seconds remain. Without damage all the seconds are spent, which ends the loop.
    const double needed = damage > 0 ? std::ceil(health / damage) : seconds;
    // Compared as doubles, so a huge need is cut to the seconds before it becomes an int.
    const int used = static_cast<int>(std::min<double>(needed, seconds));
    if (used > 0) {
        _neighbours.damageService->ApplyDamage(damage * used, elementId);
    }
    if (damage * used >= health) {
        RefreshState();
    }
    return used;
}

void WorkerController::Dispose()
{
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

} // namespace Velmora::Workers
