#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::PointerHint {

/// Binds the hint, and what it needs of the game.
struct ContextualPointerHintModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::PointerHint
