/*
 * Plays a short, fading wobble on an object. Shake registers it with the animations, Animate then
 * shows a pose for the time passed, and Rest unregisters it and restores the plain pose.
 * _isShaking follows the registration, so that each Add is matched by one Remove.
 */
#include "world/effects/Shaking.h"

#include <cmath>
#include <utility>

#include "engine/animation/AnimationClip.h"
#include "engine/base/Container.h"
#include "ui/audio/AudioPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::Effects {
namespace {

/// Things stand that far below the middle of their lowest cell, and there they stay.
constexpr float foot = -0.42f;

// The swing fades with the square of the time left: halfway, a quarter remains. At part 0 the
// height is 0.91 and the shift -0.42 * 0.09 = -0.0378, which keeps the foot at -0.42.
AnimationPose PoseAt(float part)
{
    const float left = (1 - part) * (1 - part);
    AnimationPose pose;
    pose.move.x = 0.055f * left * std::sin(part * 18);
    pose.scale.y = 1 - 0.09f * left * std::cos(part * 11);
    pose.move.y = foot * (1 - pose.scale.y);
    return pose;
}

} // namespace

Shaking::~Shaking()
{
    if (_isShaking) {
        _animations->Remove(*this);
    }
}

void Shaking::Inject(Container& container)
{
    container.Fill(_animations, _soundService, _pointerLook);
}

void Shaking::Shake()
{
    if (!IsActive()) {
        return;
    }
    if (!_shaken) {
        _shaken.emplace(&Object());
    }
    _time = 0;
    // A shake during a shake only restarts the time.
    if (!std::exchange(_isShaking, true)) {
        _animations->Add(*this);
    }
}

void Shaking::Animate(float deltaTime)
{
    _time += deltaTime;
    if (_time < duration) {
        _shaken->Show(PoseAt(_time / duration));
    } else {
        Rest();
    }
}

void Shaking::Rest()
{
    if (std::exchange(_isShaking, false)) {
        _animations->Remove(*this);
        _shaken->Show({});
    }
}

void Shaking::OnDisabled()
{
    Rest();
}

void Shaking::OnColliderPressed()
{
    if (!_pointerLook->IsOverUI()) {
        Shake();
    }
}

void Shaking::OnColliderReleased()
{
    if (!_sound.empty() && _pointerLook->HasTappedBuilding()) {
        _soundService->PlaySound(_sound);
    }
}

} // namespace Velmora::Effects
