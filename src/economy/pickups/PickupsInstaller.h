#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Pickups {

/// Binds all of the pickups.
struct PickupsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddPickupsTypes(Types& types);

} // namespace Velmora::Pickups
