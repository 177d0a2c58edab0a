#pragma once

#include <string>

namespace Velmora::UI {

/// How menus write an amount of a currency.
struct INumberFormatService {
    virtual ~INumberFormatService() = default;
    virtual std::string ToResourceValue(double amount, const std::string& resourceId) const = 0;
    /// For the building, where things lie side by side: "275 K" instead of "274.73 K".
    virtual std::string ToNarrowValue(double amount) const = 0;
};

} // namespace Velmora::UI
