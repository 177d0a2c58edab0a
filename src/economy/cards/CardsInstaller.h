#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Cards {

/// Binds all of the cards.
struct CardsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The part that needs no building: who there is, and what players can do with them.
struct CardsDomainInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddCardsTypes(Types& types);

// A part of them each, which the first adds, too.
void AddCardWidgetTypes(Types& types);
void AddTenantsMenuTypes(Types& types);

} // namespace Velmora::Cards
