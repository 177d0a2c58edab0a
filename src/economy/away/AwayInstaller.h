#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Away {

/// Binds what plays the time forward.
struct AwayModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddAwayTypes(Types& types);
void AddWelcomeBackTypes(Types& types);

} // namespace Velmora::Away
