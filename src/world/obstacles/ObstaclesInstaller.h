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

// A part of the bindings each.
struct ObstaclesRepositoryInstaller {
    static void InstallBindings(Container& container);
};
struct ObstaclesRewardsInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Obstacles
