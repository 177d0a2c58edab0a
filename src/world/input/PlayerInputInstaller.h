#pragma once

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::PlayerInput {

/// Binds the player's input.
struct PlayerInputModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::PlayerInput
