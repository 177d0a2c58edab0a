#pragma once

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Bonuses {

/// Binds the bonuses.
struct BonusesModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Bonuses
