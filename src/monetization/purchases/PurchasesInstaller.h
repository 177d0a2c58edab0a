#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Purchases {

/// Binds what sells, and what grants it.
struct PurchasesModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddPurchasesTypes(Types& types);

// A part of the bindings.
struct PurchasesServicesInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Purchases
