/*
 * Follows the `Toggle` on the same object and animates size, colours, sprite and name to match it.
 * `Select` and `Deselect` only set that toggle; its change comes back through `OnValueChanged`,
 * which starts the animation, plays the sound and then raises the event. Both animations start
 * from `Recolor`, whose single slot kills the one under way when the toggle changes back quickly.
 */
#include "ui/older/ButtonToggle.h"

#include <stdexcept>

#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/Toggle.h"

namespace Velmora::Older {
namespace {

constexpr float animationDuration = 0.2f;

Tween Resize(LayoutElement& element, Vec2 size, float duration)
{
    return TweenTo(element, &LayoutElement::PreferredSize, &LayoutElement::SetPreferredSize, size, duration);
}

Tween FadeName(CanvasGroup& group, float alpha, float duration)
{
    return TweenTo(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, duration);
}

} // namespace

// `_element` and `_background` are used without a check and so must be set. The label, icon, name
// group and audio source are tested before use and may be missing.
void ButtonToggle::Describe(Fields& fields)
{
    fields.Required("_element", _element)("_label", _label)("_icon", _icon);
    fields.Required("_background", _background)("_nameGroup", _nameGroup)("_audioSource", _audioSource);
    fields("_normalSize", _normalSize)("_normalBackground", _normalBackground);
    fields("_normalBackgroundColor", _normalBackgroundColor)("_normalLabelColor", _normalLabelColor);
    fields("_expandedSize", _expandedSize)("_expandedBackground", _expandedBackground);
    fields("_expandedBackgroundColor", _expandedBackgroundColor)("_expandedLabelColor", _expandedLabelColor);
}

// Looks the toggle up on each call and throws where there is none, so selecting and subscribing
// throw as well.
Toggle& ButtonToggle::Toggle() const
{
    if (auto* toggle = Object().Get<Velmora::Toggle>()) {
        return *toggle;
    }
    throw std::logic_error(Object().Name() + " has no Toggle to dress");
}

bool ButtonToggle::IsSelected() const
{
    return Toggle().IsOn();
}

// Both `Initialize` and `OnFirstUpdate` come here. Removing the handler first keeps it from being
// there twice, which would play each sound and raise each event twice.
void ButtonToggle::SubscribeToEvents()
{
    UnSubscribeToEvents();
    Toggle().onChanged.Add({this, &ButtonToggle::OnValueChanged});
}

void ButtonToggle::UnSubscribeToEvents()
{
    Toggle().onChanged.Remove({this, &ButtonToggle::OnValueChanged});
}

void ButtonToggle::Select()
{
    Toggle().SetOn(true);
}

void ButtonToggle::Deselect()
{
    Toggle().SetOn(false);
}

void ButtonToggle::OnValueChanged(bool isOn)
{
    isOn ? OnSelected() : OnDeselected();
}

void ButtonToggle::OnSelected()
{
    ShowSelectedAnimation(animationDuration);
    PlaySound();
    onSelected(true);
}

void ButtonToggle::OnDeselected()
{
    ShowDeselectedAnimation(animationDuration);
    PlaySound();
    onDeselected(true);
}

void ButtonToggle::PlaySound()
{
    if (_audioSource) {
        _audioSource->Play();
    }
}

Sequence ButtonToggle::Recolor(Color background, Color label, float duration)
{
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Kill).SetTag("UI");
    sequence.Insert(0, TweenTo(*_background, &Image::GetColor, &Image::SetColor, background, duration));
    // The casts give both pointers one common type for the list; an empty one stays null and is
    // skipped.
    for (Graphic* graphic : {static_cast<Graphic*>(_label.Get()), static_cast<Graphic*>(_icon.Get())}) {
        if (graphic) {
            sequence.Insert(0, TweenTo(*graphic, &Graphic::GetColor, &Graphic::SetColor, label, duration));
        }
    }
    return sequence;
}

Sequence ButtonToggle::ShowSelectedAnimation(float duration)
{
    const Sequence sequence = Recolor(_expandedBackgroundColor, _expandedLabelColor, duration);
    sequence.Insert(0, Resize(*_element, _expandedSize, duration));
    sequence.InsertCallback(0, {this, [this] { _background->SetSprite(_expandedBackground); }});
    if (_nameGroup) {
        // The name waits until the button has nearly grown: with 0.2 seconds it fades in from 0.15
        // to 0.2.
        sequence.Insert(duration * 0.75f, FadeName(*_nameGroup, 1, duration * 0.25f));
    }
    return sequence;
}

// Runs the other way round, so the name is gone before the room for it is. With 0.2 seconds it
// fades out by 0.05, the size shrinks from 0.02 to 0.2, and the sprite changes at 0.18.
Sequence ButtonToggle::ShowDeselectedAnimation(float duration)
{
    const Sequence sequence = Recolor(_normalBackgroundColor, _normalLabelColor, duration);
    if (_nameGroup) {
        sequence.Insert(0, FadeName(*_nameGroup, 0, duration * 0.25f));
    }
    sequence.Insert(duration * 0.1f, Resize(*_element, _normalSize, duration * 0.9f));
    sequence.InsertCallback(duration * 0.9f, {this, [this] { _background->SetSprite(_normalBackground); }});
    return sequence;
}

} // namespace Velmora::Older
