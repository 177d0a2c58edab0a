#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Localization;
} // namespace Velmora

namespace Velmora::Purchases {

/// Reports products that the store doesn't sell or the server would count wrongly, and whatever is for sale
/// without a price, a content or a name.
void CheckPurchases(Assets& assets, const Localization& texts,
                    const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::Purchases
