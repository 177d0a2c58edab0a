#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
}

namespace Velmora::Levels {

/// Reports every place of a level file that breaks a rule of building: elements that do not fit, floors that
/// could never be cleared, and places that shed, crane and boxes need.
void CheckLevels(Assets& assets, const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::Levels
