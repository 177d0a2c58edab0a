#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace Velmora {
class Camera;
class SceneObject;
} // namespace Velmora

namespace Velmora::Pointers {

// ---- what the pointers offer

/// The hand on the screen. Points count in units of its canvas, from the middle.
struct IScreenPointerService {
    virtual ~IScreenPointerService() = default;
    /// At the middle of an element of a menu, or of an object in the building, or at its child "HandRest".
    /// The hand stays on it, however menus and view move, and is not seen while the object is switched off or
    /// gone.
    virtual void ShowScreenPointer(SceneObject* element, Vec2 offset, bool isStatic,
                                   Callback<void()> onFinished) = 0;
    virtual void HideScreenPointer(Callback<void()> onFinished) = 0;
    virtual void ShowScreenPointer(Vec2 position, Vec2 offset, bool isStatic,
                                   Callback<void()> onFinished) = 0;
    /// Drags from one point to the other, again and again.
    virtual void ShowSwipePointer(Vec2 fromPosition, Vec2 toPosition, Callback<void()> onFinished) = 0;
    /// The same between two objects, wherever they go.
    virtual void ShowSwipePointer(SceneObject& from, SceneObject& to, Callback<void()> onFinished) = 0;
    /// The hand belongs to whoever has shown it last: each show has a number of its own. 0 while it is
    /// hidden.
    virtual int CurrentShow() const = 0;
};

/// The pointer that stands in the building.
struct IWorldPointerService {
    virtual ~IWorldPointerService() = default;
    virtual void ShowWorldPointer(Vec3 worldPoint, Callback<void()> onFinished) = 0;
    /// Goes where the object goes.
    virtual void ShowWorldPointer(SceneObject& worldObject, Vec3 offset, Callback<void()> onFinished) = 0;
    virtual void HideWorldPointer(Callback<void()> onFinished) = 0;
};

/// The hands that stand in the building, beside what waits for the player.
struct IStandingHands {
    virtual ~IStandingHands() = default;
    /// One whose matter is urgent, also while it rests because another hand shows.
    virtual bool IsAnyInView() const = 0;
    /// Whether the menus leave room for a hand there.
    virtual bool IsInView(Vec3 place) const = 0;
};

// ---- what they need

struct IPointersCameraService {
    virtual ~IPointersCameraService() = default;
    virtual Camera& WorldCamera() const = 0;
    virtual float ZoomFactor() const = 0;
};

} // namespace Velmora::Pointers
