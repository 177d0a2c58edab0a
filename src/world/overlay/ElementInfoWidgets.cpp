/*
 * Fills the bubbles over workers, wheelbarrows, pickups, obstacles and the crane with what their
 * models say. A refresh ties the bubble to AnchorOf and then calls Show, the place to set labels
 * and to keep what later frames need, such as _health. LateTick animates from those kept values;
 * its base version places the bubble, so a height is changed before that call and a place
 * corrected after it. A LiveLabel writes only when a compared value changes, so all that its text
 * depends on has to be among them.
 */
#include "world/overlay/ElementInfoWidgets.h"

#include <algorithm>
#include <cmath>

#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/RectTransform.h"
#include "engine/tweens/Easing.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "kernel/enums/Enums.h"
#include "kernel/texts/AmountTexts.h"
#include "kernel/texts/TimeFormatter.h"
#include "ui/framework/BaseButton.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesUseCases.h"

namespace Velmora::Overlay {
namespace {

// The offset is taken once per refresh, and Tether adds the object's position to it each frame.
// With the view at x 2 and its centre at x 3 it is 1, and the bubble stays over the centre while
// the object moves.
Anchor CenterOf(const Obstacles::IObstacleController& obstacle)
{
    SceneObject& view = obstacle.View()->GetSceneObject();
    return {&view, obstacle.View()->CenterPosition() - view.Position()};
}

float HealthOf(const Obstacles::ObstacleModel& obstacle)
{
    return static_cast<float>(obstacle.CurrentHealth / obstacle.Health());
}

} // namespace

// ---- what the player merges

void WorkerInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_level", _level.label);
}

void WorkerInfoWidget::Show(const Workers::IWorkerController& worker)
{
    _worker = worker.View();
    const int level = worker.Model().Level;
    _level.Tell(level, [&] { return std::to_string(level); });
}

void WorkerInfoWidget::LateTick(float deltaTime)
{
    constexpr float carriedHeight = 0.5f; // above the fingertip, as the worker itself
    constexpr float speed = 15;
    const float height = _worker && _worker->IsDragging() ? carriedHeight : 0;
    // Covers a part of the remaining way in each frame: at 60 frames a second that is 15 / 60, so
    // the height goes from 0 to 0.125 and then to about 0.22. The cap at 1 keeps a long frame from
    // overshooting.
    _height += (height - _height) * std::min(deltaTime * speed, 1.0f);
    // Has to come before the base call, which places the bubble with this height.
    Raise(_height);
    GameElementWidget::LateTick(deltaTime);
}

void WheelbarrowInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_level", _level.label);
}

void WheelbarrowInfoWidget::Show(const Wheelbarrows::IWheelbarrowController& wheelbarrow)
{
    const int level = wheelbarrow.Model().Level;
    _level.Tell(level, [&] { return std::to_string(level); });
}

// ---- pickups

void PickupInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_amount", _amount.label);
}

void PickupInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    container.Fill(_units);
}

void PickupInfoWidget::Show(const Pickups::IPickupController& pickup)
{
    const Pickups::PickupModel& model = pickup.Model();
    const ePickup type = model.Type;
    const bool isAmountVisible = model.Amount > 1 && type != ePickup::WORKER && type != ePickup::MYSTERY_BOX;
    _amount.label->Object().SetActive(isAmountVisible);
    if (isAmountVisible) {
        _amount.Tell(model.Amount, [&] { return _units->ToNarrowValue(model.Amount); });
    }
}

// ---- obstacles

void ObstacleInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_levelTab", _levelTab).Required("_level", _level.label);
    fields.Required("_healthTab", _healthTab).Required("_healthProgress", _healthProgress);
    fields.Required("_timeLeft", _timeLeft.label);
}

void ObstacleInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    container.Fill(_localization, _obstaclesUseCases, _times);
}

Anchor ObstacleInfoWidget::AnchorOf(const Obstacles::IObstacleController& obstacle) const
{
    // Obstacles of all sizes wear it at their upper edge.
    Anchor anchor = CenterOf(obstacle);
    // Half the size away from the centre is the edge: a Size.y of 3 adds 1.5 to z.
    anchor.beside.z += static_cast<float>(obstacle.Model().StaticModel->Size.y) * 0.5f;
    return anchor;
}

void ObstacleInfoWidget::Show(const Obstacles::IObstacleController& obstacle)
{
    const Obstacles::ObstacleModel& model = obstacle.Model();
    _hasFocus = _obstaclesUseCases->IsObstacleFocused(model.Id);
    _health = HealthOf(model);
    // Exactly one tab is on: the level for an untouched obstacle without focus, the health bar
    // otherwise.
    const bool showHealth = _hasFocus || _health < 1;
    _level.Tell(model.Level, [&] { return std::to_string(model.Level); });
    _levelTab->SetActive(!showHealth);
    _healthTab->SetActive(showHealth);
    if (_hasFocus) {
        // Rounded up, 4.2 seconds read as 5, and fractions write no new text. Only Show tells the
        // time, so it stands still unless somebody keeps asking for a refresh.
        const float seconds = std::ceil(_obstaclesUseCases->GetTimeLeft(model.Id));
        // Of one unit, as wide as the obstacle: in its last minute each second is seen to go by.
        _timeLeft.Tell(seconds, _localization->Language(), [&] {
            return _times->ToShortReadableTime(seconds, 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, false);
        });
    }
}

void ObstacleInfoWidget::LateTick(float deltaTime)
{
    GameElementWidget::LateTick(deltaTime);
    if (_shownHealth != _health) {
        constexpr float speed = 12;   // three quarters of the way in a tenth of a second
        constexpr float least = 0.1f; // less would stick out of the round end
        const float way = (_health - _shownHealth) * std::min(deltaTime * speed, 1.0f);
        // Below 0 nothing has been shown yet, so the bar starts at its value instead of gliding
        // there. A step under 0.0005 jumps to the end, which ends the glide. From 1 to 0.5 at 60
        // frames a second the first step is a fifth of the way, to 0.9.
        _shownHealth = _shownHealth < 0 || std::abs(way) < 0.0005f ? _health : _shownHealth + way;
        // Only the bar is held at 0.1 or more; _shownHealth keeps the true value for the glide.
        _healthProgress->SetNormalizedValue(std::max(_shownHealth, least));
    }
    // After InitializeInternal _roomForTime is -1 and differs from both 0 and 1, so the first
    // frame lays the bar out.
    if (const float room = _hasFocus ? 1 : 0; _roomForTime != room) {
        constexpr float duration = 0.2f;
        const float step = deltaTime / duration;
        // Moves towards room by one step at most and stops exactly on it. With a deltaTime of 0.05
        // the step is 0.25, so the change takes four frames.
        MakeRoomForTime(_roomForTime < 0 ? room : std::clamp(room, _roomForTime - step, _roomForTime + step));
    }
}

void ObstacleInfoWidget::MakeRoomForTime(float room)
{
    constexpr float slim = 0.5f;
    _roomForTime = room;
    const float grown = Easing(EasingKind::OutBack).At(room);
    // Always as wide, but smaller as a whole: its ends stay round.
    const float size = Lerp(slim, 1, grown), reach = 0.5f / size;
    SceneObject& bar = _healthProgress->Object();
    bar.SetLocalScale({size, size, 1});
    // A bar scaled to half needs anchors twice as far apart: with room 0, size is 0.5 and reach 1,
    // so they lie at -0.5 and 1.5. With room 1 they are 0 and 1.
    bar.Rect()->SetAnchors({0.5f - reach, 0}, {0.5f + reach, 1});
    SceneObject& time = _timeLeft.label->Object();
    time.SetActive(room > 0);
    time.SetLocalScale({grown, grown, 1});
}

// ---- wheelbarrows in the hand

void WheelbarrowDamageInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_level", _level.label).Required("_healthProgress", _healthProgress);
    fields.Required("_healthFinalProgress", _healthFinalProgress);
}

Anchor WheelbarrowDamageInfoWidget::AnchorOf(const Strike& strike) const
{
    return {&strike.wheelbarrow->View()->GetSceneObject()};
}

void WheelbarrowDamageInfoWidget::Show(const Strike& strike)
{
    const Obstacles::ObstacleModel& obstacle = strike.obstacle->Model();
    _level.Tell(obstacle.Level, [&] { return std::to_string(obstacle.Level); });
    const float health = HealthOf(obstacle);
    // With 0.75 left and a damage of 30 out of 120, 0.5 would remain.
    const float finalHealth =
        health - static_cast<float>(strike.wheelbarrow->Model().Damage() / obstacle.Health());
    _healthProgress->SetNormalizedValue(health);
    // Refreshes that leave the result as it was must not start the draining again.
    if (std::abs(finalHealth - _lastFinalHealth) < 1e-6f) {
        return;
    }
    _lastFinalHealth = finalHealth;
    _healthFinalProgress->SetNormalizedValue(health);
    // The old draining is killed first, or two tweens would move the same slider.
    _draining.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(*_healthFinalProgress, &Slider::NormalizedValue, &Slider::SetNormalizedValue,
                        finalHealth, 1)
                    .Ease(EasingKind::OutCubic));
}

void WheelbarrowDamageInfoWidget::LateTick(float deltaTime)
{
    constexpr float topMargin = 255; // where the counters and the building's sign are
    GameElementWidget::LateTick(deltaTime);
    RectTransform& rect = *Object().Rect();
    const Vec2 place = rect.AnchoredPosition();
    const float room = Object().Parent()->Rect()->Size().y;
    // Has to follow the base call, which sets the position anew in each frame. The limit takes y
    // as counted from the middle of the parent: at a height of 1920 it is 960 - 255 = 705.
    rect.SetAnchoredPosition({place.x, std::min(place.y, room / 2 - topMargin)});
}

// ---- what waits for the player

void WayUp::Describe(Fields& fields)
{
    fields.Required("_face", _face).Required("_open", _open).Required("_closed", _closed);
}

// WayUp is no widget, so its owners have to pass on Describe and Inject; otherwise Show would use
// a null _checkpointsUseCases.
void WayUp::Inject(Container& container)
{
    container.Fill(_checkpointsUseCases);
}

void WayUp::Show(const Obstacles::IObstacleController& obstacle) const
{
    const bool isHome = obstacle.Model().StaticModel->Type == eObstacleType::APARTMENT;
    // An apartment looks open without asking about those below; anything else does so only when
    // none below is locked.
    _face->SetSprite(isHome || !_checkpointsUseCases->IsAnyApartmentBelowLocked(obstacle) ? _open : _closed);
}

void ObstacleFinishedInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_buttonLabel", _buttonLabel.label).Required("_actionButton", _actionButton);
    _wayUp.Describe(fields);
}

void ObstacleFinishedInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    container.Fill(_localization);
    _wayUp.Inject(container);
}

void ObstacleFinishedInfoWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_actionButton, &UI::BaseButton::onClick, {this, &ObstacleFinishedInfoWidget::OnClicked});
}

SceneObject* ObstacleFinishedInfoWidget::ActionButton() const
{
    return &_actionButton->Object();
}

Anchor ObstacleFinishedInfoWidget::AnchorOf(const Obstacles::IObstacleController& obstacle) const
{
    return CenterOf(obstacle);
}

void ObstacleFinishedInfoWidget::Show(const Obstacles::IObstacleController& obstacle)
{
    const eObstacleReward reward = obstacle.Model().StaticModel->RewardType;
    // The reward is among the compared values, so the button is renamed whenever the bubble gets
    // another reward.
    _buttonLabel.Tell(reward, _localization->Language(), [&] {
        // Scripts and lessons ask for it.
        _actionButton->Object().SetName("ActivateButton_" + EnumText(reward));
        return _localization->Text(reward == eObstacleReward::GENERATOR ? "UI_UNLOCK_GENERATOR_BUTTON"
                                                                        : "UI_CHECKPOINT_BUTTON");
    });
    _wayUp.Show(obstacle);
}

void EndLevelInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_actionButton", _actionButton).Required("_activateState", _activateState);
    fields.Required("_comingSoonState", _comingSoonState);
    _wayUp.Describe(fields);
}

void EndLevelInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    container.Fill(_levelsSystem);
    _wayUp.Inject(container);
}

void EndLevelInfoWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_actionButton, &UI::BaseButton::onClick, {this, &EndLevelInfoWidget::OnClicked});
}

SceneObject* EndLevelInfoWidget::ActionButton() const
{
    // Null unless the activate state is on, so callers have to check.
    return _activateState->IsSwitchedOn() ? &_actionButton->Object() : nullptr;
}

Anchor EndLevelInfoWidget::AnchorOf(const Obstacles::IObstacleController& obstacle) const
{
    return CenterOf(obstacle);
}

void EndLevelInfoWidget::Show(const Obstacles::IObstacleController& obstacle)
{
    const bool thereIsNextLevel = _levelsSystem->ExistNextLevel();
    _activateState->SetActive(thereIsNextLevel);
    _comingSoonState->SetActive(!thereIsNextLevel);
    _wayUp.Show(obstacle);
}

// ---- the crane

void CraneInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_levelLabel", _levelLabel.label).Required("_timeLabel", _timeLabel.label);
    fields.Required("_progress", _progress).Required("_rest", _rest);
}

void CraneInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    container.Fill(_localization, _times, _workersSystem, _workersUseCases);
}

Anchor CraneInfoWidget::AnchorOf(const Cranes::ICraneController& crane) const
{
    return {crane.View()->UIPosition(), {}, true};
}

// Show is empty for the crane: its level and time move on without any refresh, so they are read
// here in each frame.
void CraneInfoWidget::LateTick(float deltaTime)
{
    GameElementWidget::LateTick(deltaTime);
    const int level = _workersSystem->GetNextFreeWorkerLevel();
    _levelLabel.Tell(level, [&] { return std::to_string(level); });
    const bool isOnItsWay = _workersUseCases->CanSpawnWorker();
    _timeLabel.label->Object().SetActive(isOnItsWay);
    _rest->SetActive(!isOnItsWay);

    const auto rate = static_cast<float>(_workersSystem->FreeWorkerSpawnRate());
    const float elapsed = _workersSystem->FreeWorkerTimeElapsed();
    // So that nobody waits at "0s".
    const int seconds = static_cast<int>(std::max(rate - elapsed, 0.0f) + 1);
    _timeLabel.Tell(seconds, _localization->Language(), [&] {
        return _times->ToShortReadableTime(seconds, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
    });
    // The lower bound of 1 keeps a rate of 0 from dividing by zero.
    _progress->SetFillAmount(elapsed / std::max(rate, 1.0f));
}

} // namespace Velmora::Overlay
