/*
 * Turns sprites, texts, render textures and plain shapes into strokes, which End draws to the
 * screen's frame. Begin must come before any drawing, since it sets the size, the strokes to fill
 * and the bottom clip. Places count upwards from the lower left corner and are flipped with
 * _size.y on their way into a stroke. The draw modes cut a sprite into pictures and quads for
 * DrawPicture, which chooses between an upright copy, a kept turned one and a shape given by
 * corners. Between BeginTexture and EndTexture, _strokes, _size and _clips belong to the texture
 * instead of the screen.
 */
#include "engine/drawing/Painter.h"

#include <SDL.h>

#include <array>
#include <numbers>

#include "engine/drawing/DrawnTexturesInternal.h"
#include "engine/drawing/KeptPicturesInternal.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/StrokesInternal.h"
#include "engine/drawing/TextContentInternal.h"

namespace Velmora {

namespace {

// DrawPicture and DrawUpright compare with it to tell an uncut picture, which alone may be kept
// turned or drawn without a source rectangle.
constexpr Rect whole{{0, 0}, {1, 1}};
constexpr std::array<Vec2, 4> wholeCorners{Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}};

std::uint8_t Byte(float part)
{
    // The half makes the cast round instead of cutting off: 0.5 gives 128.
    return static_cast<std::uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
}

SDL_Color Bytes(Color color)
{
    return {Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a)};
}

std::uint32_t Argb(Color color)
{
    // Alpha is cast before its shift, because 255 << 24 does not fit a signed int.
    return static_cast<std::uint32_t>(Byte(color.a)) << 24 |
           static_cast<std::uint32_t>(Byte(color.r) << 16 | Byte(color.g) << 8 | Byte(color.b));
}

/// What is left of the tint: the picture may be kept in its colour, and as transparent as it is.
SDL_Color Rest(const KeptPicture& kept, Color tint)
{
    // What is kept in white has no colour yet, so the whole tint goes into the stroke.
    if (kept.look.tint == Look::white) {
        return {Byte(tint.r), Byte(tint.g), Byte(tint.b), Byte(tint.a)};
    }
    // Alpha is in the top byte, so anything below opaque was kept with its own transparency, and
    // 255 avoids applying it twice. 0x80FF0000 is such a tint; 0xFFFF0000 isn't, and gets its
    // alpha here.
    return {255, 255, 255, kept.look.tint < Look::opaque ? std::uint8_t{255} : Byte(tint.a)};
}

Rect WholeOf(Vec2Int size)
{
    return {{0, 0}, {static_cast<float>(size.x), static_cast<float>(size.y)}};
}

int Round(float value)
{
    // Halves go up below zero too: -2.5 gives -2, where std::round would give -3.
    return static_cast<int>(std::floor(value + 0.5f));
}

bool IsUpright(const Quad& quad)
{
    // The limit is in pixels, not in degrees, so a long side may lean less than a short one.
    // Mirrored quads count as upright.
    return std::abs(quad.right.y) < 0.01f && std::abs(quad.up.x) < 0.01f;
}

/// Whole pixels, never fewer than the quad covers: neighbours leave no gap between them, and what moves
/// slowly keeps its size.
Quad Snap(const Quad& quad)
{
    // A hundredth of a pixel is forgiven before rounding up: 20.005 stays 20, 20.02 becomes 21.
    const auto size = [](float side) { return std::max(std::ceil(std::abs(side) - 0.01f), 1.0f); };
    const Vec2 length{size(quad.right.x), size(quad.up.y)};
    // Only the corner is rounded, after the length is fixed. From 10.3 to 20.1 the length becomes
    // 10, the centre 15.2 puts the corner at 10.2, and that goes to 10.
    const Vec2 corner = quad.At({0.5f, 0.5f}) - length * 0.5f;
    const Vec2 min{std::floor(corner.x + 0.5f), std::floor(corner.y + 0.5f)};
    // A mirrored quad keeps its origin at the right or the top and its negative side, by which
    // DrawUpright asks for a mirrored picture.
    const bool isLeft = quad.right.x < 0, isDown = quad.up.y < 0;
    return {{isLeft ? min.x + length.x : min.x, isDown ? min.y + length.y : min.y},
            {isLeft ? -length.x : length.x, 0},
            {0, isDown ? -length.y : length.y}};
}

/// Small pictures are kept at every size, for plain copies are quickest; large ones at a few (64, 96, 128
/// ...) that serve all in between.
int RoughSide(float length)
{
    if (length <= 48) {
        return std::max(Round(length), 1);
    }
    int side = 64;
    while (static_cast<float>(side) < length && side < 1024) {
        // A power of two grows by half, anything else by a third: 64, 96, 128, 192, up to 1024. A
        // length of 100 passes 64 and 96 and gets 128.
        side += (side & (side - 1)) == 0 ? side / 2 : side / 3;
    }
    return side;
}

/// A sprite, or one of the pieces into which slicing cuts it.
class SpritePicture : public Picture {
public:
    explicit SpritePicture(const Sprite& sprite)
        : SpritePicture(sprite, {0, 0, sprite.Size().x, sprite.Size().y})
    {}
    SpritePicture(const Sprite& sprite, const PixelRect& piece) : Picture(sprite, piece), _sprite(sprite) {}

    Pixels Render(Vec2Int size) const override { return Scale(_sprite.GetPixels(), part, size); }

private:
    const Sprite& _sprite;
};

/// One of the pieces into which the picture is cut when it is far larger than the screen.
class PieceOfLargePicture : public Picture {
public:
    // The part is a mark here, not a place in the sprite. An x of -2 or less can't meet the pieces
    // of a sprite, which start at 0 or more, nor the -1 of SlicedPicture. The cuts are in it, so
    // another number of cuts makes other pictures.
    PieceOfLargePicture(const Sprite& sprite, Vec2Int size, Vec2Int cuts, Vec2Int piece)
        : Picture(sprite, {-2 - piece.x, piece.y, cuts.x, cuts.y}), _sprite(sprite), _size(size)
    {
        // Both ends come from the same formula, so a piece ends exactly where the next begins:
        // 1000 pixels in 3 cuts give 0, 333, 666 and 1000.
        const Vec2Int low{piece.x * size.x / cuts.x, piece.y * size.y / cuts.y};
        const Vec2Int high{(piece.x + 1) * size.x / cuts.x, (piece.y + 1) * size.y / cuts.y};
        place = {low.x, low.y, high.x - low.x, high.y - low.y};
    }

    // Goes by the place measured above rather than by the size asked for.
    Pixels Render(Vec2Int) const override { return ScaledPiece(_sprite.GetPixels(), _size, place); }

    /// In the pixels of the screen, from the picture's upper left corner.
    PixelRect place;

private:
    const Sprite& _sprite;
    Vec2Int _size;
};

bool IsLarge(const Quad& quad, Vec2Int screen)
{
    // One long side is enough: on a screen 1920 wide, whatever is wider than 2880 is cut.
    return IsUpright(quad) && (std::abs(quad.right.x) > 1.5f * static_cast<float>(screen.x) ||
                               std::abs(quad.up.y) > 1.5f * static_cast<float>(screen.y));
}

/// Calls back with each piece and its place. They measure about half a screen; as long as their number stays,
/// they grow and shrink like any other picture.
template <class Function>
void ForEachPiece(const Sprite& sprite, const Quad& place, Vec2Int screen, const Function& draw)
{
    // The place must come from Snap: its sides are then whole and at least 1, so the divisions
    // below are defined and the pieces end on whole pixels.
    const Vec2Int size{std::abs(Round(place.right.x)), std::abs(Round(place.up.y))};
    // A picture 3000 wide on a screen of 1920 gives 6000 / 1920, that is 3 pieces of 1000.
    const Vec2Int cuts{std::max(2 * size.x / screen.x, 1), std::max(2 * size.y / screen.y, 1)};
    const Vec2 pixel{1 / static_cast<float>(size.x), 1 / static_cast<float>(size.y)};
    for (int row = 0; row < cuts.y; ++row) {
        for (int column = 0; column < cuts.x; ++column) {
            const PieceOfLargePicture piece(sprite, size, cuts, {column, row});
            // Pieces count from the top, but parts of a quad from its lower edge, hence the
            // distance from the bottom.
            const Vec2 corner{static_cast<float>(piece.place.x),
                              static_cast<float>(size.y - piece.place.y - piece.place.height)};
            const Vec2 length{static_cast<float>(piece.place.width), static_cast<float>(piece.place.height)};
            draw(piece, place.Part({corner * pixel, length * pixel}));
        }
    }
}

/// The cuts along one side of a sliced sprite, in its own pixels and on the screen, from the left or the top.
struct Cuts {
    std::array<int, 4> sprite, screen;

    /// Borders that don't fit shrink.
    Cuts(float near, float far, int spriteLength, int length, float scale)
    {
        const float border = (near + far) * scale, room = static_cast<float>(length);
        // Borders of 20 and 20 in a room of 30 at scale 1 give 0.75, so each takes 15 and the
        // middle is empty.
        const float fitting = border > room ? scale * room / border : scale;
        const int first = std::clamp(Round(near), 0, spriteLength);
        // The clamps keep the cuts in order even if the borders are wider than the sprite: 20 and
        // 20 in a sprite of 30 give 0, 20, 20, 30.
        sprite = {0, first, std::clamp(spriteLength - Round(far), first, spriteLength), spriteLength};
        screen = {0, Round(near * fitting), 0, length};
        // Two borders that fill the length can both round up. For 15 pixels each wants 7.5, thus
        // 8; the far cut would be at 7 and is raised to 8, which leaves the far piece 7.
        screen[2] = std::max(length - Round(far * fitting), screen[1]);
    }
};

struct Slice {
    PixelRect sprite, screen;
};

/// The pieces of a sliced sprite of a size on the screen; those without any pixel are empty.
std::array<Slice, 9> Cut(const Sprite& sprite, Vec2Int size, float scale)
{
    const Insets& border = sprite.border;
    const Cuts x(border.left, border.right, sprite.Size().x, size.x, scale);
    const Cuts y(border.top, border.bottom, sprite.Size().y, size.y, scale);
    const auto piece = [](const std::array<int, 4>& columns, const std::array<int, 4>& rows,
                          std::size_t column, std::size_t row) {
        return PixelRect{columns[column], rows[row], columns[column + 1] - columns[column],
                         rows[row + 1] - rows[row]};
    };
    std::array<Slice, 9> slices;
    for (std::size_t i = 0; i < 9; ++i) {
        // Row by row from the upper left: i = 5 is column 2 of row 1.
        const Slice slice{piece(x.sprite, y.sprite, i % 3, i / 3), piece(x.screen, y.screen, i % 3, i / 3)};
        const bool isEmpty = slice.sprite.width < 1 || slice.sprite.height < 1 || slice.screen.width < 1 ||
                             slice.screen.height < 1;
        // Cleared in both rectangles if either has no pixel, so DrawSliced needs to test only the
        // width on the screen.
        slices[i] = isEmpty ? Slice{} : slice;
    }
    return slices;
}

/// A sliced sprite in one piece, for turned ones: between turned pieces the seams would show.
class SlicedPicture : public Picture {
public:
    // The part is a mark again: -1 sets it apart from pieces of the sprite, and the scale in
    // 256ths from other scales. Scales closer than that can share a picture: 1 and 1.001 both give
    // 256.
    SlicedPicture(const Sprite& sprite, float scale)
        : Picture(sprite, {-1, Round(scale * 256), 0, 0}), _sprite(sprite), _scale(scale)
    {}

    Pixels Render(Vec2Int size) const override
    {
        Pixels pixels(size);
        for (const Slice& slice : Cut(_sprite, size, _scale)) {
            const Pixels piece =
                Scale(_sprite.GetPixels(), slice.sprite, {slice.screen.width, slice.screen.height});
            for (int y = 0; y < piece.size.y; ++y) {
                // Slices don't overlap, so their rows are copied without blending.
                std::copy_n(piece.Row(y), piece.size.x, pixels.Row(slice.screen.y + y) + slice.screen.x);
            }
        }
        return pixels;
    }

private:
    const Sprite& _sprite;
    float _scale;
};

/// A point on the edge of the unit square, by the part of a turn from the top.
Vec2 ClockPoint(float turn)
{
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    // Sine for x and cosine for y make 0 point up and a growing turn go clockwise.
    const Vec2 direction{std::sin(angle), std::cos(angle)};
    // Dividing by the longer component pushes the circle out to the square: an eighth of a turn
    // points to about (0.71, 0.71) and ends in the corner (1, 1).
    return Vec2{0.5f, 0.5f} + direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y)));
}

} // namespace

EnumNames NamesOf(DrawMode)
{
    static constexpr EnumName names[] = {{"simple", 0}, {"sliced", 1}, {"tiled", 2}, {"filled", 3}};
    return names;
}

EnumNames NamesOf(FillDirection)
{
    static constexpr EnumName names[] = {{"right", 0}, {"left", 1},      {"up", 2},
                                         {"down", 3},  {"clockwise", 4}, {"counterClockwise", 5}};
    return names;
}

// _strokes reads _frame, and members are built in the order of their declaration, so _frame must
// be declared before it.
Painter::Painter(Screen& screen)
    : _screen(screen),
      _pictures(std::make_unique<KeptPictures>(screen._renderer)),
      _textures(std::make_unique<DrawnTextures>(screen._renderer)),
      _frame(std::make_unique<Strokes>()),
      _strokes(_frame.get())
{}

// Defined here, where the classes held by unique_ptr are complete, as deleting them requires.
Painter::~Painter() = default;

void Painter::Begin(Color background)
{
    // If the screen answers true, all three are emptied together before anything is asked of them,
    // since strokes hold pointers to the textures of the other two.
    if (_screen.BeginFrame()) {
        _pictures->Clear();
        _textures->Clear();
        _frame->Forget();
    }
    _size = _screen.Size();
    _pictures->BeginFrame(_size);
    _textures->BeginFrame();
    _strokes = _frame.get();
    _strokes->Begin(_size, {Byte(background.r), Byte(background.g), Byte(background.b), 255});
    // The bottom clip is the whole screen and PopClip leaves it there, so _clips.back() can be
    // read without a test. Clips left over from the last frame end here.
    _clips.assign(1, WholeOf(_size));
}

void Painter::End()
{
    // Set right before drawing, so that it doesn't matter which target was set during the frame.
    SDL_SetRenderTarget(_screen._renderer, _screen._frame);
    _screen.ShowFrame(_frame->Draw(_screen._renderer));
}

void Painter::DrawSprite(const Sprite& sprite, const Quad& quad, const SpritePaint& paint)
{
    // Tested before any picture is looked up, so that what can't be seen is not rendered either.
    if (paint.tint.a <= 0 || !IsVisible(quad)) {
        return;
    }
    switch (paint.mode) {
        case DrawMode::Simple:
            if (IsLarge(quad, _size)) {
                // Snapped once before the cutting, so that all pieces share one grid of whole
                // pixels. Each is tested again, because most of a very large picture may lie
                // outside the clip.
                ForEachPiece(sprite, Snap(quad), _size, [&](const Picture& piece, const Quad& place) {
                    if (IsVisible(place)) {
                        DrawPicture(piece, place, paint.tint, whole);
                    }
                });
            } else {
                DrawPicture(SpritePicture(sprite), quad, paint.tint, whole);
            }
            break;
        case DrawMode::Sliced:
            DrawSliced(sprite, quad, paint);
            break;
        case DrawMode::Tiled:
            DrawTiled(sprite, quad, paint);
            break;
        case DrawMode::Filled:
            DrawFilled(sprite, quad, paint);
            break;
    }
}

void Painter::DrawFleeting(const Sprite& sprite, const Quad& quad, Color tint)
{
    if (tint.a <= 0 || !IsVisible(quad)) {
        return;
    }
    // Rough sides and white let quads of many sizes and colours share a few kept pictures. The
    // stroke brings the tint and the exact size.
    const Vec2Int size{RoughSide(quad.right.Length()), RoughSide(quad.up.Length())};
    const KeptPicture& kept = _pictures->Upright(SpritePicture(sprite), size, Look::white);
    if (!IsUpright(quad)) {
        DrawKept(kept, quad, tint, wholeCorners);
        return;
    }
    const Vec2 low = quad.At({0, 0}), high = quad.At({1, 1});
    // Rows count from the top, so the upper edge gives y: on a screen 600 high, a top at 450
    // becomes 150.
    const SDL_Rect target{Round(std::min(low.x, high.x)), _size.y - Round(std::max(low.y, high.y)),
                          std::max(Round(std::abs(quad.right.x)), 1),
                          std::max(Round(std::abs(quad.up.y)), 1)};
    _strokes->Add({.texture = kept.texture, .look = kept.number, .tint = Bytes(tint), .target = target});
}

void Painter::DrawSliced(const Sprite& sprite, const Quad& quad, const SpritePaint& paint)
{
    if (!IsUpright(quad)) {
        DrawPicture(SlicedPicture(sprite, paint.borderScale), quad, paint.tint, whole);
        return;
    }
    // In pieces, so that a bar or panel that grows renders little anew, and its inside is a plain copy.
    const Quad place = Snap(quad);
    const Vec2Int size{std::abs(Round(place.right.x)), std::abs(Round(place.up.y))};
    const Vec2 pixel{1 / static_cast<float>(size.x), 1 / static_cast<float>(size.y)};
    for (const Slice& slice : Cut(sprite, size, paint.borderScale)) {
        if (slice.screen.width > 0) {
            const Vec2 corner{static_cast<float>(slice.screen.x),
                              static_cast<float>(size.y - slice.screen.y - slice.screen.height)};
            const Vec2 length{static_cast<float>(slice.screen.width),
                              static_cast<float>(slice.screen.height)};
            // Going through fractions of the quad leaves tiny errors in the lengths. The hundredth
            // that Snap forgives in DrawPicture keeps them from adding a pixel.
            DrawPicture(SpritePicture(sprite, slice.sprite), place.Part({corner * pixel, length * pixel}),
                        paint.tint, whole);
        }
    }
}

void Painter::DrawTiled(const Sprite& sprite, const Quad& quad, const SpritePaint& paint)
{
    // Measured in tiles: a size of {3, 2} puts three across the quad and two up, and min shifts
    // the pattern.
    const Rect& tiles = paint.tiles;
    const SpritePicture picture(sprite);
    // Tiles of less than a pixel are a blur anyway.
    if (tiles.size.x <= 0 || tiles.size.y <= 0 || quad.right.Length() < tiles.size.x ||
        quad.up.Length() < tiles.size.y) {
        // Sizes of zero or less end here too, which keeps the divisions by tiles.size below
        // defined.
        DrawPicture(picture, quad, paint.tint, whole);
        return;
    }
    const Vec2 end = tiles.Max();
    // Begins with the tile that holds the lower edge. With min 0.25 and size 2 the steps are 0, 1
    // and 2: the first tile shows its part from 0.25 to 1, the last from 0 to 0.25.
    for (float y = std::floor(tiles.min.y); y < end.y; ++y) {
        for (float x = std::floor(tiles.min.x); x < end.x; ++x) {
            const Vec2 corner{x, y};
            const Vec2 low{std::max(tiles.min.x - x, 0.0f), std::max(tiles.min.y - y, 0.0f)};
            const Vec2 high{std::min(end.x - x, 1.0f), std::min(end.y - y, 1.0f)};
            // The quad of the uncut tile, even where it sticks out; the part passed on cuts that
            // off. Tiles at the edge thus use the same picture as the inner ones.
            const Quad tile = quad.Part({(corner - tiles.min) / tiles.size, Vec2{1, 1} / tiles.size});
            DrawPicture(picture, tile, paint.tint, {low, high - low});
        }
    }
}

void Painter::DrawFilled(const Sprite& sprite, const Quad& quad, const SpritePaint& paint)
{
    const SpritePicture picture(sprite);
    const float amount = std::clamp(paint.amount, 0.0f, 1.0f);
    if (amount == 0) {
        return;
    }
    switch (paint.direction) {
        case FillDirection::Right:
            // The part shrinks, not the quad: the sprite is uncovered rather than squeezed, and
            // one picture serves every amount.
            DrawPicture(picture, quad, paint.tint, {{0, 0}, {amount, 1}});
            return;
        case FillDirection::Left:
            DrawPicture(picture, quad, paint.tint, {{1 - amount, 0}, {amount, 1}});
            return;
        case FillDirection::Up:
            DrawPicture(picture, quad, paint.tint, {{0, 0}, {1, amount}});
            return;
        case FillDirection::Down:
            DrawPicture(picture, quad, paint.tint, {{0, 1 - amount}, {1, amount}});
            return;
        case FillDirection::Clockwise:
        case FillDirection::CounterClockwise:
            break;
    }
    if (amount == 1) {
        DrawPicture(picture, quad, paint.tint, whole);
        return;
    }
    // Room for the centre, the top, the four corners of the square and the end.
    std::array<Vec2, 7> corners{Vec2{0.5f, 0.5f}, Vec2{0.5f, 1}};
    std::size_t count = 2;
    // The corners lie at 1/8, 3/8, 5/8 and 7/8 of a turn. An amount of 0.3 passes only the first,
    // so the shape is the centre, the top, (1, 1) and about (1, 0.34).
    for (float turn = 0.125f; turn < amount; turn += 0.25f) {
        corners[count++] = ClockPoint(turn);
    }
    corners[count++] = ClockPoint(amount);
    if (paint.direction == FillDirection::CounterClockwise) {
        // Mirrors the outline but not the picture, since DrawCorners takes the place and the point
        // in the texture from the same corner. Unused entries are mirrored too and left out by
        // first(count).
        for (Vec2& corner : corners) {
            corner.x = 1 - corner.x;
        }
    }
    // Snapped as DrawPicture does it, so that nothing jumps when the amount reaches 1.
    DrawShape(picture, IsUpright(quad) ? Snap(quad) : quad, paint.tint, std::span(corners).first(count));
}

void Painter::DrawText(const TextLayout& text, const Quad& pixel, Color tint, int visibleCharacters)
{
    const TextContent& content = *text._content;
    const float scale = pixel.up.Length();
    // Written as !(scale > 0) so that a NaN is refused as well, before anything is divided by the
    // scale.
    if (tint.a <= 0 || !(scale > 0) || content.characters.empty() || visibleCharacters == 0) {
        return;
    }
    // Whole pixels of the screen, so that no letter is stretched.
    const Rect ink = content.Ink();
    // Outwards to whole pixels: at scale 2, ink from 0.3 to 10.2 gets an area from 0 to 10.5.
    const Vec2 low{std::floor(ink.min.x * scale) / scale, std::floor(ink.min.y * scale) / scale};
    const Vec2 high{std::ceil(ink.Max().x * scale) / scale, std::ceil(ink.Max().y * scale) / scale};
    const Rect area{low, high - low};
    const Quad quad = pixel.Part(area);
    if (!IsVisible(quad)) {
        return;
    }
    const TextPicture picture(text, content, area);
    const auto visible = static_cast<std::size_t>(visibleCharacters);
    // A negative number shows the whole text. The sign is tested on the int, for the cast has made
    // it a huge number.
    if (visibleCharacters < 0 || visible >= content.characters.size()) {
        DrawPicture(picture, quad, tint, whole);
        return;
    }
    // Goes down the area in bands, 1 being its top, so the lines must come from top to bottom.
    // Full lines are drawn across; the one in which the text stops ends where the first hidden
    // character stands. All bands are parts of one picture, so a text that appears letter by
    // letter needs no picture for each step.
    float top = 1;
    for (const TextLine& line : content.lines) {
        const float bottom = (line.bottom - low.y) / area.size.y;
        if (line.end > visible) {
            const float right = (content.characters[visible].place.x - low.x) / area.size.x;
            DrawPicture(picture, quad, tint, {{0, bottom}, {right, top - bottom}});
            return;
        }
        DrawPicture(picture, quad, tint, {{0, bottom}, {1, top - bottom}});
        top = bottom;
    }
}

void Painter::DrawPicture(const Picture& picture, const Quad& quad, Color tint, const Rect& part)
{
    if (IsUpright(quad)) {
        DrawUpright(picture, Snap(quad), tint, part);
        return;
    }
    const bool mayStandStill = part == whole;
    // The alpha is left out of the look, so a picture that fades keeps its turned copy; the stroke
    // below applies the alpha.
    const KeptPicture* kept =
        mayStandStill ? _pictures->Turned(picture, quad.right, quad.up, Argb(tint) | Look::opaque) : nullptr;
    // Without a turned copy, an upright picture is drawn by its corners instead.
    if (!kept) {
        const Vec2 low = part.min, high = part.Max();
        const std::array<Vec2, 4> corners{low, Vec2{high.x, low.y}, high, Vec2{low.x, high.y}};
        DrawShape(picture, quad, tint, corners);
        return;
    }
    const Vec2 center = quad.At({0.5f, 0.5f});
    const Vec2 size{static_cast<float>(kept->size.x), static_cast<float>(kept->size.y)};
    // Shown in its own size, never stretched, with its centre on that of the quad.
    const SDL_Rect target{Round(center.x - size.x / 2), _size.y - Round(center.y + size.y / 2), kept->size.x,
                          kept->size.y};
    _strokes->Add({.texture = kept->texture,
                   .look = kept->number,
                   .tint = {255, 255, 255, Byte(tint.a)},
                   .target = target});
}

void Painter::DrawUpright(const Picture& picture, const Quad& quad, Color tint, const Rect& part)
{
    // The signs stay, because a negative side asks for a mirrored picture.
    const Vec2Int size{Round(quad.right.x), Round(quad.up.y)};
    const KeptPicture& kept = _pictures->Upright(picture, size, Argb(tint));
    const SDL_Color rest = Rest(kept, tint);
    // Without blending only if neither the picture nor the remaining tint lets anything through;
    // otherwise clear pixels would overwrite what lies beneath.
    Stroke stroke{.texture = kept.texture,
                  .look = kept.number,
                  .tint = rest,
                  .blend = kept.isOpaque && rest.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND};
    const Vec2 a = quad.At(part.min), b = quad.At(part.Max());
    const int height = _size.y;
    SDL_Rect& target = stroke.target;
    // The sides come from rounded edges, so that parts with a common edge meet: edges at 0, 2.5
    // and 5 become 0, 3 and 5, widths of 3 and 2. Rounding each width would give 3 and 3.
    target = {Round(std::min(a.x, b.x)), height - Round(std::max(a.y, b.y)),
              std::abs(Round(a.x) - Round(b.x)), std::abs(Round(a.y) - Round(b.y))};
    const bool isScaled = kept.size.x != std::abs(size.x) || kept.size.y != std::abs(size.y);
    const SDL_Rect screen{0, 0, _size.x, _size.y};
    // Kept as it was before the cut, to tell below whether the screen's edge took anything off.
    const SDL_Rect all = target;
    // In software SDL would scale what lies beyond the screen, too, into memory of its own.
    if (isScaled && SDL_IntersectRect(&all, &screen, &target) == SDL_FALSE) {
        return;
    }
    // A stroke without a source shows the whole texture, which is right only if nothing was cut
    // off.
    if (part == whole && SDL_RectEquals(&all, &target) == SDL_TRUE) {
        _strokes->Add(stroke);
        return;
    }
    // The corner of the whole quad, not of the part, for the source is measured from here and then
    // scaled. If 96 kept pixels are shown on 120, the scale is 0.8, and a target that starts 30
    // pixels in reads from 24.
    const int left = Round(std::min(quad.origin.x, quad.origin.x + quad.right.x));
    const int top = height - Round(std::max(quad.origin.y, quad.origin.y + quad.up.y));
    const Vec2 scale{static_cast<float>(kept.size.x) / static_cast<float>(std::abs(size.x)),
                     static_cast<float>(kept.size.y) / static_cast<float>(std::abs(size.y))};
    stroke.source = {Round(static_cast<float>(target.x - left) * scale.x),
                     Round(static_cast<float>(target.y - top) * scale.y),
                     Round(static_cast<float>(target.w) * scale.x),
                     Round(static_cast<float>(target.h) * scale.y)};
    // A strip of less than half a kept pixel rounds to nothing and is left out.
    if (stroke.source.w > 0 && stroke.source.h > 0) {
        _strokes->Add(stroke);
    }
}

void Painter::DrawShape(const Picture& picture, const Quad& quad, Color tint, std::span<const Vec2> corners)
{
    // What is drawn so moves, and is scaled anyway: neither finer pixels nor one more picture for each alpha
    // would be worth the frame that making them takes.
    constexpr float finest = 512;
    const float width = quad.right.Length(), height = quad.up.Length();
    // Both sides shrink alike: 1024 by 256 becomes 512 by 128. The 1 among the sides prevents a
    // division by zero.
    const float scale = std::min(finest / std::max({width, height, 1.0f}), 1.0f);
    // Lengths have no sign, so this picture isn't mirrored; the corners of the quad do that.
    const Vec2Int size{std::max(Round(width * scale), 1), std::max(Round(height * scale), 1)};
    DrawKept(_pictures->Upright(picture, size, Argb(tint) | Look::opaque), quad, tint, corners);
}

void Painter::DrawKept(const KeptPicture& kept, const Quad& quad, Color tint, std::span<const Vec2> corners)
{
    DrawCorners({.texture = kept.texture, .look = kept.number, .tint = Rest(kept, tint)}, quad, corners);
}

void Painter::DrawCorners(const Stroke& stroke, const Quad& quad, std::span<const Vec2> corners)
{
    // The limit for callers is eight corners; DrawFilled comes closest with seven.
    std::array<SDL_Vertex, 8> vertices;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vec2 place = quad.At(corners[i]);
        // Each corner serves twice, as a place in the quad and as a point in the texture, whose y
        // runs down and is therefore flipped.
        vertices[i] = {
            {place.x, static_cast<float>(_size.y) - place.y}, stroke.tint, {corners[i].x, 1 - corners[i].y}};
    }
    _strokes->Add(stroke, std::span(vertices).first(corners.size()));
}

void Painter::BeginTexture(const RenderTexture& texture, const Material* material)
{
    _size = texture.PixelsOn(_screen.Size());
    // There is one place for the clips set aside, so textures can't be nested: a second
    // BeginTexture before EndTexture would overwrite the screen's.
    _screenClips = std::exchange(_clips, {WholeOf(_size)});
    _strokes = &_textures->Begin(texture, _size, material);
}

void Painter::EndTexture()
{
    _textures->End();
    _strokes = _frame.get();
    _size = _screen.Size();
    // No ApplyClip is needed: clips set in between went to the texture's strokes, and the frame's
    // still have their own.
    _clips = std::move(_screenClips);
}

void Painter::DrawTexture(const RenderTexture& texture, const Quad& quad, Color tint)
{
    // Find is asked only if something would show; otherwise the empty result leaves by the same
    // way as a missing texture.
    const ShownTexture shown = tint.a > 0 && IsVisible(quad) ? _textures->Find(texture) : ShownTexture{};
    if (!shown.texture) {
        return;
    }
    // Colours already multiplied by their alpha need a tint multiplied likewise: white at alpha
    // 0.5 becomes 0.5 in all four. The limit of 1 keeps a larger alpha from brightening.
    const float own = shown.isMultiplied ? std::min(tint.a, 1.0f) : 1;
    Stroke stroke{.texture = shown.texture,
                  .look = shown.look,
                  .tint = Bytes({tint.r * own, tint.g * own, tint.b * own, tint.a}),
                  .blend = shown.blend};
    // A target rectangle can't have negative sides, so mirrored textures go by their corners too.
    if (!IsUpright(quad) || quad.right.x < 0 || quad.up.y < 0) {
        DrawCorners(stroke, quad, wholeCorners);
        return;
    }
    const Quad place = Snap(quad);
    stroke.target = {Round(place.origin.x), _size.y - Round(place.origin.y + place.up.y),
                     Round(place.right.x), Round(place.up.y)};
    _strokes->Add(stroke);
}

void Painter::FillRect(const Rect& rect, Color color)
{
    if (IsVisible(Quad::Of(rect))) {
        _strokes->Add({.tint = Bytes(color),
                       .blend = color.a < 1 ? SDL_BLENDMODE_BLEND : SDL_BLENDMODE_NONE,
                       .target = InPixels(rect)});
    }
}

void Painter::FillPolygon(std::span<const Vec2> corners, Color color)
{
    const auto vertex = [&](Vec2 place) {
        return SDL_Vertex{{place.x, static_cast<float>(_size.y) - place.y}, Bytes(color), {}};
    };
    // A fan around the first corner, so the polygon should be convex. Four corners give two
    // triangles, fewer than three give none.
    for (std::size_t i = 2; i < corners.size(); ++i) {
        _strokes->Add({}, std::array{vertex(corners[0]), vertex(corners[i - 1]), vertex(corners[i])});
    }
}

void Painter::DrawLine(Vec2 from, Vec2 to, float width, Color color)
{
    const Vec2 along = to - from;
    const float length = along.Length();
    // A line without length has no direction, and the division below would be by zero.
    if (length > 0) {
        // A quarter turn of the line, half its width long: from (0, 0) to (10, 0) with width 4 it
        // is (0, 2).
        const Vec2 side = Vec2{-along.y, along.x} * (width / 2 / length);
        const std::array<Vec2, 4> corners{from + side, to + side, to - side, from - side};
        FillPolygon(corners, color);
    }
}

void Painter::PushClip(const Rect& rect)
{
    const Rect& outer = _clips.back();
    const Vec2 low{std::max(rect.min.x, outer.min.x), std::max(rect.min.y, outer.min.y)};
    const Vec2 high{std::min(rect.Max().x, outer.Max().x), std::min(rect.Max().y, outer.Max().y)};
    // A clip can only narrow the one around it. If the two don't meet, the size is 0 rather than
    // negative, and IsVisible refuses everything.
    _clips.push_back({low, {std::max(high.x - low.x, 0.0f), std::max(high.y - low.y, 0.0f)}});
    ApplyClip();
}

void Painter::PopClip()
{
    // The bottom clip stays, so one call too many does nothing.
    if (_clips.size() > 1) {
        _clips.pop_back();
        ApplyClip();
    }
}

SDL_Rect Painter::InPixels(const Rect& rect) const
{
    const int left = Round(rect.min.x), right = Round(rect.Max().x);
    const int bottom = Round(rect.min.y), top = Round(rect.Max().y);
    // Differences of rounded edges, so that rectangles with a common edge neither overlap nor
    // leave a gap.
    return {left, _size.y - top, right - left, top - bottom};
}

void Painter::ApplyClip()
{
    // Reaches only the strokes being filled now, the frame's or a texture's.
    _strokes->SetClip(InPixels(_clips.back()));
}

bool Painter::IsVisible(const Quad& quad) const
{
    const Vec2 a = quad.origin, b = a + quad.right, c = a + quad.up, d = b + quad.up;
    // The upright box around all four corners, so a turned quad may pass though it just misses the
    // clip. That costs a stroke but loses no picture.
    const Vec2 low{std::min({a.x, b.x, c.x, d.x}), std::min({a.y, b.y, c.y, d.y})};
    const Vec2 high{std::max({a.x, b.x, c.x, d.x}), std::max({a.y, b.y, c.y, d.y})};
    const Rect& clip = _clips.back();
    // Broken numbers compare false and are not drawn either.
    return high.x - low.x < 100000 && high.y - low.y < 100000 && clip.size.x > 0 && clip.size.y > 0 &&
           clip.Overlaps({low, high - low});
}

} // namespace Velmora
