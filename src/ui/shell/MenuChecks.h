#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::UI {

/// Reports what is wrong with the game's menus: ids that stand twice, menus without a view, texts and
/// currencies that don't exist, buttons that scripts can't tell apart.
void CheckMenus(Assets& assets, const Localization& localization,
                const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::UI
