/*
 * Waits for a good moment to lead the view to the next work. OnCleared and OnLiftRepaired only set
 * flags; Tick acts on them once the player is free, so a request made while he is busy is delayed,
 * not lost.
 */
#include "world/checkpoints/WorkFollower.h"

#include <algorithm>
#include <utility>

#include "engine/Input.h"
#include "tutorial/pointers/PointersPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Checkpoints {

void WorkFollower::Inject(Container& container)
{
    container.Fill(_checkpointsUseCases, _input, _obstaclesSystem, _gameElementsWidgetService, _standingHands,
                   _tutorialsSystem, _uiSystem);
}

void WorkFollower::OnCleared(const Obstacles::IObstacleController& obstacle)
{
    // Once set, the flag stays until Tick uses it; a later clearing out of sight doesn't take it
    // back.
    _isDue = _isDue || (obstacle.View() && _standingHands->IsInView(obstacle.View()->CenterPosition()));
}

void WorkFollower::Tick(float)
{
    if (!(_isDue || _isLiftDue) || !IsPlayerFree()) {
        return;
    }
    _isDue = false;
    // A repaired lift moves the view even if other work is in sight. Otherwise the view stays as
    // long as there is something left to do in it.
    if (std::exchange(_isLiftDue, false) || !IsWorkInView()) {
        _checkpointsUseCases->LookAtWork();
    }
}

// A missing top menu counts as busy, and so does a selected apartment.
bool WorkFollower::IsPlayerFree() const
{
    const UI::MenuController* top = _uiSystem->TopMostMenu();
    return top && top->Id() == "MAIN_MENU" && !_input->IsButtonHeld(0) &&
           !_tutorialsSystem->IsAnyTutorialRunning() &&
           _gameElementsWidgetService->SelectedGenerator().empty();
}

// Things above a standing checkpoint don't count, since the player can't work on them yet.
bool WorkFollower::IsWorkInView() const
{
    return std::ranges::any_of(
        _obstaclesSystem->Obstacles(), [this](const Obstacles::IObstacleController* obstacle) {
            return !obstacle->Model().IsDestroyed() && obstacle->View() &&
                   _standingHands->IsInView(obstacle->View()->CenterPosition()) &&
                   _checkpointsUseCases->IsPositionUnlocked(obstacle->Model().GridPosition);
        });
}

} // namespace Velmora::Checkpoints
