#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::Offers {

/// Reports offers that would never come, never go or always be there because of a typo, and those that have
/// nothing to sell.
void CheckOffers(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::Offers
