#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"

namespace Velmora {

class SceneObject;

/// What a finger or the mouse does to the component that receives it.
struct PointerEvent {
    /// The finger, or -1 for the mouse.
    int finger = -1;
    /// 0 for fingers and the left mouse button.
    int button = 0;
    /// Pixels of the screen, from its lower left corner.
    Vec2 position;
    Vec2 movement; // since the last frame
    Vec2 pressPosition;
    /// The object that the pointer is over now; none over nothing.
    Ref<SceneObject> hovered;
    /// The object that took the press, while it is down, and the one that takes the drag.
    Ref<SceneObject> pressed;
    Ref<SceneObject> dragged;
    bool isDragging = false;
    /// Steps of the mouse's wheel since the last frame, upwards.
    float wheel = 0;
    /// For receivers to mark; the engine only passes it on.
    bool isUsed = false;
};

// A component takes pointer events by implementing these. An event goes to the object under the pointer or,
// if nothing there takes it, to the nearest ancestor that does.

struct IPointerDownHandler {
    virtual ~IPointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
/// Wherever the pointer is by then.
struct IPointerUpHandler {
    virtual ~IPointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
/// Pressed and released over the same object, without a drag in between.
struct IPointerClickHandler {
    virtual ~IPointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
/// Also told when the pointer comes over something below the object, as long as it was not there before.
struct IPointerEnterHandler {
    virtual ~IPointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExitHandler {
    virtual ~IPointerExitHandler() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
/// Pressed on something that takes drags. Whether a drag follows is open.
struct IPotentialDragHandler {
    virtual ~IPotentialDragHandler() = default;
    virtual void OnPotentialDrag(PointerEvent& event) = 0;
};
struct IDragHandler {
    virtual ~IDragHandler() = default;
    /// False leaves the drag to the next ancestor that takes drags.
    virtual bool TakesDrags() const { return true; }
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct IBeginDragHandler {
    virtual ~IBeginDragHandler() = default;
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct IEndDragHandler {
    virtual ~IEndDragHandler() = default;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};
struct IWheelHandler {
    virtual ~IWheelHandler() = default;
    virtual void OnWheel(PointerEvent& event) = 0;
};
/// Something was let go over this object.
struct IDropHandler {
    virtual ~IDropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};

} // namespace Velmora
