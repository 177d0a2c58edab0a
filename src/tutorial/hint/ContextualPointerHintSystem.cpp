/*
 * Decides when the hand on the screen should point at an action, and at which one. Two waits
 * follow each other: a cooldown of 10 seconds, in which the evaluators stand still, and then a
 * window of 10 seconds that each evaluator counts for its own action. After Initialize a first
 * hint therefore takes about 20 quiet seconds. A hint that is up can give way to a more urgent
 * one, and HideHint closes all windows so that counting starts afresh.
 */
#include "tutorial/hint/ContextualPointerHintSystem.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "tutorial/pointers/PointersPorts.h"

namespace Velmora::PointerHint {

void ContextualPointerHintActionEvaluator::CheckInactivity()
{
    if (_targetsService.IsOutweighed(_actionId)) {
        StopInactivity();
        return;
    }
    // Opens a window only when none is running. With steps of 0.5 seconds it is used up in the
    // 20th Tick, and IsAvailable can say yes in that same frame.
    if (!_inactivityTimerStarted && _inactivityTimer <= 0 && _targetsService.IsActionAvailable(_actionId)) {
        _inactivityTimerStarted = true;
        _inactivityTimer = InactivityWindowSeconds;
    }
}

void ContextualPointerHintActionEvaluator::Tick(float deltaTime)
{
    if (_inactivityTimer > 0) {
        _inactivityTimer -= deltaTime;
    }
}

bool ContextualPointerHintActionEvaluator::IsAvailable()
{
    const bool isWaiting = _inactivityTimerStarted && _inactivityTimer > 0;
    if (isWaiting || !_targetsService.IsActionAvailable(_actionId) ||
        _targetsService.IsOutweighed(_actionId) || !GetTarget()) {
        return false;
    }
    // Closes the used window, so that the next CheckInactivity can open a new one.
    _inactivityTimerStarted = false;
    return true;
}

void ContextualPointerHintActionEvaluator::ResetInactivity()
{
    // Starts a window over, but never opens one.
    if (_inactivityTimerStarted) {
        _inactivityTimer = InactivityWindowSeconds;
    }
}

void ContextualPointerHintActionEvaluator::StopInactivity()
{
    _inactivityTimerStarted = false;
    _inactivityTimer = 0;
}

void ContextualPointerHintSystem::Inject(Container& container)
{
    container.Fill(_screenPointerService, _targetsService, _uiService, _levelService, _tutorialService);
}

void ContextualPointerHintSystem::Initialize()
{
    ResetCooldown();
    _activeHint = nullptr;
    _evaluators.clear();
    for (const auto id :
         {eContextualPointerHintActionId::EndLevelReady, eContextualPointerHintActionId::ActivateAutomation,
          eContextualPointerHintActionId::OpenWorkerBox, eContextualPointerHintActionId::PurchaseWorker,
          eContextualPointerHintActionId::UpgradeGenerator}) {
        // Each evaluator keeps a reference to the service, so Inject must have run. The order of
        // the ids is the order in which Tick asks them.
        _evaluators.emplace_back(id, *_targetsService);
    }
}

void ContextualPointerHintSystem::Dispose()
{
    // Before the evaluators go, since _activeHint points at one of them.
    HideHint();
    _evaluators.clear();
}

void ContextualPointerHintSystem::Tick(float deltaTime)
{
    if (!_levelService->IsWithinLevelRange()) {
        return;
    }
    // The target is gone or inactive, or something else has become worth more.
    const bool isOver = _activeHint && (!_currentTarget || !_currentTarget->IsActive() ||
                                        _targetsService->IsOutweighed(_activeHint->ActionId()));
    if (!_uiService->IsMainMenuVisible() || _tutorialService->IsTutorialRunning() || isOver) {
        HideHint();
        return;
    }
    // Comes after the hiding above, so a frame without time can still take a hint away but moves
    // no timer.
    if (deltaTime <= 0) {
        return;
    }
    if (_cooldownTimer > 0) {
        _cooldownTimer = std::max(0.0f, _cooldownTimer - deltaTime);
        return;
    }
    for (Evaluator& evaluator : _evaluators) {
        evaluator.CheckInactivity();
        evaluator.Tick(deltaTime);
        // A smaller id is more urgent. While PurchaseWorker is shown, OpenWorkerBox may replace it
        // once its window is over; UpgradeGenerator may not.
        const bool mayShow = !_activeHint || (evaluator.InactivityTimerStarted() &&
                                              evaluator.ActionId() < _activeHint->ActionId());
        if (mayShow && evaluator.IsAvailable()) {
            // The old hint goes first, or HideHint would take down the new one. Replacing a hint
            // also starts the cooldown again; with none shown, HideHint returns at once and the
            // cooldown stays at 0.
            HideHint();
            ShowHint(evaluator);
            return;
        }
    }
}

void ContextualPointerHintSystem::OnActionPerformed(eContextualPointerHintActionId actionId)
{
    // Any action proves the player busy, but only the one pointed at takes the hint away.
    ResetCooldown();
    if (_activeHint && _activeHint->ActionId() == actionId) {
        HideHint();
    }
}

void ContextualPointerHintSystem::CheckCurrentHintAvailabilty()
{
    ResetCooldown();
    if (_activeHint && !_activeHint->IsAvailable()) {
        HideHint();
    }
}

void ContextualPointerHintSystem::ResetCooldown()
{
    if (_activeHint) {
        _activeHint->ResetInactivity();
    }
    _cooldownTimer = CooldownSeconds;
}

void ContextualPointerHintSystem::ShowHint(Evaluator& evaluator)
{
    _currentTarget = evaluator.GetTarget();
    if (_currentTarget) {
        _activeHint = &evaluator;
        // Once: from now on the hand stays on it by itself.
        _screenPointerService->ShowScreenPointer(_currentTarget.Get(), {}, false, {});
        // Read after the call, so that it is the number of this show.
        _ownShow = _screenPointerService->CurrentShow();
    }
}

void ContextualPointerHintSystem::HideHint()
{
    if (!_activeHint) {
        return;
    }
    _activeHint = nullptr;
    ResetCooldown();
    _currentTarget = nullptr;
    // Another number means that the hand now serves somebody else, and hiding it would take it
    // from them.
    if (_screenPointerService->CurrentShow() == _ownShow) {
        _screenPointerService->HideScreenPointer({});
    }
    for (Evaluator& evaluator : _evaluators) {
        evaluator.StopInactivity();
    }
}

} // namespace Velmora::PointerHint
