#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::GachaChests {

/// Binds all of the chests.
struct GachaChestModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::GachaChests
