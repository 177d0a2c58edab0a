/*
 * Turns the pointer's state, read once per tick, into swipes and slides for the emitter service. A
 * press stores the start, and the release compares the end with it; in between, each frame's
 * movement is sent on as a slide. While something is carried, slides come from the screen's edges
 * instead. Inject has to precede Initialize, which reads the screen's size.
 */
#include "world/input/PlayerInputSystem.h"

#include <cmath>
#include <utility>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"

namespace Velmora::PlayerInput {

void PlayerInputSystem::Inject(Container& container)
{
    container.Fill(_input, _pointerEvents, _screen, _emitterService);
}

void PlayerInputSystem::Initialize()
{
    const auto height = static_cast<float>(_screen->Size().y);
    // At a height of 1200 the edges lie below 200 and above 1000. Until this has run both
    // thresholds are 0, and any height above that would count as the upper edge.
    _screenBottomThreshold = height / 6;
    _screenTopThreshold = height - height / 6;
    _isPlayerDraging = false;
    _isPlayerControllerEnabled = _isCameraControllerEnabled = true;
}

void PlayerInputSystem::Dispose()
{
    _isPlayerControllerEnabled = _isCameraControllerEnabled = false;
}

void PlayerInputSystem::Tick(float deltaTime)
{
    if (_isPlayerControllerEnabled) {
        HandleSwipe();
    }
    if (_isCameraControllerEnabled) {
        if (_isPlayerDraging) {
            PanAtEdges(deltaTime);
        } else {
            PanCamera();
        }
    }
}

void PlayerInputSystem::SetPlayerIsDraging(bool isDraging)
{
    _isPlayerDraging = isDraging;
    // Remembers a drag beyond its end, for the release that follows it.
    _swipeBlocked = _swipeBlocked || isDraging;
}

bool PlayerInputSystem::IsInputOutsideUI() const
{
    return !_isPlayerDraging && !_pointerEvents->IsOverCanvas(_input->MousePosition());
}

void PlayerInputSystem::HandleSwipe()
{
    if (_input->IsButtonDown(0)) {
        _startTouchPosition = _input->MousePosition();
    }
    if (_input->IsButtonUp(0) && IsInputOutsideUI() && !std::exchange(_swipeBlocked, false)) {
        DetectSwipe(_input->MousePosition());
    }
}

void PlayerInputSystem::DetectSwipe(Vec2 end)
{
    // In unscaled pixels of the screen.
    const Vec2 way = end - _startTouchPosition;
    if (way.Length() <= MIN_SWIPE_DISTANCE) {
        return;
    }
    // A tie goes sideways: (300, 300) is about 424 long and swipes to the right.
    if (std::abs(way.y) > std::abs(way.x)) {
        way.y > 0 ? _emitterService->OnSwipeUp() : _emitterService->OnSwipeDown();
    } else if (way.x > 0) {
        _emitterService->OnSwipeRight(_startTouchPosition);
    } else {
        _emitterService->OnSwipeLeft(_startTouchPosition);
    }
}

void PlayerInputSystem::PanCamera()
{
    const Vec2 pointer = _input->MousePosition();
    if (!IsInputOutsideUI()) {
        if (_input->IsButtonHeld(0)) {
            _lastFrameMousePosition =
                pointer; // so that the view does not jump when the finger leaves the menu
        }
        return;
    }
    if (_input->IsButtonDown(0)) {
        _lastFrameMousePosition = pointer;
    } else if (_input->IsButtonHeld(0)) {
        // The last position moves along at once, so each slide covers one step: 10 pixels give 4.
        const Vec2 delta = (pointer - std::exchange(_lastFrameMousePosition, pointer)) * PAN_SPEED;
        // A finger that rests sends nothing and is not yet panning, so it can still be a tap.
        if (delta != Vec2{}) {
            _emitterService->OnSlide(delta);
            _isPlayerPanning = true;
        }
    }
    if (_input->IsButtonUp(0)) {
        _isPlayerPanning = false;
    }
}

void PlayerInputSystem::PanAtEdges(float deltaTime)
{
    const float height = _input->MousePosition().y;
    if (!_input->IsButtonHeld(0)) {
        return;
    }
    if (height > _screenTopThreshold) {
        // Scaled by the time passed: 300 * 0.02 makes 6 in a frame of 20 milliseconds.
        _emitterService->OnSlide({0, -AUTO_MOVE_SPEED * deltaTime});
    } else if (height < _screenBottomThreshold) {
        _emitterService->OnSlide({0, AUTO_MOVE_SPEED * deltaTime});
    }
}

} // namespace Velmora::PlayerInput
