/*
 * Turns pointer events into clicks, with changes of size and tint, a sound and particles. The
 * handlers pass what the pointer does to `_press`, which knows this button as its `IPressable`; a
 * press comes back through `StartClick` and its end through `ReleaseClick`, where a valid one goes
 * on to `OnClickDetected`. Size and tint have a sequence slot each, so a new change replaces only
 * the last one of its kind. `Inject` has to run before `Initialize`, and both before the first
 * press.
 */
#include "ui/older/ButtonBase.h"

#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "ui/audio/AudioPorts.h"

namespace Velmora::Older {
namespace {

constexpr float clickAnimationDuration = 0.2f;
constexpr const char* defaultClick = "pressButton";

} // namespace

void ButtonBase::Describe(Fields& fields)
{
    fields("onClick", onClick)("onClickReleased", onClickReleased)("_background", _background);
    fields("_changeSprite", _changeSprite)("_enabledSprite", _enabledSprite);
    fields("_disabledSprite", _disabledSprite);
    fields("_changeColor", _changeColor)("_enabledColor", _enabledColor)("_disabledColor", _disabledColor);
    fields("_onClickedFx", _onClickedFx)("_useCustomSound", _useCustomSound)("_soundName", _soundName);
}

// The threshold grows with the density of the screen: at 320 dots per inch it becomes 160. Until
// then it is the 0 from the header.
void ButtonBase::Inject(Container& container)
{
    container.Fill(_clock, soundService);
    // Half an inch: further than any finger slips.
    _press.SetThreshold(container.Get<Screen>().DotsPerInch() * 0.5f);
}

void ButtonBase::Initialize()
{
    // Has to come before `SetInteractable`: with `_changeColor` on, that stores the enabled colour
    // as the one at rest, and reading the image later would overwrite it.
    if (_background) {
        _originalColor = _background->GetColor();
    }
    _parentScroll = Object().GetUpwards<ScrollView>();
    SetInteractable(true);
    _press.Reset();
    InitializeInternal();
}

void ButtonBase::Dispose()
{
    _parentScroll = nullptr;
    DisposeInternal();
}

bool ButtonBase::IsParentCanvasInteractable() const
{
    return CanvasGroup::IsInteractable(Object());
}

float ButtonBase::Now() const
{
    return _clock->GameTime();
}

// ---- what the pointer does

void ButtonBase::OnPointerDown(PointerEvent& event)
{
    event.isUsed = true;
    _press.Press(event);
}

void ButtonBase::OnPointerUp(PointerEvent& event)
{
    event.isUsed = true;
    _press.Release(event);
}

void ButtonBase::OnPointerEnter(PointerEvent& event)
{
    event.isUsed = true;
    _press.Enter();
}

void ButtonBase::OnPointerExit(PointerEvent& event)
{
    event.isUsed = true;
    _press.Leave();
}

// Without a list around it the button turns drags down, as they serve only to scroll that list.
bool ButtonBase::TakesDrags() const
{
    return static_cast<bool>(_parentScroll);
}

void ButtonBase::OnDrag(PointerEvent& event)
{
    _press.Drag(event, _parentScroll.Get());
}

void ButtonBase::OnEndDrag(PointerEvent& event)
{
    _press.EndDrag(event, _parentScroll.Get());
}

// ---- click

void ButtonBase::StartClick()
{
    _isPressedDown = true;
    ScaleTo(0.9f, EasingKind::OutQuad, clickAnimationDuration);
    // A quarter of the way to black: white becomes 0.75 in each channel. Starting from the colour
    // at rest, not the present one, keeps quick presses from getting darker and darker.
    TintTo(Lerp(_originalColor, {0, 0, 0, 1}, 0.25f), clickAnimationDuration);
}

// The flag is cleared before anything else runs, so one press is released once, even if a click
// handler ends it again. An object that is no longer active springs back but does not click.
void ButtonBase::ReleaseClick(bool isValidClick)
{
    // A mouse that only passes over the button leaves it, too.
    if (std::exchange(_isPressedDown, false)) {
        ShowClickReleasedAnimation();
        if (IsActive()) {
            OnReleased(isValidClick);
        }
    }
}

void ButtonBase::OnReleased(bool isValidClick)
{
    if (isValidClick) {
        OnClickDetected();
    }
}

// The time is stored last, so handlers of `onClick` still read the time of the click before from
// `TimeLastClick`.
void ButtonBase::OnClickDetected()
{
    ShowClickAnimation();
    onClick();
    _timeLastClick = Now();
}

void ButtonBase::PlayClickFx()
{
    if (_onClickedFx) {
        _onClickedFx->Play();
    }
    soundService->PlaySound(_useCustomSound ? _soundName : defaultClick);
}

// ---- looks

Sequence ButtonBase::ScaleTo(float scale, Easing easing, float duration)
{
    return _scaleSequence.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                        {scale, scale, scale}, duration)
                    .Ease(easing));
}

void ButtonBase::TintTo(Color color, float duration)
{
    if (_background) {
        _colorSequence.Renew(GetTweens(), Previous::Kill)
            .Append(TweenTo(*_background, &Image::GetColor, &Image::SetColor, color, duration));
    }
}

// `ReleaseClick` calls this ahead of the click, so `onClick` comes while the button is still
// springing back.
void ButtonBase::ShowClickReleasedAnimation()
{
    TintTo(_originalColor, clickAnimationDuration);
    // Also when the next press cuts it short.
    ScaleTo(1, EasingKind::OutBack, clickAnimationDuration).OnKill({this, [this] { onClickReleased(); }});
}

void ButtonBase::SetColorBackground(Color color)
{
    _originalColor = color;
    TintTo(color, 0.1f);
}

void ButtonBase::SetInteractable(bool isInteractable)
{
    _isInteractable = isInteractable;
    OnInteractableSet();
}

// The sprite needs a background, the colour does not: it is stored as the colour at rest in any
// case, and `TintTo` skips a missing image.
void ButtonBase::OnInteractableSet()
{
    if (_changeSprite && _background) {
        _background->SetSprite(_isInteractable ? _enabledSprite : _disabledSprite);
    }
    if (_changeColor) {
        SetColorBackground(_isInteractable ? _enabledColor : _disabledColor);
    }
}

// ---- while it is held

void ButtonRepeatable::Describe(Fields& fields)
{
    ButtonBase::Describe(fields);
    _clicks.Describe(fields);
    fields("_clickFxMinDelay", _clickFxMinDelay);
}

void ButtonRepeatable::StartClick()
{
    _clicks.Start();
    // Zero lets the first click of a press have its effects without waiting for those of the last
    // press.
    _timeLastClickFx = 0;
    ButtonBase::StartClick();
}

void ButtonRepeatable::OnUpdate(float)
{
    if (!IsPressedDown()) {
        return;
    }
    // `SetInteractable` leaves a press under way alone, so a button that is switched off while
    // held ends it here.
    if (!Interactable()) {
        Cancel();
    } else if (IsPointerInside() && _clicks.IsDue(Now(), TimeLastClick())) {
        OnClickDetected();
    }
}

void ButtonRepeatable::ShowClickAnimation()
{
    // The blink lasts as long as the wait between clicks, so it quickens with them.
    ScaleTo(0.95f, {EasingKind::Flash, 2}, _clicks.ClickDelay());
    if (Now() >= _timeLastClickFx + _clickFxMinDelay) {
        _timeLastClickFx = Now();
        PlayClickFx();
    }
}

} // namespace Velmora::Older
