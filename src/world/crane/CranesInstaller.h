#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Cranes {

/// Binds all of the crane.
struct CranesModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddCraneTypes(Types& types);

} // namespace Velmora::Cranes
