/*
 * Gives menu buttons their behaviour. Pointer events go to the press tracker, which calls back
 * into StartClick and ReleaseClick; these fire the scene events and run the animations. The press
 * and release animations share _clickSequence, so one replaces the other, and _originalColor is
 * the colour they return to. Apart from clicks, OnInteractableSet derives the looks from
 * _interactable and from what a lesson holds back.
 */
#include "ui/framework/BaseButton.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/FrameworkPorts.h"

namespace Velmora::UI {
namespace {

constexpr Color refusedColor{1, 0.42f, 0.35f, 1};

} // namespace

void BaseButton::Describe(Fields& fields)
{
    fields("onClick", onClick)("onClickReleased", onClickReleased);
    fields("onClickReleasedImmediately", onClickReleasedImmediately)("onClickStarted", onClickStarted);
    fields("_background", _background)("_interactable", _interactable);
    fields("_changeSprite", _changeSprite)("_enabledSprite", _enabledSprite);
    fields("_disabledSprite", _disabledSprite);
    fields("_changeColor", _changeColor)("_enabledColor", _enabledColor)("_disabledColor", _disabledColor);
    fields("_changeMaterial", _changeMaterial)("_enabledMaterial", _enabledMaterial);
    fields("_disabledMaterial", _disabledMaterial);
    fields("_animateOnClick", _animateOnClick)("_animateScaleOnClick", _animateScaleOnClick);
    fields("_animateColorOnClick", _animateColorOnClick);
    fields("_targetScaleTransform", _targetScaleTransform)("_targetScale", _targetScale);
    fields("_targetColor", _targetColor)("_targetColorIntensity", _targetColorIntensity);
    fields("_playCustomSound", _playCustomSound)("_soundName", _soundName)("_onClickedFx", _onClickedFx);
    fields("_forceDragDetection", _forceDragDetection)("_refusal", _refusal);
}

void BaseButton::Inject(Container& container)
{
    container.Fill(_clock, _soundService);
    // Both may be missing from the container, hence the null checks wherever they are used.
    container.FillOptional(_eventsEmitter, _filter);
}

void BaseButton::InitializeInternal()
{
    if (!_background) {
        _background = Object().Get<Image>();
    }
    if (_background) {
        // Read before any press can tint the image, as the release animation goes back to this
        // colour.
        _originalColor = _background->GetColor();
    }
    _press.Reset();
}

void BaseButton::DisposeInternal()
{
    _clickSequence->Complete();
}

void BaseButton::OnUpdate(float)
{
    // The lesson's list is plain data that announces no change, so it is polled. The exchange
    // keeps the new state and compares it with the old one, so the looks are redone only when it
    // flips.
    const bool isHeldBack = _filter && _filter->IsHeldBackByLesson(Object().Name());
    if (std::exchange(_isHeldBack, isHeldBack) != isHeldBack) {
        OnInteractableSet();
    }
}

void BaseButton::OnDisabled()
{
    _press.Vanish(ParentScroll());
}

// ---- what the pointer does

void BaseButton::OnPointerDown(PointerEvent& event)
{
    event.isUsed = true;
    _press.Press(event);
    if (!_interactable && _refusal && event.button == 0) {
        Refuse();
    }
}

void BaseButton::Refuse()
{
    _soundService->Play("error");
    // A second try replaces a rattle that still runs. The five swings take 5 * 0.06 = 0.3 seconds,
    // and the last one ends at angle 0, so the object stands straight again wherever the new
    // rattle began.
    const Sequence rattle = _refusalSequence.Renew(GetTweens(), Previous::Kill);
    for (const float angle : {16.0f, -14.0f, 10.0f, -6.0f, 0.0f}) {
        rattle.Append(TweenTo(*_refusal, &SceneObject::LocalAngles, &SceneObject::SetLocalAngles,
                              Vec3{0, 0, angle}, 0.06f));
    }
}

void BaseButton::OnPointerUp(PointerEvent& event)
{
    event.isUsed = true;
    _press.Release(event);
}

void BaseButton::OnPointerEnter(PointerEvent& event)
{
    event.isUsed = true;
    _press.Enter();
}

void BaseButton::OnPointerExit(PointerEvent& event)
{
    event.isUsed = true;
    _press.Leave();
}

ScrollView* BaseButton::ParentScroll() const
{
    ScrollView* scroll = Object().GetUpwards<ScrollView>();
    // A scroll view that isn't active counts as none: then the button takes drags only with
    // _forceDragDetection.
    return scroll && scroll->IsActive() ? scroll : nullptr;
}

bool BaseButton::TakesDrags() const
{
    return _forceDragDetection || ParentScroll();
}

void BaseButton::OnDrag(PointerEvent& event)
{
    _press.Drag(event, ParentScroll());
}

void BaseButton::OnEndDrag(PointerEvent& event)
{
    _press.EndDrag(event, ParentScroll());
}

// ---- click

void BaseButton::StartClick()
{
    if (ScrollView* scroll = ParentScroll()) {
        scroll->StopMovement();
    }
    if (_animateOnClick) {
        ShowClickDownAnimation(_clickSequence.Renew(GetTweens(), Previous::Kill));
    }
    onClickStarted();
}

void BaseButton::ReleaseClick(bool isValidClick)
{
    // The order is fixed: first this event, then for a valid click the sound and onClick, and only
    // then the release animation with onClickReleased. Handlers of onClick therefore run before
    // the button springs back.
    onClickReleasedImmediately();
    if (isValidClick) {
        DetectClick();
    }
    AnimateRelease(isValidClick);
}

void BaseButton::AnimateRelease(bool isValidClick)
{
    if (!_animateOnClick) {
        onClickReleased();
        return;
    }
    const Sequence sequence = _clickSequence.Renew(GetTweens(), Previous::Kill);
    ShowClickReleasedAnimation(sequence, isValidClick);
    // Listeners of onClickReleased wait until the button is back at rest; without an animation the
    // branch above tells them at once.
    sequence.OnComplete({this, [this] { onClickReleased(); }});
}

void BaseButton::DetectClick()
{
    ShowClickFxFeedback();
    PlaySound();
    OnClickInvoke();
    // Set after the handlers of onClick have run, so one that asks for TimeLastClick still gets
    // the time of the previous click.
    _timeLastClick = Now();
    if (_eventsEmitter) {
        _eventsEmitter->OnBaseButtonClicked(*this);
    }
}

float BaseButton::Now() const
{
    return _clock->GameTime();
}

void BaseButton::ShowClickFxFeedback()
{
    if (_onClickedFx) {
        _onClickedFx->Play();
    }
}

void BaseButton::PlayDefaultClick()
{
    _soundService->PlayDefaultClick();
}

void BaseButton::PlaySound()
{
    if (_playCustomSound) {
        _soundService->Play(_soundName);
    } else {
        _soundService->PlayDefaultClick();
    }
}

// ---- looks

SceneObject& BaseButton::ScaledObject() const
{
    return _targetScaleTransform ? *_targetScaleTransform : Object();
}

void BaseButton::AnimateScale(const Sequence& sequence, float scale, Easing easing, float duration)
{
    // Join lets the scale run beside the colour instead of after it. With the scale switched off,
    // the sequence is left as it is.
    if (_animateScaleOnClick) {
        sequence.Join(TweenTo(ScaledObject(), &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                              {scale, scale, scale}, duration)
                          .Ease(easing));
    }
}

void BaseButton::AnimateColor(const Sequence& sequence, Color color, Easing easing, float duration)
{
    if (_animateColorOnClick && _background) {
        sequence.Join(
            TweenTo(*_background, &Image::GetColor, &Image::SetColor, color, duration).Ease(easing));
    }
}

Color BaseButton::PressedColor() const
{
    // With the default black target and intensity 0.25, a white button goes to 0.75 in red, green
    // and blue. The clamp keeps content values outside 0 to 1 from overshooting either colour.
    return Lerp(_originalColor, _targetColor, std::clamp(_targetColorIntensity, 0.0f, 1.0f));
}

void BaseButton::ShowClickDownAnimation(const Sequence& sequence)
{
    AnimateScale(sequence, _targetScale, EasingKind::OutQuad, ClickAnimationDuration());
    AnimateColor(sequence, PressedColor(), EasingKind::OutQuad, ClickAnimationDuration());
}

void BaseButton::ShowClickReleasedAnimation(const Sequence& sequence, bool)
{
    // The resting scale is taken to be 1, while the resting colour is whatever _originalColor
    // holds. The unnamed flag means that a valid click and an abandoned press spring back alike;
    // an override can tell them apart.
    AnimateScale(sequence, 1, ReleaseEasing(), ClickAnimationDuration());
    AnimateColor(sequence, _originalColor, EasingKind::OutQuad, ClickAnimationDuration());
}

void BaseButton::Pulse(const Sequence& sequence, float duration)
{
    AnimateScale(sequence, _targetScale, {EasingKind::Flash, 2}, duration);
    AnimateColor(sequence, PressedColor(), {EasingKind::Flash, 2}, duration);
}

void BaseButton::SetInteractable(bool isInteractable)
{
    _interactable = isInteractable;
    OnInteractableSet();
}

void BaseButton::OnInteractableSet()
{
    RefreshRefusal();
    if (!_background) {
        return;
    }
    // A lesson changes only the looks: _interactable stays as it was, so the button regains its
    // former look when the lesson lets go of it.
    const bool looksEnabled = _interactable && !_isHeldBack;
    if (_changeSprite) {
        _background->SetSprite(looksEnabled ? _enabledSprite : _disabledSprite);
    }
    if (_changeColor) {
        // Goes through SetColorBackground and not straight to the image, so that _originalColor
        // follows and the next release doesn't bring back the old colour.
        SetColorBackground(looksEnabled ? _enabledColor : _disabledColor);
    }
    if (_changeMaterial) {
        _background->SetMaterial(looksEnabled ? _enabledMaterial : _disabledMaterial);
    }
}

void BaseButton::RefreshRefusal()
{
    // Such as a price that is too high.
    if (Label* reason = _refusal ? _refusal->Get<Label>() : nullptr) {
        // Taken only once, before the first red is set. On a later call the label may already be
        // red, and reading it again would make red its normal colour.
        if (!_refusalColor) {
            _refusalColor = reason->GetColor();
        }
        reason->SetColor(_interactable ? *_refusalColor : refusedColor);
    }
}

void BaseButton::SetColorBackground(Color color)
{
    // A running click animation still heads for a colour derived from the old _originalColor, and
    // would paint over the new one if it weren't finished first.
    _clickSequence->Complete();
    if (!_background) {
        Log::Error("No background assigned for {}", Object().Name());
        return;
    }
    _originalColor = color;
    _background->SetColor(color);
}

} // namespace Velmora::UI
