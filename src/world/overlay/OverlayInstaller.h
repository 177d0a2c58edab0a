#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Overlay {

/// Binds what the bubbles' buttons do.
struct OverlayModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddOverlayTypes(Types& types);

} // namespace Velmora::Overlay
