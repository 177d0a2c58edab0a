#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Obstacles {

/// Binds all of the obstacles.
struct ObstaclesModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddObstaclesTypes(Types& types);

} // namespace Velmora::Obstacles
