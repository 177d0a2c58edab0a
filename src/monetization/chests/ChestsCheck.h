#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::GachaChests {

/// Reports chests that hold what nobody can give, of which too little would come out in some building, or
/// that have no name or look.
void CheckChests(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::GachaChests
