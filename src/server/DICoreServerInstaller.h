#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Server {

/// The classes that content files name, among them the installer of the first scene.
void AddServerTypes(Types& types);
/// Those of the login; the first adds them, too.
void AddLoginTypes(Types& types);

// Parts of what that installer binds, each defined beside its classes.

/// Has the analytics told what becomes of the calls.
struct CallReportsInstaller {
    static void InstallBindings(Container& container);
};

/// Offers the calls that belong to no feature here.
struct CatalogueInstaller {
    static void InstallBindings(Container& container);
};

/// Binds what carries copies of the save to the server and back.
struct SaveRemoteInstaller {
    static void InstallBindings(Container& container);
};

/// Binds what watches over the player's session.
struct SessionInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Server
