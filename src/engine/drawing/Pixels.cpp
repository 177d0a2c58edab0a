/*
 * Decodes picture files and works on their pixels in main memory: scaling, turning, mirroring and
 * changing colours. DecodePixels multiplies colours by alpha, and the functions that mix pixels
 * rely on it, since they weigh all four channels alike. Both ways of scaling build one Taps for
 * the columns and one for the rows and hand them to Mix. DivideByAlpha leaves the multiplied form,
 * so it has to come after the others. No state is kept between calls: a function returns a new
 * picture or changes the given one in place.
 */
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "engine/drawing/PixelsInternal.h"

namespace Velmora {
namespace {

/// Blue, green, red, alpha; the compiler turns its arithmetic into single instructions.
using Channels = float __attribute__((vector_size(16)));

Channels Unpack(std::uint32_t pixel)
{
    return Channels{static_cast<float>(pixel & 255), static_cast<float>(pixel >> 8 & 255),
                    static_cast<float>(pixel >> 16 & 255), static_cast<float>(pixel >> 24)};
}

std::uint32_t Pack(Channels value)
{
    // Adding a half rounds to the nearest whole number. Values must lie within 0 to 255, or a
    // channel would spill into the bits of the next one.
    const auto channel = [&](int index) { return static_cast<std::uint32_t>(value[index] + 0.5f); };
    return channel(0) | channel(1) << 8 | channel(2) << 16 | channel(3) << 24;
}

std::uint32_t Multiply(std::uint32_t a, std::uint32_t b)
{
    // For two values of 0 to 255 read as parts of 255, rounded: 255 times 128 gives 128, and 255
    // leaves the other value as it is.
    return (a * b + 127) / 255;
}

/// For each pixel of a scaled row, which pixels of the old row it is mixed from.
struct Taps {
    // The weights of a tap are the `count` entries of `weights` from index `weight` on.
    struct Tap {
        int first, count;
        std::size_t weight;
    };
    std::vector<Tap> taps;
    std::vector<float> weights;

    /// Some pixels only of those to which the row is scaled.
    Taps(int from, int to, int start, int end)
    {
        // Old pixels for each new one. From 4 to 2 it is 2, and new pixel 0 covers 0 to 2: old
        // pixels 0 and 1, half each. From 2 to 4 the covered width stays 1, so new pixel 1 covers
        // 0.25 to 1.25: three quarters of pixel 0 and a quarter of pixel 1.
        const float ratio = static_cast<float>(from) / static_cast<float>(to);
        const float half = std::max(ratio, 1.0f) / 2;
        for (int i = start; i < end; ++i) {
            const float center = (static_cast<float>(i) + 0.5f) * ratio;
            Add(std::max(center - half, 0.0f), std::min(center + half, static_cast<float>(from)), from);
        }
    }

private:
    void Add(float low, float high, int from)
    {
        const int first = std::min(static_cast<int>(low), from - 1);
        // The small amount taken off keeps a rounding error just above a whole number from drawing
        // in one more pixel. At least one pixel is always taken.
        const int last = std::clamp(static_cast<int>(std::ceil(high - 0.001f)), first + 1, from);
        taps.push_back({first, last - first, weights.size()});
        for (int p = first; p < last; ++p) {
            const float left = std::max(low, static_cast<float>(p));
            const float right = std::min(high, static_cast<float>(p + 1));
            // Each pixel weighs as much as the range covers of it. Dividing by the range as cut at
            // the borders keeps the edges of the picture from growing darker.
            weights.push_back(last - first == 1 ? 1.0f : std::max(right - left, 0.0f) / (high - low));
        }
    }
};

// Works in two steps for each new row: the old rows are mixed into one line of floats, then that
// line is mixed across. Rounding happens once, at the end. There must be at least one column.
Pixels Mix(const Pixels& picture, const PixelRect& part, const Taps& columns, const Taps& rows)
{
    Pixels scaled({static_cast<int>(columns.taps.size()), static_cast<int>(rows.taps.size())});
    // Taps run from left to right, so the first and the last one bound all the old columns that
    // are needed.
    const int first = columns.taps.front().first;
    const int last = columns.taps.back().first + columns.taps.back().count;
    std::vector<Channels> mixed(static_cast<std::size_t>(last - first));
    for (int y = 0; y < scaled.size.y; ++y) {
        const Taps::Tap& row = rows.taps[static_cast<std::size_t>(y)];
        std::fill(mixed.begin(), mixed.end(), Channels{});
        for (int i = 0; i < row.count; ++i) {
            const float weight = rows.weights[row.weight + static_cast<std::size_t>(i)];
            const std::uint32_t* from = picture.Row(part.y + row.first + i) + part.x + first;
            for (std::size_t x = 0; x < mixed.size(); ++x) {
                mixed[x] += Unpack(from[x]) * weight;
            }
        }
        std::uint32_t* to = scaled.Row(y);
        for (const Taps::Tap& column : columns.taps) {
            Channels sum{};
            for (int i = 0; i < column.count; ++i) {
                sum += mixed[static_cast<std::size_t>(column.first - first + i)] *
                       columns.weights[column.weight + static_cast<std::size_t>(i)];
            }
            *to++ = Pack(sum);
        }
    }
    return scaled;
}

// Mixes the four pixels around a point that is counted from the centre of the upper left pixel: x
// = 1.25 takes three quarters of column 1 and a quarter of column 2. Outside the picture all is
// transparent, which softens the edges.
std::uint32_t Blend(const Pixels& picture, float x, float y)
{
    const int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
    const float fx = x - static_cast<float>(left), fy = y - static_cast<float>(top);
    const auto at = [&](int px, int py) {
        const bool isInside = px >= 0 && py >= 0 && px < picture.size.x && py < picture.size.y;
        return isInside ? Unpack(picture.Row(py)[px]) : Channels{};
    };
    return Pack((at(left, top) * (1 - fx) + at(left + 1, top) * fx) * (1 - fy) +
                (at(left, top + 1) * (1 - fx) + at(left + 1, top + 1) * fx) * fy);
}

std::uint32_t ColorNearby(const Pixels& picture, int x, int y)
{
    constexpr Vec2Int neighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    for (const Vec2Int step : neighbours) {
        const Vec2Int p = Vec2Int{x, y} + step;
        if (p.x >= 0 && p.y >= 0 && p.x < picture.size.x && p.y < picture.size.y) {
            if (const std::uint32_t pixel = picture.Row(p.y)[p.x]; pixel >> 24) {
                // Without its alpha, so the filled pixel still counts as transparent and is no
                // source for the next one: colour is carried on by one pixel only.
                return pixel & 0xFFFFFF;
            }
        }
    }
    return 0;
}

} // namespace

// The vector zeroes its pixels, so a new picture is fully transparent.
Pixels::Pixels(Vec2Int pixelSize)
    : size(pixelSize), data(static_cast<std::size_t>(pixelSize.x) * static_cast<std::size_t>(pixelSize.y))
{}

Pixels DecodePixels(std::span<const std::uint8_t> file)
{
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    // The reader only points into the file's bytes; the 1 below lets IMG_Load_RW close it, whether
    // loading succeeds or not.
    SDL_RWops* reader = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface decoded(reader ? IMG_Load_RW(reader, 1) : nullptr, SDL_FreeSurface);
    const Surface surface(
        decoded ? SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr,
        SDL_FreeSurface);
    if (!surface || surface->w < 1 || surface->h < 1) {
        throw std::runtime_error(std::string("not a picture: ") + SDL_GetError());
    }
    Pixels picture({surface->w, surface->h});
    // The surface's rows may be padded, hence its own pitch; those of the new picture follow each
    // other without gaps.
    SDL_PremultiplyAlpha(surface->w, surface->h, SDL_PIXELFORMAT_ARGB8888, surface->pixels, surface->pitch,
                         SDL_PIXELFORMAT_ARGB8888, picture.data.data(), surface->w * 4);
    return picture;
}

Pixels Scale(const Pixels& picture, const PixelRect& part, Vec2Int size)
{
    // At its own size the part is copied row by row, with no mixing.
    if (size.x == part.width && size.y == part.height) {
        Pixels copied(size);
        for (int y = 0; y < size.y; ++y) {
            std::copy_n(picture.Row(part.y + y) + part.x, size.x, copied.Row(y));
        }
        return copied;
    }
    return Mix(picture, part, Taps(part.width, size.x, 0, size.x), Taps(part.height, size.y, 0, size.y));
}

Pixels ScaledPiece(const Pixels& picture, Vec2Int size, const PixelRect& piece)
{
    // The taps are reckoned for the whole scaled picture and built only for the piece, so pieces
    // made one by one fit together like cuts from one large picture.
    return Mix(picture, {0, 0, picture.size.x, picture.size.y},
               Taps(picture.size.x, size.x, piece.x, piece.x + piece.width),
               Taps(picture.size.y, size.y, piece.y, piece.y + piece.height));
}

Pixels Turn(const Pixels& picture, Vec2 right, Vec2 up)
{
    const Vec2 reach{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
    // One pixel more on each side holds the softened edge.
    Pixels turned({static_cast<int>(std::ceil(reach.x)) + 2, static_cast<int>(std::ceil(reach.y)) + 2});
    // The area spanned by the two sides, negative when mirrored. Near zero the picture is seen
    // edge on and the divisions below would fail, so it stays transparent.
    const float area = right.x * up.y - right.y * up.x;
    if (std::abs(area) < 0.01f) {
        return turned;
    }
    const Vec2 size{static_cast<float>(picture.size.x), static_cast<float>(picture.size.y)};
    const Vec2 center{static_cast<float>(turned.size.x) / 2, static_cast<float>(turned.size.y) / 2};
    for (int y = 0; y < turned.size.y; ++y) {
        const float upwards = center.y - (static_cast<float>(y) + 0.5f);
        for (int x = 0; x < turned.size.x; ++x) {
            const float rightwards = static_cast<float>(x) + 0.5f - center.x;
            // Solves for the shares of `right` and `up` that lead from the centre to this pixel; a
            // half moves them to 0 to 1 across the picture.
            const float u = (rightwards * up.y - upwards * up.x) / area + 0.5f;
            const float v = (upwards * right.x - rightwards * right.y) / area + 0.5f;
            // Rows count from the top while v counts upwards, and Blend counts from pixel centres.
            // A 4 by 4 picture with sides {4, 0} and {0, 4} gets a ground of 6 by 6, where column
            // 1 shows exactly its column 0.
            turned.Row(y)[x] = Blend(picture, u * size.x - 0.5f, (1 - v) * size.y - 0.5f);
        }
    }
    return turned;
}

void Mirror(Pixels& picture, bool leftRight, bool upDown)
{
    for (int y = 0; leftRight && y < picture.size.y; ++y) {
        std::reverse(picture.Row(y), picture.Row(y) + picture.size.x);
    }
    // Up to the middle only, or every row would be swapped back. The middle row of an odd height
    // stays.
    for (int y = 0; upDown && y < picture.size.y / 2; ++y) {
        std::swap_ranges(picture.Row(y), picture.Row(y) + picture.size.x,
                         picture.Row(picture.size.y - 1 - y));
    }
}

void Tint(Pixels& picture, std::uint32_t argb)
{
    // The tint comes with plain colours, so they are multiplied by its alpha first. 0x80FF0000
    // turns opaque white into 0x80800000.
    const std::uint32_t alpha = argb >> 24, red = Multiply(argb >> 16 & 255, alpha),
                        green = Multiply(argb >> 8 & 255, alpha), blue = Multiply(argb & 255, alpha);
    for (std::uint32_t& pixel : picture.data) {
        pixel = Multiply(pixel >> 24, alpha) << 24 | Multiply(pixel >> 16 & 255, red) << 16 |
                Multiply(pixel >> 8 & 255, green) << 8 | Multiply(pixel & 255, blue);
    }
}

void Recolor(Pixels& picture, float saturation, Color color, Color added)
{
    const Channels factor{color.b, color.g, color.r, 1}, light{added.b, added.g, added.r, 0};
    for (std::uint32_t& pixel : picture.data) {
        const Channels old = Unpack(pixel);
        const float grey = old[0] * 0.114f + old[1] * 0.587f + old[2] * 0.299f, alpha = old[3];
        const Channels greyed{grey, grey, grey, alpha};
        // Saturation 0 leaves only the grey, 1 the old colour. The light is scaled by alpha, so
        // transparent pixels stay without colour.
        Channels mixed = (greyed + (old - greyed) * saturation) * factor + light * alpha;
        for (int i = 0; i < 3; ++i) {
            // A colour multiplied by alpha can't be larger than that alpha.
            mixed[i] = std::clamp(mixed[i], 0.0f, alpha);
        }
        pixel = Pack(mixed * color.a);
    }
}

bool IsOpaque(const Pixels& picture)
{
    return std::all_of(picture.data.begin(), picture.data.end(),
                       [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

void DivideByAlpha(Pixels& picture)
{
    for (std::uint32_t& pixel : picture.data) {
        const std::uint32_t alpha = pixel >> 24;
        if (alpha != 0 && alpha != 255) {
            const auto divide = [&](std::uint32_t channel) {
                // Rounded: 64 at alpha 128 becomes 128. The limit catches a channel that is larger
                // than its alpha.
                return std::min((channel * 255 + alpha / 2) / alpha, 255u);
            };
            pixel = alpha << 24 | divide(pixel >> 16 & 255) << 16 | divide(pixel >> 8 & 255) << 8 |
                    divide(pixel & 255);
        }
    }
    // Only after the whole picture is divided, since ColorNearby has to find finished colours.
    for (int y = 0; y < picture.size.y; ++y) {
        for (int x = 0; x < picture.size.x; ++x) {
            if (picture.Row(y)[x] >> 24 == 0) {
                picture.Row(y)[x] = ColorNearby(picture, x, y);
            }
        }
    }
}

} // namespace Velmora
