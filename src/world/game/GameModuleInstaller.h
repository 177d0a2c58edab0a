#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Game {

/// Binds the orders in which features are started, ticked and ended.
struct GameModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddGameSystemTypes(Types& types);

} // namespace Velmora::Game
