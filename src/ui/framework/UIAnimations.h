#pragma once

#include "engine/tweens/Sequence.h"

namespace Velmora {
class CanvasGroup;
}

namespace Velmora::UI {

/// Ready-made ways to come and go. Each sets its first and its last state itself, so that it may be completed
/// at once or be a step of something longer.
struct UIAnimations {
    static Sequence FadeIn(CanvasGroup& group, float duration);
    /// From whatever is left of it.
    static Sequence FadeOut(CanvasGroup& group, float duration);
    static Sequence BouncyScaleIn(CanvasGroup& group, float duration, float bounciness);
    static Sequence BouncyScaleOut(CanvasGroup& group, float duration, float bounciness);
    /// Between two heights of its rectangle's anchored position. It keeps the x that it has now.
    static Sequence SlideVertical(CanvasGroup& group, float startingAnchorPos, float finalAnchorPos,
                                  float duration);
};

} // namespace Velmora::UI
