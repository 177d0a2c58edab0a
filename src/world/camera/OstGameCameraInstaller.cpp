/*
 * Publishes two virtual cameras, a rig and a box collider in a container, each under its own name,
 * and binds the camera system, its emitter and its service behind their interfaces. Describe must
 * have filled the references before InstallBindings runs, which dereferences them untested.
 */
#include "world/camera/OstGameCameraInstaller.h"

#include "engine/base/Container.h"
#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/VirtualCamera.h"
#include "world/camera/CameraServices.h"
#include "world/camera/OstCameraSystem.h"

namespace Velmora::OstCamera {

void OstGameCameraInstaller::Describe(Fields& fields)
{
    fields.Required("_cameraCenter", _cameraCenter)
        .Required("_cameraFollow", _cameraFollow)
        .Required("_panRig", _panRig)
        .Required("_cameraBounds", _cameraBounds);
}

void OstGameCameraInstaller::InstallBindings(Container& container)
{
    // Both cameras have the same type, so only the name tells these bindings apart.
    container.Instance(*_cameraCenter, "CameraCenter");
    container.Instance(*_cameraFollow, "CameraFollow");
    container.Instance(*_panRig, "PanRig");
    container.Instance(*_cameraBounds, "CameraBounds");
    container.Single<OstCameraSystem, IOstCameraSystem>();
    container.Single<OstCameraSystemEmitter, IOstCameraSystemEmitter>();
    container.Single<OstCameraSystemService, IOstCameraSystemService>();
}

} // namespace Velmora::OstCamera
