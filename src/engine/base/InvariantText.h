#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Velmora {

// Texts that are sent, stored or authored read the same on every device, whatever its language. Numbers are
// written so by fmt: "{}" gives the shortest form, 1.5.

/// Never Turkish: "blueprints" gives "BLUEPRINTS" everywhere.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

/// A whole number, with blanks around it and a sign if need be.
std::optional<std::int64_t> ParseWhole(std::string_view text);
/// "1.5", "1,234.5" or "1e3", with blanks around it and a sign if need be.
std::optional<double> ParseNumber(std::string_view text);

} // namespace Velmora
