/*
 * Moves the one hand on the canvas and decides when it is switched on. `ScreenPointerService`
 * numbers each show and activates the object, then `ScreenPointer` stores the two spots, sets the
 * animator and places the hand again on every late update, so that it follows moving targets.
 * Taps, swipes and rests share the same state: a start, an end and the part of the way covered.
 * Hiding takes a moment, and a show in the meantime wins.
 */
#include "tutorial/pointers/ScreenPointer.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/RectTransform.h"
#include "engine/tweens/Tweens.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::Pointers {

void ScreenPointer::Describe(Fields& fields)
{
    fields.Required("_pointer", _pointer).Required("_canvas", _canvas);
}

void ScreenPointer::Inject(Container& container)
{
    container.Fill(_worldToUIService);
}

Sequence ScreenPointer::StartShow(const Spot& from, const Spot& to, bool isStatic)
{
    _from = from;
    _to = to;
    _way = 0;
    _isShown = true;
    _pointer->SetBool("IsDynamic", !isStatic);
    _pointer->SetBool("IsStatic", isStatic);
    // Needs `_from`, so it comes after the assignments. The hand is turned once per show and keeps
    // that side even if its target moves on.
    Turn();
    Place();
    // Killing the previous sequence stops an earlier swipe, whose endless loop would go on
    // changing `_way`.
    return _sequence.Renew(GetTweens(), Previous::Kill).SetTag("UI");
}

void ScreenPointer::ShowPointerAt(const Spot& spot, bool isStatic, Callback<void()> callback)
{
    // Start and end are the same spot, so the hand stays there whatever `_way` says.
    StartShow(spot, spot, isStatic).AppendCallback(std::move(callback));
}

void ScreenPointer::ShowPointerOver(SceneObject* element, Vec2 offset, bool isStatic,
                                    Callback<void()> callback)
{
    if (element) {
        // On its middle the hand would hide what some buttons say.
        SceneObject* rest = element->FindBelow("HandRest", Include::Active);
        ShowPointerAt(Spot::At(rest ? *rest : *element, offset), isStatic, std::move(callback));
    } else {
        Log::Error("Unable to show pointer over null object.");
        callback(); // nobody shall wait for ever
    }
}

void ScreenPointer::ShowPointerSwipe(const Spot& from, const Spot& to, Callback<void()> onFinished)
{
    const auto setWay = [this](float way) { _way = way; };
    // Each round sets the hand back to the start, glides for one second and waits 0.4, so it
    // repeats every 1.4 seconds. The getter returns a constant 0, so no round begins where the
    // last one ended.
    StartShow(from, to, true)
        .AppendCallback({this,
                         [this] {
                             _way = 0;
                             _pointer->Play("carries");
                         }})
        .Append(TweenTo(
                    *this, [] { return 0.0f; }, setWay, 1, 1)
                    .Ease(EasingKind::InOutSine))
        .AppendInterval(0.4f)
        .LoopForever();
    // Called right away, as the loop has no end to wait for.
    onFinished();
}

Vec2 ScreenPointer::ConvertWorldToCanvasPoint(Vec3 worldPoint) const
{
    return _canvas->Object().Rect()->ToLocal({worldPoint.x, worldPoint.y}); // its pivot is its middle
}

void ScreenPointer::Hide()
{
    _isShown = false;
    _pointer->SetBool("IsVisible", false);
}

Vec2 ScreenPointer::PointOf(const Spot& spot) const
{
    // Without an object the place is already a point on the canvas. With one it is an offset from
    // the object's middle, added after the conversion.
    if (!spot.object) {
        return spot.place;
    }
    if (const RectTransform* rect = spot.object->Rect()) {
        return ConvertWorldToCanvasPoint(rect->WorldCenter()) + spot.place;
    }
    // An object without a rect stands in the building, so it goes through screen pixels first.
    const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(spot.object->Position());
    return ConvertWorldToCanvasPoint({pixel.x, pixel.y}) + spot.place;
}

void ScreenPointer::Turn()
{
    const Vec2 point = PointOf(_from);
    // The canvas counts from its middle, so its top is at half its height. On one 1920 high, a
    // point at 700 fits (940 is below 960), while at 720 the hand is flipped to hang downwards.
    const bool fitsAbove = point.y + reach < _canvas->Object().Rect()->Size().y / 2;
    _pointer->Object().SetLocalScale({IsOnRight(point) ? 1.0f : -1.0f, fitsAbove ? 1.0f : -1.0f, 1});
}

void ScreenPointer::Place()
{
    // If either end is missing the hand is hidden but not moved, and it comes back by itself once
    // both are there again.
    const bool isThere = _from.IsThere() && _to.IsThere();
    _pointer->SetBool("IsVisible", _isShown && isThere);
    if (isThere) {
        _pointer->Object().Rect()->SetAnchoredPosition(Lerp(PointOf(_from), PointOf(_to), _way));
    }
}

void ScreenPointerService::Inject(Container& container)
{
    container.Fill(_pointer, _tweens);
}

void ScreenPointerService::OnInjected()
{
    _pointer->Object().SetActive(false);
}

void ScreenPointerService::StartShow()
{
    // Counting begins at 1, which leaves 0 free to mean hidden. A caller can keep its number and
    // compare it later to see whether the hand is still its own.
    ++_showCount;
    _isShown = true;
    _pointer->Object().SetActive(true);
}

void ScreenPointerService::ShowScreenPointer(SceneObject* element, Vec2 offset, bool isStatic,
                                             Callback<void()> onFinished)
{
    // With no element the count and the hand stay as they are; the call below then logs the error
    // and calls back.
    if (element) {
        StartShow();
    }
    _pointer->ShowPointerOver(element, offset, isStatic, std::move(onFinished));
}

void ScreenPointerService::ShowScreenPointer(Vec2 position, Vec2 offset, bool isStatic,
                                             Callback<void()> onFinished)
{
    StartShow();
    _pointer->ShowPointerAt({position + offset}, isStatic, std::move(onFinished));
}

void ScreenPointerService::ShowSwipePointer(Vec2 fromPosition, Vec2 toPosition, Callback<void()> onFinished)
{
    StartShow();
    _pointer->ShowPointerSwipe({fromPosition}, {toPosition}, std::move(onFinished));
}

void ScreenPointerService::ShowSwipePointer(SceneObject& from, SceneObject& to, Callback<void()> onFinished)
{
    StartShow();
    _pointer->ShowPointerSwipe(Spot::At(from), Spot::At(to), std::move(onFinished));
}

void ScreenPointerService::HideScreenPointer(Callback<void()> onFinished)
{
    // `CurrentShow` gives 0 from here on, although the object stays active for another quarter of
    // a second.
    _isShown = false;
    _pointer->Hide();
    const auto end = [this, onFinished] {
        // Reads the flag when the time is up, not when hiding began: if somebody shows the hand
        // 0.1 seconds after this call, it stays active at 0.25. `onFinished` runs in both cases.
        _pointer->Object().SetActive(_isShown); // somebody may have shown it again
        onFinished();
    };
    _tweens->Create().SetTag("UI").AppendInterval(0.25f).AppendCallback({_pointer, end});
}

} // namespace Velmora::Pointers
