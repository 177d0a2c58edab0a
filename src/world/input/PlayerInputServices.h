#pragma once

#include "world/input/PlayerInputPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}

namespace Velmora::PlayerInput {

/// What a finger on the building does: slides move the view.
class PlayerInputEmitterService : public IPlayerInputEmitterService {
public:
    void Inject(Container& container);
    void OnSwipeUp() override {}
    void OnSwipeDown() override {}
    void OnSwipeLeft(Vec2) override {}
    void OnSwipeRight(Vec2) override {}
    void OnSlide(Vec2 delta) override;

private:
    OstCamera::IOstCameraSystem* _cameraSystem = nullptr;
};

/// Binds the player's input.
struct PlayerInputModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::PlayerInput
