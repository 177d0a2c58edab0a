#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Container;
class Localization;
class Types;
} // namespace Velmora

namespace Velmora::UI {

/// Binds what menus ask of the other features. What menus offer is bound by an `OstUIModuleInstaller` of the
/// scene that they stand in.
struct OstUIServicesInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddShellTypes(Types& types);

// A part of them each, which the first adds, too.
void AddMainMenuAlertTypes(Types& types);
void AddMainMenuTypes(Types& types);
void AddSettingsMenuTypes(Types& types);

/// Reports what is wrong with the game's menus: ids that stand twice, menus without a view, texts and
/// currencies that don't exist, buttons that scripts can't tell apart.
void CheckMenus(Assets& assets, const Localization& localization,
                const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::UI
