#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Exterior {

struct ExteriorInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddExteriorTypes(Types& types);

} // namespace Velmora::Exterior
