/*
 * Flips a state on each click and shows the contents and background that belong to it. The
 * button's own click handler leads through Toggle to UpdateSwitch, and listeners are called last,
 * so they find the new state in place.
 */
#include "ui/framework/ToggleButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Velmora::UI {

void ToggleButton::Describe(Fields& fields)
{
    BaseButton::Describe(fields);
    fields("_onContent", _onContent)("_offContent", _offContent)("_onBackgroundImage", _onBackgroundImage);
    fields("_offBackgroundImage", _offBackgroundImage)("_isOn", _isOn);
}

void ToggleButton::InitializeInternal()
{
    BaseButton::InitializeInternal();
    onClick.Remove({this, &ToggleButton::OnPointerClicked}); // owners may begin anew without an end
    onClick.Add({this, &ToggleButton::OnPointerClicked});
}

void ToggleButton::DisposeInternal()
{
    BaseButton::DisposeInternal();
    onClick.Remove({this, &ToggleButton::OnPointerClicked});
}

void ToggleButton::OnPointerClicked()
{
    // Toggle has no such check, so code can still flip a disabled button.
    if (Interactable()) {
        Toggle();
    }
}

void ToggleButton::Toggle()
{
    UpdateSwitch(!_isOn);
    OnValueChanged(_isOn);
}

void ToggleButton::UpdateSwitch(bool isOn)
{
    _isOn = isOn;
    const auto show = [](SceneObject* object, bool isShown) {
        if (object) {
            object->SetActive(isShown);
        }
    };
    show(_onContent.Get(), isOn);
    show(_offContent.Get(), !isOn);
    // Without both images neither is switched, and the button keeps the background it had.
    if (_onBackgroundImage && _offBackgroundImage) {
        show(&_onBackgroundImage->Object(), isOn);
        show(&_offBackgroundImage->Object(), !isOn);
        // Presses and disabled looks then act on what is seen.
        _background = isOn ? _onBackgroundImage : _offBackgroundImage;
    }
}

} // namespace Velmora::UI
