#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Decorations {

/// Binds all of the decorations.
struct DecorationsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddDecorationsTypes(Types& types);

} // namespace Velmora::Decorations
