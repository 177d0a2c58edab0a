#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::GachaChests {

/// Binds all of the chests.
struct GachaChestModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The part that menus ask.
struct ChestMenusInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddChestsTypes(Types& types);

} // namespace Velmora::GachaChests
