#pragma once

#include <array>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };
enum class Key { Escape, Digit1, Digit2, Count };

/// Keeps a pressed pointer where it came down until it has clearly moved: no finger ever rests, and any
/// movement would turn a tap into a drag.
class PressHold {
public:
    void Press(Vec2 position)
    {
        _start = position;
        _isHolding = true;
    }
    void Release() { _isHolding = false; }
    Vec2 Steady(Vec2 position)
    {
        _isHolding = _isHolding && (position - _start).Length() < tolerance;
        return _isHolding ? _start : position;
    }

private:
    static constexpr float tolerance = 8;
    Vec2 _start;
    bool _isHolding = false;
};

struct Touch {
    int finger = 0;
    Vec2 position;
    Vec2 movement; // since the last frame
    TouchPhase phase = TouchPhase::Began;
    PressHold hold{};
};

/// What the player's fingers, mouse and keys do. Read once at the start of a frame and the same until its
/// end. Positions are pixels of the screen that the game sees, from its lower left corner. What is pressed
/// stands still until it has moved 8 pixels.
class Input {
public:
    /// In the order in which the fingers came down.
    const std::vector<Touch>& Touches() const { return _touches; }

    /// The first finger also moves the mouse and presses its button 0. Down and Up hold for the one frame in
    /// which it happened.
    Vec2 MousePosition() const { return _mouse; }
    bool IsMousePresent() const { return _isMousePresent; }
    bool IsButtonDown(int button) const { return _buttons[Index(button)].isDown; }
    bool IsButtonHeld(int button) const { return _buttons[Index(button)].isHeld; }
    bool IsButtonUp(int button) const { return _buttons[Index(button)].isUp; }
    /// The application lost the screen or a finger since the last frame: what comes up now was not let go by
    /// the player.
    bool IsCanceled() const { return _isCanceled; }
    float Wheel() const { return _wheel; }
    bool IsKeyDown(Key key) const { return _keys[static_cast<std::size_t>(key)]; }
    /// The left one.
    bool IsAltHeld() const { return _isAltHeld; }

    /// While somebody takes text, keys belong to him alone: nobody else sees them go down. The last one who
    /// begins has them.
    void BeginTyping(const void* taker) { _typist = taker; }
    void EndTyping(const void* taker) { _typist = _typist == taker ? nullptr : _typist; }
    bool IsTyping() const { return _typist != nullptr; }
    /// What was typed since the last frame. Keys that write nothing are in it, too: see the constants.
    const std::string& TypedText() const { return _typed; }
    static constexpr char backspace = '\b';
    static constexpr char enter = '\n';
    static constexpr char escape = '\x1B';

    // ---- from the window, a script or a test; it counts from the next frame on

    void PutFinger(int finger, Vec2 position) { _events.push_back({Event::FingerDown, finger, position}); }
    void MoveFinger(int finger, Vec2 position) { _events.push_back({Event::FingerMove, finger, position}); }
    void LiftFinger(int finger, Vec2 position) { _events.push_back({Event::FingerUp, finger, position}); }
    void MoveMouse(Vec2 position) { _events.push_back({Event::MouseMove, 0, position}); }
    void PressButton(int button, Vec2 position) { _events.push_back({Event::ButtonDown, button, position}); }
    void ReleaseButton(int button, Vec2 position) { _events.push_back({Event::ButtonUp, button, position}); }
    void TurnWheel(float steps) { _events.push_back({Event::Wheel, 0, {0, steps}}); }
    void PressKey(Key key) { _events.push_back({Event::KeyDown, static_cast<int>(key), {}}); }
    void HoldAlt(bool isHeld) { _events.push_back({Event::Alt, isHeld, {}}); }
    void Type(std::string_view text) { _awaitedText += text; }
    /// The application lost the screen: fingers that are down end as canceled, buttons come up.
    void CancelAll()
    {
        _events.clear();
        _events.push_back({Event::Cancel, 0, {}});
    }

    void BeginFrame();

private:
    struct Event {
        enum Kind {
            FingerDown,
            FingerMove,
            FingerUp,
            MouseMove,
            ButtonDown,
            ButtonUp,
            Wheel,
            KeyDown,
            Alt,
            Cancel
        };
        Kind kind;
        int which;
        Vec2 position;
    };
    struct Button {
        bool isDown = false, isHeld = false, isUp = false;
    };

    static std::size_t Index(int button) { return static_cast<std::size_t>(button); }
    /// False when the event must wait: no finger and no button can come down and go up in one frame.
    bool Apply(const Event& event);
    bool ApplyFinger(const Event& event);
    bool ApplyButton(int button, bool isPressed, Vec2 position);
    void Lose(Touch& touch);
    void Cancel();
    Touch* Find(int finger);

    std::deque<Event> _events;
    std::vector<Touch> _touches;
    std::array<Button, 3> _buttons;
    std::array<bool, static_cast<std::size_t>(Key::Count)> _keys{};
    const void* _typist = nullptr;
    std::string _awaitedText;
    std::string _typed;
    Vec2 _mouse;
    PressHold _mouseHold;
    float _wheel = 0;
    int _mouseFinger = -1;
    bool _isMousePresent = false;
    bool _isCanceled = false;
    bool _isAltHeld = false;
};

} // namespace Velmora
