#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::ProgressGoals {

/// For the game's scene: the goals of this game.
struct OstProgressGoalsModuleInstaller {
    static void InstallBindings(Container& container);
};

/// Among them `ProgressGoalsModuleInstaller`, which belongs to the first scene.
void AddProgressGoalsTypes(Types& types);

} // namespace Velmora::ProgressGoals
