/*
 * Shows, moves and hides a popup through one sequence slot, so a new request replaces the one
 * still playing. The Show overloads differ in how they find the place and meet in ShowWith, which
 * chooses between a full entrance and a mere move. State changes sit in callbacks at the beginning
 * and end of the sequences, with the hooks for derived popups around them. InitializeInternal must
 * run first, because it fills in the element to position that the other methods use unchecked.
 */
#pragma once

#include <optional>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/ModelWidget.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora::UI {

/// A small popup at a point of the screen, or beside something that it may follow. It does not hide by
/// itself.
///
/// Its flags change as its sequence plays, from the next frame on: hiding it in the frame that shows it does
/// nothing. Places are those of the menus, in pixels.
template <class MODEL>
class InfoPopupWidget : public ModelWidget<MODEL> {
public:
    static constexpr float DEFAULT_VISIBILITY_DURATION = 0.15f;
    static constexpr float DEFAULT_SHOW_STARTING_SCALE = 0.25f;
    /// In units of the design; none takes the popup's own.
    using Offset = std::optional<Vec2>;

    bool IsVisible() const { return _isVisible; }
    bool IsTransitioningToVisible() const { return _isTransitioningToVisible; }
    bool IsTransitioningToHidden() const { return _isTransitioningToHidden; }
    bool IsTransitioning() const { return _isTransitioningToVisible || _isTransitioningToHidden; }

    /// Where it is.
    Sequence Show()
    {
        // A zero offset is given on purpose: with none, the popup's own offset would be added
        // again at each Show and the popup would wander.
        return ShowWith([this, place = _elementToPosition->Position()] { SetPosition(place, Vec2{}); });
    }
    Sequence Show(SceneObject& showPoint, Offset screenOffsetPos = {})
    {
        // Attaching is put in front of the sequence, so it happens as the sequence plays, just
        // before the popup is placed. The place itself is read now, so placing does not need the
        // object later.
        const auto attach = [this, point = Ref<SceneObject>(&showPoint)] { _showPoint = point; };
        return ShowWith([this, place = showPoint.Position(), screenOffsetPos] {
                   SetPosition(place, screenOffsetPos);
               })
            .PrependCallback({this, attach});
    }
    Sequence Show(Vec3 position, Offset screenOffsetPos = {})
    {
        return ShowWith([this, position, screenOffsetPos] { SetPosition(position, screenOffsetPos); });
    }
    /// The running sequence when there is nothing to hide.
    Sequence Hide()
    {
        if (_isTransitioningToHidden || !_isVisible) {
            return _sequence.Get();
        }
        const auto begin = [this] {
            // Both flags are set here, because a Show that was cut short no longer reaches the
            // callback that clears its own.
            _isTransitioningToHidden = true;
            _isTransitioningToVisible = false;
            PreHide();
        };
        const auto end = [this] {
            // PostHide still finds the object active. _isVisible stays true until this point, so a
            // popup on its way out counts as visible.
            PostHide();
            this->Object().SetActive(false);
            _showPoint = nullptr;
            _isTransitioningToHidden = _isVisible = false;
        };
        return _sequence.Renew(this->GetTweens(), Previous::Kill)
            .AppendCallback({this, begin})
            .Append(HideInternal())
            .AppendCallback({this, end});
    }
    /// It stays attached to what it was shown at.
    void HideInstantly()
    {
        _sequence->Kill();
        // The hooks run even if the popup is already hidden, so derived classes must bear repeated
        // calls.
        PreHide();
        if (_visibilityAnimation) {
            _visibilityAnimation->HideInstantly();
        } else {
            if (_canvasGroup) {
                // Alpha 0 and the small scale are where the animated hiding ends too, so the next
                // Show starts from the same state.
                _canvasGroup->SetAlpha(0);
            }
            SetScale(DEFAULT_SHOW_STARTING_SCALE);
        }
        PostHide();
        this->Object().SetActive(false);
        _isVisible = _isTransitioningToVisible = _isTransitioningToHidden = false;
    }

    virtual void SetPosition(SceneObject& showPoint, Offset screenOffsetPos)
    {
        _showPoint = &showPoint;
        SetPosition(showPoint.Position(), screenOffsetPos);
    }
    virtual void SetPosition(Vec3 position, Offset screenOffsetPos)
    {
        // The element needs a RectTransform. Its place is set first and the offset then added to
        // the anchored position that results, which keeps the offset in units of the design.
        _elementToPosition->SetPosition(position);
        RectTransform& rect = *_elementToPosition->Rect();
        rect.SetAnchoredPosition(rect.AnchoredPosition() + screenOffsetPos.value_or(_screenOffsetPos));
    }

    void Describe(Fields& fields) override
    {
        fields("_screenOffsetPos", _screenOffsetPos)("_canvasGroup", _canvasGroup);
        fields("_elementToPosition", _elementToPosition)("_shouldFollow", _shouldFollow);
        fields("_visibilityAnimation", _visibilityAnimation);
    }

protected:
    virtual Sequence ShowInternal()
    {
        if (_visibilityAnimation) {
            return _visibilityAnimation->Show();
        }
        const auto begin = [this] {
            // Checked as the sequence plays, not as it is built. A popup caught shrinking at 0.6
            // grows on from there, while one at 0.1 is first lifted to 0.25.
            if (this->Object().LocalScale().x < DEFAULT_SHOW_STARTING_SCALE) {
                SetScale(DEFAULT_SHOW_STARTING_SCALE);
            }
        };
        return Pop(this->GetTweens().Create().AppendCallback({this, begin}), 1, EasingKind::OutBack, 1,
                   EasingKind::OutQuad);
    }
    virtual Sequence HideInternal()
    {
        return _visibilityAnimation ? _visibilityAnimation->Hide()
                                    : Pop(this->GetTweens().Create(), DEFAULT_SHOW_STARTING_SCALE,
                                          EasingKind::OutCubic, 0, EasingKind::OutCirc);
    }
    virtual void PreShow() {}
    virtual void PostShow() {}
    virtual void PreHide() {}
    virtual void PostHide() {}
    /// A new model is there.
    virtual void SetDataInternal() {}
    // Leads to the overload without a model, so a derived popup can override that one alone.
    void SetDataInternal(const MODEL&) override { SetDataInternal(); }

    /// What the fields leave open is its own.
    virtual void Reset()
    {
        if (!_elementToPosition) {
            _elementToPosition = &this->Object();
        }
        if (!_canvasGroup) {
            // The word template is needed because the type of Object() depends on MODEL here.
            _canvasGroup = this->Object().template Get<CanvasGroup>();
        }
    }
    void InitializeInternal() override
    {
        if (_visibilityAnimation) {
            _visibilityAnimation->Initialize();
        }
        Reset();
        _isTransitioningToVisible = _isTransitioningToHidden = false;
        // A popup that is switched on from the start counts as shown: Hide works on it at once,
        // and Show only moves it.
        _isVisible = this->Object().IsSwitchedOn();
    }
    void DisposeInternal() override
    {
        if (_visibilityAnimation) {
            _visibilityAnimation->Dispose();
        }
    }
    void TickInternal(float) override
    {
        if (_shouldFollow && _showPoint) {
            // No offset is given, so following uses _screenOffsetPos, whatever offset Show was
            // called with.
            SetPosition(_showPoint->Position(), {});
        }
    }

private:
    /// One that is there, or on its way in, only moves.
    template <class Place>
    Sequence ShowWith(Place place)
    {
        // True for a hidden popup, and also for one on its way out: that one is still visible, but
        // must turn round and come in again.
        const bool isComing = !_isTransitioningToVisible && (_isTransitioningToHidden || !_isVisible);
        const Sequence sequence = _sequence.Renew(this->GetTweens(), Previous::Kill);
        if (!isComing) {
            return sequence.AppendCallback({this, place});
        }
        const auto begin = [this, place] {
            // The object is active before PreShow and the placing, and the flags change last, so
            // PreShow still sees the old state.
            this->Object().SetActive(true);
            PreShow();
            place();
            _isTransitioningToVisible = _isVisible = true;
            _isTransitioningToHidden = false;
        };
        const auto end = [this] {
            PostShow();
            _isTransitioningToVisible = false;
        };
        // ShowInternal is called now, while the sequence is built, and thus before begin has run.
        // An override must put whatever depends on the popup's current state into callbacks.
        return sequence.AppendCallback({this, begin}).Append(ShowInternal()).AppendCallback({this, end});
    }
    Sequence Pop(const Sequence& sequence, float scale, Easing scaleEasing, float alpha, Easing alphaEasing)
    {
        sequence.Append(TweenTo(this->Object(), &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                                {scale, scale, scale}, DEFAULT_VISIBILITY_DURATION)
                            .Ease(scaleEasing));
        if (_canvasGroup) {
            // Joined, not appended, so fading and scaling run side by side. Without a canvas group
            // the popup only scales.
            sequence.Join(TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha,
                                  DEFAULT_VISIBILITY_DURATION)
                              .Ease(alphaEasing));
        }
        return sequence;
    }
    void SetScale(float scale) { this->Object().SetLocalScale({scale, scale, scale}); }

    Vec2 _screenOffsetPos;
    Ref<CanvasGroup> _canvasGroup;
    /// What is moved to the place.
    Ref<SceneObject> _elementToPosition;
    bool _shouldFollow = false;
    Ref<UIVisibilityAnimationBase> _visibilityAnimation;
    SequenceSlot _sequence;
    Ref<SceneObject> _showPoint;
    bool _isVisible = false;
    bool _isTransitioningToVisible = false;
    bool _isTransitioningToHidden = false;
};

} // namespace Velmora::UI
