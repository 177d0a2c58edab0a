#pragma once

#include <string_view>

namespace Velmora {
class SceneObject;
}
namespace Velmora::GameData {
class GameDynamicModel;
}

namespace Velmora::UI {

/// Lets the server restyle a menu. The variable "Settings.SafeArea.Panel+ImageColor" names the menu's object,
/// the way down to an element, and what is to change of it:
///
///     ImageColor, TMPColor   "FF8800FF", red to alpha
///     ImageSprite            a variable of the type image
///     TMPText                "EN::Play;;ES::Jugar"
///
/// What makes no sense leaves the menu as it is.
void CustomizeMenu(SceneObject& menu, const GameData::GameDynamicModel& variables,
                   std::string_view deviceLanguage);

} // namespace Velmora::UI
