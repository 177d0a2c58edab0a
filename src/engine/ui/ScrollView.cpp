/*
 * Moves a content rectangle inside a viewport by dragging, by the wheel or by SetPosition. All of
 * them work on one offset, the distance between the lower left corners of both, which runs from
 * minus the hidden size to 0. Drag handlers set it directly, while the wheel only adds to the
 * velocity. OnLateUpdate then measures the finger's speed or lets the content roll on and spring
 * back, and reports a changed position.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {
namespace {

/// What is left of the speed after a second of rolling on.
constexpr float rollPerSecond = 0.135f;
/// What is left of a gap after a second.
constexpr float gapPerSecond = 0.000001f;
// Below this speed rolling stops at once instead of creeping on.
constexpr float slowest = 5;
/// Beyond an end the content follows the finger this much.
constexpr float resistance = 0.4f;

// Turns an offset into a position: with 800 hidden, offset 0 gives 0 and -600 gives 0.75. The
// threshold keeps a side on which next to nothing is hidden from dividing by almost zero.
float Along(bool isScrolled, float offset, float hidden)
{
    return isScrolled && hidden > 0.01f ? -offset / hidden : 0;
}

} // namespace

void ScrollView::Describe(Fields& fields)
{
    fields("horizontal", _isHorizontal)("vertical", _isVertical)("content", _content)("viewport", _viewport);
}

void ScrollView::Inject(Container& container)
{
    UiComponent::Inject(container);
    _content = _content ? _content : Ref<SceneObject>(Object().FindBelow("Content"));
    // Starting from the present position keeps the first frame from reporting a change that nobody
    // made.
    _lastPosition = Position();
    _lastOffset = Offset();
}

void ScrollView::Join(CanvasNode& node)
{
    node.isMask = node.isArea = true;
}

RectTransform* ScrollView::Content() const
{
    return _content ? _content->Rect() : nullptr;
}

RectTransform& ScrollView::Viewport() const
{
    return _viewport && _viewport->Rect() ? *_viewport->Rect() : *Object().Rect();
}

Vec2 ScrollView::Hidden() const
{
    const Vec2 hidden = Content() ? Content()->Size() - Viewport().Size() : Vec2{};
    return {std::max(hidden.x, 0.0f), std::max(hidden.y, 0.0f)};
}

Vec2 ScrollView::Offset() const
{
    if (!Content()) {
        return {};
    }
    const Vec3 place = _content->LocalPosition();
    // Adding the rectangle's own minimum makes the result independent of where the content's pivot
    // lies.
    return Vec2{place.x, place.y} + Content()->LocalRect().min - Viewport().LocalRect().min;
}

void ScrollView::SetOffset(Vec2 offset)
{
    // Only the difference is applied, so the content's anchors need not be known here.
    const Vec2 movement = offset - Offset();
    if (Content() && !(movement == Vec2{})) {
        Content()->SetAnchoredPosition(Content()->AnchoredPosition() + movement);
    }
}

Vec2 ScrollView::Settled(Vec2 offset) const
{
    const Vec2 hidden = Hidden();
    // What fits lies at the left and at the top.
    const float top = Content() ? std::max(Viewport().Size().y - Content()->Size().y, 0.0f) : 0;
    // Content of height 200 in a viewport of 300 is held at 100, its top at the viewport's top.
    // Content of height 1000 may lie anywhere from -700 to 0.
    return {_isHorizontal ? std::clamp(offset.x, -hidden.x, 0.0f) : offset.x,
            _isVertical ? (top > 0 ? top : std::clamp(offset.y, -hidden.y, 0.0f)) : offset.y};
}

Vec2 ScrollView::Position() const
{
    const Vec2 offset = Offset(), hidden = Hidden();
    return {Along(_isHorizontal, offset.x, hidden.x), Along(_isVertical, offset.y, hidden.y)};
}

void ScrollView::SetPosition(Vec2 position)
{
    const Vec2 offset = Offset(), hidden = Hidden();
    SetOffset({_isHorizontal && hidden.x > 0 ? -hidden.x * position.x : offset.x,
               _isVertical && hidden.y > 0 ? -hidden.y * position.y : offset.y});
    _velocity = {};
}

// ---- the finger

void ScrollView::OnPotentialDrag(PointerEvent&)
{
    StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent& event)
{
    _isDragged = event.button == 0 && IsActive();
    // The position less the movement is where the pointer was before this event, so the first
    // stretch of the drag isn't lost.
    _grip = Offset() - Viewport().ToLocal(event.position - event.movement);
}

void ScrollView::OnDrag(PointerEvent& event)
{
    if (!_isDragged) {
        return;
    }
    const Vec2 old = Offset();
    const Vec2 wanted = Viewport().ToLocal(event.position) + _grip;
    const Vec2 offset{_isHorizontal ? wanted.x : old.x, _isVertical ? wanted.y : old.y};
    const Vec2 settled = Settled(offset);
    // The part beyond an end counts for less: 50 too far shows a gap of 20.
    SetOffset(settled + (offset - settled) * resistance);
}

void ScrollView::OnEndDrag(PointerEvent&)
{
    _isDragged = false;
}

void ScrollView::OnWheel(PointerEvent& event)
{
    constexpr float speed = 400; // a step rolls about half as far
    _velocity = _velocity + (_isVertical ? Vec2{0, -speed} : Vec2{speed, 0}) * event.wheel;
}

void ScrollView::OnDisabled()
{
    _isDragged = false;
    StopMovement();
    UiComponent::OnDisabled();
}

void ScrollView::OnLateUpdate(float deltaTime)
{
    if (deltaTime > 0 && _isDragged) {
        const Vec2 speed = (Offset() - _lastOffset) / deltaTime;
        // Blending evens out jerky input: at 60 frames per second a third of the new speed is
        // taken over, from 0.05 seconds per frame on all of it. What is left when the finger lifts
        // becomes the rolling speed.
        _velocity = Lerp(_velocity, speed, std::min(deltaTime * 20, 1.0f));
    } else if (deltaTime > 0) {
        const Vec2 offset = Offset(), settled = Settled(offset);
        const Vec2 rolled = settled + _velocity * deltaTime;
        // The power of the frame time makes the slowing the same at any frame rate.
        _velocity = _velocity.Length() > slowest ? _velocity * std::pow(rollPerSecond, deltaTime) : Vec2{};
        const Vec2 gap = (offset - settled) * std::pow(gapPerSecond, deltaTime);
        // A gap closes before any rolling shows: at 60 frames per second 100 becomes about 79 in
        // one frame. Once it is under half a unit, the content rolls and is stopped at the ends.
        SetOffset(gap.Length() < 0.5f ? Settled(rolled) : settled + gap);
    }
    _lastOffset = Offset();
    if (const Vec2 position = Position(); !(position == _lastPosition)) {
        _lastPosition = position;
        onChanged(position);
    }
}

} // namespace Velmora
