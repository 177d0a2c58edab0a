/*
 * Shrinks the object on a press and gives it its scale back on release, on exit or when disabled.
 * A click is handled apart from that and asks again whether the button may be used.
 */
#include "engine/ui/Button.h"

#include <utility>

#include "engine/scene/SceneObject.h"

namespace Velmora {
namespace {

constexpr float pressedScale = 0.95f;

} // namespace

void Button::Describe(Fields& fields)
{
    Widget::Describe(fields);
    fields("onClick", onClick);
}

void Button::OnDisabled()
{
    Release();
    Widget::OnDisabled();
}

void Button::OnPointerDown(PointerEvent&)
{
    // Without the first check a second press would store the shrunken scale as the resting one: 1,
    // then 0.95, then 0.9025.
    if (!_isPressed && MayBeUsed()) {
        _isPressed = true;
        _restingScale = Object().LocalScale();
        Object().SetLocalScale(_restingScale * pressedScale);
    }
}

void Button::OnPointerUp(PointerEvent&)
{
    Release();
}

void Button::OnPointerExit(PointerEvent&)
{
    Release();
}

void Button::Release()
{
    // Cleared in the same step, so an up after an exit changes nothing.
    if (std::exchange(_isPressed, false)) {
        Object().SetLocalScale(_restingScale);
    }
}

void Button::OnPointerClick(PointerEvent& event)
{
    if (event.button == 0 && MayBeUsed()) {
        Click();
    }
}

} // namespace Velmora
