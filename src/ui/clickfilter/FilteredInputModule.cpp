#include "ui/clickfilter/FilteredInputModule.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"

namespace Velmora::InputFilter {

void FilteredInputModule::Inject(Container& container)
{
    container.Fill(_pointerEvents);
}

void FilteredInputModule::OnEnabled()
{
    _pointerEvents->SetFilter(this);
}

void FilteredInputModule::OnDisabled()
{
    if (_pointerEvents->Filter() == this) {
        _pointerEvents->SetFilter(nullptr);
    }
}

void FilteredInputModule::Lock()
{
    clickableObject = nobodysName;
}

void FilteredInputModule::Unlock()
{
    clickableObject.clear();
}

bool FilteredInputModule::IsClickable(const SceneObject* target, bool pressed, bool released,
                                      bool& isMainClickable) const
{
    isMainClickable = false;
    if (!target || !(pressed || released)) {
        return false;
    }
    isMainClickable = !isFilterEnabled() || target->Name() == clickableObject;
    const std::vector<std::string>& others = clickableWithoutCallbackObjects;
    return isMainClickable || std::find(others.begin(), others.end(), target->Name()) != others.end();
}

ClickPass FilteredInputModule::MayReceive(const SceneObject* target, bool isPressed, bool isReleased)
{
    bool isMainClickable = false;
    if (!IsClickable(target, isPressed, isReleased, isMainClickable)) {
        return ClickPass::Refused;
    }
    return isMainClickable ? ClickPass::Awaited : ClickPass::Delivered;
}

void FilteredInputModule::OnClickEnded(ClickPass pass)
{
    if (pass != ClickPass::Delivered) {
        // A copy: a tutorial's step sets the next step's callbacks from within its own.
        const Callback<void()> callback = pass == ClickPass::Awaited ? onTouchHandled : onTouchUnhandled;
        callback();
    }
}

} // namespace Velmora::InputFilter
