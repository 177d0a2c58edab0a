/*
 * Turns swipes and pinches into movement of a camera above a ground plane. The swipe handlers
 * project the finger onto that plane and shift a target position; Tick eases the camera towards
 * it, or lets the last step fade out after release. Placing goes through SetCameraPosition, which
 * restores the distance, and then RepositionCamera, which pushes back from the limits that the
 * virtual RefreshBounds reports, seen markers or walls. Zooming scales the distance or the
 * orthographic size and holds swipes off meanwhile. Initialize has to run before swipes count, as
 * it fixes the axes and subscribes.
 */
#include "world/camerakit/CameraBounds3d.h"

#include <algorithm>
#include <utility>

#include "engine/Gestures.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/PointerEvents.h"

namespace Velmora::CameraBounds3d {
namespace {

// Without height and at length 1, a step along it is one unit over the ground whatever the tilt:
// (0, -0.6, 0.8) becomes (0, 0, 1).
Vec3 Flattened(Vec3 direction)
{
    return Vec3{direction.x, 0, direction.z}.Normalized();
}

// Measures along the normal, which points to the inner side. A point on the plane itself gives 0
// and counts as outside.
bool IsInside(const Plane& plane, Vec3 point)
{
    return (point - plane.point).Dot(plane.normal) > 0;
}

} // namespace

EnumNames NamesOf(CameraBounds3d::enumAxis)
{
    using enum CameraBounds3d::enumAxis;
    static constexpr EnumName names[] = {{"BOTH", static_cast<int>(BOTH)},
                                         {"HORIZONTAL", static_cast<int>(HORIZONTAL)},
                                         {"VERTICAL", static_cast<int>(VERTICAL)}};
    return names;
}

// ---- swipes, and what limits them

void CameraBounds3d::Describe(Fields& fields)
{
    fields("Axis", Axis)("InertiaReductionForce", InertiaReductionForce)("Distance", Distance);
    fields("plane", plane)("lowerBound", lowerBound)("upperBound", upperBound);
    fields("_remoteAudioListener", _remoteAudioListener)("_ignoreSwipesOverUI", _ignoreSwipesOverUI);
}

void CameraBounds3d::Inject(Container& container)
{
    container.Fill(_gestures, _pointerEvents);
}

void CameraBounds3d::OnCreated()
{
    _currentCamera = Object().Get<Camera>();
}

void CameraBounds3d::Initialize()
{
    // The flag is set before the work, so a second call does nothing until Dispose clears it.
    if (std::exchange(_isInitialized, true)) {
        return;
    }
    _targetPosition = CameraPosition();
    // Both axes are taken once, from the way the camera is turned now; turning it later does not
    // change them.
    horizontalAxis = Flattened(Object().ToWorld().x);
    verticalAxis = Flattened(Object().ToWorld().z);
    SubscribeToEvents();
    InitializeInternal();
}

void CameraBounds3d::Dispose()
{
    _isInitialized = false;
    DisposeInternal();
    UnsubscribeToEvents();
}

void CameraBounds3d::SubscribeToEvents()
{
    // Initialize, the end of a move and the end of a pinch all come here; the flag keeps the
    // handlers from being added twice.
    if (!std::exchange(_listeningEvents, true)) {
        _gestures->onSwipeStart.Add({this, &CameraBounds3d::OnSwipeStart});
        _gestures->onSwipe.Add({this, &CameraBounds3d::OnSwipe});
        _gestures->onSwipeEnd.Add({this, &CameraBounds3d::OnSwipeEnd});
    }
}

void CameraBounds3d::UnsubscribeToEvents()
{
    _gestures->onSwipeStart.Remove({this, &CameraBounds3d::OnSwipeStart});
    _gestures->onSwipe.Remove({this, &CameraBounds3d::OnSwipe});
    _gestures->onSwipeEnd.Remove({this, &CameraBounds3d::OnSwipeEnd});
    _listeningEvents = false;
    _lastSwipeStartOk = false; // the finger moves on unseen: going on later, the view would jump
}

void CameraBounds3d::OnSwipeStart(const Gesture& gesture)
{
    // Decided once for the whole swipe: one that begins over the interface stays ignored, even
    // when the finger leaves it.
    _lastSwipeStartOk = !(_ignoreSwipesOverUI && _pointerEvents->IsOverCanvas(gesture.startPosition));
    if (_lastSwipeStartOk) {
        // Drops what was left of an earlier movement, so that the swipe counts from where the
        // camera stands.
        _targetPosition = CameraPosition();
        _status = enumStatus::SWIPE;
        _touch2D[0] = gesture.startPosition;
        // The finger may already be past its start position; this takes up that first stretch too.
        OnSwipe(gesture);
    }
}

void CameraBounds3d::OnSwipe(const Gesture& gesture)
{
    _touch2D[1] = gesture.position;
    // Both pixels are projected anew through the camera as it stands now, since it has moved since
    // the last step. When one misses the ground, the older pixel is kept, and the next good step
    // covers the whole gap.
    if (!_lastSwipeStartOk || !FindGround(_touch2D[0], _touch3D[0]) ||
        !FindGround(_touch2D[1], _touch3D[1])) {
        return;
    }
    Vec3 move = _touch3D[1] - _touch3D[0];
    if (Axis == enumAxis::HORIZONTAL) {
        move.y = 0;
    } else if (Axis == enumAxis::VERTICAL) {
        move.x = 0;
    }
    // The camera goes against the finger: dragged from ground x 2 to x 5, the target's x falls by
    // 3, which brings the point at 2 under the finger.
    _targetPosition -= move;
    _touch2D[0] = _touch2D[1];
}

void CameraBounds3d::OnSwipeEnd(const Gesture&)
{
    if (_status == enumStatus::SWIPE) { // else the view would take up an old movement again
        _status = enumStatus::INTERTIA;
    }
}

// While gliding, the camera repeats its last step, smaller each time; while swiped or moving by
// itself, it eases towards the target. With status NONE it is left alone, so a tween can lead it.
void CameraBounds3d::Tick(float deltaTime)
{
    constexpr float arrival = 0.1f, rest = 0.001f;
    if (_status == enumStatus::INTERTIA) {
        SetCameraPosition(CameraPosition() + _lastMove);
        // With a force of 2.5 and a frame of 0.02 s the step loses 5 percent. The clamp matters in
        // long frames: a factor above 1 would turn the glide around.
        _lastMove = Lerp(_lastMove, {}, std::clamp(InertiaReductionForce * deltaTime, 0.0f, 1.0f));
        if (_lastMove.Length() < rest) {
            _status = enumStatus::NONE;
        }
        RepositionCamera();
    } else if (_status != enumStatus::NONE) {
        MoveTowardsTarget(deltaTime);
        // Easing never quite arrives, so within 0.1 of the target the rest is left to the glide,
        // which does come to a stop.
        if (_status == enumStatus::AUTOMOVE && (CameraPosition() - _targetPosition).Length() < arrival) {
            _status = enumStatus::INTERTIA;
        }
    }
    if (_remoteAudioListener) {
        _remoteAudioListener->SetPosition(GetProjectedViewportPoint({0.5f, 0.5f}));
    }
}

void CameraBounds3d::MoveTowardsTarget(float deltaTime)
{
    constexpr float haste = 15;
    const Vec3 position = CameraPosition();
    // A frame of 0.02 s covers 0.3 of the way that is left. The clamp keeps a long frame from
    // overshooting the target.
    const Vec3 next = Lerp(position, _targetPosition, std::clamp(haste * deltaTime, 0.0f, 1.0f));
    // The step as asked for, before distance and limits correct it; the glide after release starts
    // with it.
    _lastMove = next - position;
    SetCameraPosition(next);
    RepositionCamera();
}

// Moves by world units along the two flattened axes, against their direction as a swipe does. The
// target is corrected for distance first, because the camera could not come to rest at a place
// that is too near or too far.
void CameraBounds3d::ApplyMovement(Vec2 delta)
{
    _targetPosition =
        GetCorrectedCameraPosition(CameraPosition() - horizontalAxis * delta.x - verticalAxis * delta.y);
    _status = enumStatus::AUTOMOVE;
}

// The lower marker stands for left and bottom, the upper one for right and top. If the lower one
// is in view past both of its edges, the result is 1 | 8 = 9. With a marker missing there are no
// limits.
int CameraBounds3d::RefreshBounds()
{
    if (!lowerBound || !upperBound) {
        return 0;
    }
    // The names below go by position, so the planes must come as left, right, bottom, top.
    _volumePlanes = _currentCamera->FrustumPlanes();
    const auto& [left, right, bottom, top] = _volumePlanes;
    // What may be seen ends at a marker: once that is in view, the view reaches beyond it.
    return (IsInside(left, lowerBound->Position()) ? LEFT_LIMIT : 0) |
           (IsInside(right, upperBound->Position()) ? RIGHT_LIMIT : 0) |
           (IsInside(top, upperBound->Position()) ? TOP_LIMIT : 0) |
           (IsInside(bottom, lowerBound->Position()) ? BOTTOM_LIMIT : 0);
}

// Looks at the camera as it stands now, and only at the asked pair of sides: with limits 5, left
// and top, each of the two tests fails on its own.
bool CameraBounds3d::IsValidPosition(bool testX, bool testY)
{
    const int limits = RefreshBounds();
    return !(testX && limits & (LEFT_LIMIT | RIGHT_LIMIT)) && !(testY && limits & (TOP_LIMIT | BOTTOM_LIMIT));
}

// Each limit pushes the camera away from its own side, the left one to the right. The limits are
// read once, but each push starts from where the one before left the camera. A locked axis is
// never pushed along.
void CameraBounds3d::RepositionCamera()
{
    const int limits = RefreshBounds();
    const auto push = [&](int limit, Vec3 direction, bool testX) {
        if (limits & limit) {
            IteratePosition(CameraPosition(), direction, testX, !testX);
        }
    };
    if (Axis != enumAxis::VERTICAL) {
        push(LEFT_LIMIT, horizontalAxis, true);
        push(RIGHT_LIMIT, -horizontalAxis, true);
    }
    if (Axis != enumAxis::HORIZONTAL) {
        push(BOTTOM_LIMIT, verticalAxis, false);
        push(TOP_LIMIT, -verticalAxis, false);
    }
}

// Finds the nearest valid place along the direction by trying whole units, then halving. If the
// limit ends 2.3 units away, steps 0, 1 and 2 fail and 3 passes; the halves 1.5 and 2.25 fail,
// 2.625 passes, and so on towards 2.3.
void CameraBounds3d::IteratePosition(Vec3 optimum, Vec3 direction, bool testX, bool testY)
{
    constexpr int mostSteps = 150, halvings = 20;
    // The tests read the camera itself, so it really moves during the search and needs a place to
    // return to.
    const Vec3 start = CameraPosition();
    bool isValid = false;
    for (int i = 0; i < mostSteps && !isValid; ++i) {
        SetCameraPosition(optimum + direction * static_cast<float>(i));
        isValid = IsValidPosition(testX, testY);
    }
    Vec3 valid = CameraPosition();
    // Here `valid` has passed, and `optimum` has failed unless the two are the same place; each
    // round halves the gap between them.
    for (int i = 0; i < halvings && isValid; ++i) {
        const Vec3 middle = (valid + optimum) * 0.5f;
        SetCameraPosition(middle);
        if (IsValidPosition(testX, testY)) {
            valid = middle;
        } else {
            optimum = middle;
        }
    }
    // The last place tried may have failed, so the best one is set again. When no step passed, as
    // with a view wider than the space between the limits, the camera goes back to its start.
    SetCameraPosition(isValid ? valid : start);
}

// ---- places

Vec3 CameraBounds3d::CameraPosition() const
{
    return Object().Position();
}

Vec2 CameraBounds3d::ScreenCenter() const
{
    const Vec2Int size = _currentCamera->ViewSize();
    return {static_cast<float>(size.x / 2), static_cast<float>(size.y / 2)};
}

// A ray towards the sky meets the plane behind the camera, which makes the product negative.
// `ground` is written even then, so callers must look at the result before they use it.
bool CameraBounds3d::FindGround(Vec2 pixel, Vec3& ground) const
{
    const Ray ray = _currentCamera->ScreenToRay(pixel);
    ground = MathExtra::GetPointInPlane(ray, plane);
    return (ground - ray.origin).Dot(ray.direction) > 0; // false also for what is not finite
}

// Does not test whether the ray meets the plane in front of the camera, as FindGround does; the
// caller has to pick a point that sees ground.
Vec3 CameraBounds3d::GetProjectedViewportPoint(Vec2 viewportPoint) const
{
    return MathExtra::GetPointInPlane(_currentCamera->ViewportToRay(viewportPoint), plane);
}

Vec3 CameraBounds3d::SetCameraPosition(Vec3 position)
{
    const Vec3 before = CameraPosition();
    // Moved first, because the ray through the middle starts at the camera.
    Object().SetPosition(position);
    Vec3 ground;
    const bool seesGround = FindGround(ScreenCenter(), ground);
    // Slides along the line from the ground point to the camera: with the ground 10 away and a
    // distance of 7, it comes 3 closer. Where no ground is seen, it returns to its old place.
    const Vec3 corrected = seesGround ? ground + (position - ground).Normalized() * Distance : before;
    Object().SetPosition(corrected);
    return corrected;
}

// Tries the place out on the real camera and then puts it back.
Vec3 CameraBounds3d::GetCorrectedCameraPosition(Vec3 position)
{
    const Vec3 before = CameraPosition();
    const Vec3 corrected = SetCameraPosition(position);
    Object().SetPosition(before);
    return corrected;
}

// The camera turns nowhere, so it shifts as far as the middle of the view has to: from x 4 to x 10
// means 6 for the camera too. It stays put when the middle sees no ground.
Vec3 CameraBounds3d::GetCameraTargetPosition(Vec3 target)
{
    Vec3 ground;
    return FindGround(ScreenCenter(), ground) ? GetCorrectedCameraPosition(target - ground + CameraPosition())
                                              : CameraPosition();
}

void CameraBounds3d::SetNewDistance(float distance)
{
    Distance = distance;
    // Not idle: setting the same place again applies the new distance. The view may then reach
    // past a limit, hence the next call.
    SetCameraPosition(CameraPosition());
    RepositionCamera();
}

// ---- moves

void CameraBounds3d::MoveCamera(Vec3 target, float timeTransition, Callback<void()> onFinishMovement)
{
    // Must come before `wasListening` is read. The end of a running move subscribes again;
    // otherwise this one would note that nobody listened, and swipes would stay off for good.
    FinishMove();
    // Keeps Tick from pulling the camera elsewhere during the tween.
    _status = enumStatus::NONE;
    const bool wasListening = _listeningEvents;
    UnsubscribeToEvents();
    const auto end = [this, wasListening, onFinishMovement = std::move(onFinishMovement)] {
        if (wasListening) {
            SubscribeToEvents();
        }
        onFinishMovement();
    };
    MoveTween(target, timeTransition, true, {this, end});
}

void CameraBounds3d::MoveTween(Vec3 target, float timeTransition, bool applyAxisLimitation,
                               Callback<void()> onFinishMovement)
{
    // The earlier callback has to run before the next line replaces it.
    FinishMove();
    _onMoved = std::move(onFinishMovement);
    _targetPosition = GetCameraTargetPosition(applyAxisLimitation ? LimitToAxis(target) : target);
    // Each step of the tween restores the distance and the limits, so the path keeps to them and
    // may end short of the target.
    const auto place = [this](Vec3 position) {
        SetCameraPosition(position);
        RepositionCamera();
    };
    // Without a duration the callback has already run when this returns.
    if (timeTransition == 0) {
        place(_targetPosition);
        FinishMove();
        return;
    }
    _move = GetTweens().Create();
    _move.Append(TweenTo(*this, &CameraBounds3d::CameraPosition, place, _targetPosition, timeTransition)
                     .Ease(EasingKind::OutQuad));
    _move.OnComplete({this, [this] { FinishMove(); }});
}

// Keeps only the part of the way that the axis allows, measured on the screen. With the middle at
// (540, 960) and the target seen at (800, 1200), HORIZONTAL aims at the ground under (800, 960).
// Without ground there, the target is used unchanged.
Vec3 CameraBounds3d::LimitToAxis(Vec3 target) const
{
    if (Axis == enumAxis::BOTH) {
        return target;
    }
    const Vec3 seen = _currentCamera->WorldToScreen(target);
    const Vec2 center = ScreenCenter();
    Vec3 limited;
    return FindGround(Axis == enumAxis::VERTICAL ? Vec2{center.x, seen.y} : Vec2{seen.x, center.y}, limited)
               ? limited
               : target;
}

void CameraBounds3d::FinishMove()
{
    std::exchange(_move, {}).Kill();
    // Emptied before the call, since the callback may start another move, which comes back here
    // and would run it again.
    std::exchange(_onMoved, nullptr)();
}

// ---- walls

void CameraInsideVolume3d::Describe(Fields& fields)
{
    CameraBounds3d::Describe(fields);
    fields("leftPlane", leftPlane)("rightPlane", rightPlane);
    fields("topPlane", topPlane)("bottomPlane", bottomPlane);
}

void CameraInsideVolume3d::InitializeInternal()
{
    // The walls count only when all four are given. Their order must match LEFT, RIGHT, DOWN, UP,
    // by which RefreshBounds picks them.
    if (leftPlane && rightPlane && topPlane && bottomPlane) {
        SetVolumePlanes({Plane{leftPlane->Position(), -leftPlane->ToWorld().x.Normalized()},
                         Plane{rightPlane->Position(), rightPlane->ToWorld().x.Normalized()},
                         Plane{bottomPlane->Position(), -bottomPlane->Forward()},
                         Plane{topPlane->Position(), topPlane->Forward()}});
    }
}

void CameraInsideVolume3d::SetVolumePlanes(const std::array<Plane, 4>& planes)
{
    _volumePlanes = planes;
    _hasPlanes = true;
}

// Must not call the base version, which would overwrite the walls with the planes of the view. The
// walls face outwards, so inside means too far: with the left wall at x -10, a camera at -12 is 2
// beyond it.
int CameraInsideVolume3d::RefreshBounds()
{
    const auto isBeyond = [this](int wall) {
        return _hasPlanes && IsInside(_volumePlanes[static_cast<std::size_t>(wall)], CameraPosition());
    };
    return (isBeyond(LEFT) ? LEFT_LIMIT : 0) | (isBeyond(RIGHT) ? RIGHT_LIMIT : 0) |
           (isBeyond(UP) ? TOP_LIMIT : 0) | (isBeyond(DOWN) ? BOTTOM_LIMIT : 0);
}

// ---- zoom

void CameraBounds3dZoom::Describe(Fields& fields)
{
    fields("_cameraBounds3d", _cameraBounds3d)("minimumZoom", minimumZoom)("maximumZoom", maximumZoom);
    fields("ReducePinchFactor", ReducePinchFactor);
}

void CameraBounds3dZoom::Inject(Container& container)
{
    container.Fill(_gestures);
}

void CameraBounds3dZoom::OnEnabled()
{
    // Only the first time: after a zoom, the current distance would be a wrong base for the
    // factors.
    if (!std::exchange(_initialized, true)) {
        _currentCamera = Object().Get<Camera>();
        if (!_cameraBounds3d) {
            _cameraBounds3d = Object().Get<CameraBounds3d>();
        }
        _originalDistance = _cameraBounds3d->Distance;
        _originalOrthoSize = _currentCamera->OrthographicSize();
    }
    _gestures->onPinch.Add({this, &CameraBounds3dZoom::OnPinch});
    _gestures->onPinchIn.Add({this, &CameraBounds3dZoom::OnPinchIn});
    _gestures->onPinchOut.Add({this, &CameraBounds3dZoom::OnPinchOut});
    _gestures->onPinchEnd.Add({this, &CameraBounds3dZoom::OnPinchEnd});
}

void CameraBounds3dZoom::OnDisabled()
{
    _gestures->onPinch.Remove({this, &CameraBounds3dZoom::OnPinch});
    _gestures->onPinchIn.Remove({this, &CameraBounds3dZoom::OnPinchIn});
    _gestures->onPinchOut.Remove({this, &CameraBounds3dZoom::OnPinchOut});
    _gestures->onPinchEnd.Remove({this, &CameraBounds3dZoom::OnPinchEnd});
    // The end of a pinch under way would no longer be heard, and swipes would stay off.
    OnPinchEnd({});
}

void CameraBounds3dZoom::OnPinch(const Gesture&)
{
    // Swipes that are already off, say by a lock, are not noted, so the end of the pinch does not
    // turn them on. Further calls in the same pinch change nothing.
    if (_cameraBounds3d && _cameraBounds3d->ListeningEvents() && CanZoom()) {
        _wasCameraMovementEnabled = true;
        _cameraBounds3d->UnsubscribeToEvents();
    }
}

void CameraBounds3dZoom::OnPinchIn(const Gesture& gesture)
{
    Change(gesture.deltaPinch);
}

void CameraBounds3dZoom::OnPinchOut(const Gesture& gesture)
{
    Change(-gesture.deltaPinch);
}

void CameraBounds3dZoom::OnPinchEnd(const Gesture&)
{
    if (std::exchange(_wasCameraMovementEnabled, false) && _cameraBounds3d) {
        _cameraBounds3d->SubscribeToEvents();
    }
}

void CameraBounds3dZoom::Change(float deltaPinch)
{
    if (CanZoom()) {
        // 750 pixels divided by 7500 add 0.1, so 1 becomes 1.1. Only the bound that the pinch
        // heads for is applied: 3000 pixels would give 1.4 and stop at 1.2.
        const float zoom = _currentZoom + deltaPinch / ReducePinchFactor;
        ApplyZoomFactor(deltaPinch > 0 ? std::min(zoom, maximumZoom) : std::max(zoom, minimumZoom));
    }
}

float CameraBounds3dZoom::ZoomFactor() const
{
    // With the default range a zoom of 1 gives 0.2 / 0.4 = 0.5. An empty range would divide by
    // zero and gives 0 instead.
    return CanZoom() ? (_currentZoom - minimumZoom) / (maximumZoom - minimumZoom) : 0;
}

void CameraBounds3dZoom::ApplyZoom(float zoom)
{
    ApplyZoomFactor(Lerp(minimumZoom, maximumZoom, std::clamp(zoom, 0.0f, 1.0f)));
}

void CameraBounds3dZoom::ApplyZoomFactor(float zoomFactor)
{
    _currentZoom = zoomFactor;
    if (_currentCamera->IsOrthographic()) {
        _currentCamera->SetOrthographicSize(_originalOrthoSize * zoomFactor);
        // SetNewDistance checks the limits itself; a new orthographic size needs it done here.
        _cameraBounds3d->RepositionCamera();
    } else {
        _cameraBounds3d->SetNewDistance(_originalDistance * zoomFactor);
    }
}

void CameraBounds3dZoom::ApplyZoomTween(float zoom, float duration)
{
    GetTweens().Create().Append(
        TweenTo(*this, &CameraBounds3dZoom::ZoomFactor, &CameraBounds3dZoom::ApplyZoom, zoom, duration));
}

} // namespace Velmora::CameraBounds3d
