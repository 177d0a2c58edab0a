#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "engine/scene/SceneEvent.h"
#include "engine/tweens/Sequence.h"
#include "engine/ui/PointerEvent.h"
#include "ui/framework/BaseWidget.h"
#include "ui/framework/PressTracker.h"

namespace Velmora {
class Clock;
class Image;
class Material;
class ParticleSystem;
class Sprite;
} // namespace Velmora

namespace Velmora::UI {

struct IBaseButtonEventsEmitter;
struct IFilterInputService;
struct ISoundService;

/// The button of all menus. It shrinks under the finger and springs back, clicks with a sound, and lets the
/// list that it stands in scroll. Scripts wait for its object's name, so names are unique and say what the
/// button does.
class BaseButton : public BaseWidget,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerClickHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   private IPressable {
public:
    SceneEvent onClick;
    /// Let go in any way, clicked or not: when the button has sprung back, or at once.
    SceneEvent onClickReleased;
    SceneEvent onClickReleasedImmediately;
    SceneEvent onClickStarted;

    bool Interactable() const { return _interactable; }
    /// Also changes the looks. What a content file says must be seen there, too.
    void SetInteractable(bool isInteractable);
    /// Empty: the default click.
    std::string_view CustomSound() const { return _playCustomSound ? _soundName : std::string_view(); }
    /// The colour at rest.
    void SetColorBackground(Color color);
    /// In seconds of the game.
    float TimeLastClick() const { return _timeLastClick; }
    bool IsPressedDown() const { return _press.IsPressed(); }
    bool IsPointerInside() const { return _press.IsInside(); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;
    void OnDisabled() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) final;
    void OnPointerExit(PointerEvent& event) final;
    /// Does nothing, but whoever waits for clicks hears only of objects that take them.
    void OnPointerClick(PointerEvent&) final {}
    bool TakesDrags() const final;
    void OnDrag(PointerEvent& event) final;
    void OnEndDrag(PointerEvent& event) final;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;

    virtual float ClickAnimationDuration() const { return 0.2f; }
    virtual Easing ReleaseEasing() const { return {EasingKind::OutBack, 10}; }
    void StartClick() override;
    void ReleaseClick(bool isValidClick) override;
    virtual void PlaySound();
    virtual void ShowClickFxFeedback();
    virtual void OnClickInvoke() { onClick(); }
    virtual void OnInteractableSet();
    virtual void ShowClickDownAnimation(const Sequence& sequence);
    virtual void ShowClickReleasedAnimation(const Sequence& sequence, bool isValidClick);
    void DetectClick();
    void AnimateRelease(bool isValidClick);
    /// Down and up again within the time.
    void Pulse(const Sequence& sequence, float duration);
    void PlayDefaultClick();
    float Now() const;
    bool IsDragging() const { return _press.IsDragging(); }
    /// Lets go of the finger.
    void CancelPress() { _press.Cancel(); }

    /// The image on the same object, unless the scene names another.
    Ref<Image> _background;
    SequenceSlot _clickSequence;

private:
    bool IsInteractable() const final { return _interactable; }
    ScrollView* ParentScroll() const;
    SceneObject& ScaledObject() const;
    void Refuse();
    void RefreshRefusal();
    void AnimateScale(const Sequence& sequence, float scale, Easing easing, float duration);
    void AnimateColor(const Sequence& sequence, Color color, Easing easing, float duration);
    Color PressedColor() const;

    ISoundService* _soundService = nullptr;
    IBaseButtonEventsEmitter* _eventsEmitter = nullptr;
    IFilterInputService* _filter = nullptr;
    Clock* _clock = nullptr;

    bool _interactable = true;
    bool _isHeldBack = false; // then it looks as if it were not interactable
    bool _changeSprite = false;
    std::shared_ptr<Sprite> _enabledSprite;
    std::shared_ptr<Sprite> _disabledSprite;
    bool _changeColor = false;
    Color _enabledColor;
    Color _disabledColor;
    bool _changeMaterial = false;
    std::shared_ptr<Material> _enabledMaterial;
    std::shared_ptr<Material> _disabledMaterial;
    bool _animateOnClick = true;
    bool _animateScaleOnClick = true;
    bool _animateColorOnClick = false;
    /// The button itself, unless the scene names another.
    Ref<SceneObject> _targetScaleTransform;
    float _targetScale = 0.95f;
    Color _targetColor{0, 0, 0, 1};
    float _targetColorIntensity = 0.25f;
    bool _playCustomSound = false;
    std::string _soundName;
    Ref<ParticleSystem> _onClickedFx;
    /// Shows why the button can't be used: a text of it turns red, and it rattles when somebody tries.
    Ref<SceneObject> _refusal;
    std::optional<Color> _refusalColor; // while there is nothing to refuse
    SequenceSlot _refusalSequence;
    /// A press stops being a click once the finger moves, also outside of scroll views.
    bool _forceDragDetection = false;

    static constexpr float DRAG_DELTA_THRESHOLD = 20;
    PressTracker _press{*this, DRAG_DELTA_THRESHOLD};
    Color _originalColor;
    float _timeLastClick = 0;
};

} // namespace Velmora::UI
