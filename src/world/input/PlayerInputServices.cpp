#include "world/input/PlayerInputServices.h"

#include "engine/Container.h"
#include "world/camera/CameraPorts.h"
#include "world/input/PlayerInputSystem.h"
#include "world/input/PointerLook.h"

namespace Velmora::PlayerInput {

void PlayerInputEmitterService::Inject(Container& container)
{
    container.Fill(_cameraSystem);
}

void PlayerInputEmitterService::OnSlide(Vec2 delta)
{
    _cameraSystem->PanCamera(delta);
}

void PlayerInputModuleInstaller::InstallBindings(Container& container)
{
    container.Single<PlayerInputSystem, IPlayerInputSystem>();
    container.Single<PointerLook>();
    container.Single<PlayerInputEmitterService, IPlayerInputEmitterService>();
}

} // namespace Velmora::PlayerInput
