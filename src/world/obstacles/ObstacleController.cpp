/*
 * Carries one obstacle through Active, Finished and Destroyed and passes each change on to its
 * view and to the events. ApplyDamage is the way in during play: the last blow finishes the
 * obstacle and asks for its reward, and the reward service may call MarkAsDestroyed on it before
 * that call returns. Load sets a saved state directly, without damage, reward or finish events.
 */
#include "world/obstacles/ObstacleController.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "kernel/utils/Levels.h"

namespace Velmora::Obstacles {

EnumNames NamesOf(ObstacleState)
{
    static constexpr EnumName names[]{{"Active", 0}, {"Finished", 1}, {"Destroyed", 2}};
    return names;
}

std::string ObstacleModel::IdAt(Vec2Int coordinates)
{
    return fmt::format("OBSTACLE_{}_{}", coordinates.x, coordinates.y);
}

double ObstacleModel::Health() const
{
    return GetByLevel(StaticModel->HealthByLevel, Level);
}

void ObstacleController::BindView(IObstacleView& view)
{
    _view = &view;
    view.Initialize(_model.Id, _model.StaticModel->Size, {this, &ObstacleController::OnClicked});
    view.SetState(_model.State);
}

void ObstacleController::ApplyDamage(double amount)
{
    if (amount < 0) {
        throw ArgumentRangeError("Damage amount cannot be negative.", "amount");
    }
    // The blow is cut to what is left, so 30 on 12 health deals and reports 12, and the health
    // ends at exactly 0. An obstacle that isn't active takes nothing.
    const double dealt = _model.IsActive() ? std::min(amount, _model.CurrentHealth) : 0;
    if (dealt <= 0) {
        return;
    }
    _model.CurrentHealth -= dealt;
    _events.OnObstacleDamaged(*this, dealt);
    if (_model.CurrentHealth <= 0) {
        // Finished must be set before the claim: ClaimReward may already destroy the obstacle, and
        // a later SetState would bring it back to Finished.
        SetState(ObstacleState::Finished);
        _events.OnObstacleFinished(*this);
        _rewards.ClaimReward(*this);
    }
}

void ObstacleController::MarkAsDestroyed()
{
    if (!_model.IsDestroyed()) {
        SetState(ObstacleState::Destroyed);
        _events.OnObstacleDestroyed(*this);
    }
}

void ObstacleController::Load(int level, double currentHealth, ObstacleState state)
{
    // A save may hold any number, also one from tables with more health; and what stands without any could
    // never fall.
    const bool isDone = state == ObstacleState::Finished || state == ObstacleState::Destroyed;
    if (level == _model.Level && (isDone || currentHealth > 0)) {
        // A saved 80 with a full health of 50 becomes 50.
        _model.CurrentHealth = std::min(currentHealth, _model.Health());
    }
    // Rubble waits for nobody, though it did once when the tables misspelt its reward.
    const bool isGone = isDone && _model.StaticModel->Type == eObstacleType::BASIC;
    SetState(isGone ? ObstacleState::Destroyed : isDone ? state : ObstacleState::Active);
    _events.OnObstacleLoaded(*this);
}

void ObstacleController::Dispose()
{
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

void ObstacleController::SetState(ObstacleState state)
{
    _model.State = state;
    if (_view) {
        _view->SetState(state);
    }
}

} // namespace Velmora::Obstacles
