#pragma once

#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace Velmora {

/// The colour of six hexadecimal digits, without a "#" before them.
Color HexToRGB(std::string_view hex);
std::string ColorToHex(Color color);

/// Sum of the differences of red, green and blue, 0 to 255 each.
int Distance(Color a, Color b);
/// How different two colours look, after CIE94.
float ColorDistance(Color a, Color b);

} // namespace Velmora
