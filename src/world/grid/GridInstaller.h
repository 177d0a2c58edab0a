#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Grid {

struct GridDomainInstaller {
    static void InstallBindings(Container& container);
};
struct GridServicesInstaller {
    static void InstallBindings(Container& container);
};
struct GridUseCasesInstaller {
    static void InstallBindings(Container& container);
};

/// Binds all of the grid.
struct GridModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddGridTypes(Types& types);

} // namespace Velmora::Grid
