/*
 * Builds the sequences by which content comes in and goes out: fades, a bounce, slides from the
 * screen's edges and animator states. The base class calls `ShowInternal` and `HideInternal` to
 * play a sequence, but also just to measure one, so objects are changed in tweens and callbacks
 * and not while building. `InitializeInternal` has to run before that, as it records where sliding
 * content rests and finds an animator if none was set.
 */
#include "ui/framework/VisibilityAnimations.h"

#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/UIAnimations.h"
#include "ui/framework/UIRectUtils.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {
namespace {

constexpr float bounciness = 1.7f;

} // namespace

void TweenUIAnimation::Describe(Fields& fields)
{
    UIVisibilityAnimationBase::Describe(fields);
    fields("_duration", _duration)("_background", _background);
}

// Joined and not appended, so the background fades while the content moves and adds no time of its
// own. `Sequence` is a handle: the caller's sequence itself takes the join, although it is passed
// as const.
Sequence TweenUIAnimation::WithBackground(const Sequence& sequence, bool isShowing) const
{
    if (_background) {
        sequence.Join(isShowing ? UIAnimations::FadeIn(*_background, _duration)
                                : UIAnimations::FadeOut(*_background, _duration));
    }
    return sequence;
}

// ---- fade

void FadeUIAnimation::Describe(Fields& fields)
{
    TweenUIAnimation::Describe(fields);
    fields.Required("_content", _content);
}

Sequence FadeUIAnimation::ShowInternal()
{
    return WithBackground(GetTweens().Create().Append(UIAnimations::FadeIn(*_content, _duration)), true);
}

Sequence FadeUIAnimation::HideInternal()
{
    return WithBackground(GetTweens().Create().Append(UIAnimations::FadeOut(*_content, _duration)), false);
}

void LoadingBackgroundUIAnimation::Describe(Fields& fields)
{
    UIVisibilityAnimationBase::Describe(fields);
    fields("_duration", _duration).Required("_background", _background);
}

Sequence LoadingBackgroundUIAnimation::ShowInternal()
{
    // Switching on is the first step because a fade on an inactive object would not be seen. As a
    // callback it also stays undone when the sequence is only measured.
    return GetTweens()
        .Create()
        .AppendCallback({this, [this] { Object().SetActive(true); }})
        .Append(UIAnimations::FadeIn(*_background, _duration));
}

Sequence LoadingBackgroundUIAnimation::HideInternal()
{
    // The object goes off after the fade, or the cover would vanish at once. A hide killed halfway
    // never gets to this callback.
    return GetTweens()
        .Create()
        .Append(UIAnimations::FadeOut(*_background, _duration))
        .AppendCallback({this, [this] { Object().SetActive(false); }});
}

// ---- bounce

void ShowUpUIAnimation::Describe(Fields& fields)
{
    TweenUIAnimation::Describe(fields);
    fields.Required("_content", _content);
}

Sequence ShowUpUIAnimation::ShowInternal()
{
    return WithBackground(GetTweens()
                              .Create()
                              .Append(UIAnimations::BouncyScaleIn(*_content, _duration, bounciness))
                              .Join(UIAnimations::FadeIn(*_content, _duration)),
                          true);
}

Sequence ShowUpUIAnimation::HideInternal()
{
    return WithBackground(GetTweens()
                              .Create()
                              .Append(UIAnimations::BouncyScaleOut(*_content, _duration, bounciness))
                              .Join(UIAnimations::FadeOut(*_content, _duration)),
                          false);
}

// ---- slide

void SlidingContent::Capture(CanvasGroup& content)
{
    _content = &content;
    // Read this while the content rests: taken in the middle of a slide, the shifted place would
    // become the home of all later ones.
    _home = content.Object().Rect()->AnchoredPosition();
}

void SlidingContent::Return() const
{
    if (_content) {
        RectTransform& rect = *_content->Object().Rect();
        // Puts back the height alone and keeps the present x, unlike `GoHome`, which sets both.
        rect.SetAnchoredPosition({rect.AnchoredPosition().x, _home.y});
    }
}

// Positive is up, negative is down. With the pivot 80 below the top border and 50 of the content
// below the pivot, the top edge gives 80 + 50 = 130, which brings the content's lower end just to
// the border; the mirrored case at the bottom gives -130. It is measured from where the content
// stands while the sequence is built, so it fits `_home.y` when the content is at home.
float SlidingContent::Distance(const SceneObject& screen) const
{
    const SceneObject& content = _content->Object();
    const InsideViewportVerticalInfo place =
        UIRectUtils::IsInsideViewportVertically(content, screen, CheckMode::FullyInside);
    return _edge == Edge::Top ? place.pivotDistanceFromTopBorder + UIRectUtils::SizeBottomPivotSide(content)
                              : -place.pivotDistanceFromBottomBorder - UIRectUtils::SizeTopPivotSide(content);
}

// Holds copies of the content and its home instead of `this`, because it runs long after this call
// has returned.
Callback<void()> SlidingContent::GoHome() const
{
    return {_content.Get(),
            [content = _content, home = _home] { content->Object().Rect()->SetAnchoredPosition(home); }};
}

// With a home at y = -40 and a distance of 130 the content slides from 90 down to -40.
Sequence SlidingContent::Show(const SceneObject& screen, float duration) const
{
    return _content->GetTweens()
        .Create()
        .Append(UIAnimations::SlideVertical(*_content, _home.y + Distance(screen), _home.y, duration))
        .Join(UIAnimations::FadeIn(*_content, duration))
        .AppendCallback(GoHome());
}

// By the last step the content has faded out, so its jump back home is not seen, and the next
// `Distance` measures from the right place.
Sequence SlidingContent::Hide(const SceneObject& screen, float duration) const
{
    return _content->GetTweens()
        .Create()
        .Append(UIAnimations::SlideVertical(*_content, _home.y, _home.y + Distance(screen), duration))
        .Join(UIAnimations::FadeOut(*_content, duration))
        .AppendCallback(GoHome());
}

void SlideFromTopAndBottomUIAnimation::Describe(Fields& fields)
{
    TweenUIAnimation::Describe(fields);
    fields("_contentAppearFromTop", _contentAppearFromTop);
    fields("_contentAppearFromBottom", _contentAppearFromBottom);
}

void SlideFromTopAndBottomUIAnimation::Inject(Container& container)
{
    container.Fill(_uiSystem);
}

void SlideFromTopAndBottomUIAnimation::InitializeInternal()
{
    if (_contentAppearFromTop) {
        _top.Capture(*_contentAppearFromTop);
    }
    if (_contentAppearFromBottom) {
        _bottom.Capture(*_contentAppearFromBottom);
    }
}

// The base has killed the running sequence by now, so its `GoHome` may never come. Content left in
// the middle of a slide would be captured there at the next initialization.
void SlideFromTopAndBottomUIAnimation::DisposeInternal()
{
    _top.Return();
    _bottom.Return();
}

// Each part is optional. Joining lets those present start together with the background, so the
// whole lasts one `_duration` and not the sum.
Sequence SlideFromTopAndBottomUIAnimation::ShowInternal()
{
    const Sequence sequence = GetTweens().Create();
    if (_contentAppearFromTop) {
        sequence.Join(_top.Show(_uiSystem->UIContainer(), _duration));
    }
    if (_contentAppearFromBottom) {
        sequence.Join(_bottom.Show(_uiSystem->UIContainer(), _duration));
    }
    return WithBackground(sequence, true);
}

Sequence SlideFromTopAndBottomUIAnimation::HideInternal()
{
    const Sequence sequence = GetTweens().Create();
    if (_contentAppearFromTop) {
        sequence.Join(_top.Hide(_uiSystem->UIContainer(), _duration));
    }
    if (_contentAppearFromBottom) {
        sequence.Join(_bottom.Hide(_uiSystem->UIContainer(), _duration));
    }
    return WithBackground(sequence, false);
}

void SlideFromTopUIAnimation::Describe(Fields& fields)
{
    // Passes over the direct base class: the top part is read under the name `_content` and is
    // required, while the bottom part is not read, stays empty and is skipped by the inherited
    // code.
    TweenUIAnimation::Describe(fields);
    fields.Required("_content", _contentAppearFromTop);
}

// ---- animated

void CinematicUIAnimation::Describe(Fields& fields)
{
    UIVisibilityAnimationBase::Describe(fields);
    fields("_animator", _animator)("_showState", _showState)("_hideState", _hideState);
    fields("_idleState", _idleState)("_hiddenState", _hiddenState);
}

void CinematicUIAnimation::InitializeInternal()
{
    if (!_animator) {
        // The search includes inactive objects, since `Play` switches the animator's object on
        // only when its sequence starts.
        _animator = Object().GetBelow<Animator>(Include::Inactive);
    }
}

Sequence CinematicUIAnimation::Play(const std::string& state)
{
    const auto start = [this, state] {
        _animator->Object().SetActive(true);
        _animator->Play(state);
    };
    return GetTweens()
        .Create()
        .AppendCallback({_animator.Get(), start})
        .AppendInterval(_animator->Length(state))
        .AppendCallback({_animator.Get(), [this, state] { _animator->Play(state, 1); }});
}

Sequence CinematicUIAnimation::ShowInternal()
{
    return Play(_showState);
}

Sequence CinematicUIAnimation::HideInternal()
{
    return Play(_hideState);
}

// Goes straight to the resting state instead of building a sequence and completing it, as the base
// class does.
void CinematicUIAnimation::ShowInstantly()
{
    _animator->Play(_idleState);
}

void CinematicUIAnimation::HideInstantly()
{
    _animator->Play(_hiddenState);
}

} // namespace Velmora::UI
