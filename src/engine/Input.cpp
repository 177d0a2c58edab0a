/*
 * Turns events queued by the window or a script into a state that stays the same for a whole
 * frame. BeginFrame clears what held for the last frame, then applies events in order until one
 * has to wait; that one and those behind it stay queued. Fingers are steadied one by one, and one
 * of them at a time also drives the mouse and its button 0 through ApplyButton.
 */
#include "engine/Input.h"

#include <algorithm>
#include <utility>

namespace Velmora {

void Input::BeginFrame()
{
    // Ended and canceled touches were visible for one frame and go now. This also frees the
    // finger's number for a new touch.
    std::erase_if(_touches, [](const Touch& touch) {
        return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    });
    for (Touch& touch : _touches) {
        touch.phase = TouchPhase::Stationary;
        touch.movement = {};
    }
    for (Button& button : _buttons) {
        button.isDown = button.isUp = false;
    }
    _keys.fill(false);
    _isCanceled = false;
    _wheel = 0;
    _typed = _typist ? std::exchange(_awaitedText, {}) : std::string();
    _awaitedText.clear(); // nobody took it
    // A finger that comes down and goes up between two frames is seen as Began in this frame and
    // as Ended in the next.
    while (!_events.empty() && Apply(_events.front())) {
        _events.pop_front();
    }
}

bool Input::Apply(const Event& event)
{
    switch (event.kind) {
        case Event::FingerDown:
        case Event::FingerMove:
        case Event::FingerUp:
            return ApplyFinger(event);
        case Event::ButtonDown:
        case Event::ButtonUp:
            _isMousePresent = true;
            return ApplyButton(event.which, event.kind == Event::ButtonDown, event.position);
        case Event::MouseMove:
            _isMousePresent = true;
            _mouse = _mouseHold.Steady(event.position);
            break;
        case Event::Wheel:
            _wheel += event.position.y;
            break;
        case Event::Cancel:
            Cancel();
            break;
        case Event::KeyDown:
            if (_typist) {
                if (event.which == static_cast<int>(Key::Escape)) {
                    _typed += escape;
                }
                break;
            }
            _keys[static_cast<std::size_t>(event.which)] = true;
            break;
        case Event::Alt:
            _isAltHeld = event.which != 0;
            break;
    }
    return true;
}

Touch* Input::Find(int finger)
{
    const auto touch = std::find_if(_touches.begin(), _touches.end(),
                                    [finger](const Touch& candidate) { return candidate.finger == finger; });
    return touch == _touches.end() ? nullptr : &*touch;
}

bool Input::ApplyFinger(const Event& event)
{
    Touch* touch = Find(event.which);
    // A finger takes the mouse when it comes down while no other has it; -1 means that none does.
    const bool drivesMouse =
        _mouseFinger == event.which || (event.kind == Event::FingerDown && _mouseFinger < 0);
    if (event.kind == Event::FingerDown) {
        if (touch) {
            if (touch->phase == TouchPhase::Moved || touch->phase == TouchPhase::Stationary) {
                Lose(*touch); // nobody told of its end
            }
            // The old touch has to be seen as canceled and erased first. One that began in this
            // frame takes a frame longer, since it is lost only in the next.
            return false;
        }
        if (drivesMouse && _buttons[0].isUp) {
            // ApplyButton would refuse the press, and its answer is not looked at below.
            return false; // another finger has just let go of it
        }
        touch = &_touches.emplace_back();
        touch->finger = event.which;
        touch->position = event.position;
        touch->hold.Press(event.position);
    } else if (!touch) {
        return true; // it was canceled
    } else if (event.kind == Event::FingerUp && touch->phase == TouchPhase::Began) {
        // The lift waits, so that the game sees the touch begin first.
        return false;
    } else if (touch->phase != TouchPhase::Ended) {
        // Pressed at x = 100, a move to 105 is held back and adds nothing; one to 110 goes through
        // and adds the whole 10.
        const Vec2 position = touch->hold.Steady(event.position);
        touch->movement += position - touch->position;
        touch->position = position;
        if (event.kind == Event::FingerUp) {
            touch->phase = TouchPhase::Ended;
        } else if (touch->phase != TouchPhase::Began && !(touch->movement == Vec2{})) {
            touch->phase = TouchPhase::Moved;
        }
    }
    if (drivesMouse) {
        _mouse = _mouseHold.Steady(touch->position);
        if (event.kind != Event::FingerMove) {
            ApplyButton(0, event.kind == Event::FingerDown, touch->position);
            _mouseFinger = event.kind == Event::FingerDown ? event.which : -1;
        }
    }
    return true;
}

void Input::Lose(Touch& touch)
{
    touch.phase = TouchPhase::Canceled;
    if (_mouseFinger == touch.finger) {
        ApplyButton(0, false, touch.position);
        _mouseFinger = -1;
        _isCanceled = true;
    }
}

bool Input::ApplyButton(int button, bool isPressed, Vec2 position)
{
    Button& state = _buttons[Index(button)];
    // Down and up of one button exclude each other within a frame, so the later one waits.
    if (isPressed ? state.isUp : state.isDown) {
        return false;
    }
    if (isPressed) {
        _mouseHold.Press(position);
    }
    // Between Press and Release of the hold, so that a button pressed at x = 50 and let go at 53
    // comes up at 50.
    _mouse = _mouseHold.Steady(position);
    if (!isPressed) {
        _mouseHold.Release();
    }
    state.isDown = isPressed;
    // Only a held button can come up. A release that arrives after a cancel therefore goes
    // unnoticed.
    state.isUp = !isPressed && state.isHeld;
    state.isHeld = isPressed;
    return true;
}

void Input::Cancel()
{
    _isCanceled = true;
    _isAltHeld = false;
    for (Touch& touch : _touches) {
        touch.phase = TouchPhase::Canceled;
    }
    for (Button& button : _buttons) {
        // A button that was held comes up in this frame; others show nothing.
        button = {false, false, button.isHeld};
    }
    _mouseHold.Release();
    _mouseFinger = -1;
}

} // namespace Velmora
