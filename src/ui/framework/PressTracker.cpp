/*
 * Turns pointer events into the start and end of a click, and hands the finger over to a scroll
 * view once it drags. A press counts as a click only if it is released inside, without a drag, on
 * a button that is still interactable.
 */
#include "ui/framework/PressTracker.h"

#include "engine/ui/ScrollView.h"

namespace Velmora::UI {

void PressTracker::Let(bool isValidClick)
{
    // Cleared first, so the button no longer counts as pressed while it handles the release.
    _isPressed = false;
    _button.ReleaseClick(isValidClick);
}

void PressTracker::Press(const PointerEvent& event)
{
    if (event.button == 0 && _button.IsInteractable() && !_isPressed) {
        _movement = {};
        _isPressed = true;
        _button.StartClick();
    }
}

void PressTracker::Release(const PointerEvent& event)
{
    if (event.button == 0 && _isPressed) {
        Let(_button.IsInteractable() && _isInside && !_isDragging);
    }
}

void PressTracker::Leave()
{
    if (_isInside) {
        _isInside = false;
        Let(false);
    }
}

void PressTracker::Cancel()
{
    if (_isPressed) {
        Let(false);
    }
}

void PressTracker::Vanish(ScrollView* scroll)
{
    Cancel();
    PointerEvent end;
    EndDrag(end, scroll);
}

bool PressTracker::Drag(PointerEvent& event, ScrollView* scroll)
{
    if (event.button != 0) {
        return false;
    }
    bool isStarting = false;
    if (!_isDragging) {
        _movement += event.movement;
        // Movements add up as a vector, so going out and back cancels out: (6, 0) and (0, 8) make
        // 10. Outside the button, or on a disabled one, any movement starts the drag.
        isStarting = !_isInside || _movement.Length() >= _threshold || !_button.IsInteractable();
        if (!isStarting) {
            return false;
        }
        _isDragging = true;
        Let(false);
        if (scroll) {
            scroll->OnBeginDrag(event);
        }
    }
    if (scroll) {
        scroll->OnDrag(event);
    }
    return isStarting;
}

bool PressTracker::EndDrag(PointerEvent& event, ScrollView* scroll)
{
    const bool wasDragging = _isDragging && event.button == 0;
    if (wasDragging && scroll) {
        scroll->OnEndDrag(event);
    }
    _isDragging = _isDragging && event.button != 0;
    return wasDragging;
}

} // namespace Velmora::UI
