#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora {

/// Some pixels of a picture, counted from its upper left corner.
struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;

    bool operator==(const PixelRect&) const = default;
};

/// A picture in memory: rows from the top, pixels as 0xAARRGGBB. Colours are already multiplied by alpha:
/// only so can neighbours be mixed without dark edges.
struct Pixels {
    Pixels() = default;
    explicit Pixels(Vec2Int pixelSize);

    std::uint32_t* Row(int y) { return data.data() + static_cast<std::size_t>(y) * size.x; }
    const std::uint32_t* Row(int y) const { return data.data() + static_cast<std::size_t>(y) * size.x; }

    Vec2Int size;
    std::vector<std::uint32_t> data;
};

/// Throws when the bytes are no picture of a known kind.
Pixels DecodePixels(std::span<const std::uint8_t> file);
/// A part of the picture at another size: areas are averaged when it shrinks, blended when it grows.
Pixels Scale(const Pixels& picture, const PixelRect& part, Vec2Int size);
/// Some pixels of what the whole picture is at another size.
Pixels ScaledPiece(const Pixels& picture, Vec2Int size, const PixelRect& piece);
/// The picture spanned by two vectors (y up), on the smallest upright ground that holds it.
Pixels Turn(const Pixels& picture, Vec2 right, Vec2 up);
void Mirror(Pixels& picture, bool leftRight, bool upDown);
void Tint(Pixels& picture, std::uint32_t argb);
/// Greyed as far as the saturation says, then multiplied by one colour and lit by the other.
void Recolor(Pixels& picture, float saturation, Color color, Color added);
bool IsOpaque(const Pixels& picture);
/// Colours as textures want them: not multiplied by alpha, and carried on into the transparent pixels around.
void DivideByAlpha(Pixels& picture);

} // namespace Velmora
