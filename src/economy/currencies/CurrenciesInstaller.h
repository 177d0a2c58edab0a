#pragma once

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Currencies {

/// Binds all of the currencies.
struct CurrenciesModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Currencies
