/*
 * Converts colours between hexadecimal text, channels from 0 to 1 and the CIE spaces, and measures
 * how far two colours lie apart. The plain distance adds up channel differences; the other one
 * takes both colours through RGBToXYZ and XYZToCIE_LAB and weighs lightness, chroma and hue.
 */
#include "kernel/utils/Colors.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "engine/base/Errors.h"

namespace Velmora {
namespace {

int ToByte(float channel)
{
    // Clamped first, so a channel beyond 1 still fits into two digits; 0.5 becomes 127.5 and
    // rounds to 128.
    return static_cast<int>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
}

float Linear(float channel)
{
    // Undoes the sRGB curve, since the XYZ matrix needs linear light.
    return channel > 0.04045f ? std::pow((channel + 0.055f) / 1.055f, 2.4f) : channel / 12.92f;
}

} // namespace

Color HexToRGB(std::string_view hex)
{
    float channels[3];
    for (std::size_t i = 0; i < 3; ++i) {
        int value = 0;
        const char* end = hex.data() + 2 * i + 2;
        // The parser accepts a minus sign, so "-5" has to be refused by its value.
        if (hex.size() < 6 || std::from_chars(end - 2, end, value, 16).ptr != end || value < 0) {
            throw ArgumentError(fmt::format("\"{}\" is no colour", hex), "hex");
        }
        channels[i] = static_cast<float>(value) / 255;
    }
    return {channels[0], channels[1], channels[2], 1};
}

std::string ColorToHex(Color color)
{
    return fmt::format("{:02X}{:02X}{:02X}", ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

int Distance(Color a, Color b)
{
    const auto difference = [](float x, float y) { return static_cast<int>(std::abs(x - y) * 255); };
    return difference(a.r, b.r) + difference(a.g, b.g) + difference(a.b, b.b);
}

Vec3 RGBToXYZ(Color color)
{
    const float r = Linear(color.r) * 100, g = Linear(color.g) * 100, b = Linear(color.b) * 100;
    return {r * 0.4124f + g * 0.3576f + b * 0.1805f, r * 0.2126f + g * 0.7152f + b * 0.0722f,
            r * 0.0193f + g * 0.1192f + b * 0.9505f};
}

CIE_LAB XYZToCIE_LAB(Vec3 xyz)
{
    const auto curve = [](float t) { return t > 0.008856f ? std::cbrt(t) : 7.787f * t + 16.0f / 116; };
    const float x = curve(xyz.x / 95.047f), y = curve(xyz.y / 100), z = curve(xyz.z / 108.883f);
    return {116 * y - 16, 500 * (x - y), 200 * (y - z)};
}

float ColorDistance(Color a, Color b)
{
    const CIE_LAB labA = XYZToCIE_LAB(RGBToXYZ(a));
    const CIE_LAB labB = XYZToCIE_LAB(RGBToXYZ(b));
    const Vec3 delta{labA.L - labB.L, labA.A - labB.A, labA.B - labB.B};
    // The chroma of the first colour alone sets the weights below, so swapping the colours can
    // change the result.
    const float chromaA = std::hypot(labA.A, labA.B);
    const float deltaChroma = chromaA - std::hypot(labB.A, labB.B);
    // When this holds, the whole difference exceeds those of lightness and chroma together, which
    // keeps the number under the root below positive.
    const bool hasHue =
        std::sqrt(delta.Length()) > std::sqrt(std::abs(delta.x)) + std::sqrt(std::abs(deltaChroma));
    const float deltaHue =
        hasHue ? std::sqrt(delta.SquaredLength() - delta.x * delta.x - deltaChroma * deltaChroma) : 0;
    return Vec3{delta.x, deltaChroma / (1 + 0.045f * chromaA), deltaHue / (1 + 0.015f * chromaA)}.Length();
}

} // namespace Velmora
