#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "engine/ui/ClickFilter.h"

namespace Velmora {
class PointerEvents;
}

namespace Velmora::InputFilter {

using OnTouchHandled = Callback<void()>;
using OnTouchUnhandled = Callback<void()>;

/// Lets the player press only the object of one name while a name is set. Tutorials and dialogs wait for that
/// one button; menus lock everything while they open and close. There is one filter for the whole game, and
/// locks are not counted: who unlocks clears whatever others had set.
class FilteredInputModule : public Component, public IClickFilter {
public:
    /// Empty: no filter.
    std::string clickableObject;
    /// These may be clicked as well, but nobody is told.
    std::vector<std::string> clickableWithoutCallbackObjects;
    /// A click was swallowed, or hit nothing.
    OnTouchUnhandled onTouchUnhandled;
    /// A click has reached the object of the filter, or any object while there is no filter.
    OnTouchHandled onTouchHandled;

    static constexpr const char* nobodysName = "PERRITO_BONITO_123";
    bool isFilterEnabled() const { return !clickableObject.empty(); }
    /// The back key stands for the button of that name.
    bool IsBackButtonAllowed() const { return !isFilterEnabled() || clickableObject == "BackButton"; }
    void Lock();
    void Unlock();
    bool IsClickable(const SceneObject* target, bool pressed, bool released, bool& isMainClickable) const;

    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    ClickPass MayReceive(const SceneObject* target, bool isPressed, bool isReleased) override;
    void OnClickEnded(ClickPass pass) override;

    PointerEvents* _pointerEvents = nullptr;
};

} // namespace Velmora::InputFilter
