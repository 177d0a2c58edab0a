/*
 * Turns a laid-out text into pixels. Rendering picks a working size, paints shadow, outline and
 * characters into one buffer, and then scales that buffer to the size asked for. Each layer blends
 * over what is already there, so their order decides what stays visible. Places come in the
 * layout's units with y up and are turned into picture pixels with y down before anything is
 * drawn.
 */
#include <algorithm>

#include "engine/drawing/PixelsInternal.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/TextContentInternal.h"

namespace Velmora {
namespace {

/// Lays a colour over a pixel, as far as it covers it.
void Cover(std::uint32_t& pixel, Color color, std::uint8_t coverage)
{
    // Pixels hold alpha in the top byte, then red, green and blue, with the colours already
    // multiplied by alpha. White at alpha 0.5 and full coverage over an empty pixel gives 128 in
    // all four channels. Values must stay within 0 to 1, or a channel would spill into its
    // neighbour.
    const float alpha = color.a * static_cast<float>(coverage) / 255;
    const auto channel = [&](float value, int shift) {
        const float below = static_cast<float>(pixel >> shift & 255);
        return static_cast<std::uint32_t>(value * alpha * 255 + below * (1 - alpha) + 0.5f) << shift;
    };
    pixel = channel(1, 24) | channel(color.r, 16) | channel(color.g, 8) | channel(color.b, 0);
}

/// Calls back with each pixel of the picture that the glyph touches. The pen is a point of the picture, y
/// down.
template <class Function>
void ForEachPixel(Glyphs& glyphs, const SetCharacter& character, Vec2 pen, float scale, float outline,
                  Vec2Int size, const Function& function)
{
    // Sideways the pen keeps quarters of a pixel, while its height is rounded to a whole one. A
    // pen at 10.6 gives left 10 and shift 2; at -0.3, rounding down gives left -1 and again shift
    // 2, so the shift is never negative.
    const float left = std::floor(pen.x);
    const int shift = static_cast<int>((pen.x - left) * 4);
    const GlyphMask& mask = glyphs.Mask(character.shape, character.size * scale, shift, outline);
    const int x = static_cast<int>(left) + mask.left;
    const int y = static_cast<int>(std::floor(pen.y + 0.5f)) - mask.top;
    // Both loops cover only the overlap of mask and picture. A mask that starts at x = -3 begins
    // with its column 3, and one that lies wholly outside calls nothing.
    for (int row = std::max(-y, 0); row < std::min(mask.height, size.y - y); ++row) {
        for (int column = std::max(-x, 0); column < std::min(mask.width, size.x - x); ++column) {
            const auto at = static_cast<std::size_t>(row * mask.width + column);
            function(static_cast<std::size_t>(y + row) * static_cast<std::size_t>(size.x) +
                         static_cast<std::size_t>(x + column),
                     mask.coverage[at]);
        }
    }
}

} // namespace

Rect TextContent::Ink() const
{
    float largest = style.size;
    Vec2 low{box.x, box.y}, high;
    for (const TextLine& line : lines) {
        const float left =
            characters.empty() || line.first >= characters.size() ? 0 : characters[line.first].place.x;
        low = {std::min(low.x, left), std::min(low.y, line.bottom)};
        high = {std::max(high.x, left + line.width), std::max(high.y, line.top)};
        largest = std::max(largest, line.top - line.bottom);
    }
    // The larger shadow offset widens all four sides, whatever the shadow's direction. With size
    // 32, lines no taller than that, an outline of 2 and a visible shadow at {0, -2}, the margin
    // is 8.8 sideways and 4 up and down.
    const float shadow = style.shadowColor.a > 0
                             ? std::max(std::abs(style.shadowOffset.x), std::abs(style.shadowOffset.y))
                             : 0;
    const Vec2 margin{largest * 0.15f + style.outlineWidth + shadow, style.outlineWidth + shadow};
    low = low - margin;
    high = high + margin;
    // The upper limit is never below the lower one, as std::clamp demands. Text that starts at 120
    // in a box 100 wide thus ends up with width 0, not a negative one.
    if (style.overflow == TextOverflow::Clip) {
        low = {std::max(low.x, 0.0f), std::max(low.y, 0.0f)};
        high = {std::clamp(high.x, low.x, std::max(box.x, low.x)),
                std::clamp(high.y, low.y, std::max(box.y, low.y))};
    }
    return {low, high - low};
}

Pixels TextPicture::Render(Vec2Int size) const
{
    // The height alone sets the scale of the letters. An area of 200 by 50 drawn into 100 by 50 is
    // written 200 wide and then squeezed to 100. Taking off 0.01 keeps a tiny float error from
    // adding a column, and a difference of one pixel counts as rounding.
    const Vec2 scale{static_cast<float>(size.x) / _area.size.x, static_cast<float>(size.y) / _area.size.y};
    // Letters are drawn evenly scaled. A squeezed text, as in a bounce, is squeezed afterwards.
    const Vec2Int even{std::max(static_cast<int>(std::ceil(_area.size.x * scale.y - 0.01f)), 1), size.y};
    const Pixels written = Write(std::abs(even.x - size.x) > 1 ? even : size, scale.y);
    return Scale(written, {0, 0, written.size.x, written.size.y}, size);
}

Vec2 TextPicture::ToPicture(Vec2 place, float scale, Vec2Int size) const
{
    const Vec2 inside = (place - _area.min) * scale;
    return {inside.x, static_cast<float>(size.y) - inside.y};
}

Pixels TextPicture::Write(Vec2Int size, float scale) const
{
    Pixels pixels(size);
    const TextStyle& style = _content.style;
    // The outline must cover the shadow, and the characters must cover both.
    if (style.shadowColor.a > 0) {
        WriteSilhouette(pixels, scale, style.shadowOffset, style.shadowColor);
    }
    if (style.outlineWidth > 0) {
        WriteSilhouette(pixels, scale, {}, style.outlineColor);
    }
    for (const SetCharacter& character : _content.characters) {
        if (character.sprite) {
            WriteSprite(pixels, scale, character);
        } else if (!character.isBlank) {
            ForEachPixel(*_content.glyphs, character, ToPicture(character.place, scale, size), scale, 0, size,
                         [&](std::size_t at, std::uint8_t coverage) {
                             Cover(pixels.data[at], character.color, coverage);
                         });
        }
    }
    return pixels;
}

/// All letters with their outlines as one shape: where neighbours overlap, a transparent colour must not
/// count twice.
void TextPicture::WriteSilhouette(Pixels& pixels, float scale, Vec2 offset, Color color) const
{
    // Overlapping letters keep the stronger coverage: 128 on 128 stays 128. The colour is laid on
    // once per pixel at the end.
    std::vector<std::uint8_t> shape(pixels.data.size());
    const auto add = [&](std::size_t at, std::uint8_t coverage) {
        shape[at] = std::max(shape[at], coverage);
    };
    const float outline = _content.style.outlineWidth * scale;
    for (const SetCharacter& character : _content.characters) {
        if (character.sprite || character.isBlank) {
            continue;
        }
        const Vec2 pen = ToPicture(character.place + offset, scale, pixels.size);
        // The plain letter joins the shape even when there is an outline, so the colour also lies
        // beneath the letter itself and shows through a transparent one.
        ForEachPixel(*_content.glyphs, character, pen, scale, 0, pixels.size, add);
        if (outline > 0) {
            ForEachPixel(*_content.glyphs, character, pen, scale, outline, pixels.size, add);
        }
    }
    for (std::size_t at = 0; at < shape.size(); ++at) {
        if (shape[at]) {
            Cover(pixels.data[at], color, shape[at]);
        }
    }
}

void TextPicture::WriteSprite(Pixels& pixels, float scale, const SetCharacter& character) const
{
    const Rect place = PlaceOfSprite(character);
    // The sprite's upper edge in the layout is its first row in the picture.
    const Vec2 corner = ToPicture({place.min.x, place.Max().y}, scale, pixels.size);
    const int left = static_cast<int>(std::lround(corner.x)), top = static_cast<int>(std::lround(corner.y));
    const Vec2Int size{std::max(static_cast<int>(std::lround(place.size.x * scale)), 1),
                       std::max(static_cast<int>(std::lround(place.size.y * scale)), 1)};
    const Vec2Int whole = character.sprite->Size();
    const Pixels sprite = Scale(character.sprite->GetPixels(), {0, 0, whole.x, whole.y}, size);
    for (int y = std::max(-top, 0); y < std::min(size.y, pixels.size.y - top); ++y) {
        for (int x = std::max(-left, 0); x < std::min(size.x, pixels.size.x - left); ++x) {
            std::uint32_t& below = pixels.Row(top + y)[left + x];
            const std::uint32_t above = sprite.Row(y)[x];
            // Sprite colours count as already multiplied by alpha. Alpha 128 over 255 leaves a
            // rest of 127 and gives 128 + 127 = 255. The limit of 255 stops rounding from carrying
            // into the next channel.
            const std::uint32_t rest = 255 - (above >> 24);
            std::uint32_t mixed = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                mixed |= std::min((above >> shift & 255) + ((below >> shift & 255) * rest + 127) / 255, 255u)
                         << shift;
            }
            below = mixed;
        }
    }
}

} // namespace Velmora
