#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Conversors {

/// Binds all of the conversors.
struct ConversorsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddConversorsTypes(Types& types);

} // namespace Velmora::Conversors
