/*
 * Builds the tween sequences with which menus fade, scale, move and resize their elements. Most
 * movements share one path: a Trait says which property changes, a Way holds its start and final
 * value, and Change turns both into a sequence. Appear and Disappear add the fade and switch the
 * object on or off. Callers get the sequence back and can join or append it to others.
 */
#include "ui/older/UIAnimations.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutElement.h"

namespace Velmora::Older {
namespace {

/// What an animation changes of an element besides its opacity.
struct Trait {
    // Plain function pointers, so one Change can serve position, size and layout size alike.
    Vec2 (*get)(CanvasGroup&);
    void (*set)(CanvasGroup&, Vec2);
};

constexpr Trait place{[](CanvasGroup& group) { return group.Object().Rect()->AnchoredPosition(); },
                      [](CanvasGroup& group, Vec2 to) { group.Object().Rect()->SetAnchoredPosition(to); }};
constexpr Trait size{[](CanvasGroup& group) { return group.Object().Rect()->SizeDelta(); },
                     [](CanvasGroup& group, Vec2 to) { group.Object().Rect()->SetSizeDelta(to); }};
// Both functions use the LayoutElement without a check, so the object must have one. TabButton
// looks for it before it picks the layout variant.
constexpr Trait layoutSize{
    [](CanvasGroup& group) { return group.Object().Get<LayoutElement>()->PreferredSize(); },
    [](CanvasGroup& group, Vec2 to) { group.Object().Get<LayoutElement>()->SetPreferredSize(to); }};

struct Way {
    Vec2 start, final;
};

// Changes x and holds y at its present value. That value is read when the sequence is built, so a
// change of y made in the meantime is overwritten while this runs.
Way Horizontal(Vec2 now, float start, float final)
{
    return {{start, now.y}, {final, now.y}};
}

Way Vertical(Vec2 now, float start, float final)
{
    return {{now.x, start}, {now.x, final}};
}

Tween Fade(CanvasGroup& group, float alpha, float duration)
{
    return TweenTo(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, duration);
}

Tween Scale(CanvasGroup& group, float scale, float duration)
{
    return TweenTo(group.Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                   {scale, scale, scale}, duration);
}

Callback<void()> SetActive(CanvasGroup& group, bool isActive)
{
    // The group is captured by reference and must still exist when the callback runs.
    return {&group, [&group, isActive] { group.Object().SetActive(isActive); }};
}

Callback<void()> SetAlpha(CanvasGroup& group, float alpha)
{
    return {&group, [&group, alpha] { group.SetAlpha(alpha); }};
}

Callback<void()> SetScale(CanvasGroup& group, float scale)
{
    return {&group, [&group, scale] { group.Object().SetLocalScale({scale, scale, scale}); }};
}

Sequence Change(CanvasGroup& group, const Trait& trait, const Way& way, float duration)
{
    return group.GetTweens()
        .Create()
        .AppendCallback({&group, [&group, set = trait.set, start = way.start] { set(group, start); }})
        .Append(TweenTo(group, trait.get, trait.set, way.final, duration));
}

Sequence Appear(CanvasGroup& group, const Trait& trait, const Way& way, float duration)
{
    // What is prepended last runs first: the object is switched on, alpha goes to 0, the start
    // value is set, and then fade and change run together. The element thus doesn't flash up at
    // full opacity.
    return Change(group, trait, way, duration)
        .Join(Fade(group, 1, duration))
        .PrependCallback(SetAlpha(group, 0))
        .PrependCallback(SetActive(group, true));
}

Sequence Disappear(CanvasGroup& group, const Trait& trait, const Way& way, float duration)
{
    // Begins at full opacity, whatever the alpha was, and switches the object off only after the
    // fade. The changed property keeps its final value; nothing puts it back.
    return Change(group, trait, way, duration)
        .Join(Fade(group, 0, duration))
        .PrependCallback(SetAlpha(group, 1))
        .AppendCallback(SetActive(group, false));
}

} // namespace

Sequence UIAnimations::FadeIn(CanvasGroup& group, float duration)
{
    // Unlike Appear, this doesn't reset alpha to 0. An element caught at 0.4 goes on from there to
    // 1 without a jump.
    return group.GetTweens().Create().AppendCallback(SetActive(group, true)).Append(Fade(group, 1, duration));
}

Sequence UIAnimations::FadeOut(CanvasGroup& group, float duration)
{
    return group.GetTweens()
        .Create()
        .Append(Fade(group, 0, duration))
        .AppendCallback(SetActive(group, false));
}

Sequence UIAnimations::BouncyScaleIn(CanvasGroup& group, float bounciness, float duration)
{
    return group.GetTweens()
        .Create()
        .AppendCallback(SetActive(group, true))
        .AppendCallback(SetScale(group, 0))
        .Append(Scale(group, 1, duration).Ease({EasingKind::OutBack, bounciness}));
}

Sequence UIAnimations::BouncyScaleOut(CanvasGroup& group, float bounciness, float duration)
{
    return group.GetTweens()
        .Create()
        .AppendCallback(SetScale(group, 1))
        .Append(Scale(group, 0, duration).Ease({EasingKind::InBack, bounciness}))
        .AppendCallback(SetActive(group, false));
}

Sequence UIAnimations::AppearVertical(CanvasGroup& group, float startY, float finalY, float duration)
{
    // Start and final are absolute positions here, while DisappearVertical takes distances from
    // the present one.
    return Appear(group, place, Vertical(place.get(group), startY, finalY), duration);
}

Sequence UIAnimations::AppearHorizontal(CanvasGroup& group, float startX, float finalX, float duration)
{
    return Appear(group, place, Horizontal(place.get(group), startX, finalX), duration);
}

Sequence UIAnimations::DisappearVertical(CanvasGroup& group, float startY, float finalY, float duration)
{
    const Vec2 now = place.get(group);
    // An element at y = 100 with startY 0 and finalY -50 moves from 100 to 50. It stays at 50, so
    // the same call would next lead from 50 to 0 unless the position is set anew.
    return Disappear(group, place, Vertical(now, now.y + startY, now.y + finalY), duration);
}

Sequence UIAnimations::DisappearHorizontal(CanvasGroup& group, float startX, float finalX, float duration)
{
    const Vec2 now = place.get(group);
    // As in the vertical case, both values are added to the position at the time of the call, not
    // at the time the sequence plays.
    return Disappear(group, place, Horizontal(now, now.x + startX, now.x + finalX), duration);
}

Sequence UIAnimations::ResizeHorizontal(CanvasGroup& group, float startWidth, float finalWidth,
                                        float duration)
{
    // Jumps to startWidth first, whatever the width is now, and leaves opacity and active state
    // alone.
    return Change(group, size, Horizontal(size.get(group), startWidth, finalWidth), duration);
}

Sequence UIAnimations::ResizeVertical(CanvasGroup& group, float startHeight, float finalHeight,
                                      float duration)
{
    return Change(group, size, Vertical(size.get(group), startHeight, finalHeight), duration);
}

Sequence UIAnimations::ResizeHorizontalLayout(CanvasGroup& group, float startWidth, float finalWidth,
                                              float duration)
{
    // Sets the preferred size instead of the rectangle's own, for elements whose size a layout
    // decides.
    return Change(group, layoutSize, Horizontal(layoutSize.get(group), startWidth, finalWidth), duration);
}

Sequence UIAnimations::ResizeVerticalLayout(CanvasGroup& group, float startHeight, float finalHeight,
                                            float duration)
{
    return Change(group, layoutSize, Vertical(layoutSize.get(group), startHeight, finalHeight), duration);
}

Sequence UIAnimations::AppearResizingHorizontal(CanvasGroup& group, float startWidth, float finalWidth,
                                                float duration)
{
    return Appear(group, size, Horizontal(size.get(group), startWidth, finalWidth), duration);
}

Sequence UIAnimations::DisappearResizingHorizontal(CanvasGroup& group, float startWidth, float finalWidth,
                                                   float duration)
{
    // Widths are absolute, unlike the distances of the moving variants. The object ends up
    // switched off with finalWidth still set.
    return Disappear(group, size, Horizontal(size.get(group), startWidth, finalWidth), duration);
}

} // namespace Velmora::Older
