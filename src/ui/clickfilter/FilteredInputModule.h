#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/ClickFilter.h"
#include "engine/ui/PointerEvent.h"

namespace Velmora {
class Input;
class PointerEvents;
} // namespace Velmora

namespace Velmora::InputFilter {

using OnTouchHandled = Callback<void()>;
using OnTouchUnhandled = Callback<void()>;

class OutsideGame;

/// Lets the player press only the object of one name while a name is set. Tutorials and dialogs wait for that
/// one button; menus lock everything while they open and close. There is one filter for the whole game, and
/// locks are not counted: who unlocks clears whatever others had set.
///
/// What a device shows over the game (`OutsideGame`) is never filtered.
class FilteredInputModule : public Component, public IClickFilter {
public:
    /// Empty: no filter.
    std::string clickableObject;
    /// These may be clicked as well, but nobody is told.
    std::vector<std::string> clickableWithoutCallbackObjects;
    /// All that the lesson at hand lets the player press, now or later; empty while there is none. Other
    /// buttons look switched off. By `clickableObject` they would flicker with each step of a lesson.
    std::vector<std::string> lessonObjects;
    /// A click was swallowed, or hit nothing.
    OnTouchUnhandled onTouchUnhandled;
    /// A click has reached the object of the filter, or any object while there is no filter.
    OnTouchHandled onTouchHandled;

    static constexpr const char* nobodysName = "PERRITO_BONITO_123";
    bool isFilterEnabled() const { return !clickableObject.empty(); }
    /// The back key stands for the button of that name.
    bool IsBackButtonAllowed() const
    {
        return _outside.empty() && (!isFilterEnabled() || clickableObject == "BackButton");
    }
    void Lock();
    void Unlock();
    bool IsHeldBackByLesson(const std::string& name) const;
    bool IsClickable(const SceneObject* target, bool pressed, bool released, bool& isMainClickable) const;

    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class OutsideGame;

    ClickPass MayReceive(const SceneObject* target, bool isPressed, bool isReleased) override;
    void OnClickEnded(ClickPass pass) override;

    PointerEvents* _pointerEvents = nullptr;
    std::vector<const OutsideGame*> _outside; // those that are shown, the newest last
};

/// On the canvas of what a device shows over the game, such as an advert or a store's sheet. While it is
/// active its buttons can be pressed whatever the game has locked, and the back key belongs to it.
class OutsideGame : public Component, public IPointerClickHandler {
public:
    static constexpr bool isFlat = true;

    SceneEvent onBack;

    void Describe(Fields& fields) override { fields("onBack", onBack); }
    void Inject(Container& container) override;
    void OnEnabled() override { _filter->_outside.push_back(this); }
    void OnDisabled() override { std::erase(_filter->_outside, this); }
    void OnUpdate(float deltaTime) override;
    /// A tap beside the buttons ends here, and the game does not hear of it.
    void OnPointerClick(PointerEvent&) override {}

private:
    FilteredInputModule* _filter = nullptr;
    Input* _input = nullptr;
    bool _isBackPressed = false;
};

} // namespace Velmora::InputFilter
