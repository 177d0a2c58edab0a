/*
 * Places a joystick where the finger goes down, lets it trail a finger that strays too far, and
 * brings it back on release. Pointer events first go through PassOn, which offers them to
 * interface elements of the world below the finger; what these do not take belongs to the
 * joystick. Once it holds a finger, _isPointerDown keeps the world out until the release. Changes
 * of place go through Play, which can wrap them in a hiding and a showing animation. Initialize
 * must run while joystick and handle are at rest, since their positions then become the ones they
 * return to.
 */
#include "ui/framework/Joystick.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/PointerPassing.h"

namespace Velmora::UI {
namespace {

// Hiding shrinks to this scale. The animation on release grows on from it, while the one on press
// sets its own start of zero.
constexpr float outOfSight = 0.0001f;

Vec2 Flat(Vec3 place)
{
    return {place.x, place.y};
}

Tween ScaleTo(CanvasGroup& group, float scale, float duration, Easing easing)
{
    return TweenTo(group.Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                   {scale, scale, scale}, duration)
        .Ease(easing);
}

Tween FadeTo(CanvasGroup& group, float alpha, float duration)
{
    return TweenTo(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, duration);
}

Callback<void()> Set(CanvasGroup& group, float alpha)
{
    // The alpha is fixed when the sequence is built and applied when the sequence gets here.
    return {&group, [&group, alpha] { group.SetAlpha(alpha); }};
}

Callback<void()> Set(CanvasGroup& group, float alpha, float scale)
{
    return {&group, [&group, alpha, scale] {
                group.SetAlpha(alpha);
                group.Object().SetLocalScale({scale, scale, scale});
            }};
}

} // namespace

// ---- the handle

void JoystickHandle::Initialize()
{
    // The handle needs a parent, and some ancestor with a RectTransform: the search goes up until
    // it finds one, and objects without one in between are skipped.
    _startPos = Object().Rect()->AnchoredPosition();
    const SceneObject* parent = Object().Parent();
    while (!parent->Rect()) {
        parent = parent->Parent();
    }
    _parentRect = parent->Rect();
}

float JoystickHandle::JoysticktRadius() const
{
    return _parentRect->Size().y * 0.5f;
}

void JoystickHandle::OnPointerDown(PointerEvent& event)
{
    // Drags are measured from this point and not from the handle's centre, so the handle does not
    // jump when it is gripped off centre.
    _pointerDownPos = _parentRect->ToLocal(event.position);
}

void JoystickHandle::OnDrag(PointerEvent& event)
{
    Vec2 way = _parentRect->ToLocal(event.position) - _pointerDownPos;
    // Shortens the way but keeps its direction: with a range of 50, a way of (60, 80) is 100 long
    // and becomes (30, 40).
    if (const float length = way.Length(); length > MovementRange()) {
        way = way * (MovementRange() / length);
    }
    Object().Rect()->SetAnchoredPosition(_startPos + way);
}

void JoystickHandle::OnPointerUp(PointerEvent&)
{
    // The event is not read, which lets the joystick pass an empty one to reset the handle.
    Object().Rect()->SetAnchoredPosition(_startPos);
}

// ---- the joystick

void JoystickPositionBehaviour::Describe(Fields& fields)
{
    // The required fields are used without a check later on; the shine and both animations may be
    // left empty.
    fields.Required("_joystick", _joystick).Required("_handle", _handle);
    fields.Required("_joystickCanvasGroup", _joystickCanvasGroup);
    fields("_alphaOnPressed", _alphaOnPressed)("_alphaOnReleased", _alphaOnReleased);
    fields("_onPressedVisibilityAnimation", _onPressedVisibilityAnimation);
    fields("_onReleasedVisibilityAnimation", _onReleasedVisibilityAnimation);
    fields("_shouldFollowPointer", _shouldFollowPointer)("_followThreshold", _followThreshold);
    fields("_followSpeedFactor", _followSpeedFactor)("_shineWhileDragging", _shineWhileDragging);
    fields("_shine", _shine)("_worldUILayerName", _worldUILayerName);
    fields("onPointerDown", onPointerDown)("onPointerUp", onPointerUp);
}

void JoystickPositionBehaviour::Inject(Container& container)
{
    container.Fill(_pointers, _types, _clock);
}

void JoystickPositionBehaviour::Initialize()
{
    _joystickInput = {};
    _defaultAnchorPos = _joystick->Rect()->AnchoredPosition();
    _parentRect = _joystick->Parent()->Rect();
    _handle->Initialize();
    for (const auto& animation : {_onPressedVisibilityAnimation, _onReleasedVisibilityAnimation}) {
        if (animation) {
            animation->Initialize();
        }
    }
    if (_shine) {
        _shine->SetActive(false);
    }
    _joystickCanvasGroup->SetAlpha(_alphaOnReleased);
    // The layer's name is looked up once, so that each pointer hit needs no more than a comparison
    // of indices.
    _worldUILayerIndex = _types->GetLayers().Of(_worldUILayerName);
    _isJoystickEnabled = true;
}

void JoystickPositionBehaviour::Dispose()
{
    for (const auto& animation : {_onPressedVisibilityAnimation, _onReleasedVisibilityAnimation}) {
        if (animation) {
            animation->Dispose();
        }
    }
}

float JoystickPositionBehaviour::JoystickRadius() const
{
    return _joystick->Rect()->Size().y * 0.5f;
}

Vec2 JoystickPositionBehaviour::InputOf(const PointerEvent& event) const
{
    // The finger's distance from the joystick in radii: 50 units away at a radius of 100 gives
    // 0.5. It is not clamped, so a finger beyond the rim gives more than 1, which is what
    // following relies on.
    return (_parentRect->ToLocal(event.position) - Flat(_joystick->LocalPosition())) / JoystickRadius();
}

void JoystickPositionBehaviour::Tick(float deltaTime)
{
    // The check of deltaTime also guards the division below.
    if (!ShouldFollowPointer() || !_isPointerDown || _joystickInput.Length() <= _followThreshold ||
        deltaTime <= 0) {
        return;
    }
    // A spring that begins anew at every step covers the same part of the way each time.
    const float x = 2 * _clock->Delta() / (_followSpeedFactor * deltaTime);
    // The share of the way that is left after this step. When both time steps are equal, a factor
    // of 2 gives x = 1 and 2 / 2.715, about 0.74, so a gap of 100 shrinks to 74. A larger factor
    // makes x smaller and the joystick slower.
    const float rest = (1 + x) / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    RectTransform& rect = *_joystick->Rect();
    rect.SetAnchoredPosition(Lerp(_followEndAnchorPos, rect.AnchoredPosition(), rest));
}

void JoystickPositionBehaviour::SetEnableJoystick(bool isEnabled)
{
    // Without this, disabling twice would raise onPointerUp twice.
    if (isEnabled == _isJoystickEnabled) {
        return;
    }
    if (!isEnabled) {
        // A set-up still waiting in the sequence must not move the joystick after it is disabled.
        // The scale is restored because the animation may stop halfway.
        _visibilitySequence->Kill();
        // With the flag cleared, the real lifting of the finger finds nothing to release and does
        // not raise onPointerUp again.
        _isPointerDown = _isHiding = false;
        _joystick->SetLocalScale({1, 1, 1});
        ReturnToRest();
        onPointerUp();
    }
    _joystickCanvasGroup->SetAlpha(isEnabled ? 1 : 0);
    _isJoystickEnabled = isEnabled;
}

// ---- what the finger does

void JoystickPositionBehaviour::OnPointerDown(PointerEvent& event)
{
    // PassOn is asked first, so elements of the world get the press even while the joystick is
    // disabled.
    if (PassOn(event, Look::Everywhere, &IPointerDownHandler::OnPointerDown) || !_isJoystickEnabled) {
        return;
    }
    _isPointerDown = true;
    onPointerDown();
    if (_shineWhileDragging && _shine) {
        _shine->SetActive(true);
    }
    // The event is captured as a copy, because the set-up may run after the hiding animation, when
    // the caller's event is gone.
    Play(_onPressedVisibilityAnimation, [this, event] { SetUpPressed(event); });
}

void JoystickPositionBehaviour::OnPointerUp(PointerEvent& event)
{
    if (!PassOn(event, Look::WhereItWas, &IPointerUpHandler::OnPointerUp)) {
        Release();
    }
}

void JoystickPositionBehaviour::OnDrag(PointerEvent& event)
{
    if (!_isJoystickEnabled || PassOn(event, Look::WhereItWas, &IDragHandler::OnDrag)) {
        return;
    }
    if (ShouldFollowPointer()) {
        _joystickInput = InputOf(event);
        const float length = _joystickInput.Length();
        // A finger at the very centre has no direction; the limit avoids dividing by zero.
        const Vec2 direction = length > 0.00001f ? _joystickInput / length : Vec2{};
        // The place from which the finger would be exactly the threshold away. With a radius of
        // 100, a threshold of 1 and the finger 150 to the right, the input is 1.5 and the target
        // lies 50 to the right. Tick does the moving.
        _followEndAnchorPos = direction * ((length - _followThreshold) * JoystickRadius()) +
                              _joystick->Rect()->AnchoredPosition();
    }
    _handle->OnDrag(event);
}

void JoystickPositionBehaviour::OnPointerEnter(PointerEvent& event)
{
    PassOn(event, Look::Everywhere, &IPointerEnterHandler::OnPointerEnter);
}

void JoystickPositionBehaviour::OnPointerExit(PointerEvent& event)
{
    PassOn(event, Look::WhereItWas, &IPointerExitHandler::OnPointerExit);
}

void JoystickPositionBehaviour::OnBeginDrag(PointerEvent& event)
{
    PassOn(event, Look::WhereItWas, &IBeginDragHandler::OnBeginDrag);
}

void JoystickPositionBehaviour::OnEndDrag(PointerEvent& event)
{
    if (!PassOn(event, Look::WhereItWas, &IEndDragHandler::OnEndDrag)) {
        Release();
    }
}

void JoystickPositionBehaviour::Release()
{
    // A finger that has dragged is let go twice: by its release and by the drag's end.
    if (!_isJoystickEnabled || !std::exchange(_isPointerDown, false)) {
        return;
    }
    PointerEvent event;
    // The handle returns and the listeners hear of it at once; only the joystick's own return
    // waits for the animation.
    _handle->OnPointerUp(event);
    Play(_onReleasedVisibilityAnimation, [this] { SetUpReleased(); });
    onPointerUp();
}

void JoystickPositionBehaviour::Play(const Ref<UIVisibilityAnimationBase>& animation,
                                     std::function<void()> setUp)
{
    if (!animation) {
        setUp();
        return;
    }
    // Replacing the sequence also drops a set-up that has not run yet, so the latest request wins.
    const Sequence sequence = _visibilitySequence.Renew(GetTweens(), Previous::Kill);
    // If the old sequence was stopped while hiding, the new one does not hide again but goes
    // straight to its change.
    if (!_isHiding) {
        sequence.AppendCallback({this, [this] { _isHiding = true; }}).Append(animation->Hide());
    }
    const auto change = [this, setUp = std::move(setUp)] {
        _isHiding = false;
        setUp();
    };
    sequence.AppendCallback({this, change}).Append(animation->Show());
}

void JoystickPositionBehaviour::SetUpPressed(PointerEvent event)
{
    const Vec2 place = _parentRect->ToLocal(event.position);
    // Moved before InputOf is asked, which measures from the joystick's place and so comes to zero
    // for a fresh press.
    _joystick->SetLocalPosition({place.x, place.y, 0});
    _joystickInput = InputOf(event);
    _handle->OnPointerDown(event);
    _joystickCanvasGroup->SetAlpha(_alphaOnPressed);
}

void JoystickPositionBehaviour::SetUpReleased()
{
    _joystickCanvasGroup->SetAlpha(_alphaOnReleased);
    ReturnToRest();
}

void JoystickPositionBehaviour::ReturnToRest()
{
    if (_shine) {
        _shine->SetActive(false);
    }
    _joystickInput = {};
    _joystick->Rect()->SetAnchoredPosition(_defaultAnchorPos);
    PointerEvent event;
    _handle->OnPointerUp(event);
}

// ---- buttons of the world

bool JoystickPositionBehaviour::FindWorldUI(Vec2 pixel, Look look)
{
    // Without a canvas from an earlier event there is nothing to return to, and the cast is
    // spared.
    if (look == Look::WhereItWas && !_worldUICanvas) {
        return false;
    }
    for (const PointerHit& hit : _pointers->Cast(pixel)) {
        // WhereItWas compares the canvas and not the object, so a finger may slide from one
        // element to another on the same canvas. Without a match the remembered object stays,
        // which is how PassOn notices that the finger has left it.
        if (hit.layer == _worldUILayerIndex && (look == Look::Everywhere || _worldUICanvas == hit.canvas)) {
            _worldUIObject = hit.object;
            _worldUICanvas = hit.canvas;
            return true;
        }
    }
    return false;
}

// True means that the world has taken the event and the caller must leave it alone; false leaves
// it to the joystick. When the finger has left an element, that element is let go first, and a
// drag then starts a press of the joystick.
template <class Handler>
bool JoystickPositionBehaviour::PassOn(PointerEvent& event, Look look, void (Handler::*call)(PointerEvent&))
{
    if (_isPointerDown) {
        return false;
    }
    if (FindWorldUI(event.position, look)) {
        if constexpr (std::is_same_v<Handler, IPointerUpHandler>) {
            // A button clicks only when the finger is over it as it lifts.
            Send(TakerOf<IPointerEnterHandler>(_worldUIObject.Get()), event,
                 &IPointerEnterHandler::OnPointerEnter);
        }
        Send(TakerOf<Handler>(_worldUIObject.Get()), event, call);
        return true;
    }
    if (_worldUIObject) {
        LeaveWorldUI(event);
        // A quick finger may be beyond the button when its drag begins.
        if constexpr (std::is_same_v<Handler, IDragHandler> || std::is_same_v<Handler, IBeginDragHandler>) {
            // Leads back into PassOn, but LeaveWorldUI has cleared the remembered object, so it
            // does not go round again.
            OnPointerDown(event);
        }
    }
    return false;
}

void JoystickPositionBehaviour::LeaveWorldUI(PointerEvent& event)
{
    // Cleared before anything is sent, so a handler that leads back here finds nothing held. The
    // exit goes out before the release, so the button no longer counts the finger as over it and
    // does not click.
    SceneObject* left = std::exchange(_worldUIObject, {}).Get();
    _worldUICanvas = nullptr;
    Send(TakerOf<IPointerExitHandler>(left), event, &IPointerExitHandler::OnPointerExit);
    Send(TakerOf<IEndDragHandler>(left), event, &IEndDragHandler::OnEndDrag);
    Send(TakerOf<IPointerUpHandler>(left), event, &IPointerUpHandler::OnPointerUp);
}

// ---- how it comes and goes

void JoystickVisibilityAnimationOnPressed::Describe(Fields& fields)
{
    TweenUIAnimation::Describe(fields);
    fields.Required("_canvasGroup", _canvasGroup)("_durationShow", _durationShow);
    fields("_durationHide", _durationHide)("_alphaOnPressed", _alphaOnPressed)("_overshoot", _overshoot);
}

Sequence JoystickVisibilityAnimationOnPressed::ShowInternal()
{
    // Starts from nothing, whatever the last animation left behind. The closing callback writes
    // the final alpha and scale outright.
    return GetTweens()
        .Create()
        .AppendCallback(Set(*_canvasGroup, 0, 0))
        .Append(ScaleTo(*_canvasGroup, 1, _durationShow, {EasingKind::OutBack, _overshoot}))
        .Join(FadeTo(*_canvasGroup, _alphaOnPressed, _durationShow))
        .AppendCallback(Set(*_canvasGroup, _alphaOnPressed, 1));
}

Sequence JoystickVisibilityAnimationOnPressed::HideInternal()
{
    return GetTweens()
        .Create()
        .Append(ScaleTo(*_canvasGroup, outOfSight, _durationHide, {EasingKind::InBack, _overshoot}))
        .Join(FadeTo(*_canvasGroup, 0, _durationHide))
        .AppendCallback(Set(*_canvasGroup, 0));
}

void JoystickVisibilityAnimationOnReleased::Describe(Fields& fields)
{
    TweenUIAnimation::Describe(fields);
    // The animation has an alpha of its own. It plays after SetUpReleased has applied the
    // joystick's, so this one remains in the end.
    fields.Required("_canvasGroup", _canvasGroup)("_alphaOnReleased", _alphaOnReleased);
}

Sequence JoystickVisibilityAnimationOnReleased::ShowInternal()
{
    // No starting values are set here: it grows from the scale and alpha it finds, as a rule those
    // that hiding and the set-up left.
    return GetTweens()
        .Create()
        .Append(ScaleTo(*_canvasGroup, 1, _duration, EasingKind::OutBack))
        .Join(FadeTo(*_canvasGroup, _alphaOnReleased, _duration))
        .AppendCallback(Set(*_canvasGroup, _alphaOnReleased));
}

Sequence JoystickVisibilityAnimationOnReleased::HideInternal()
{
    return GetTweens()
        .Create()
        .Append(ScaleTo(*_canvasGroup, outOfSight, _duration, EasingKind::InBack))
        .Join(FadeTo(*_canvasGroup, 0, _duration))
        .AppendCallback(Set(*_canvasGroup, 0));
}

} // namespace Velmora::UI
