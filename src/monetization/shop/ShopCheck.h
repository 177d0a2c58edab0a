#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::Shop {

/// Reports what the shop would leave out, or show without a name or a picture.
void CheckShop(Assets& assets, const Localization& texts,
               const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::Shop
