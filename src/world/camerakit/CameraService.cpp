/*
 * Leads the world camera for the rest of the game: to a point, after an element, closer or wider.
 * Tick either follows the locked element or lets the camera run its own swipes and glides, never
 * both. Centring hands a callback to the camera's move and waits, frame by frame, for the flag
 * that it sets. The installer binds the camera and an optional zoom and builds the service from
 * them, and the state actions pass the service's calls on to state machines.
 */
#include "world/camerakit/CameraService.h"

#include <algorithm>
#include <memory>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StateMachine.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "world/camerakit/CameraKitInstaller.h"

namespace Velmora::CameraManager {
namespace {

/// Towards the target as a spring pulls that never swings beyond it; `time` is about how long it takes.
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float time, float deltaTime)
{
    // `time` must not be 0. The fraction below stands in for exp(-x) and stays between 0 and 1
    // even in long frames: with a time of 0.5 and a frame of 0.02, x is 0.08 and decay about
    // 0.923.
    const float pull = 2 / time, x = pull * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const Vec3 way = current - target;
    const Vec3 swing = (velocity + way * pull) * deltaTime;
    velocity = (velocity - swing * pull) * decay;
    const Vec3 result = target + (way + swing) * decay;
    // True once the result lies past the target: from 0 to 10 with a result of 10.2 the product is
    // positive. It then stops exactly there, without leftover speed.
    if ((target - current).Dot(result - target) > 0) {
        velocity = {};
        return target;
    }
    return result;
}

/// Binds the camera of the scene and what leads it.
class CameraModuleInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("worldCamera", worldCamera)("worldCameraZoom", worldCameraZoom);
    }
    void InstallBindings(Container& container) override
    {
        // By a name, so that only the service gets them.
        container.Instance(*worldCamera, serviceId);
        // Unlike the camera, the zoom is not required.
        if (worldCameraZoom) {
            container.Instance(*worldCameraZoom, serviceId);
        }
        // Looks both up by the name used above; the zoom with Find, since it may not be bound.
        container.Single<CameraService, ICameraService>([](Container& scene) {
            return std::make_unique<CameraService>(scene.Get<CameraBounds3d::CameraBounds3d>(serviceId),
                                                   scene.Find<CameraBounds3d::CameraBounds3dZoom>(serviceId));
        });
    }

private:
    static constexpr const char* serviceId = "ICameraService";
    Ref<CameraBounds3d::CameraBounds3d> worldCamera;
    Ref<CameraBounds3d::CameraBounds3dZoom> worldCameraZoom;
};

// Adds nothing of its own; it lets content name the same installer by a second type.
class CameraGameInstaller : public CameraModuleInstaller {};

// ---- what state machines can do with the camera

class CameraAction : public StateAction {
public:
    void Inject(Container& container) override { container.Fill(_cameraService); }

protected:
    /// Goes on to the next state once the point is there.
    Routine Center(Vec3 point, float duration)
    {
        // Also goes on when another move takes the place of this one, because the replaced move
        // then counts as finished.
        co_await _cameraService->CenterOn(point, duration);
        Finish();
    }

    ICameraService* _cameraService = nullptr;
};

class CenterCameraOnElement : public CameraAction {
public:
    void Describe(Fields& fields) override { fields.Required("SceneObject", _element)("Duration", Duration); }

private:
    // The position is read once on entering; an element that walks on is not followed.
    void OnEnter() override { StartRoutine(Center(_element->Position(), Duration)); }

    Ref<SceneObject> _element;
    float Duration = 0;
};

class CenterCameraOnPoint : public CameraAction {
public:
    void Describe(Fields& fields) override { fields("FocusPoint", FocusPoint)("Duration", Duration); }

private:
    void OnEnter() override { StartRoutine(Center(FocusPoint, Duration)); }

    Vec3 FocusPoint;
    float Duration = 0;
};

class LockCamera : public CameraAction {
    // The state ends at once, but the lock outlasts it until something unlocks the camera.
    void OnEnter() override
    {
        _cameraService->Lock();
        Finish();
    }
};

class LockCameraOnElement : public CameraAction {
public:
    void Describe(Fields& fields) override { fields.Required("SceneObject", _element)("Zoom", Zoom); }

private:
    void OnEnter() override
    {
        _cameraService->LockOnElement(*_element);
        Finish();
    }

    Ref<SceneObject> _element;
    float Zoom = 0; // machines have it, but the view stays as wide as it is
};

class UnlockCameraFromSceneElement : public CameraAction {
    void OnEnter() override
    {
        _cameraService->Unlock();
        Finish();
    }
};

} // namespace

void CameraService::Inject(Container& container)
{
    container.Fill(_routines, _tweens);
}

void CameraService::Dispose()
{
    if (worldCamera) { // it may have died with its scene
        worldCamera->Dispose();
    }
}

// While an element is followed, the camera's own Tick rests, and with it gliding and the placing
// of the audio listener.
void CameraService::Tick(float deltaTime)
{
    if (const SceneObject* element = ElementLockedOn.Get()) {
        Follow(*element, deltaTime);
    } else {
        worldCamera->Tick(deltaTime);
    }
}

void CameraService::SetLimits(SceneObject* lowerLimit, SceneObject* upperLimit)
{
    worldCamera->lowerBound = lowerLimit;
    worldCamera->upperBound = upperLimit;
    // Applies the new corners at once instead of waiting for the next movement.
    worldCamera->RepositionCamera();
}

RoutineOf<bool> CameraService::CenterOn(Vec3 point, float duration)
{
    // Shared: the move may outlive who waits for it.
    const auto isFinished = std::make_shared<bool>(false);
    Callback<void()> end(this, [isFinished] { *isFinished = true; });
    worldCamera->MoveCamera(point, duration, end);
    // A move without duration has set the flag already, so nothing is awaited.
    while (!*isFinished) {
        co_await EndOfFrame{};
    }
    co_return true;
}

// Drops the result, which gives a plain Routine that can be started on its own.
Routine CameraService::Center(Vec3 point, float duration)
{
    co_await CenterOn(point, duration);
}

void CameraService::ZoomTo(float zoomFactor, float duration)
{
    if (!worldCameraZoom) {
        Log::Error("WorldCameraZoom is null.");
        return;
    }
    // A new zoom ends the one before, or both would write the same factor.
    _zooming.Renew(*_tweens, Previous::Kill)
        .Append(TweenTo(*this, &CameraService::ZoomFactor, &CameraService::SetZoomFactor,
                        std::clamp(zoomFactor, 0.0f, 1.0f), duration)
                    .Ease(EasingKind::OutBack));
}

// Starts both side by side and returns before either has to be done.
void CameraService::CenterOnPoint(Vec3 zoomPoint, float zoom, float duration)
{
    _routines->Start(*this, Center(zoomPoint, duration));
    ZoomTo(zoom, duration);
}

void CameraService::CenterOn(Vec3 position, float zoomFactor, float verticalOffset, float duration)
{
    if (!Disabled) {
        // The offset is measured at the zoom to come, because the same part of the view covers
        // more ground when it is wider.
        CenterOnPoint(position + CalculatePositionOffset(zoomFactor, verticalOffset), zoomFactor, duration);
    }
}

// Sets the wanted zoom for a moment, measures the ground from the middle to the upper edge, and
// puts zoom and place back. If the edge lies 8 units beyond the middle, a part of 0.25 moves the
// centre 2 units back, so the place appears a quarter of the way up.
Vec3 CameraService::CalculatePositionOffset(float desiredZoomFactor, float screenPercentajePoint)
{
    const float zoomFactor = worldCameraZoom ? ZoomFactor() : 0;
    const Vec3 place = worldCamera->Object().Position();
    const auto zoom = [this](float factor) {
        if (worldCameraZoom) {
            SetZoomFactor(factor);
        }
    };
    zoom(desiredZoomFactor);
    const Vec3 top = ViewportToWorldPoint({0.5f, 1}), middle = ViewportToWorldPoint({0.5f, 0.5f});
    zoom(zoomFactor);
    worldCamera->Object().SetPosition(place); // the wider view may have run into the limits
    return (middle - top) * screenPercentajePoint;
}

void CameraService::LockOnElement(SceneObject& element)
{
    Lock();
    worldCamera->StopInertia(); // or the view would fly back to where it was going, once it is free
    // Speed left from an earlier chase would throw the camera off at the start.
    _smoothDampVelocity = {};
    ElementLockedOn = &element;
}

void CameraService::Unlock()
{
    // Does no harm when swipes were never off, since a second subscription is ignored.
    worldCamera->SubscribeToEvents();
    ElementLockedOn = nullptr;
}

// Starts from the place that would centre the element, then shifts it level with the ground along
// the line towards the element, by an amount that depends on the element's height. Called once per
// frame; `_smoothDampVelocity` carries the speed from one call to the next.
void CameraService::Follow(const SceneObject& element, float deltaTime)
{
    const Vec3 place = element.Position();
    const Vec3 center = worldCamera->GetCameraTargetPosition(place);
    const Vec3 way = place - center;
    const Vec3 towards = Vec3{way.x, 0, way.z}.Normalized();
    const Vec3 destination = center + towards * (ZOOM_POINT_FACTOR + Y_OBJECT_FACTOR * place.y);
    SceneObject& camera = worldCamera->Object();
    // Set directly, so the limits are not applied while following.
    camera.SetPosition(
        SmoothDamp(camera.Position(), destination, _smoothDampVelocity, _smoothDampTime, deltaTime));
}

Vec3 CameraService::ViewportToWorldPoint(Vec2 viewportPoint) const
{
    return worldCamera->GetProjectedViewportPoint(viewportPoint);
}

// The installers and actions sit in an unnamed namespace, so they have to be registered here,
// where they can be named.
void AddCameraKitTypes(Types& types)
{
    types.Add<CameraBounds3d::CameraBounds3d, CameraBounds3d::CameraInsideVolume3d,
              CameraBounds3d::CameraBounds3dZoom, CameraModuleInstaller, CameraGameInstaller>();
    types.Add<CenterCameraOnElement, CenterCameraOnPoint, LockCamera, LockCameraOnElement,
              UnlockCameraFromSceneElement>();
}

} // namespace Velmora::CameraManager
