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
/// CIE XYZ from 0 to 100, white being that of daylight (D65).
Vec3 RGBToXYZ(Color color);
struct CIE_LAB {
    float L = 0, A = 0, B = 0;
};
CIE_LAB XYZToCIE_LAB(Vec3 xyz);
/// How different two colours look, after CIE94.
float ColorDistance(Color a, Color b);

} // namespace Velmora
