#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Wheelbarrows {

/// Binds all of the wheelbarrows.
struct WheelbarrowsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddWheelbarrowsTypes(Types& types);

} // namespace Velmora::Wheelbarrows
