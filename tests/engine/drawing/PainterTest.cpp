/*
 * Draws small scenes into screens and compares single pixels, or whole saved pictures, with what
 * the scene should show. A sprite of nine coloured squares is the usual subject, because its
 * colours reveal which part of it landed where. Drawing goes between Begin and End of a Painter,
 * and pixels are read after End. Many tests draw the same or nearly the same scene repeatedly, as
 * later frames may reuse work from earlier ones and must still look the same.
 */
#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <fstream>
#include <iterator>

#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Json.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

constexpr Color black{0, 0, 0, 1}, white{1, 1, 1, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

std::string Hex(Color color)
{
    // Adding a half before the cast rounds to the nearest byte: 0.2 gives 51.5, cut to 51, which
    // is 33 in hex. Parts are expected to lie between 0 and 1.
    const auto byte = [](float part) { return static_cast<int>(part * 255 + 0.5f); };
    char text[16];
    std::snprintf(text, sizeof(text), "%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b));
    return text;
}

// Returns the bytes of the saved PNG, which serve both to build a sprite and to compare two
// screens as a whole.
std::vector<std::uint8_t> PictureOf(Screen& screen)
{
    const TemporaryFolder folder;
    const std::string file = folder.Path() / "picture.png";
    EXPECT_TRUE(screen.SavePicture(file));
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// 30 x 30 pixels in nine squares of their own colours; black in the middle.
///     red     white   green
///     white   black   white
///     blue    white   yellow
std::unique_ptr<Sprite> NineSquares()
{
    Screen screen({{30, 30}, true, {}});
    Painter painter(screen);
    painter.Begin(white);
    // Rectangles count y upwards, so y from 20 to 30 is the top row.
    painter.FillRect({{0, 20}, {10, 10}}, red);
    painter.FillRect({{20, 20}, {10, 10}}, green);
    painter.FillRect({{0, 0}, {10, 10}}, blue);
    painter.FillRect({{20, 0}, {10, 10}}, {1, 1, 0, 1});
    painter.FillRect({{10, 10}, {10, 10}}, black);
    painter.End();
    auto sprite = std::make_unique<Sprite>(PictureOf(screen));
    // The border is exactly one square wide, so in sliced mode the corners are the coloured
    // squares and the middle is the black one.
    sprite->border = {10, 10, 10, 10};
    return sprite;
}

// Gives each test its own sprite, a screen of 100 x 100 pixels and a painter for it. The painter
// is declared after the screen because members are built in that order and it needs the screen.
struct PainterTest : testing::Test {
    void Draw(const Quad& quad, const SpritePaint& paint = {})
    {
        // This grey reads as 333333 and marks pixels that the sprite did not touch.
        painter.Begin({0.2f, 0.2f, 0.2f, 1});
        painter.DrawSprite(*sprite, quad, paint);
        painter.End();
    }
    std::string At(int x, int y) { return Hex(screen.ColorAt({x, y})); }

    std::unique_ptr<Sprite> sprite = NineSquares();
    Screen screen{{{100, 100}, true, {}}};
    Painter painter{screen};
};

// One way to draw the sprite, with the colours expected at some pixels; the rule names the case
// when a check fails.
struct Look {
    const char* rule;
    Quad quad;
    SpritePaint paint;
    std::vector<std::pair<Vec2Int, const char*>> pixels;
};

TEST_F(PainterTest, SpritesLandWhereTheirQuadSays)
{
    // At 60 pixels, each of the nine squares is 20 wide: red covers x 20 to 40 and y 60 to 80.
    const Rect square{{20, 20}, {60, 60}};
    // Sliced corners stay 10 pixels wide while the rest stretches. In a quad only 10 wide the two
    // borders need 20, so each shrinks to 5, and x 3 is red where x 6 is already green.
    const SpritePaint sliced{.mode = DrawMode::Sliced};
    // The amount is the share of the quad that is shown. A quarter downwards of 60 pixels is 15,
    // so y 66 is drawn and y 63 is not; a quarter by the clock is the top right quarter.
    const auto filled = [](float amount, FillDirection direction) {
        return SpritePaint{.mode = DrawMode::Filled, .amount = amount, .direction = direction};
    };
    // A quad is an origin and two edges, for the picture's width and height. Turned a quarter, the
    // red top left corner lies at the origin plus the height edge, {80, 20} + {-60, 0} = {20, 20}.
    // Tiles are given as a start and a count: starting half a tile in, with 30 pixels to a tile,
    // the next tile begins at x 15, so x 10 is still green and x 20 is red. Black at half strength
    // over 333333 gives 191919.
    const Look looks[] = {
        {"y goes up",
         Quad::Of(square),
         {},
         {{{22, 78}, "FF0000"}, {{78, 22}, "FFFF00"}, {{10, 50}, "333333"}}},
        {"mirrored", {{80, 20}, {-60, 0}, {0, 60}}, {}, {{{22, 78}, "00FF00"}, {{78, 22}, "0000FF"}}},
        {"turned a quarter", {{80, 20}, {0, 60}, {-60, 0}}, {}, {{{22, 22}, "FF0000"}, {{78, 78}, "FFFF00"}}},
        {"turned an eighth",
         {{50, 10}, {40, 40}, {-40, 40}},
         {},
         {{{50, 14}, "0000FF"}, {{14, 50}, "FF0000"}, {{50, 50}, "000000"}, {{20, 20}, "333333"}}},
        {"far larger than the screen",
         Quad::Of({{-150, -350}, {600, 600}}),
         {},
         {{{20, 80}, "FF0000"}, {{80, 80}, "FFFFFF"}, {{80, 20}, "000000"}}},
        {"large and mirrored",
         {{250, -350}, {-600, 0}, {0, 600}},
         {},
         {{{20, 80}, "FFFFFF"}, {{80, 80}, "FF0000"}, {{20, 20}, "000000"}}},
        {"tinted", Quad::Of(square), {.tint = {0.6f, 0.2f, 1, 1}}, {{{50, 78}, "9933FF"}}},
        {"transparent", Quad::Of(square), {.tint = {1, 1, 1, 0.5f}}, {{{50, 50}, "191919"}}},
        {"tinted and transparent", Quad::Of(square), {.tint = {0, 0, 0, 0.5f}}, {{{50, 78}, "191919"}}},
        {"corners keep their size",
         Quad::Of({{0, 0}, {100, 50}}),
         sliced,
         {{{8, 42}, "FF0000"},
          {{12, 42}, "FFFFFF"},
          {{12, 38}, "000000"},
          {{88, 12}, "000000"},
          {{92, 8}, "FFFF00"}}},
        {"corners that don't fit shrink",
         Quad::Of({{0, 0}, {10, 100}}),
         sliced,
         {{{3, 96}, "FF0000"}, {{6, 96}, "00FF00"}, {{3, 80}, "FFFFFF"}}},
        {"tiles start where told",
         Quad::Of({{0, 0}, {90, 30}}),
         {.mode = DrawMode::Tiled, .tiles = {{0.5f, 0}, {3, 1}}},
         {{{0, 15}, "000000"},
          {{30, 15}, "000000"},
          {{10, 28}, "00FF00"},
          {{20, 28}, "FF0000"},
          {{89, 15}, "000000"},
          {{92, 15}, "333333"}}},
        {"filled to the right",
         Quad::Of(square),
         filled(0.5f, FillDirection::Right),
         {{{49, 50}, "000000"}, {{51, 50}, "333333"}}},
        {"filled downwards",
         Quad::Of(square),
         filled(0.25f, FillDirection::Down),
         {{{22, 66}, "FF0000"}, {{22, 63}, "333333"}}},
        {"filled by the clock",
         Quad::Of(square),
         filled(0.25f, FillDirection::Clockwise),
         {{{78, 78}, "00FF00"}, {{22, 78}, "333333"}, {{78, 22}, "333333"}}},
        {"filled against the clock",
         Quad::Of(square),
         filled(0.75f, FillDirection::CounterClockwise),
         {{{22, 78}, "FF0000"}, {{22, 22}, "0000FF"}, {{78, 22}, "FFFF00"}, {{78, 78}, "333333"}}},
    };
    for (const Look& look : looks) {
        // The third frame shows what is kept from the second, the tenth what is kept of a transparent
        // picture.
        for (int frame = 1; frame <= 10; ++frame) {
            Draw(look.quad, look.paint);
            for (const auto& [pixel, color] : look.pixels) {
                EXPECT_EQ(At(pixel.x, pixel.y), color)
                    << look.rule << ", frame " << frame << " at " << pixel.x << ", " << pixel.y;
            }
        }
    }
}

TEST_F(PainterTest, LargePicturesTurnWholeAndWithoutSeams)
{
    for (const float width : {960.0f, -960.0f}) { // the second one is mirrored
        // The edges stand at a right angle, since 960 * -720 + 720 * 960 = 0, and both are 1200
        // long. The black square is thus 400 pixels wide and covers the whole screen at any angle.
        Quad quad{{}, {width, width * 0.75f}, {-720, 960}};
        // Computed while the origin is still zero, so At gives the offset of the centre, which
        // then lands in the middle of the screen.
        quad.origin = Vec2{50, 50} - quad.At({0.5f, 0.5f});
        Draw(quad, {.tint = {1, 1, 1, 0.5f}});
        int others = 0;
        for (int pixel = 0; pixel < 100 * 100; ++pixel) {
            // Half transparency shows both kinds of seam: a gap would stay 333333, and an overlap
            // would be darkened twice.
            others += At(pixel % 100, pixel / 100) != "191919"; // the black square, seen through
        }
        EXPECT_EQ(others, 0) << "width " << width;
    }
}

TEST_F(PainterTest, MaterialsRecolorPictures)
{
    const struct {
        // The colours expected where the sprite is red, white and black. Without saturation red
        // keeps its brightness, 0.299 * 255 = 76 or 4C; color multiplies each part; added is
        // summed and stops at FF.
        const char *material, *red, *white, *black;
    } cases[] = {{R"({"saturation": 0})", "4C4C4C", "FFFFFF", "000000"},
                 {R"({"color": "#808080"})", "800000", "808080", "000000"},
                 {R"({"added": "#404040"})", "FF4040", "FFFFFF", "404040"}};
    for (const auto& look : cases) {
        SCOPED_TRACE(look.material);
        Material material;
        ReadJson(look.material, material);
        painter.Begin(blue);
        // Drawn at its own size, so the pixels read below lie in the middle of the red, white and
        // black squares.
        painter.DrawSprite(material.Paint(*sprite), Quad::Of({{0, 0}, {30, 30}}));
        painter.End();
        EXPECT_EQ(At(5, 25), look.red);
        EXPECT_EQ(At(15, 25), look.white);
        EXPECT_EQ(At(15, 15), look.black);
    }
}

TEST_F(PainterTest, NothingIsDrawnOutsideOfAllClips)
{
    painter.Begin(black);
    painter.PushClip({{0, 0}, {50, 100}});
    // Clips intersect: together with the first one, this leaves x 40 to 50 and y 0 to 50.
    painter.PushClip({{40, 0}, {60, 50}});
    painter.FillRect({{0, 0}, {100, 100}}, red);
    // Shares no pixel with the clips around it, so the next two drawings must leave no trace.
    painter.PushClip({{60, 0}, {10, 10}});
    painter.FillRect({{0, 0}, {100, 100}}, green);
    painter.DrawSprite(*sprite, Quad::Of({{0, 0}, {100, 100}}));
    painter.PopClip();
    painter.PopClip();
    // After two pops the first clip still holds, so the blue bar ends at x 50.
    painter.FillRect({{0, 90}, {100, 10}}, blue);
    painter.End();

    EXPECT_EQ(At(45, 25), "FF0000");
    EXPECT_EQ(At(39, 25), "000000");
    EXPECT_EQ(At(50, 25), "000000");
    EXPECT_EQ(At(45, 50), "000000");
    EXPECT_EQ(At(49, 95), "0000FF");
    EXPECT_EQ(At(50, 95), "000000");
}

TEST_F(PainterTest, LostTexturesAreBackInTheNextFrame)
{
    Draw(Quad::Of({{0, 0}, {60, 60}}));
    // Drops the textures between two frames, so the second must make them again from the sprite.
    screen.LoseTextures();
    Draw(Quad::Of({{0, 0}, {60, 60}}));
    EXPECT_EQ(At(2, 58), "FF0000");
}

TEST_F(PainterTest, TexturesLookAsIfDrawnInPlace)
{
    RenderTexture texture;
    texture.size = {768, 768}; // 40 pixels on this screen
    for (int frame = 0; frame < 2; ++frame) {
        painter.Begin(white);
        // Pushed before the texture is begun, so this clip has to be in force again after
        // EndTexture.
        painter.PushClip({{0, 0}, {60, 100}});
        painter.BeginTexture(texture);
        painter.FillRect({{20, 0}, {20, 40}}, {1, 0, 0, 0.5f});
        painter.FillRect({{0, 0}, {20, 10}}, blue);
        painter.EndTexture();
        // The texture's pixel {30, 30} is half transparent red and lands at {40, 40}, where green
        // must drop to a half; applying the alpha twice would leave 0.75. Where nothing was drawn
        // into the texture, the white below shows.
        painter.DrawTexture(texture, Quad::Of({{10, 10}, {40, 40}}));
        painter.DrawTexture(texture, Quad::Of({{50, 50}, {40, 40}}), {1, 1, 1, 0.5f});
        painter.DrawTexture(texture, {{40, 55}, {-40, 0}, {0, 40}});
        painter.End();
        EXPECT_EQ(At(20, 40), "FFFFFF");
        EXPECT_EQ(At(20, 15), "0000FF");
        EXPECT_NEAR(screen.ColorAt({40, 40}).g, 0.5f, 0.01f) << "half transparent once, not twice";
        EXPECT_NEAR(screen.ColorAt({55, 55}).r, 0.5f, 0.01f);
        EXPECT_EQ(At(65, 55), "FFFFFF") << "the clip holds again";
        EXPECT_EQ(At(30, 60), "0000FF") << "mirrored";
        screen.LoseTextures();
    }
}

/// Little differs from one step to the next, and each thing at its own pace.
void DrawStep(Painter& painter, const Sprite& sprite, const RenderTexture& texture, int step)
{
    // Whole division makes the value rise by one every so many steps: pace(3) is 0 for steps 0 to
    // 2 and 1 for steps 3 to 5.
    const auto pace = [step](int steps) { return static_cast<float>(step / steps); };
    painter.Begin(white);
    painter.BeginTexture(texture);
    painter.FillRect({{10, 10}, {30, 30}}, {pace(2) / 12, 0, 1, 0.5f});
    painter.EndTexture();
    painter.DrawSprite(sprite, Quad::Of({{pace(1) * 9, 40}, {30, 30}}));
    painter.DrawTexture(texture, Quad::Of({{200, 20}, {60, 60}}));
    // Both edges change together and stay at a right angle, so the sprite is upright until step 3
    // and then turns and grows a little every third step.
    painter.DrawSprite(sprite, {{250, 200}, {30, 3 * pace(3)}, {-3 * pace(3), 30}},
                       {.tint = {1, 1, 1, 0.7f}});
    painter.FillPolygon(std::array{Vec2{20, 150}, Vec2{70, 160 + pace(4)}, Vec2{30, 190}}, {0, 1, 0, 0.5f});
    painter.PushClip({{0, 250}, {60 + pace(5) * 10, 25}});
    painter.DrawSprite(sprite, Quad::Of({{10, 240}, {100, 60}}), {.mode = DrawMode::Sliced});
    painter.PopClip();
    // The red cover comes and goes, four steps of seven, so what it hid has to appear again
    // correctly.
    if (step % 7 < 4) {
        painter.FillRect({{60, 30}, {100, 50}}, red); // hides what goes by below
    }
    painter.End();
}

TEST_F(PainterTest, WhatChangedIsDrawnAsInAWholeFrame)
{
    RenderTexture texture;
    texture.size = {360, 360}; // 60 pixels on this screen
    const ScreenSettings settings{{320, 320}, true, {}};
    // This screen lives through all the steps and can build on earlier ones; the fresh one made in
    // each step has none of them to rely on.
    Screen kept(settings);
    Painter keeping(kept);
    for (int step = 0; step < 24; ++step) {
        Screen fresh(settings);
        Painter whole(fresh);
        for (int frame = 0; frame < 2; ++frame) { // the second one finds what is turned at rest
            DrawStep(keeping, *sprite, texture, step);
            DrawStep(whole, *sprite, texture, step);
        }
        EXPECT_TRUE(PictureOf(kept) == PictureOf(fresh)) << "step " << step;
    }
}

TEST_F(PainterTest, WhatLiesBelowIsSeenThroughTheSmallestGap)
{
    painter.Begin(black);
    painter.DrawSprite(*sprite, Quad::Of({{0, 0}, {90, 90}}));
    // The three blue areas leave two gaps one pixel wide: the column x 37 at full height, and the
    // row y 70 from x 38 on. The sprite below would be lost there if it were taken for fully
    // covered.
    painter.FillRect({{0, 0}, {37, 100}}, blue);
    painter.FillRect({{38, 0}, {62, 70}}, blue);
    painter.FillRect({{38, 71}, {62, 29}}, blue);
    painter.End();
    EXPECT_EQ(At(36, 75), "0000FF");
    EXPECT_EQ(At(37, 75), "FFFFFF");
    EXPECT_EQ(At(38, 75), "0000FF");
    EXPECT_EQ(At(50, 70), "FFFFFF");
    EXPECT_EQ(At(80, 70), "00FF00");
    EXPECT_EQ(At(95, 70), "000000");
}

TEST_F(PainterTest, AResizedScreenIsDrawnWhole)
{
    screen.Resize({200, 50});
    EXPECT_EQ(screen.Size(), (Vec2Int{100, 100})) << "a frame never changes its size halfway";
    // Even with an empty quad this runs a frame, and that is what brings the new size into effect.
    Draw({});
    EXPECT_EQ(screen.Size(), (Vec2Int{200, 50}));
    Draw(Quad::Of({{170, 20}, {30, 30}}));
    EXPECT_EQ(At(199, 49), "00FF00");
    EXPECT_EQ(At(0, 0), "333333");
}

TEST_F(PainterTest, PicturesOutliveTheirSprites)
{
    for (int i = 0; i < 20; ++i) {
        // The assignment destroys the sprite that the previous frame drew, while the painter and
        // the screen live on.
        sprite = NineSquares(); // some of them at the address of an earlier one
        sprite->border = {};
        Draw(Quad::Of({{0, 0}, {30, 30}}));
        EXPECT_EQ(At(2, 28), "FF0000");
    }
}

TEST(SpriteTest, BytesThatAreNoPictureAreRefused)
{
    // A vector is taken as the bytes of a picture and a string as the path of a file; both throw
    // when no picture comes of them.
    EXPECT_THROW(Sprite(std::vector<std::uint8_t>{'<', 'h', 't', 'm', 'l', '>'}), std::runtime_error);
    EXPECT_THROW(Sprite(std::vector<std::uint8_t>{}), std::runtime_error);
    EXPECT_THROW(Sprite(std::string("missing.png")), std::runtime_error);
}

} // namespace
} // namespace Velmora
