#pragma once

#include <array>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"
#include "engine/world/Camera.h"
#include "kernel/utils/MathExtra.h"

namespace Velmora {
class Gestures;
class PointerEvents;
struct Gesture;
} // namespace Velmora

namespace Velmora::CameraBounds3d {

/// Beside a camera that looks down at a ground: the ground stays under the finger that swipes it, and glides
/// on when it is let go. The camera keeps its distance and never looks beyond the two markers. It must be
/// tilted: one that looks straight down has no direction in which the lower and upper limit could push it.
///
/// Whoever places it calls `Initialize`, `Tick` and `Dispose`.
class CameraBounds3d : public Component {
public:
    enum class enumStatus { NONE, SWIPE, INTERTIA, AUTOMOVE };
    enum class enumAxis { BOTH, HORIZONTAL, VERTICAL };
    /// On which sides it looks too far.
    enum eLimit { LEFT_LIMIT = 1, RIGHT_LIMIT = 2, TOP_LIMIT = 4, BOTTOM_LIMIT = 8 };

    void Initialize();
    void Dispose();
    void Tick(float deltaTime);
    bool IsInitialized() const { return _isInitialized; }

    void SubscribeToEvents();
    void UnsubscribeToEvents();
    bool ListeningEvents() const { return _listeningEvents; }

    /// Brings the target into the middle of the view; swipes wait until it is there. It takes the place of a
    /// move that still runs, which then counts as finished.
    void MoveCamera(Vec3 target, float timeTransition, Callback<void()> onFinishMovement);
    void MoveTween(Vec3 target, float timeTransition, bool applyAxisLimitation,
                   Callback<void()> onFinishMovement);
    /// Puts it there, at its distance from the ground in the middle of the view. Returns where it stands
    /// then.
    Vec3 SetCameraPosition(Vec3 position);
    /// Where `SetCameraPosition` would put it.
    Vec3 GetCorrectedCameraPosition(Vec3 position);
    /// From where it has the target in the middle of the view.
    Vec3 GetCameraTargetPosition(Vec3 target);
    /// Back inside the limits.
    void RepositionCamera();
    void SetNewDistance(float distance);
    /// The limits that it looks beyond, as `eLimit`.
    virtual int RefreshBounds();
    Vec3 GetProjectedViewportPoint(Vec2 viewportPoint) const;
    void ApplyMovement(Vec2 delta);
    bool IsValidPosition(bool testX, bool testY);
    void StopInertia() { _status = enumStatus::NONE; }

    /// Throws when there is none beside it.
    Camera& CurrentCamera() const { return *_currentCamera; }
    enumStatus Status() const { return _status; }

    enumAxis Axis = enumAxis::BOTH;
    float InertiaReductionForce = 2.5f;
    float Distance = 7;
    MathExtra::GroundPlane plane;
    /// Markers in the two corners of the ground that may be seen.
    Ref<SceneObject> lowerBound;
    Ref<SceneObject> upperBound;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override;

protected:
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}

    Vec3 CameraPosition() const;

    std::array<Plane, 4> _volumePlanes;

private:
    void OnSwipeStart(const Gesture& gesture);
    void OnSwipe(const Gesture& gesture);
    void OnSwipeEnd(const Gesture& gesture);

    Vec2 ScreenCenter() const;
    /// False where no ground is seen.
    bool FindGround(Vec2 pixel, Vec3& ground) const;
    Vec3 LimitToAxis(Vec3 target) const;
    void MoveTowardsTarget(float deltaTime);
    void IteratePosition(Vec3 optimum, Vec3 direction, bool testX, bool testY);
    void FinishMove();

    enumStatus _status = enumStatus::NONE;
    Ref<Camera> _currentCamera;
    /// Stays on the ground in the middle of the view: from there the player hears the world.
    Ref<SceneObject> _remoteAudioListener;
    bool _ignoreSwipesOverUI = false;
    bool _listeningEvents = false;
    // Of the finger: a step ago, and now.
    std::array<Vec2, 2> _touch2D;
    std::array<Vec3, 2> _touch3D;
    Vec3 horizontalAxis{1, 0, 0};
    Vec3 verticalAxis{0, 0, 1};
    Vec3 _targetPosition;
    Vec3 _lastMove;
    bool _lastSwipeStartOk = false;
    bool _isInitialized = false;
    Sequence _move;
    Callback<void()> _onMoved;

    Gestures* _gestures = nullptr;
    PointerEvents* _pointerEvents = nullptr;
};
EnumNames NamesOf(CameraBounds3d::enumAxis);

/// Its limits are four walls that the camera itself stays between, whatever it sees.
class CameraInsideVolume3d : public CameraBounds3d {
public:
    enum { LEFT, RIGHT, DOWN, UP };

    int RefreshBounds() override;
    /// They face away from where the camera may be.
    void SetVolumePlanes(const std::array<Plane, 4>& planes);

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;

private:
    Ref<SceneObject> leftPlane;
    Ref<SceneObject> rightPlane;
    Ref<SceneObject> topPlane;
    Ref<SceneObject> bottomPlane;
    bool _hasPlanes = false;
};

/// Two fingers take the camera closer or farther away; meanwhile the view can't be swiped.
class CameraBounds3dZoom : public Component {
public:
    /// 0 at the smallest zoom, 1 at the largest. The larger, the more is seen.
    float ZoomFactor() const;
    void ApplyZoom(float zoom);
    /// Times the distance that it began with, or the size of a camera without perspective.
    void ApplyZoomFactor(float zoomFactor);
    void ApplyZoomTween(float zoom, float duration);
    void EnableZoom() { SetEnabled(true); }
    void DisableZoom() { SetEnabled(false); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnPinch(const Gesture& gesture);
    void OnPinchIn(const Gesture& gesture);
    void OnPinchOut(const Gesture& gesture);
    void OnPinchEnd(const Gesture& gesture);
    void Change(float deltaPinch);
    bool CanZoom() const { return minimumZoom != maximumZoom; }

    Ref<Camera> _currentCamera;
    Ref<CameraBounds3d> _cameraBounds3d;
    /// So many pixels between the fingers double the distance.
    float ReducePinchFactor = 7500;
    float _originalDistance = 0;
    float _originalOrthoSize = 0;
    float maximumZoom = 1.2f;
    float minimumZoom = 0.8f;
    float _currentZoom = 1;
    bool _initialized = false;
    bool _wasCameraMovementEnabled = false;

    Gestures* _gestures = nullptr;
};

} // namespace Velmora::CameraBounds3d
