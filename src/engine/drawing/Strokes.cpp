/*
 * Repaints only those tiles of a texture whose content differs from what was last drawn there. A
 * frame runs in a fixed order: Begin lays the ground, the Add calls append strokes from the lowest
 * to the topmost, and Draw works out what is seen and paints it. Strokes and tiles are compared by
 * 64-bit numbers mixed from all that shapes their look. The tiles outlive the frame and carry the
 * numbers of what the target holds, while strokes and corners are collected anew each time.
 */
#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <utility>

#include "engine/drawing/StrokesInternal.h"

namespace Velmora {
namespace {

// Shapes must keep to this many corners, for DrawShape sizes its index list by it.
constexpr std::size_t mostCorners = 8;

// The order of the calls counts, so the same strokes in another order give another number. A
// product carries bits only upwards; folding the upper half down lets them reach the lower bits
// too.
std::uint64_t Mix(std::uint64_t number, std::uint64_t next)
{
    number = (number ^ next) * 0x9E3779B97F4A7C15u;
    return number ^ number >> 32;
}

std::uint64_t Mix(std::uint64_t number, const SDL_Rect& rect)
{
    // Going through 32 unsigned bits keeps a negative b from spilling its sign over a: 1 and -1
    // become 0x00000001FFFFFFFF.
    const auto pair = [](int a, int b) {
        return static_cast<std::uint64_t>(static_cast<std::uint32_t>(a)) << 32 |
               static_cast<std::uint32_t>(b);
    };
    return Mix(Mix(number, pair(rect.x, rect.y)), pair(rect.w, rect.h));
}

// The texture's address is left out and its look taken instead, since an address may come to show
// something else.
std::uint64_t NumberOf(const Stroke& stroke)
{
    const std::uint64_t number =
        Mix(static_cast<std::uint32_t>(stroke.look), std::bit_cast<std::uint32_t>(stroke.tint));
    return Mix(Mix(Mix(number, static_cast<std::uint32_t>(stroke.blend)), stroke.target), stroke.source);
}

/// What two rectangles have in common; without width or height when that is nothing.
constexpr SDL_Rect Common(const SDL_Rect& a, const SDL_Rect& b)
{
    const int left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    return {left, top, std::max(std::min(a.x + a.w, b.x + b.w) - left, 0),
            std::max(std::min(a.y + a.h, b.y + b.h) - top, 0)};
}

// Neither may be empty: an empty one at 0, 0 would still pull the result to that corner. FindSeen
// checks for this before it calls.
constexpr SDL_Rect Around(const SDL_Rect& a, const SDL_Rect& b)
{
    const int left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.w, b.x + b.w) - left, std::max(a.y + a.h, b.y + b.h) - top};
}

SDL_Rect AreaOf(std::span<const SDL_Vertex> corners)
{
    SDL_FPoint low = corners[0].position, high = low;
    for (const SDL_Vertex& corner : corners) {
        low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
        high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
    // A pixel is added on every side for rounding in the renderer: corners from 2.3 to 5.5 give
    // the left edge 1 and the right edge 7. An area too small would leave changed pixels undrawn.
    const int left = static_cast<int>(std::floor(low.x)) - 1, top = static_cast<int>(std::floor(low.y)) - 1;
    return {left, top, static_cast<int>(std::ceil(high.x)) + 1 - left,
            static_cast<int>(std::ceil(high.y)) + 1 - top};
}

/// How often a shape's triangles must be halved in both directions before SDL can draw them. Without a
/// graphics card it counts in half pixels and with 32 bits: where area times texture runs over, it shows
/// another part of the texture, or reads memory beside it.
int HalvingsFor(SDL_Renderer* renderer, SDL_Texture* texture, std::span<const SDL_Vertex> corners)
{
    // Half pixels in both directions make an area four times as large, hence the division by 4.
    constexpr float largest = 0x1p31f / 4 * 0.9f; // less a little, for it rounds corners
    int width = 0, height = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    float area = 0;
    for (std::size_t i = 2; i < corners.size(); ++i) {
        const SDL_FPoint a = corners[0].position, b = corners[i - 1].position, c = corners[i].position;
        // The cross product is twice the triangle's area. The largest triangle of the fan decides
        // for the whole shape, so that neighbours are cut alike.
        area = std::max(area, std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)));
    }
    int halvings = 0;
    // Each halving of the sides quarters the area. With an area of 2,000,000 and a texture 1024
    // wide, 2.05e9 falls to 5.12e8 and then to 1.28e8, which is below the limit of about 4.83e8:
    // two halvings.
    for (float size = area * static_cast<float>(std::max(width, height)); size > largest; size /= 4) {
        ++halvings;
    }
    SDL_RendererInfo info;
    const bool isSoftware =
        halvings > 0 && SDL_GetRendererInfo(renderer, &info) == 0 && (info.flags & SDL_RENDERER_SOFTWARE);
    return isSoftware ? halvings : 0;
}

// The sums are the same whichever corner comes first, and triangles with a common edge rely on
// that. The colour is simply that of a, so it is right only for shapes of a single colour.
SDL_Vertex Between(const SDL_Vertex& a, const SDL_Vertex& b)
{
    return {{(a.position.x + b.position.x) / 2, (a.position.y + b.position.y) / 2},
            a.color,
            {(a.tex_coord.x + b.tex_coord.x) / 2, (a.tex_coord.y + b.tex_coord.y) / 2}};
}

/// Neighbours share their corners to the last bit, so that no seam is seen between them.
void DrawInPieces(SDL_Renderer* renderer, SDL_Texture* texture, const std::array<SDL_Vertex, 3>& triangle,
                  int halvings)
{
    if (halvings == 0) {
        SDL_RenderGeometry(renderer, texture, triangle.data(), 3, nullptr, 0);
        return;
    }
    const auto& [a, b, c] = triangle;
    const SDL_Vertex ab = Between(a, b), bc = Between(b, c), ca = Between(c, a);
    // Three pieces lie at the corners and one in the middle, so two halvings turn a triangle into
    // 16.
    for (const auto& piece : {std::array{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}}) {
        DrawInPieces(renderer, texture, piece, halvings - 1);
    }
}

void DrawShape(SDL_Renderer* renderer, SDL_Texture* texture, std::span<const SDL_Vertex> corners)
{
    const int halvings = texture ? HalvingsFor(renderer, texture, corners) : 0;
    if (halvings > 0) {
        for (std::size_t i = 2; i < corners.size(); ++i) {
            DrawInPieces(renderer, texture, {corners[0], corners[i - 1], corners[i]}, halvings);
        }
        return;
    }
    // SDL's software renderer takes two neighbouring triangles for an upright rectangle and then forgets the
    // quarter turn; an empty triangle between them keeps it from that.
    std::array<int, mostCorners * 6> indices{};
    // The places left at zero do the rest: each triangle starts at corner 0, and three zeros after
    // it make the empty one. Four corners give 0 1 2, 0 0 0, 0 2 3; the count below leaves out the
    // empty triangle after the last, which makes 9.
    for (std::size_t i = 0; i + 2 < corners.size(); ++i) {
        indices[i * 6 + 1] = static_cast<int>(i) + 1;
        indices[i * 6 + 2] = static_cast<int>(i) + 2;
    }
    SDL_RenderGeometry(renderer, texture, corners.data(), static_cast<int>(corners.size()), indices.data(),
                       static_cast<int>(corners.size() - 2) * 6 - 3);
}

} // namespace

// Keeps the drawn number, which the new one is compared with. The lowest stroke needs no reset,
// because the ground reaches every tile.
void Strokes::Tile::Open()
{
    number = 0;
    open.fill(~0u);
    isAnyOpen = true;
}

bool Strokes::Tile::IsOpen(const SDL_Rect& part) const
{
    // Bit x stands for column x: a part with x 4 and width 8 gives 0xFF0. The width must be from 1
    // to 32, since shifting by all 32 bits is undefined.
    const std::uint32_t columns = ~0u >> (side - part.w) << part.x;
    const auto first = open.begin() + part.y;
    return isAnyOpen &&
           std::any_of(first, first + part.h, [=](std::uint32_t row) { return (row & columns) != 0; });
}

void Strokes::Tile::Close(const SDL_Rect& part)
{
    const std::uint32_t columns = ~0u >> (side - part.w) << part.x;
    const auto first = open.begin() + part.y;
    std::for_each(first, first + part.h, [=](std::uint32_t& row) { row &= ~columns; });
    // Looked up over the whole tile, so that IsOpen can turn down all lower strokes at once when
    // nothing is left.
    isAnyOpen = std::any_of(open.begin(), open.end(), [](std::uint32_t row) { return row != 0; });
}

void Strokes::Begin(Vec2Int size, SDL_Color ground)
{
    // With another size the tiles lie elsewhere, and their old numbers say nothing about the new
    // ones. With the same size the resize below changes nothing and the drawn numbers live on.
    if (size.x != _ground.w || size.y != _ground.h) {
        Forget();
    }
    _ground = _clip = {0, 0, size.x, size.y};
    // Rounded up, so that a rest gets a tile of its own: 100 pixels make 4 columns, the last of
    // which reaches beyond the edge.
    _columns = (size.x + side - 1) / side;
    _rows = (size.y + side - 1) / side;
    _tiles.resize(static_cast<std::size_t>(_columns * _rows));
    _strokes.clear();
    _corners.clear();
    // Being a stroke like the others, the ground takes part in the numbers, so another ground
    // colour repaints just the tiles where it shows.
    Add({.tint = ground, .blend = SDL_BLENDMODE_NONE, .target = _ground});
}

void Strokes::Add(const Stroke& stroke)
{
    Place({stroke, NumberOf(stroke), _clip, stroke.target});
}

void Strokes::Add(const Stroke& stroke, std::span<const SDL_Vertex> corners)
{
    std::uint64_t number = NumberOf(stroke);
    for (const SDL_Vertex& corner : corners) {
        // A corner is five 32-bit parts: two of position, one of colour and two of texture place.
        // Comparing bits rather than values needs no tolerance.
        for (const std::uint32_t part : std::bit_cast<std::array<std::uint32_t, 5>>(corner)) {
            number = Mix(number, part);
        }
    }
    // Has to come before the corners are appended, while the size of the list is still the index
    // of the first one.
    Place({stroke, number, _clip, AreaOf(corners), _corners.size(), corners.size()});
    _corners.insert(_corners.end(), corners.begin(), corners.end());
}

void Strokes::Place(Placed placed)
{
    const SDL_Rect whole = std::exchange(placed.seen, Common(placed.seen, placed.clip));
    if (placed.seen.w > 0 && placed.seen.h > 0) {
        // The clip enters the number only where it cuts something off. A stroke that lies wholly
        // inside keeps its number when the clip changes, and its tiles aren't drawn again.
        if (!SDL_RectEquals(&whole, &placed.seen)) {
            placed.number = Mix(placed.number, placed.seen);
        }
        _strokes.push_back(placed);
    }
}

std::span<const SDL_Rect> Strokes::Draw(SDL_Renderer* renderer)
{
    for (Tile& tile : _tiles) {
        tile.Open();
    }
    for (std::size_t i = _strokes.size(); i-- > 0;) { // the last one lies on top
        FindSeen(i);
    }
    _changes.clear();
    const auto changed =
        std::count_if(_tiles.begin(), _tiles.end(), [](const Tile& tile) { return tile.HasChanged(); });
    // When more than half has changed, a single walk over the strokes for everything replaces many
    // walks for small rectangles.
    if (static_cast<std::size_t>(changed) * 2 > _tiles.size()) {
        DrawTiles(renderer, {0, 0, _columns, _rows});
    } else {
        DrawChanges(renderer);
    }
    // The clip of the last stroke would otherwise still cut whatever is drawn with this renderer
    // next.
    SDL_RenderSetClipRect(renderer, nullptr);
    return _changes;
}

// Must be called from the topmost stroke down: what is closed by then is hidden by strokes above,
// and the tile's lowest stroke is the one that was written last.
void Strokes::FindSeen(std::size_t stroke)
{
    Placed& placed = _strokes[stroke];
    const SDL_Rect area = std::exchange(placed.seen, {});
    // A shape may leave parts of its area bare, so it never hides what is below, even without
    // blending.
    const bool hidesAll = placed.stroke.blend == SDL_BLENDMODE_NONE && placed.corners == 0;
    // Starts at the edge of the tile: an area from 70 on begins with the tile at 64.
    for (int y = area.y / side * side; y < area.y + area.h; y += side) {
        for (int x = area.x / side * side; x < area.x + area.w; x += side) {
            Tile& tile = At(x / side, y / side);
            const SDL_Rect part = Common(area, {x, y, side, side});
            const SDL_Rect inTile{part.x - x, part.y - y, part.w, part.h};
            if (tile.IsOpen(inTile)) {
                tile.number = Mix(tile.number, placed.number);
                tile.lowest = stroke;
                // The rectangle around all seen parts may take in hidden pixels too. That does no
                // harm, as the strokes above are drawn later and cover them.
                placed.seen = placed.seen.w > 0 ? Around(placed.seen, part) : part;
                if (hidesAll) {
                    tile.Close(inTile);
                }
            }
        }
    }
}

void Strokes::DrawChanges(SDL_Renderer* renderer)
{
    // Neighbours go together, in rectangles, for each one costs a walk over all strokes.
    for (int row = 0; row < _rows; ++row) {
        for (int column = 0; column < _columns; ++column) {
            SDL_Rect tiles{column, row, 0, 0};
            // Ends at an unchanged tile or the end of the row, so the loop's own step skips
            // nothing that has changed.
            while (column < _columns && At(column, row).HasChanged()) {
                ++column;
            }
            tiles.w = column - tiles.x;
            const auto isRowChanged = [&](int below) {
                int x = tiles.x;
                while (x < column && At(x, below).HasChanged()) {
                    ++x;
                }
                return x == column;
            };
            // Grows downwards as long as the row below has changed over the full width. The tiles
            // taken along count as drawn afterwards, so the later rows don't find them again.
            while (tiles.w > 0 && tiles.y + tiles.h < _rows && isRowChanged(tiles.y + tiles.h)) {
                ++tiles.h;
            }
            if (tiles.w > 0) {
                DrawTiles(renderer, tiles);
            }
        }
    }
}

void Strokes::DrawTiles(SDL_Renderer* renderer, const SDL_Rect& tiles)
{
    std::size_t lowest = _strokes.size();
    for (int row = tiles.y; row < tiles.y + tiles.h; ++row) {
        for (int column = tiles.x; column < tiles.x + tiles.w; ++column) {
            Tile& tile = At(column, row);
            tile.drawn = tile.number;
            lowest = std::min(lowest, tile.lowest);
        }
    }
    // Tiles at the right and upper edges of the numbering may reach beyond the target, so they are
    // cut to it.
    const SDL_Rect pixels = Common({tiles.x * side, tiles.y * side, tiles.w * side, tiles.h * side}, _ground);
    _changes.push_back(pixels);
    for (std::size_t i = lowest; i < _strokes.size(); ++i) {
        // The clip keeps a stroke inside the tiles that are drawn anew. Beyond them the last frame
        // still stands, and a half transparent stroke laid on it again would come out stronger.
        const SDL_Rect seen = Common(_strokes[i].seen, pixels);
        if (seen.w > 0 && seen.h > 0) {
            SDL_RenderSetClipRect(renderer, &seen);
            Draw(renderer, _strokes[i]);
        }
    }
}

void Strokes::Draw(SDL_Renderer* renderer, const Placed& placed) const
{
    const Stroke& stroke = placed.stroke;
    const SDL_Color& tint = stroke.tint;
    // A texture keeps these settings from one use to the next, so they are set for each stroke.
    // Without a texture the renderer's own blend mode counts, for shapes as well as rectangles.
    if (stroke.texture) {
        SDL_SetTextureColorMod(stroke.texture, tint.r, tint.g, tint.b);
        SDL_SetTextureAlphaMod(stroke.texture, tint.a);
        SDL_SetTextureBlendMode(stroke.texture, stroke.blend);
    } else {
        SDL_SetRenderDrawBlendMode(renderer, stroke.blend);
        SDL_SetRenderDrawColor(renderer, tint.r, tint.g, tint.b, tint.a);
    }
    if (placed.corners > 0) {
        DrawShape(renderer, stroke.texture, std::span(_corners).subspan(placed.firstCorner, placed.corners));
    } else if (stroke.texture) {
        SDL_RenderCopy(renderer, stroke.texture, stroke.source.w > 0 ? &stroke.source : nullptr,
                       &stroke.target);
    } else {
        SDL_RenderFillRect(renderer, &stroke.target);
    }
}

} // namespace Velmora
