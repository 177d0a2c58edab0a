#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace Velmora {

class Input;

struct Gesture {
    /// Where the finger lay before it moved.
    Vec2 startPosition;
    /// Of a pinch: the middle between the fingers.
    Vec2 position;
    /// How much nearer to each other or farther apart the fingers are than a frame ago, in pixels; never
    /// negative.
    float deltaPinch = 0;
};

/// Tells what fingers mean: one taps or swipes, two pinch. The mouse is a finger while its left button is
/// held. Another finger ends a swipe, and the one that stays after a pinch begins a new one, so that nothing
/// jumps.
class Gestures {
public:
    /// A finger has come and gone without moving, and without another one.
    Event<const Gesture&> onSimpleTap;
    Event<const Gesture&> onSwipeStart;
    Event<const Gesture&> onSwipe;
    Event<const Gesture&> onSwipeEnd;
    /// The fingers come closer, or part.
    Event<const Gesture&> onPinchIn;
    Event<const Gesture&> onPinchOut;
    /// Before either of them.
    Event<const Gesture&> onPinch;
    Event<const Gesture&> onPinchEnd;

    /// Once per frame.
    void Update(const Input& input);

private:
    struct Finger {
        Vec2 position, movement;
        bool isNew = false, isLifted = false;
    };

    void Tap(const Finger* finger);
    void Swipe(const Finger* finger);
    void Pinch(const Finger* first, const Finger* second);

    Gesture _swipe;
    Gesture _pinch;
    bool _mayTap = false;
    bool _isSwiping = false;
    bool _isPinching = false;
    Vec2 _mouse;
};

} // namespace Velmora
