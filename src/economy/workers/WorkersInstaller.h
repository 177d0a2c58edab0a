#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Workers {

/// Binds all of the workers.
struct WorkersModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddWorkersTypes(Types& types);

} // namespace Velmora::Workers
