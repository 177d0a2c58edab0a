#pragma once

#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::UI {

/// What of an element must lie inside: all of it, its pivot, or any part.
enum class CheckMode { FullyInside = 0, PivotInside = 1, PartiallyInside = 2 };

struct InsideViewportHorizontalInfo {
    bool isOutsideFromLeft = false;
    bool isOutsideFromRight = false;
    float pivotDistanceFromLeftBorder = 0;
    float pivotDistanceFromRightBorder = 0;

    bool IsInside() const { return !isOutsideFromLeft && !isOutsideFromRight; }
};

struct InsideViewportVerticalInfo {
    bool isOutsideFromTop = false;
    bool isOutsideFromBottom = false;
    float pivotDistanceFromTopBorder = 0;
    float pivotDistanceFromBottomBorder = 0;

    bool IsInside() const { return !isOutsideFromTop && !isOutsideFromBottom; }
};

/// Where elements of menus lie within others, and changes of anchors and pivots that nobody sees. All objects
/// have a rectangle.
struct UIRectUtils {
    static InsideViewportHorizontalInfo IsInsideViewportHorizontally(const SceneObject& element,
                                                                     const SceneObject& viewport,
                                                                     CheckMode mode);
    static InsideViewportVerticalInfo IsInsideViewportVertically(const SceneObject& element,
                                                                 const SceneObject& viewport, CheckMode mode);
    /// The element's pivot, from the viewport's middle.
    static Vec2 GetElementPosInViewport(const SceneObject& element, const SceneObject& viewport);
    /// Returns how far it had to move.
    static float EnsureInsideViewportPositionHorizontally(SceneObject& element, const SceneObject& viewport,
                                                          float offsetFromBorder);

    // Sizes of the element on each side of its pivot.
    static float SizeLeftPivotSide(const SceneObject& element);
    static float SizeRightPivotSide(const SceneObject& element);
    static float SizeTopPivotSide(const SceneObject& element);
    static float SizeBottomPivotSide(const SceneObject& element);

    // The element stays where it is, and as large.
    static void SetAnchors(SceneObject& element, Vec2 anchorMin, Vec2 anchorMax);
    static void SetAnchorsToLeftCenter(SceneObject& element) { SetAnchors(element, {0, 0.5f}, {0, 0.5f}); }
    static void SetAnchorsToRightCenter(SceneObject& element) { SetAnchors(element, {1, 0.5f}, {1, 0.5f}); }
    static void SetAnchorsToCenter(SceneObject& element) { SetAnchors(element, {0.5f, 0.5f}, {0.5f, 0.5f}); }
    static void SetAnchorsToTopCenter(SceneObject& element) { SetAnchors(element, {0.5f, 1}, {0.5f, 1}); }
    static void SetAnchorsToBottomCenter(SceneObject& element) { SetAnchors(element, {0.5f, 0}, {0.5f, 0}); }
    static void SetPivot(SceneObject& element, Vec2 pivot);
    /// The pivot comes to lie on another element's.
    static void SetPivotToPoint(SceneObject& element, const SceneObject& point);

    /// The element fills its parent from now on.
    static void SetAnchorsToStretchReseted(SceneObject& element);
};

} // namespace Velmora::UI
