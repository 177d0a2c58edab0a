/*
 * Flips its state on each click and shows or hides the mark to match.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/SceneObject.h"

namespace Velmora {

void Toggle::Describe(Fields& fields)
{
    Button::Describe(fields);
    fields("on", _isOn)("mark", _mark);
}

void Toggle::Inject(Container& container)
{
    Button::Inject(container);
    if (!_mark) {
        _mark = Object().FindBelow("Mark");
    }
    // The initial state is shown without calling onChanged.
    ShowMark();
}

void Toggle::ShowMark()
{
    if (_mark) {
        _mark->SetActive(_isOn);
    }
}

void Toggle::SetOn(bool isOn)
{
    if (_isOn != isOn) {
        _isOn = isOn;
        ShowMark();
        onChanged(isOn);
    }
}

void Toggle::Click()
{
    // The state changes first, so whatever Button::Click sets off already finds the new one.
    SetOn(!_isOn);
    Button::Click();
}

} // namespace Velmora
