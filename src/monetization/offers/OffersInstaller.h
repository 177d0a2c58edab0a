#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Offers {

/// Binds the offers and what the game answers them.
struct OffersModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The part that menus ask.
struct OffersUIInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddOffersTypes(Types& types);

// Parts of them, which the first adds, too.
void AddOfferWidgetTypes(Types& types);
void AddOffersShopTypes(Types& types);

} // namespace Velmora::Offers
