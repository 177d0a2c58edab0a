#include "ui/framework/UIScrollUtils.h"

#include <algorithm>

#include "engine/RectTransform.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "engine/ui/ScrollView.h"

namespace Velmora::UI {
namespace {

using Axis = float Vec2::*;

Axis MainAxis(const ScrollView& scroll)
{
    return scroll.IsHorizontal() ? &Vec2::x : &Vec2::y;
}

/// The target in the viewport's own space.
Rect InViewport(const ScrollView& scroll, const SceneObject& target)
{
    Vec3 corners[4];
    target.Rect()->WorldCorners(corners);
    const Vec2 low = scroll.Viewport().ToLocal({corners[0].x, corners[0].y});
    const Vec2 high = scroll.Viewport().ToLocal({corners[2].x, corners[2].y});
    return {low, high - low};
}

/// The position after the content has moved by the distance.
float Moved(const ScrollView& scroll, Axis axis, float distance)
{
    const float hidden = scroll.Content()->Size().*axis - scroll.Viewport().Size().*axis;
    const float position = scroll.Position().*axis;
    return hidden > 0 ? std::clamp(position - distance / hidden, 0.0f, 1.0f) : position;
}

void SetPosition(ScrollView& scroll, Axis axis, float value)
{
    Vec2 position = scroll.Position();
    position.*axis = value;
    scroll.SetPosition(position);
}

Sequence Animate(ScrollView& scroll, Axis axis, float end, float duration, Easing ease)
{
    return scroll.GetTweens().Create().Append(
        TweenTo(
            scroll, [axis](ScrollView& moved) { return moved.Position().*axis; },
            [axis](ScrollView& moved, float value) { SetPosition(moved, axis, value); }, end, duration)
            .Ease(ease));
}

} // namespace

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

Sequence UIScrollUtils::ScrollToTop(ScrollView& scroll, const SceneObject& target, float duration)
{
    const float distance = scroll.Viewport().LocalRect().Max().y - InViewport(scroll, target).Max().y;
    return Animate(scroll, &Vec2::y, Moved(scroll, &Vec2::y, distance), duration, EasingKind::OutBack);
}

Sequence UIScrollUtils::ScrollToLeft(ScrollView& scroll, const SceneObject& target, float duration,
                                     Easing ease)
{
    const float distance = scroll.Viewport().LocalRect().Max().x - InViewport(scroll, target).Max().x;
    return Animate(scroll, &Vec2::x, Moved(scroll, &Vec2::x, distance), duration, ease);
}

Sequence UIScrollUtils::ScrollToRight(ScrollView& scroll, const SceneObject& target, float padding,
                                      float duration)
{
    const float distance = scroll.Viewport().LocalRect().min.x - (InViewport(scroll, target).min.x - padding);
    return Animate(scroll, &Vec2::x, Moved(scroll, &Vec2::x, distance), duration, EasingKind::OutBack);
}

} // namespace Velmora::UI
