/*
 * Declares the static entry point that binds haptics into a container.
 */
#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::Haptics {

struct HapticsInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Haptics
