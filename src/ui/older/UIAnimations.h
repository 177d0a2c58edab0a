#pragma once

#include "engine/tweens/Sequence.h"

namespace Velmora {
class CanvasGroup;
}

namespace Velmora::Older {

/// Ready-made ways to come, go and change size. Nothing changes before the sequence plays; what an animation
/// leaves alone keeps the value that it had when the animation was built.
struct UIAnimations {
    static Sequence FadeIn(CanvasGroup& group, float duration);
    static Sequence FadeOut(CanvasGroup& group, float duration);
    static Sequence BouncyScaleIn(CanvasGroup& group, float bounciness, float duration);
    static Sequence BouncyScaleOut(CanvasGroup& group, float bounciness, float duration);

    // Appearing goes between places, disappearing between distances from where the element is.
    static Sequence AppearVertical(CanvasGroup& group, float startY, float finalY, float duration);
    static Sequence AppearHorizontal(CanvasGroup& group, float startX, float finalX, float duration);
    static Sequence DisappearVertical(CanvasGroup& group, float startY, float finalY, float duration);
    static Sequence DisappearHorizontal(CanvasGroup& group, float startX, float finalX, float duration);

    static Sequence ResizeHorizontal(CanvasGroup& group, float startWidth, float finalWidth, float duration);
    static Sequence ResizeVertical(CanvasGroup& group, float startHeight, float finalHeight, float duration);
    // The size that its `LayoutElement` asks for.
    static Sequence ResizeHorizontalLayout(CanvasGroup& group, float startWidth, float finalWidth,
                                           float duration);
    static Sequence ResizeVerticalLayout(CanvasGroup& group, float startHeight, float finalHeight,
                                         float duration);

    static Sequence AppearResizingHorizontal(CanvasGroup& group, float startWidth, float finalWidth,
                                             float duration);
    static Sequence DisappearResizingHorizontal(CanvasGroup& group, float startWidth, float finalWidth,
                                                float duration);
};

} // namespace Velmora::Older
