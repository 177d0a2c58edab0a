#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::Server {

/// Offers the calls of features that are still to come.
struct CatalogueInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Server
