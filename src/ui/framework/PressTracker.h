#pragma once

#include "engine/base/Math.h"

namespace Velmora {
class ScrollView;
struct PointerEvent;
} // namespace Velmora

namespace Velmora::UI {

/// What a press does to a button.
struct IPressable {
    virtual ~IPressable() = default;
    virtual bool IsInteractable() const = 0;
    virtual void StartClick() = 0;
    virtual void ReleaseClick(bool isValidClick) = 0;
};

/// Tells a click from everything else that a finger does to a button: it may leave, or turn out to scroll the
/// list that the button stands in. Of a mouse only the left button counts.
class PressTracker {
public:
    /// The threshold is how far the finger may move in a click, in pixels.
    PressTracker(IPressable& button, float threshold) : _button(button), _threshold(threshold) {}
    void SetThreshold(float pixels) { _threshold = pixels; }

    void Press(const PointerEvent& event);
    void Release(const PointerEvent& event);
    void Enter() { _isInside = true; }
    void Leave();
    /// The scroll view takes over once the finger has moved far enough. True when that happens now.
    bool Drag(PointerEvent& event, ScrollView* scroll);
    /// True when there was a drag.
    bool EndDrag(PointerEvent& event, ScrollView* scroll);
    /// No click, whatever comes.
    void Cancel();
    /// The button goes from under the finger, and hears no more of it.
    void Vanish(ScrollView* scroll);
    void Reset() { _isDragging = false; }

    bool IsPressed() const { return _isPressed; }
    bool IsInside() const { return _isInside; }
    bool IsDragging() const { return _isDragging; }

private:
    void Let(bool isValidClick);

    IPressable& _button;
    float _threshold;
    Vec2 _movement; // since the press
    bool _isPressed = false;
    bool _isInside = false;
    bool _isDragging = false;
};

} // namespace Velmora::UI
