/*
 * Builds sequences that fade, scale or slide a canvas group. Start values are set by callbacks
 * inside the sequence rather than on the call, so a step can wait its turn in a longer one without
 * changing the group early.
 */
#include "ui/framework/UIAnimations.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"

namespace Velmora::UI {
namespace {

/// Out of sight: a scale of nothing at all could not be undone.
constexpr Vec3 SmallVector{0.0001f, 0.0001f, 0.0001f};

Tween Fade(CanvasGroup& group, float alpha, float duration)
{
    return TweenTo(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, duration);
}

Tween Scale(CanvasGroup& group, Vec3 scale, float duration)
{
    return TweenTo(group.Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale, scale, duration);
}

Callback<void()> SetAlpha(CanvasGroup& group, float alpha)
{
    return {&group, [&group, alpha] { group.SetAlpha(alpha); }};
}

} // namespace

Sequence UIAnimations::FadeIn(CanvasGroup& group, float duration)
{
    // The last callback sets alpha to exactly 1, wherever the tween's last step left it.
    return group.GetTweens()
        .Create()
        .AppendCallback(SetAlpha(group, 0))
        .Append(Fade(group, 1, duration))
        .AppendCallback(SetAlpha(group, 1));
}

Sequence UIAnimations::FadeOut(CanvasGroup& group, float duration)
{
    // There is no first callback here: a group at alpha 0.4 fades from 0.4 and doesn't flash up to
    // 1.
    return group.GetTweens().Create().Append(Fade(group, 0, duration)).AppendCallback(SetAlpha(group, 0));
}

Sequence UIAnimations::BouncyScaleIn(CanvasGroup& group, float duration, float bounciness)
{
    // Alpha is set as well, since FadeOut and BouncyScaleOut leave it at 0 and the group would
    // grow unseen.
    const auto start = [&group] {
        group.SetAlpha(1);
        group.Object().SetLocalScale(SmallVector);
    };
    return group.GetTweens()
        .Create()
        .AppendCallback({&group, start})
        .Append(Scale(group, {1, 1, 1}, duration).Ease({EasingKind::OutBack, bounciness}));
}

Sequence UIAnimations::BouncyScaleOut(CanvasGroup& group, float duration, float bounciness)
{
    // InBack swells a little past full size before it shrinks. The scale stays at SmallVector
    // afterwards, and alpha 0 hides that speck; BouncyScaleIn brings both back, FadeIn only alpha.
    return group.GetTweens()
        .Create()
        .AppendCallback({&group,
                         [&group] {
                             group.Object().SetLocalScale({1, 1, 1});
                         }})
        .Append(Scale(group, SmallVector, duration).Ease({EasingKind::InBack, bounciness}))
        .AppendCallback(SetAlpha(group, 0));
}

Sequence UIAnimations::SlideVertical(CanvasGroup& group, float startingAnchorPos, float finalAnchorPos,
                                     float duration)
{
    const float x = group.Object().Rect()->AnchoredPosition().x;
    const auto get = [](CanvasGroup& slid) { return slid.Object().Rect()->AnchoredPosition(); };
    const auto set = [](CanvasGroup& slid, Vec2 place) { slid.Object().Rect()->SetAnchoredPosition(place); };
    // The callback copies set, x and y because it runs after this method's locals are gone. The
    // group is held by reference and has to outlive the sequence.
    const auto putAt = [&](float y) -> Callback<void()> {
        return {&group, [&group, set, x, y] { set(group, {x, y}); }};
    };
    return group.GetTweens()
        .Create()
        .AppendCallback(putAt(startingAnchorPos))
        .Append(TweenTo(group, get, set, {x, finalAnchorPos}, duration))
        .AppendCallback(putAt(finalAnchorPos));
}

} // namespace Velmora::UI
