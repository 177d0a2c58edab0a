#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Rewards {

/// Binds the granting of rewards, and what menus show of them.
struct RewardsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The part that shows: it needs no building.
struct RewardsUIInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddRewardsTypes(Types& types);

// A part of them, which the first adds, too.
void AddRewardWidgetTypes(Types& types);

} // namespace Velmora::Rewards
