#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::Server {

/// Offers the calls of purchases, buildings, chests and items.
struct CatalogueInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Server
