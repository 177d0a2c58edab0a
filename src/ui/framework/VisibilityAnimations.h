#pragma once

#include <string>

#include "engine/base/Math.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora {
class Animator;
class CanvasGroup;
} // namespace Velmora

namespace Velmora::UI {

class UISystem;

/// Animations that last a fixed time and may fade something behind the content along with it.
class TweenUIAnimation : public UIVisibilityAnimationBase {
public:
    void Describe(Fields& fields) override;

protected:
    /// Together with the background's own fade.
    Sequence WithBackground(const Sequence& sequence, bool isShowing) const;

    float _duration = 0.2f;
    Ref<CanvasGroup> _background;
};

/// Fades the content. Covers come and go so.
class FadeUIAnimation : public TweenUIAnimation {
public:
    void Describe(Fields& fields) override;

private:
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

    Ref<CanvasGroup> _content;
};

/// Fades a cover that is off while nobody needs it.
class LoadingBackgroundUIAnimation : public UIVisibilityAnimationBase {
public:
    void Describe(Fields& fields) override;

private:
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

    float _duration = 0.2f;
    Ref<CanvasGroup> _background;
};

/// Lets the content bounce up from nothing.
class ShowUpUIAnimation : public TweenUIAnimation {
public:
    void Describe(Fields& fields) override;

private:
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

    Ref<CanvasGroup> _content;
};

/// Content that slides in from beyond an edge of the screen, and is back in its place whenever nothing moves.
class SlidingContent {
public:
    enum class Edge { Top, Bottom };
    explicit SlidingContent(Edge edge) : _edge(edge) {}

    /// Its place now is the one to come to.
    void Capture(CanvasGroup& content);
    void Return() const;
    Sequence Show(const SceneObject& screen, float duration) const;
    Sequence Hide(const SceneObject& screen, float duration) const;

private:
    /// How far it must go to be out of sight.
    float Distance(const SceneObject& screen) const;
    Callback<void()> GoHome() const;

    Edge _edge;
    Ref<CanvasGroup> _content;
    Vec2 _home;
};

/// Lets one part slide in from the top and another one from the bottom, or only one of them. Bars come and go
/// so.
class SlideFromTopAndBottomUIAnimation : public TweenUIAnimation {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    Ref<CanvasGroup> _contentAppearFromTop;

private:
    void InitializeInternal() override;
    void DisposeInternal() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

    UISystem* _uiSystem = nullptr;
    Ref<CanvasGroup> _contentAppearFromBottom;
    SlidingContent _top{SlidingContent::Edge::Top};
    SlidingContent _bottom{SlidingContent::Edge::Bottom};
};

/// Lets the content slide in from the top. Short messages come and go so.
class SlideFromTopUIAnimation : public SlideFromTopAndBottomUIAnimation {
public:
    void Describe(Fields& fields) override;
};

/// Plays the states "Show" and "Hide" of an animator, then "Idle" or "Hidden". Popups and sheets do so.
class CinematicUIAnimation : public UIVisibilityAnimationBase {
public:
    void ShowInstantly() override;
    void HideInstantly() override;

    void Describe(Fields& fields) override;

private:
    void InitializeInternal() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;
    Sequence Play(const std::string& state);

    /// The first one on the same object or below it, unless the scene names another.
    Ref<Animator> _animator;
    std::string _showState = "Show";
    std::string _hideState = "Hide";
    std::string _idleState = "Idle";
    std::string _hiddenState = "Hidden";
};

} // namespace Velmora::UI
