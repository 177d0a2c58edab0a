#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::TimeTravels {

/// Binds the leaps through time.
struct TimeTravelsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The part that other menus ask.
struct TimeTravelsUIInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddTimeTravelsTypes(Types& types);

} // namespace Velmora::TimeTravels
