#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::ElementMenus {

/// Binds what the menus of apartment, barrier and lift need of the game.
struct ElementMenusInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddElementMenusTypes(Types& types);

} // namespace Velmora::ElementMenus
