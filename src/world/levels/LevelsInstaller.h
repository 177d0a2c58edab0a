#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::Levels {

/// Binds all of the levels.
struct LevelsModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Levels
