/*
 * Reduces a frame's touches, or the mouse when there are none, to a count and at most two fingers.
 * Tap, Swipe and Pinch are called in each frame and get null when the count doesn't suit them,
 * which is how they learn that their gesture is over.
 */
#include "engine/Gestures.h"

#include <array>
#include <utility>

#include "engine/Input.h"

namespace Velmora {

void Gestures::Update(const Input& input)
{
    std::array<Finger, 2> fingers;
    std::size_t count = 0;
    const auto add = [&](const Finger& finger) {
        if (count < fingers.size()) {
            fingers[count] = finger;
        }
        // Counts on past two, so that three fingers are neither a swipe nor a pinch.
        ++count;
    };
    // One that was just lifted still counts: a quick swipe ends with its longest way.
    for (const Touch& touch : input.Touches()) {
        if (touch.phase != TouchPhase::Canceled) {
            add({touch.position, touch.movement, touch.phase == TouchPhase::Began,
                 touch.phase == TouchPhase::Ended});
        }
    }
    // Remembered in each frame, even while touches rule, so that the next difference spans one
    // frame only.
    const Vec2 mouseMovement = input.MousePosition() - std::exchange(_mouse, input.MousePosition());
    if (input.Touches().empty() && !input.IsCanceled() && (input.IsButtonHeld(0) || input.IsButtonUp(0))) {
        const bool isNew = input.IsButtonDown(0);
        add({input.MousePosition(), isNew ? Vec2{} : mouseMovement, isNew, input.IsButtonUp(0)});
    }
    Tap(count == 1 ? &fingers[0] : nullptr);
    Swipe(count == 1 ? &fingers[0] : nullptr);
    Pinch(count == 2 ? &fingers[0] : nullptr, &fingers[1]);
}

void Gestures::Tap(const Finger* finger)
{
    // A second finger passes null and so spoils the tap: the one that stays is no longer new.
    _mayTap = finger && (finger->isNew || (_mayTap && finger->movement == Vec2{}));
    if (_mayTap && finger->isLifted) {
        _mayTap = false;
        onSimpleTap({finger->position, finger->position});
    }
}

void Gestures::Swipe(const Finger* finger)
{
    if (_isSwiping && (!finger || finger->isNew)) {
        _isSwiping = false;
        onSwipeEnd(_swipe);
    }
    if (!finger || finger->movement == Vec2{}) {
        return;
    }
    _swipe.position = finger->position;
    if (!std::exchange(_isSwiping, true)) {
        // A finger now at x = 110 that moved by 10 started at 100.
        _swipe.startPosition = finger->position - finger->movement;
        onSwipeStart(_swipe);
    } else {
        onSwipe(_swipe);
    }
}

void Gestures::Pinch(const Finger* first, const Finger* second)
{
    if (!first) {
        if (std::exchange(_isPinching, false)) {
            onPinchEnd(_pinch);
        }
        return;
    }
    const Vec2 apart = second->position - first->position;
    // Distance now minus distance before. Fingers at x = 100 and 200 that moved by -5 and 10 were
    // 85 apart, so way is 15 and they part.
    const float way = apart.Length() - (apart - second->movement + first->movement).Length();
    // Resting or moving side by side gives no event, but the pinch goes on.
    if (way == 0) {
        return;
    }
    _pinch.position = first->position + apart * 0.5f;
    _pinch.deltaPinch = std::abs(way);
    if (!std::exchange(_isPinching, true)) {
        _pinch.startPosition = _pinch.position;
    }
    onPinch(_pinch);
    (way < 0 ? onPinchIn : onPinchOut)(_pinch);
}

} // namespace Velmora
