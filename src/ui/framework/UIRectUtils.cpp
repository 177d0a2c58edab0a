/*
 * Measures elements against a viewport one axis at a time, and changes anchors and pivots while
 * holding the element in place. Positions count from the viewport's middle, so its borders lie at
 * plus and minus half its size, and an element's size is split at its pivot into two parts. The
 * border checks feed the shift into view.
 */
#include "ui/framework/UIRectUtils.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::UI {
namespace {

/// An element along one axis: its pivot from the viewport's middle, and its size to both sides of it.
struct Span {
    // low and high are lengths on either side of the pivot, not coordinates; half is half of the
    // viewport's size.
    float place, low, high, half;

    // In a viewport 400 wide, an element 100 wide with its centred pivot at -170 has edges at -220
    // and -120. It is below for FullyInside, as -220 < -200, but not for the other modes. An edge
    // exactly on the border counts as inside.
    bool IsBelow(CheckMode mode) const { return place + Side(mode, -low, high) < -half; }
    bool IsAbove(CheckMode mode) const { return place + Side(mode, high, -low) > half; }

private:
    // The first value is the edge towards the tested border, the second the opposite edge: once
    // that one is past it, no part is left inside.
    static float Side(CheckMode mode, float nearest, float farthest)
    {
        switch (mode) {
            case CheckMode::FullyInside:
                return nearest;
            case CheckMode::PivotInside:
                return 0;
            default:
                return farthest;
        }
    }
};

} // namespace

Vec2 UIRectUtils::GetElementPosInViewport(const SceneObject& element, const SceneObject& viewport)
{
    const Vec3 pixel = element.Position();
    // Taking off the local centre makes the middle the origin, whatever the viewport's pivot.
    return viewport.Rect()->ToLocal({pixel.x, pixel.y}) - viewport.Rect()->LocalRect().Center();
}

InsideViewportHorizontalInfo UIRectUtils::IsInsideViewportHorizontally(const SceneObject& element,
                                                                       const SceneObject& viewport,
                                                                       CheckMode mode)
{
    const Span span{GetElementPosInViewport(element, viewport).x, SizeLeftPivotSide(element),
                    SizeRightPivotSide(element), viewport.Rect()->Size().x / 2};
    // The distances are signed and turn negative once the pivot is past that border.
    return {span.IsBelow(mode), span.IsAbove(mode), span.half + span.place, span.half - span.place};
}

InsideViewportVerticalInfo UIRectUtils::IsInsideViewportVertically(const SceneObject& element,
                                                                   const SceneObject& viewport,
                                                                   CheckMode mode)
{
    const Span span{GetElementPosInViewport(element, viewport).y, SizeBottomPivotSide(element),
                    SizeTopPivotSide(element), viewport.Rect()->Size().y / 2};
    return {span.IsAbove(mode), span.IsBelow(mode), span.half - span.place, span.half + span.place};
}

float UIRectUtils::EnsureInsideViewportPositionHorizontally(SceneObject& element, const SceneObject& viewport,
                                                            float offsetFromBorder)
{
    const InsideViewportHorizontalInfo info =
        IsInsideViewportHorizontally(element, viewport, CheckMode::FullyInside);
    const float missingLeft =
        SizeLeftPivotSide(element) + offsetFromBorder - info.pivotDistanceFromLeftBorder;
    const float missingRight =
        SizeRightPivotSide(element) + offsetFromBorder - info.pivotDistanceFromRightBorder;
    // With 50 left of the pivot, an offset of 10 and the pivot 30 from the border, the element
    // moves right by 30. The left side goes first, so an element too wide for both keeps its left
    // edge in view.
    const float shift = missingLeft > 0 ? missingLeft : missingRight > 0 ? -missingRight : 0;
    RectTransform& rect = *element.Rect();
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{shift, 0});
    return shift;
}

float UIRectUtils::SizeLeftPivotSide(const SceneObject& element)
{
    return element.Rect()->Size().x * element.Rect()->Pivot().x;
}

float UIRectUtils::SizeRightPivotSide(const SceneObject& element)
{
    return element.Rect()->Size().x * (1 - element.Rect()->Pivot().x);
}

float UIRectUtils::SizeTopPivotSide(const SceneObject& element)
{
    return element.Rect()->Size().y * (1 - element.Rect()->Pivot().y);
}

float UIRectUtils::SizeBottomPivotSide(const SceneObject& element)
{
    return element.Rect()->Size().y * element.Rect()->Pivot().y;
}

void UIRectUtils::SetAnchors(SceneObject& element, Vec2 anchorMin, Vec2 anchorMax)
{
    // Both are read before the anchors change, as that can alter them. The local z ends at 0, here
    // and in the two methods below.
    const Vec2 size = element.Rect()->Size();
    const Vec3 place = element.LocalPosition();
    element.Rect()->SetAnchors(anchorMin, anchorMax);
    element.Rect()->SetSize(size);
    element.SetLocalPosition({place.x, place.y, 0});
}

void UIRectUtils::SetAnchorsToStretchReseted(SceneObject& element)
{
    element.Rect()->FillParent();
    // Read after filling the parent, so the new place is kept and just z is flattened.
    const Vec3 place = element.LocalPosition();
    element.SetLocalPosition({place.x, place.y, 0});
}

void UIRectUtils::SetPivot(SceneObject& element, Vec2 pivot)
{
    // The position follows the pivot: from 0 to 0.5 on a width of 200 it moves by 100, and the
    // rectangle stays put, given a scale of 1 and no rotation.
    const Vec2 shift = (pivot - element.Rect()->Pivot()) * element.Rect()->Size();
    const Vec3 place = element.LocalPosition();
    element.Rect()->SetPivot(pivot);
    element.SetLocalPosition({place.x + shift.x, place.y + shift.y, 0});
}

void UIRectUtils::SetPivotToPoint(SceneObject& element, const SceneObject& point)
{
    // A point 50 right of the middle of an element 200 wide gives 0.25 + 0.5 = 0.75. Neither side
    // of the element may be 0.
    SetPivot(element, GetElementPosInViewport(point, element) / element.Rect()->Size() + Vec2{0.5f, 0.5f});
}

} // namespace Velmora::UI
