#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Save {

/// Binds what gathers the save from the systems.
struct PersistenceModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddPersistenceTypes(Types& types);

} // namespace Velmora::Save
