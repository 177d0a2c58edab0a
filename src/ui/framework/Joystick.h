#pragma once

#include <string>

#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvent.h"
#include "ui/framework/VisibilityAnimations.h"

namespace Velmora {
class Canvas;
class Clock;
class PointerEvents;
class RectTransform;
class Types;
} // namespace Velmora

namespace Velmora::UI {

/// The part of a joystick that lies under the thumb. It leaves its rest by the base's radius at most.
class JoystickHandle : public Component,
                       public IPointerDownHandler,
                       public IPointerUpHandler,
                       public IDragHandler {
public:
    static constexpr bool isFlat = true;

    void Initialize();
    void Dispose() {}
    /// Half of the base's height.
    float JoysticktRadius() const;
    float MovementRange() const { return JoysticktRadius(); }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    void Describe(Fields& fields) override { fields("_controlPath", _controlPath); }

protected:
    const std::string& controlPathInternal() const { return _controlPath; }

private:
    std::string _controlPath;
    Vec2 _startPos;
    Vec2 _pointerDownPos;                 // within the base
    RectTransform* _parentRect = nullptr; // an ancestor's: it lives longer
};

/// A joystick that comes to wherever the finger touches its area, and follows it when it goes too far. What
/// lies under the area on the layer of the world's own buttons stays usable.
class JoystickPositionBehaviour : public Component,
                                  public IPointerDownHandler,
                                  public IPointerUpHandler,
                                  public IPointerEnterHandler,
                                  public IPointerExitHandler,
                                  public IBeginDragHandler,
                                  public IDragHandler,
                                  public IEndDragHandler {
public:
    static constexpr bool isFlat = true;

    SceneEvent onPointerDown;
    SceneEvent onPointerUp;

    /// Runs by itself when the component is created.
    void Initialize();
    void Dispose();
    bool IsPointerDown() const { return _isPointerDown; }
    float JoystickRadius() const;
    virtual bool ShouldFollowPointer() const { return _shouldFollowPointer; }
    void SetJoystickFollow(bool enabled) { _shouldFollowPointer = enabled; }
    void SetEnableJoystick(bool isEnabled);
    /// One step after the finger. It takes one each frame by itself.
    void Tick(float deltaTime);

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) final;
    void OnPointerExit(PointerEvent& event) final;
    void OnBeginDrag(PointerEvent& event) final;
    void OnEndDrag(PointerEvent& event) final;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override { Initialize(); }
    void OnUpdate(float deltaTime) override { Tick(deltaTime); }

private:
    enum class Look { Everywhere, WhereItWas };

    /// Whether a button of the world gets the event instead of the joystick.
    template <class Handler>
    bool PassOn(PointerEvent& event, Look look, void (Handler::*call)(PointerEvent&));
    bool FindWorldUI(Vec2 pixel, Look look);
    void LeaveWorldUI(PointerEvent& event);

    Vec2 InputOf(const PointerEvent& event) const;
    void SetUpPressed(PointerEvent event);
    void SetUpReleased();
    /// Hides the joystick, sets it up unseen and shows it again.
    void Play(const Ref<UIVisibilityAnimationBase>& animation, std::function<void()> setUp);
    void Release();
    void ReturnToRest();

    Ref<SceneObject> _joystick;
    Ref<JoystickHandle> _handle;
    Ref<CanvasGroup> _joystickCanvasGroup;
    float _alphaOnPressed = 1;
    float _alphaOnReleased = 0.4f;
    Ref<UIVisibilityAnimationBase> _onPressedVisibilityAnimation;
    Ref<UIVisibilityAnimationBase> _onReleasedVisibilityAnimation;
    bool _shouldFollowPointer = true;
    /// In radii of the joystick.
    float _followThreshold = 1;
    float _followSpeedFactor = 1.5f;
    bool _shineWhileDragging = false;
    Ref<SceneObject> _shine;
    std::string _worldUILayerName = "WorldUI";

    PointerEvents* _pointers = nullptr;
    Types* _types = nullptr;
    Clock* _clock = nullptr;
    RectTransform* _parentRect = nullptr; // the joystick's parent: it lives longer
    Vec2 _defaultAnchorPos;
    Vec2 _joystickInput; // where the finger is from the middle, in radii
    Vec2 _followEndAnchorPos;
    bool _isPointerDown = false;
    bool _isJoystickEnabled = false;
    bool _isHiding = false;
    SequenceSlot _visibilitySequence;
    int _worldUILayerIndex = 0;
    Ref<SceneObject> _worldUIObject;
    Ref<const Canvas> _worldUICanvas;
};

/// Lets the joystick spring up under the finger.
class JoystickVisibilityAnimationOnPressed : public TweenUIAnimation {
public:
    void Describe(Fields& fields) override;

private:
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

    Ref<CanvasGroup> _canvasGroup;
    float _durationShow = 0.5f;
    float _durationHide = 0;
    float _alphaOnPressed = 1;
    float _overshoot = 3;
};

/// Lets the joystick go from where it was let go, and come back paler at its rest.
class JoystickVisibilityAnimationOnReleased : public TweenUIAnimation {
public:
    JoystickVisibilityAnimationOnReleased() { _duration = 0.3f; }
    void Describe(Fields& fields) override;

private:
    Sequence ShowInternal() override;
    Sequence HideInternal() override;

    Ref<CanvasGroup> _canvasGroup;
    float _alphaOnReleased = 0.5f;
};

} // namespace Velmora::UI
