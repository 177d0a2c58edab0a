#pragma once

#include "engine/base/Math.h"
#include "engine/tweens/Easing.h"
#include "engine/tweens/Sequence.h"

namespace Velmora {
class RectTransform;
class ScrollView;
class SceneObject;
} // namespace Velmora

namespace Velmora::UI {

/// Brings a part of a scroll view's content into sight, at once or in so many seconds. Positions run from 0
/// to 1 along the side that the view scrolls. Content that fits into its view stays where it is.
struct UIScrollUtils {
    /// The bounds of an object in the space of another rectangle; nothing at its origin without an object.
    static Rect TransformBoundsTo(const SceneObject* source, const RectTransform& target);
    /// How far the position changes when the content moves by the distance.
    static float NormalizeScrollDistance(const ScrollView& scroll, float Vec2::*axis, float distance);

    static void ScrollToCenter(ScrollView& scroll, const SceneObject& target);
    static float GetScrollToCenterPos(const ScrollView& scroll, const SceneObject& target);
    static Sequence SmoothScrollToCenter(ScrollView& scroll, const SceneObject& target, float duration);
    /// Edge to edge: the target's upper one comes to the view's, its right one, or its left one.
    static void ScrollToTarget(ScrollView& scroll, const SceneObject& target);
    static Sequence ScrollToTop(ScrollView& scroll, const SceneObject& target, float duration);
    static Sequence ScrollToLeft(ScrollView& scroll, const SceneObject& target, float duration, Easing ease);
    static Sequence ScrollToRight(ScrollView& scroll, const SceneObject& target, float padding,
                                  float duration);
};

} // namespace Velmora::UI
