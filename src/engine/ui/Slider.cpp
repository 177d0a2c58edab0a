/*
 * Keeps a number within a range and shows it through a fill and a handle. Pointer presses and
 * drags become a share of the track in Follow, which passes through SetNormalizedValue to
 * SetValue, where clamping, showing and reporting happen.
 */
#include "engine/ui/Slider.h"

#include <algorithm>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Velmora {

void Slider::Describe(Fields& fields)
{
    Widget::Describe(fields);
    fields("min", _min)("max", _max)("value", _value)("fill", _fill)("handle", _handle);
}

void Slider::Inject(Container& container)
{
    Widget::Inject(container);
    _fill = _fill ? _fill : Ref<SceneObject>(Object().FindBelow("Fill"));
    _handle = _handle ? _handle : Ref<SceneObject>(Object().FindBelow("Handle"));
    // The described value may lie outside the range. It is corrected here without calling
    // onChanged.
    _value = Clamped(_value);
    Show();
}

// The inner maximum covers a range whose ends are swapped: with min 5 and max 2 every value
// becomes 5.
float Slider::Clamped(float value) const
{
    // Comparisons with what is no number are false, so it ends up at the lower end.
    return value > _min ? std::min(value, std::max(_min, _max)) : _min;
}

void Slider::SetValue(float value)
{
    const float old = std::exchange(_value, Clamped(value));
    // Shown even if the value stays, because SetRange may have moved the ends: 5 is half of 0 to
    // 10 but a quarter of 0 to 20.
    Show();
    if (_value != old) {
        onChanged(_value);
    }
}

float Slider::NormalizedValue() const
{
    return _max > _min ? (_value - _min) / (_max - _min) : 0;
}

void Slider::SetNormalizedValue(float value)
{
    SetValue(_min + value * (_max - _min));
}

void Slider::SetRange(float min, float max)
{
    _min = min;
    _max = max;
    SetValue(_value);
}

void Slider::Show()
{
    const float part = NormalizedValue();
    Image* picture = _fill ? _fill->Get<Image>() : nullptr;
    // A filled picture is cut to the share; anything else has its right anchor moved there.
    if (picture && picture->Mode() == DrawMode::Filled) {
        picture->SetFillAmount(part);
    } else if (_fill && _fill->Rect()) {
        RectTransform& fill = *_fill->Rect();
        fill.SetAnchors(fill.AnchorMin(), {part, fill.AnchorMax().y});
        _fill->SetActive(part > 0); // rounded ends would still be seen
    }
    if (_handle && _handle->Rect()) {
        RectTransform& handle = *_handle->Rect();
        handle.SetAnchors({part, handle.AnchorMin().y}, {part, handle.AnchorMax().y});
    }
}

bool Slider::TakesDrags() const
{
    // Without a handle a drag isn't taken, so an ancestor such as a ScrollView can get it.
    return _handle && MayBeUsed();
}

void Slider::OnPointerDown(PointerEvent& event)
{
    Follow(event);
}

void Slider::OnDrag(PointerEvent& event)
{
    Follow(event);
}

void Slider::Follow(const PointerEvent& event)
{
    // The handle slides along its parent.
    const SceneObject* track = _handle ? _handle->Parent() : nullptr;
    if (track && track->Rect() && MayBeUsed()) {
        const Rect rect = track->Rect()->LocalRect();
        // On a track from -100 to 100 a pointer at 50 gives 150 / 200 = 0.75. Pointers past the
        // ends are clamped by SetValue.
        SetNormalizedValue((track->Rect()->ToLocal(event.position).x - rect.min.x) / rect.size.x);
    }
}

} // namespace Velmora
