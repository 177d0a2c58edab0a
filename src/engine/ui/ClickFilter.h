#pragma once

namespace Velmora {

class SceneObject;

/// How far a press or a click comes.
enum class ClickPass {
    Refused,
    /// The object receives it, but it is not the one that somebody waits for.
    Delivered,
    Awaited
};

/// Decides which objects may be pressed, dragged and clicked, and hears what became of each click.
struct IClickFilter {
    virtual ~IClickFilter() = default;
    /// The target is the object that would receive the event; none for a tap on nothing.
    virtual ClickPass MayReceive(const SceneObject* target, bool isPressed, bool isReleased) = 0;
    /// After the click was delivered, or refused.
    virtual void OnClickEnded(ClickPass pass) = 0;
};

} // namespace Velmora
