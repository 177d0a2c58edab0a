#pragma once

namespace Velmora {

class Container;
class Types;

/// The classes that content files name, among them the installer of the game's tables.
void AddDataTypes(Types& types);

namespace Save {

/// Binds what keeps the player's progress. Belongs to the game's scene, which knows what to save.
struct SaveModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Save
} // namespace Velmora
