#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::SpinningWheel {

/// Binds all of the wheel.
struct SpinningWheelModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddSpinningWheelTypes(Types& types);

} // namespace Velmora::SpinningWheel
