#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Generators {

/// Binds all of the generators.
struct GeneratorsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddGeneratorsTypes(Types& types);

// A part of the bindings.
struct GeneratorsSystemInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Generators
