#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {
class BoxCollider;
class VirtualCamera;
} // namespace Velmora

namespace Velmora::OstCamera {

/// Binds the scene's cameras and what moves them.
class OstGameCameraInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<VirtualCamera> _cameraCenter;
    Ref<VirtualCamera> _cameraFollow;
    Ref<SceneObject> _panRig;
    Ref<BoxCollider> _cameraBounds;
};

} // namespace Velmora::OstCamera
