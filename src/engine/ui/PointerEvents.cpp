/*
 * Turns touches, or the mouse when there are none, into calls on the handlers under the pointer.
 * Each finger and mouse button has a Pointer that carries its press from frame to frame. An update
 * first finds what is hovered, then presses, then releases or drags; Finish ends a press after a
 * release as well as after a cancel. The click filter is asked about the wheel, presses and
 * releases, but not about hovering or a drag under way.
 */
#include "engine/ui/PointerEvents.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerPassing.h"

namespace Velmora {
namespace {

bool Contains(const std::vector<Ref<SceneObject>>& objects, const Ref<SceneObject>& object)
{
    return std::find(objects.begin(), objects.end(), object) != objects.end();
}

} // namespace

// ---- what lies under the pointer

const std::vector<PointerHit>& PointerEvents::Cast(Vec2 pixel)
{
    _hits.clear();
    for (IRaycaster* caster : _casters) {
        caster->Cast(pixel, _hits);
    }
    return _hits;
}

bool PointerEvents::IsOverMenu(Vec2 pixel, const SceneObject& menu)
{
    // Hits on the world don't count, but a hit on the menu does even when something lies in front
    // of it.
    return std::ranges::any_of(
        Cast(pixel), [&](const PointerHit& hit) { return hit.canvas && hit.object->IsBelow(menu); });
}

bool PointerEvents::IsOverCanvas(Vec2 pixel, const Canvas* canvas)
{
    const std::vector<PointerHit>& hits = Cast(pixel);
    return std::any_of(hits.begin(), hits.end(), [canvas](const PointerHit& hit) {
        return canvas ? hit.canvas == canvas : hit.canvas != nullptr;
    });
}

SceneObject* PointerEvents::ObjectAt(Vec2 pixel)
{
    const std::vector<PointerHit>& hits = Cast(pixel);
    return hits.empty() ? nullptr : hits.front().object;
}

ClickPass PointerEvents::MayReceive(const SceneObject* target, bool isPressed, bool isReleased) const
{
    // A filter is asked even when there is no target, so it has to cope with null. Without a
    // filter, null is refused.
    if (IClickFilter* filter = _filter.Get()) {
        return filter->MayReceive(target, isPressed, isReleased);
    }
    return target ? ClickPass::Awaited : ClickPass::Refused;
}

// ---- fingers and the mouse

void PointerEvents::Update(const Input& input)
{
    for (std::size_t i = 0; i < input.Touches().size(); ++i) {
        UpdateTouch(input.Touches()[i]);
    }
    // A finger moves the mouse as well: listening to both would click twice.
    if (input.Touches().empty() && input.IsMousePresent()) {
        for (int button = 0; button < 3; ++button) {
            UpdateMouse(input, button);
        }
    }
}

PointerEvents::Pointer& PointerEvents::PointerOf(int finger, int button)
{
    for (const auto& pointer : _pointers) {
        if (pointer->isInUse && pointer->event.finger == finger && pointer->event.button == button) {
            return *pointer;
        }
    }
    const auto idle = std::find_if(_pointers.begin(), _pointers.end(),
                                   [](const auto& pointer) { return !pointer->isInUse; });
    // Each Pointer has its own allocation, so a reference held by a running step survives the
    // growth of the vector. mayClick and entered need no reset here, as Finish has cleared them.
    Pointer& pointer =
        idle == _pointers.end() ? *_pointers.emplace_back(std::make_unique<Pointer>()) : **idle;
    pointer.isInUse = true;
    pointer.event = {};
    pointer.event.finger = finger;
    pointer.event.button = button;
    return pointer;
}

void PointerEvents::UpdateTouch(const Touch& touch)
{
    Pointer& pointer = PointerOf(touch.finger, 0);
    pointer.event.position = touch.position;
    pointer.event.movement = touch.movement;
    if (touch.phase == TouchPhase::Canceled) {
        Cancel(pointer);
    } else {
        // Has to come before Press and Release, which look for their targets from the hovered
        // object.
        Hover(pointer, ObjectAt(touch.position));
        const bool isPressed = touch.phase == TouchPhase::Began;
        if (isPressed) {
            Press(pointer);
        }
        if (touch.phase == TouchPhase::Ended) {
            Release(pointer);
        } else {
            Drag(pointer);
        }
    }
    // Given back after the last events are sent, so that no other finger gets this Pointer while
    // handlers still run.
    pointer.isInUse = touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
}

void PointerEvents::UpdateMouse(const Input& input, int button)
{
    const bool isUp = input.IsButtonUp(button);
    // The left button's pointer goes on while it is up, because it also carries hovering and the
    // wheel.
    if (button != 0 && !input.IsButtonHeld(button) && !isUp) {
        return;
    }
    Pointer& pointer = PointerOf(-1, button);
    // The mouse's pointers stay in use, so the position from their last update is still there to
    // subtract.
    pointer.event.movement = input.MousePosition() - pointer.event.position;
    pointer.event.position = input.MousePosition();
    if (isUp && input.IsCanceled()) {
        Cancel(pointer);
        return;
    }
    SceneObject* object = ObjectAt(pointer.event.position);
    if (button == 0) {
        Hover(pointer, object);
        Turn(pointer, input.Wheel());
    } else {
        pointer.event.hovered = object; // only one button's pointer enters and leaves
    }
    if (input.IsButtonDown(button)) {
        Press(pointer);
    }
    if (isUp) {
        Release(pointer);
    } else if (input.IsButtonHeld(button)) {
        Drag(pointer);
    }
}

void PointerEvents::Turn(Pointer& pointer, float wheel)
{
    SceneObject* target = wheel != 0 ? TakerOf<IWheelHandler>(pointer.event.hovered.Get()) : nullptr;
    if (target && MayReceive(target, true, false) != ClickPass::Refused) {
        pointer.event.wheel = wheel;
        Send(target, pointer.event, &IWheelHandler::OnWheel);
    }
}

// ---- the steps of a press

void PointerEvents::Hover(Pointer& pointer, SceneObject* object)
{
    pointer.event.hovered = object;
    // Nothing changes if nothing was entered and nothing is now, or if the innermost object is
    // still the same.
    if (pointer.entered.empty() ? !object : object && pointer.entered.front() == object) {
        return;
    }
    _left.swap(pointer.entered);
    pointer.entered.clear();
    // The whole chain of parents counts as entered. Going from one button to another in the same
    // panel, the first is left and the second entered, while the panel is in both chains and hears
    // nothing.
    for (SceneObject* entered = object; entered; entered = entered->Parent()) {
        pointer.entered.push_back(entered);
    }
    for (const Ref<SceneObject>& left : _left) {
        if (!Contains(pointer.entered, left)) {
            Send(left.Get(), pointer.event, &IPointerExitHandler::OnPointerExit);
        }
    }
    for (const Ref<SceneObject>& entered : pointer.entered) {
        if (!Contains(_left, entered)) {
            Send(entered.Get(), pointer.event, &IPointerEnterHandler::OnPointerEnter);
        }
    }
    _left.clear();
}

void PointerEvents::Press(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    event.pressPosition = event.position;
    // A right button isn't followed while it is idle, so its movement may span a long way.
    // Cleared, it can't start a drag in the update of the press.
    event.movement = {};
    event.isUsed = false;
    pointer.mayClick = true;
    SceneObject* over = event.hovered.Get();
    // A press on the selected object or on something below it keeps the selection; one over
    // nothing drops it.
    if (_selected && !(over && (_selected == over || over->IsBelow(*_selected)))) {
        _selected = nullptr;
    }

    SceneObject* target = TakerOf<IPointerDownHandler>(over);
    // What takes clicks but no presses is remembered for Release without being told now. The
    // object is also kept when the filter refuses the press, so the release asks about the same
    // one.
    event.pressed = target ? target : TakerOf<IPointerClickHandler>(over);
    if (target && MayReceive(target, true, false) != ClickPass::Refused) {
        Send(target, event, &IPointerDownHandler::OnPointerDown);
    }
    // Looked up apart from the press: on a button in a list, the button can be pressed while the
    // list waits for the drag.
    SceneObject* dragged = TakerOf<IDragHandler>(over);
    if (dragged && MayReceive(dragged, true, false) != ClickPass::Refused) {
        event.dragged = dragged;
        Send(dragged, event, &IPotentialDragHandler::OnPotentialDrag);
    }
}

void PointerEvents::Drag(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    // There is no threshold: the first movement after the press begins the drag.
    if (!event.dragged || event.movement == Vec2{}) {
        return;
    }
    if (!event.isDragging) {
        event.isUsed = false;
        Send(event.dragged.Get(), event, &IBeginDragHandler::OnBeginDrag);
        // Set after the call, so OnBeginDrag still sees isDragging as false.
        event.isDragging = true;
    }
    if (!(event.pressed == event.dragged)) {
        // Who was pressed gives way: a button in a list is not clicked by scrolling.
        Send(event.pressed.Get(), event, &IPointerUpHandler::OnPointerUp);
        event.pressed = nullptr;
        pointer.mayClick = false;
    }
    event.isUsed = false;
    Send(event.dragged.Get(), event, &IDragHandler::OnDrag);
}

void PointerEvents::Release(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    event.isUsed = false;
    // Asked once, before anything is told: a handler may change the filter.
    const ClickPass pass = MayReceive(event.pressed.Get(), false, true);
    if (pass != ClickPass::Refused) {
        Send(event.pressed.Get(), event, &IPointerUpHandler::OnPointerUp);
    }
    SceneObject* over = event.hovered.Get();
    SceneObject* clicked = TakerOf<IPointerClickHandler>(over);
    // What takes clicks here must be what was remembered at the press. If an inner object takes
    // presses and its parent clicks, the two differ and nothing is clicked. Two empty ones match,
    // so a filter hears of the end of a click on nothing as well.
    if (pointer.mayClick && event.pressed == clicked) {
        if (pass != ClickPass::Refused) {
            Send(clicked, event, &IPointerClickHandler::OnPointerClick);
        }
        if (IClickFilter* filter = _filter.Get()) {
            filter->OnClickEnded(pass);
        }
    } else if (event.isDragging && MayReceive(event.dragged.Get(), false, true) != ClickPass::Refused) {
        // The filter was asked about the dragged object, not about the receiver. The drop comes
        // before OnEndDrag, which Finish sends.
        Send(TakerOf<IDropHandler>(over), event, &IDropHandler::OnDrop);
    }
    Finish(pointer);
}

// Tells the filter of no ended click, but a running drag still gets its OnEndDrag through Finish.
void PointerEvents::Cancel(Pointer& pointer)
{
    // Leaving comes first: to a button, a release inside would be a click.
    Hover(pointer, nullptr);
    if (MayReceive(pointer.event.pressed.Get(), false, true) != ClickPass::Refused) {
        Send(pointer.event.pressed.Get(), pointer.event, &IPointerUpHandler::OnPointerUp);
    }
    Finish(pointer);
}

void PointerEvents::Finish(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    pointer.mayClick = false;
    event.pressed = nullptr;
    if (event.isDragging) {
        // During this call nobody is pressed any more, while dragged and isDragging still stand;
        // they are cleared afterwards.
        Send(event.dragged.Get(), event, &IEndDragHandler::OnEndDrag);
    }
    event.isDragging = false;
    event.dragged = nullptr;
    // Leaves everything that was entered. For a finger that is the end; the left mouse button's
    // pointer enters again at its next update if something lies under it.
    Hover(pointer, nullptr);
}

} // namespace Velmora
