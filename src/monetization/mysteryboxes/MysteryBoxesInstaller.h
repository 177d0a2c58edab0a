#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::MysteryBoxes {

/// Binds all of the mystery boxes.
struct MysteryBoxesModuleInstaller {
    static void InstallBindings(Container& container);
};

/// What their menu needs; it can do without a building.
struct MysteryBoxesMenuInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddMysteryBoxesTypes(Types& types);

} // namespace Velmora::MysteryBoxes
