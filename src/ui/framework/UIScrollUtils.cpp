/*
 * Works out the position at which a scroll view shows a target in its middle or at an edge, then
 * goes there at once or by a sequence. The target's bounds are taken into the viewport's space,
 * the gap to the wanted place is the distance the content has to travel, and Moved turns it into a
 * position from 0 to 1. That end is fixed when a sequence is built, so later changes of layout
 * aren't followed.
 */
#include "ui/framework/UIScrollUtils.h"

#include <algorithm>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/ScrollView.h"

namespace Velmora::UI {
namespace {

using Axis = float Vec2::*;

// Just the centring methods ask for this; the edge methods each have a fixed axis.
Axis MainAxis(const ScrollView& scroll)
{
    return scroll.IsHorizontal() ? &Vec2::x : &Vec2::y;
}

Rect InViewport(const ScrollView& scroll, const SceneObject& target)
{
    return UIScrollUtils::TransformBoundsTo(&target, scroll.Viewport());
}

/// The position after the content has moved by the distance.
float Moved(const ScrollView& scroll, Axis axis, float distance)
{
    // Content moves against the position, hence the minus below. With content of 1000 in a view of
    // 400, a target 150 right of the middle gives a distance of -150 and a change of -0.25, so 0.2
    // becomes 0.45.
    const float change = UIScrollUtils::NormalizeScrollDistance(scroll, axis, distance);
    return std::clamp(scroll.Position().*axis - change, 0.0f, 1.0f);
}

/// Where the target's upper edge lies at the view's.
float TopPosition(const ScrollView& scroll, const SceneObject& target)
{
    const float distance = scroll.Viewport().LocalRect().Max().y - InViewport(scroll, target).Max().y;
    return Moved(scroll, &Vec2::y, distance);
}

void SetPosition(ScrollView& scroll, Axis axis, float value)
{
    // The whole position is read first so that the other axis keeps its value.
    Vec2 position = scroll.Position();
    position.*axis = value;
    scroll.SetPosition(position);
}

Sequence Animate(ScrollView& scroll, Axis axis, float end, float duration, Easing ease)
{
    // OutBack runs past its end before it settles, so the setter can briefly get values outside 0
    // to 1.
    return scroll.GetTweens().Create().Append(
        TweenTo(
            scroll, [axis](ScrollView& moved) { return moved.Position().*axis; },
            [axis](ScrollView& moved, float value) { SetPosition(moved, axis, value); }, end, duration)
            .Ease(ease));
}

} // namespace

Rect UIScrollUtils::TransformBoundsTo(const SceneObject* source, const RectTransform& target)
{
    if (!source) {
        return {};
    }
    Vec3 corners[4];
    source->Rect()->WorldCorners(corners);
    // The first corner seeds both bounds, since zeros would draw the origin into them. All four
    // are compared because a rotated target can have its extremes at any corner.
    Vec2 low = target.ToLocal({corners[0].x, corners[0].y});
    Vec2 high = low;
    for (const Vec3& corner : corners) {
        const Vec2 point = target.ToLocal({corner.x, corner.y});
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low, high - low};
}

float UIScrollUtils::NormalizeScrollDistance(const ScrollView& scroll, Axis axis, float distance)
{
    const float content = scroll.Content() ? scroll.Content()->Size().*axis : 0;
    // Missing content counts as size 0. Whenever nothing is hidden the result is 0, which also
    // avoids dividing by zero when both sizes are equal.
    const float hidden = content - scroll.Viewport().Size().*axis;
    return hidden > 0 ? distance / hidden : 0;
}

float UIScrollUtils::GetScrollToCenterPos(const ScrollView& scroll, const SceneObject& target)
{
    const Axis axis = MainAxis(scroll);
    const Vec2 distance = scroll.Viewport().LocalRect().Center() - InViewport(scroll, target).Center();
    return Moved(scroll, axis, distance.*axis);
}

void UIScrollUtils::ScrollToCenter(ScrollView& scroll, const SceneObject& target)
{
    SetPosition(scroll, MainAxis(scroll), GetScrollToCenterPos(scroll, target));
}

Sequence UIScrollUtils::SmoothScrollToCenter(ScrollView& scroll, const SceneObject& target, float duration)
{
    return Animate(scroll, MainAxis(scroll), GetScrollToCenterPos(scroll, target), duration,
                   EasingKind::OutBack);
}

void UIScrollUtils::ScrollToTarget(ScrollView& scroll, const SceneObject& target)
{
    SetPosition(scroll, &Vec2::y, TopPosition(scroll, target));
}

Sequence UIScrollUtils::ScrollToTop(ScrollView& scroll, const SceneObject& target, float duration)
{
    return Animate(scroll, &Vec2::y, TopPosition(scroll, target), duration, EasingKind::OutBack);
}

Sequence UIScrollUtils::ScrollToLeft(ScrollView& scroll, const SceneObject& target, float duration,
                                     Easing ease)
{
    // Right edges are compared: a target that sticks out on the right makes the content move left.
    const float distance = scroll.Viewport().LocalRect().Max().x - InViewport(scroll, target).Max().x;
    return Animate(scroll, &Vec2::x, Moved(scroll, &Vec2::x, distance), duration, ease);
}

Sequence UIScrollUtils::ScrollToRight(ScrollView& scroll, const SceneObject& target, float padding,
                                      float duration)
{
    // The padding stays free before the target: with its left edge at 300, the view's at -200 and
    // a padding of 20, the distance is -480 and the edge comes to -180.
    const float distance = scroll.Viewport().LocalRect().min.x - (InViewport(scroll, target).min.x - padding);
    return Animate(scroll, &Vec2::x, Moved(scroll, &Vec2::x, distance), duration, EasingKind::OutBack);
}

} // namespace Velmora::UI
