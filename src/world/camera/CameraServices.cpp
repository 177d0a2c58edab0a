/*
 * Binds the cameras of a scene and moves the view over the grid. The installer publishes the
 * scene's objects under names, and OstCameraSystem picks them up in Inject. Two virtual cameras
 * take turns: the centre one, during which panning works, and the one that follows a target;
 * Follow is the one place that switches them. Initialize and RefreshCameraBounds store the world
 * bounds of the area collider in _areaBounds, and panning and resetting read them, so one of the
 * two has to run first. After a new grid RefreshCameraBounds must run again, or the view keeps the
 * limits of the old one.
 */
#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/files/Fields.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Sequence.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/VirtualCamera.h"
#include "engine/world/WorldRenderer.h"
#include "world/camera/CameraInstaller.h"
#include "world/camera/CameraPorts.h"
#include "world/grid/GridPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::OstCamera {
namespace {

// Empty bounds are skipped, as their corners mark no real place and would stretch the result.
void Include(Bounds& bounds, const Bounds& other)
{
    if (!other.IsEmpty()) {
        bounds.Include(other.min);
        bounds.Include(other.max);
    }
}

// Encloses the cells with all drawings and colliders below them. The position of each cell counts
// too, so a cell without either still widens the box.
Bounds BoundsOf(const Grid::Cells& cells)
{
    Bounds bounds;
    for (const Grid::ICellController* cell : cells) {
        const SceneObject& object = cell->View()->GetSceneObject();
        bounds.Include(object.Position());
        for (const WorldDrawing* drawing : object.GetAllBelow<WorldDrawing>()) {
            Include(bounds, drawing->WorldBounds());
        }
        for (const BoxCollider* collider : object.GetAllBelow<BoxCollider>()) {
            Include(bounds, collider->WorldBounds());
        }
    }
    return bounds;
}

/// Binds the scene's cameras and what moves them.
class OstGameCameraInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<CameraBrain> _cameraBrain;
    Ref<VirtualCamera> _cameraCenter;
    Ref<VirtualCamera> _cameraFollow;
    Ref<SceneObject> _panRig;
    Ref<BoxCollider> _cameraBounds;
};

/// Lets the view glide along the building, or go and look at one place.
class OstCameraSystem : public IOstCameraSystem {
public:
    void Inject(Container& container);

    void Initialize() override;
    void Dispose() override {}
    void PanCamera(Vec2 delta) override;
    void RefreshCameraBounds() override;
    void ResetCameraPosition() override;
    void LookAt(SceneObject& target) override;
    void GoToCenter() override;
    void SetPanZPosition(float zPosition) override;
    void ZoomTo(float zoom, float time) override;

private:
    // World units for each unit of the pan delta: a delta of 100 moves the rig by 3.5.
    static constexpr float _panSpeed = 0.035f;
    // Least depth of the area along z, in world units, for panning to have an effect.
    static constexpr float _minSizeToPan = 5;
    /// The view is that much higher than the way that it can go is short of the building.
    static constexpr float _boundsOffset = -10;
    // Set as the collider's own height as it is, without dividing by the scale as width and depth
    // are.
    static constexpr float areaHeight = 15;
    /// Slow enough to see where the view goes.
    static constexpr float glideTime = 0.7f;

    /// None: the centre.
    void Follow(SceneObject* target);
    void MovePanRig(Vec3 position);

    CameraBrain* _cameraBrain = nullptr;
    VirtualCamera* _cameraFollow = nullptr;
    VirtualCamera* _cameraCenter = nullptr;
    SceneObject* _panRig = nullptr;
    BoxCollider* _cameraAreaCollider = nullptr;
    Camera* _worldCamera = nullptr;
    Tweens* _tweens = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    // A copy in world space of the collider's bounds. It doesn't follow the collider by itself and
    // is read anew after each change of size.
    Bounds _areaBounds;
    SequenceSlot _zoomTween;
};

} // namespace

void OstGameCameraInstaller::Describe(Fields& fields)
{
    fields.Required("_cameraBrain", _cameraBrain)
        .Required("_cameraCenter", _cameraCenter)
        .Required("_cameraFollow", _cameraFollow)
        .Required("_panRig", _panRig)
        .Required("_cameraBounds", _cameraBounds);
}

void OstGameCameraInstaller::InstallBindings(Container& container)
{
    container.Instance(*_cameraBrain);
    // Both virtual cameras have the same type, so only the name tells them apart. The names must
    // match those in OstCameraSystem::Inject.
    container.Instance(*_cameraCenter, "CameraCenter");
    container.Instance(*_cameraFollow, "CameraFollow");
    container.Instance(*_panRig, "PanRig");
    container.Instance(*_cameraBounds, "CameraBounds");
    container.Single<OstCameraSystem, IOstCameraSystem>();
}

void OstCameraSystem::Inject(Container& container)
{
    container.FillNamed("CameraFollow", _cameraFollow);
    container.FillNamed("CameraCenter", _cameraCenter);
    container.FillNamed("PanRig", _panRig);
    container.FillNamed("CameraBounds", _cameraAreaCollider);
    // This one isn't among the bindings of the installer above, so it has to be bound under this
    // name elsewhere.
    container.FillNamed("World", _worldCamera);
    container.Fill(_cameraBrain, _tweens, _gridSystem, _gameElementsWidget);
}

void OstCameraSystem::Initialize()
{
    _areaBounds = _cameraAreaCollider->WorldBounds();
}

void OstCameraSystem::PanCamera(Vec2 delta)
{
    // Compares squared lengths, so the limit is a delta of about 0.32: {0.3, 0} gives 0.09 and is
    // ignored, {0, 0.4} gives 0.16 and counts. Sideways movement helps to pass the limit but
    // doesn't move the rig.
    const bool isFar = delta.x * delta.x + delta.y * delta.y >= 0.1f;
    if (_cameraCenter->Object().IsActive() && _areaBounds.Size().z >= _minSizeToPan && isFar) {
        MovePanRig(_panRig->Position() - Vec3{0, 0, delta.y * _panSpeed});
    }
}

void OstCameraSystem::RefreshCameraBounds()
{
    const Grid::IGridController* grid = _gridSystem->CurrentGrid();
    // Without cells the collider and the stored area stay as they were.
    if (!grid || grid->Cells().empty()) {
        Log::Warning("No se especificaron objetos ni se encontraron hijos para ajustar el collider.");
        return;
    }
    const Vec3 size = BoundsOf(grid->Cells()).Size();
    const Vec3 scale = _cameraAreaCollider->Object().Scale();
    const auto unscaled = [](float length, float factor) { return factor == 0 ? length : length / factor; };
    // The collider's size is in its own units, so the measured size is divided by the scale. A
    // depth of 40 at scale 2 gives 20, less 10 leaves 10, which is 20 in the world. A depth of 8
    // at scale 1 would give -2 and becomes 0, which also turns panning off. A scale of 0 leaves
    // the length undivided.
    _cameraAreaCollider->SetSize(
        {unscaled(size.x, scale.x), areaHeight, std::max(unscaled(size.z, scale.z) + _boundsOffset, 0.0f)});
    _areaBounds = _cameraAreaCollider->WorldBounds();
}

void OstCameraSystem::ResetCameraPosition()
{
    GoToCenter();
    // Back to the near end of z and the middle of x, keeping the height. This sets the position
    // directly, without the clamping of MovePanRig.
    _panRig->SetPosition({0, _panRig->Position().y, _areaBounds.min.z});
}

void OstCameraSystem::LookAt(SceneObject& target)
{
    Follow(&target);
}

void OstCameraSystem::GoToCenter()
{
    Follow(nullptr);
}

void OstCameraSystem::Follow(SceneObject* target)
{
    SceneObject& follower = _cameraFollow->Object();
    // True only when the view changes between centre and target. Going from one target to another
    // leaves a running zoom alone.
    if (follower.IsActive() != (target != nullptr)) {
        _zoomTween->Complete(); // it is for the view that ends
    }
    follower.SetActive(target);
    _cameraCenter->Object().SetActive(!target);
    _cameraFollow->SetTarget(target);
    _cameraBrain->UpdateCamera(0); // whoever zooms from now on means the new view
    _gameElementsWidget->Refresh();
}

void OstCameraSystem::SetPanZPosition(float zPosition)
{
    const Vec3 position = _panRig->Position();
    MovePanRig({position.x, position.y, zPosition});
    _cameraBrain->Glide(glideTime);
}

void OstCameraSystem::ZoomTo(float zoom, float time)
{
    // The zoom before is dropped where it stands, so the new one goes on from the present value.
    const Sequence zooming = _zoomTween.Renew(*_tweens, Previous::Kill);
    // A flat view zooms by its size, which goes through the brain; one with perspective zooms by
    // the field of view of the camera itself.
    if (_worldCamera->IsOrthographic()) {
        zooming.Append(TweenTo(*_cameraBrain, &CameraBrain::Size, &CameraBrain::SetSize, zoom, time));
    } else {
        zooming.Append(TweenTo(*_worldCamera, &Camera::FieldOfView, &Camera::SetFieldOfView, zoom, time));
    }
    // Without a duration the zoom is in place when this returns, not at a later update.
    if (time <= 0) {
        zooming.Complete();
    }
}

void OstCameraSystem::MovePanRig(Vec3 position)
{
    // std::clamp needs min to be no greater than max on each axis, so the area must have been
    // filled before.
    const Bounds& area = _areaBounds;
    _panRig->SetPosition({std::clamp(position.x, area.min.x, area.max.x),
                          std::clamp(position.y, area.min.y, area.max.y),
                          std::clamp(position.z, area.min.z, area.max.z)});
}

// Only the installer is registered here, since the container makes the camera system through
// InstallBindings.
void AddCameraTypes(Types& types)
{
    types.Add<OstGameCameraInstaller>();
}

} // namespace Velmora::OstCamera
