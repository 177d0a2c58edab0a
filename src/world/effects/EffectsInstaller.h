#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Effects {

/// Binds the short-lived effects of all features.
struct EffectsInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddEffectsTypes(Types& types);

} // namespace Velmora::Effects
