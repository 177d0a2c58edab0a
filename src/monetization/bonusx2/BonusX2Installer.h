#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::BonusX2 {

/// Binds the boost.
struct BonusX2ModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddBonusX2Types(Types& types);

} // namespace Velmora::BonusX2
