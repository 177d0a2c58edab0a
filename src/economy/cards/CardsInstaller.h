#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::Cards {

/// Binds all of the cards.
struct CardsModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Cards
