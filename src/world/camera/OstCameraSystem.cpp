/*
 * Moves the view by switching between two virtual cameras and by shifting a rig inside an area. It
 * knows neither the grid nor the widgets: cells come from _systemService, and each switch of view
 * is reported to _emitter. _areaBounds holds the world bounds of the area collider and limits the
 * rig, so Initialize or RefreshCameraBounds must run before anything pans.
 */
#include "world/camera/OstCameraSystem.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/VirtualCamera.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora::OstCamera {
namespace {

void Include(Bounds& bounds, const Bounds& other)
{
    if (!other.IsEmpty()) {
        bounds.Include(other.min);
        bounds.Include(other.max);
    }
}

Bounds BoundsOf(const std::vector<SceneObject*>& objects)
{
    Bounds bounds;
    for (const SceneObject* object : objects) {
        // Counts even where nothing is drawn below the object, so bare cells still take part.
        bounds.Include(object->Position());
        for (const WorldDrawing* drawing : object->GetAllBelow<WorldDrawing>()) {
            Include(bounds, drawing->WorldBounds());
        }
        for (const BoxCollider* collider : object->GetAllBelow<BoxCollider>()) {
            Include(bounds, collider->WorldBounds());
        }
    }
    return bounds;
}

} // namespace

void OstCameraSystem::Inject(Container& container)
{
    container.FillNamed("CameraFollow", _cameraFollow);
    container.FillNamed("CameraCenter", _cameraCenter);
    container.FillNamed("PanRig", _panRig);
    container.FillNamed("CameraBounds", _cameraAreaCollider);
    container.FillNamed("World", _worldCamera);
    container.Fill(_tweens, _emitter, _systemService);
}

void OstCameraSystem::Initialize()
{
    _areaBounds = _cameraAreaCollider->WorldBounds();
}

void OstCameraSystem::PanCamera(Vec2 delta)
{
    const bool isFar = delta.x * delta.x + delta.y * delta.y >= 0.1f;
    // Panning needs the centre view, an area at least 5 deep and a delta longer than about 0.32.
    // The rig then moves against the delta: a y of 10 lowers its z by 0.35.
    if (_cameraCenter->Object().IsActive() && _areaBounds.Size().z >= _minSizeToPan && isFar) {
        MovePanRig(_panRig->Position() - Vec3{0, 0, delta.y * _panSpeed});
    }
}

void OstCameraSystem::RefreshCameraBounds()
{
    const std::vector<SceneObject*> cells = _systemService->GetGridCellsTransforms();
    // Returning here keeps the last area in force.
    if (cells.empty()) {
        Log::Warning("No se especificaron objetos ni se encontraron hijos para ajustar el collider.");
        return;
    }
    const Vec3 size = BoundsOf(cells).Size();
    const Vec3 scale = _cameraAreaCollider->Object().Scale();
    const auto unscaled = [](float length, float factor) { return factor == 0 ? length : length / factor; };
    // With a depth of 30 at scale 1 the collider becomes 20 deep; at a depth of 10 or less it
    // becomes 0, never negative. Only the size is set, the collider isn't moved.
    _cameraAreaCollider->SetSize(
        {unscaled(size.x, scale.x), areaHeight, std::max(unscaled(size.z, scale.z) + _boundsOffset, 0.0f)});
    // Read after SetSize, or the rig would keep to the old limits. The rig itself stays put until
    // it is next moved.
    _areaBounds = _cameraAreaCollider->WorldBounds();
}

void OstCameraSystem::ResetCameraPosition()
{
    GoToCenter();
    _panRig->SetPosition({0, _panRig->Position().y, _areaBounds.min.z});
}

void OstCameraSystem::LookAt(SceneObject& target)
{
    _cameraCenter->Object().SetActive(false);
    _cameraFollow->Object().SetActive(true);
    _cameraFollow->SetTarget(&target);
    // Reported last, when the cameras and the target already fit the new view.
    _emitter->OnMoveSuccess(eCameraPosition::FOLLOW);
}

void OstCameraSystem::GoToCenter()
{
    _cameraFollow->Object().SetActive(false);
    _cameraCenter->Object().SetActive(true);
    _cameraFollow->SetTarget(nullptr);
    _emitter->OnMoveSuccess(eCameraPosition::CENTER);
}

void OstCameraSystem::SetPanZPosition(float zPosition)
{
    const Vec3 position = _panRig->Position();
    MovePanRig({position.x, position.y, zPosition});
    // The brain is looked up on the world camera's object; without one the rig still moves, just
    // with no glide asked for.
    if (auto* brain = _worldCamera->Object().Get<CameraBrain>()) {
        brain->Glide();
    }
}

void OstCameraSystem::ZoomTo(float zoom, float time)
{
    const bool isFlat = _worldCamera->IsOrthographic();
    const auto get = isFlat ? &Camera::OrthographicSize : &Camera::FieldOfView;
    const auto set = isFlat ? &Camera::SetOrthographicSize : &Camera::SetFieldOfView;
    // Renewed also when no time is given, so that an older zoom can't go on and overwrite the
    // value set directly below.
    const Sequence zooming = _zoomTween.Renew(*_tweens, Previous::Kill);
    if (time > 0) {
        zooming.Append(TweenTo(*_worldCamera, get, set, zoom, time));
    } else {
        (_worldCamera->*set)(zoom);
    }
}

void OstCameraSystem::MovePanRig(Vec3 position)
{
    const Bounds& area = _areaBounds;
    // A z of 50 in an area from 0 to 20 ends at 20. On each axis min must not exceed max, as
    // std::clamp demands.
    _panRig->SetPosition({std::clamp(position.x, area.min.x, area.max.x),
                          std::clamp(position.y, area.min.y, area.max.y),
                          std::clamp(position.z, area.min.z, area.max.z)});
}

} // namespace Velmora::OstCamera
