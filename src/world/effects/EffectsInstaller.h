#pragma once

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Effects {

/// Binds the short-lived effects of all features.
struct EffectsInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Effects
