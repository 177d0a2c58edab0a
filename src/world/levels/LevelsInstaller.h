#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::EndLevel {

/// Binds what ends a building.
struct EndLevelModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::EndLevel

namespace Velmora::Levels {

/// Binds all of the levels.
struct LevelsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddLevelsTypes(Types& types);

} // namespace Velmora::Levels
