/*
 * Checks where text is broken into lines, how tags are read, how text is made to fit its box, and
 * what of it is drawn. A TextLayout is computed once from fonts, text, style and box, and then
 * asked for its line count, size and character count. Where the shapes themselves matter, it is
 * painted on a screen and the brightness of the pixels is summed up as ink. The fonts are the real
 * ones from the assets folder.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "engine/drawing/Fonts.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/TextLayout.h"

namespace Velmora {
namespace {

struct TextLayoutTest : testing::Test {
    Fonts fonts{std::string(VELMORA_ASSETS) + "/fonts"};
};

TEST_F(TextLayoutTest, LinesEndWhereTheLanguageLetsThem)
{
    // Punctuation takes its neighbour along. With room for two characters, 清理，大楼 can't start a
    // line with the comma, so 理 moves down with it: 清, 理， and 大楼 make three lines. An opening 「
    // likewise moves down to join the character after it.
    const struct {
        const char* rule;
        const char* text;
        float width; // in font sizes; an East Asian character is one wide
        int lines;
    } cases[] = {
        {"nothing is one empty line", "", 10, 1},
        {"a new line at the end counts", "a\n", 10, 2},
        {"between words", "wide word", 4, 2},
        {"spaces at the end take no room", "清理    ", 2, 1},
        {"never at a space that binds", "a\u00A0b c", 1.7f, 2},
        {"a word that is too long breaks anywhere", "wwwwwwwwww", 3, 4},
        {"between East Asian characters", "清理大楼", 2, 2},
        {"never before closing punctuation", "清理，大楼", 2, 3},
        {"never after opening punctuation", "清「理大", 2, 3},
        {"nowhere without a width", "wide word 清理大楼", 0, 1},
    };
    for (const auto& [rule, text, width, lines] : cases) {
        // Widths are in font sizes, so they are multiplied by 20 to match the style.
        EXPECT_EQ(TextLayout(fonts, text, {.size = 20}, {width * 20, 0}).LineCount(), lines) << rule;
    }
}

TEST_F(TextLayoutTest, LinesEndWhereAReaderWouldPause)
{
    // A break after a mark is preferred while it costs no further line. After Oh! the rest would
    // need two lines of its own, three in all, so that text is broken later.
    const struct {
        const char* rule;
        const char* text;
        float width; // in font sizes
        std::vector<const char*> lines;
    } cases[] = {
        {"after a mark", "All clear! Someone is here.", 11, {"All clear!", "Someone is here."}},
        {"not after one if that costs a line",
         "Oh! Someone is waiting to move in here.",
         11,
         {"Oh! Someone is waiting", "to move in here."}},
        {"about equally long",
         "Workers clear the obstacle faster",
         15,
         {"Workers clear the", "obstacle faster"}},
        {"a mark stays with its word", "Wird jetzt geladen …", 8.8f, {"Wird jetzt", "geladen …"}},
        {"after a Japanese phrase", "次の作業員が箱の中です", 9, {"次の作業員が", "箱の中です"}},
        {"each paragraph by itself", "Yes\nSomeone is waiting", 6, {"Yes", "Someone", "is waiting"}},
    };
    for (const auto& [rule, text, width, lines] : cases) {
        const TextStyle style{.size = 20};
        float longest = 0;
        for (const char* line : lines) {
            // Expected lines are measured alone and without a width. If the layout is as wide as
            // the longest of them and has as many lines, the breaks are taken to be the expected
            // ones, since the lines themselves are not compared.
            longest = std::max(longest, TextLayout(fonts, line, style).Size().x);
        }
        const TextLayout layout(fonts, text, style, {width * 20, 0});
        EXPECT_EQ(layout.LineCount(), static_cast<int>(lines.size())) << rule;
        EXPECT_NEAR(layout.Size().x, longest, 0.01f) << rule;
    }
}

TEST_F(TextLayoutTest, JapaneseWordsAreTornOnlyWhereNoFurtherLineFits)
{
    const auto linesIn = [&](float height) {
        const TextStyle style{.size = 20, .horizontal = HorizontalAlignment::Center};
        // A width of 130 holds six characters of size 20. The text has three phrases of four, so
        // whole phrases need three lines, while tearing them gets all twelve characters into two.
        // The height decides which it is: 60 has no room for a third line.
        return TextLayout(fonts, "作業員が宝箱から道具箱を", style, {130, height}).LineCount();
    };
    EXPECT_EQ(linesIn(100), 3);
    EXPECT_EQ(linesIn(60), 2);
}

TEST_F(TextLayoutTest, AWordShrinksRatherThanBreak)
{
    const TextStyle style{.size = 20, .overflow = TextOverflow::Shrink};
    // The height would allow further lines, yet the word must get smaller instead of being split.
    EXPECT_EQ(TextLayout(fonts, "Benachrichtigungen", style, {150, 100}).LineCount(), 1);
}

TEST_F(TextLayoutTest, OnlyKnownTagsAreNotText)
{
    const auto icon = std::make_shared<const Sprite>(std::string(VELMORA_ASSETS) + "/sprites/icon_gem.png");
    // Returning null marks the name as unknown, and the tag then stays in the text.
    const TextSprites sprites = [&](std::string_view name) { return name == "icon_gem" ? icon : nullptr; };
    // The number is the count of characters left after tags are taken out. A sprite counts as one,
    // so two sprites, a space and a 5 make 4, and a closing tag too many vanishes. Unknown or
    // malformed tags count letter by letter. A line break is a character, and so is each byte that
    // is not valid UTF-8.
    const std::pair<const char*, int> cases[] = {
        {"<b>a</b><i>b</i></b>", 2},
        {"<size=75%>x</size><size=40>y", 2},
        {"<color=#FF8800>a</color><color=#FF880080>b<color=red>c", 3},
        {"<sprite name=icon_gem><sprite name=\"icon_gem\"> 5", 4},
        {"<sprite name=none>", 18},
        {"<u>a", 4},
        {"<color=#12>", 11},
        {"<size=big>", 10},
        {"1 < 2 <b", 8},
        {"ñ清\n", 3},
        {"\xFF\xC3", 2},
    };
    for (const auto& [text, characters] : cases) {
        EXPECT_EQ(TextLayout(fonts, text, {}, {}, sprites).CharacterCount(), characters) << text;
    }
}

TEST_F(TextLayoutTest, SizesInTagsAreMeasuredAgainstTheStyle)
{
    const auto width = [&](const char* text) { return TextLayout(fonts, text, {.size = 40}).Size().x; };
    EXPECT_FLOAT_EQ(width("<size=50%>number</size>"), width("number") / 2);
    // A percentage refers to the style's size, not to the enclosing tag: 50% inside 200% is 20 and
    // not 40.
    EXPECT_FLOAT_EQ(width("<size=200%><size=50%>number"), width("number") / 2);
    EXPECT_FLOAT_EQ(width("<size=20>number"), width("number") / 2);
}

TEST_F(TextLayoutTest, TextFitsItsBoxWhenTold)
{
    const char* text = "A long sentence, much longer than the little box";
    const Vec2 box{120, 60};
    for (const TextOverflow overflow : {TextOverflow::Ellipsis, TextOverflow::Shrink}) {
        for (const bool isWrapped : {true, false}) {
            const TextStyle style{.size = 24, .isWrapped = isWrapped, .overflow = overflow};
            const Vec2 size = TextLayout(fonts, text, style, box).Size();
            EXPECT_LE(size.x, box.x + 0.1f);
            // Without wrapping the text has to stay on one line, which the tighter limit of 40
            // checks.
            EXPECT_LE(size.y, isWrapped ? box.y + 0.1f : 40);
            // Guards against a text that fits merely because almost nothing is left of it.
            EXPECT_GT(size.x, box.x / 2);
            // An empty text gets no ellipsis, even in a box too small for any letter.
            EXPECT_EQ(TextLayout(fonts, "", style, {1, 1}).CharacterCount(), 0);
        }
    }
}

TEST_F(TextLayoutTest, HiddenCharactersLeaveTheOthersInPlace)
{
    Screen screen({{90, 80}, true, {}});
    Painter painter(screen);
    const TextLayout text(fonts, "<b>HHH</b>\nHHH", {.size = 30, .horizontal = HorizontalAlignment::Center},
                          {90, 80});
    const auto inkIn = [&](const Rect& area) {
        // The text is white on black, so the red part alone measures how much of a pixel is
        // covered.
        float ink = 0;
        for (int y = static_cast<int>(area.min.y); y < static_cast<int>(area.Max().y); ++y) {
            for (int x = static_cast<int>(area.min.x); x < static_cast<int>(area.Max().x); ++x) {
                ink += screen.ColorAt({x, y}).r;
            }
        }
        return ink;
    };
    // The second line's first letter lies left of x 33 and the other two right of x 35; the first
    // line is the upper half.
    const Rect firstLine{{0, 40}, {90, 40}}, left{{0, 0}, {33, 40}}, right{{35, 0}, {55, 40}};
    const auto draw = [&](int visibleCharacters) {
        painter.Begin({0, 0, 0, 1});
        // Edges of length one draw the layout at its own scale from the corner of the screen.
        painter.DrawText(text, {{}, {1, 0}, {0, 1}}, {}, visibleCharacters);
        painter.End();
    };
    draw(-1);
    const float wholeLine = inkIn(firstLine), firstLetter = inkIn(left);
    EXPECT_GT(inkIn(right), 0);
    draw(5); // three letters, the new line, one letter
    EXPECT_EQ(inkIn(firstLine), wholeLine);
    // The line is centred, so its first letter would move to the middle if hidden letters were
    // left out of the layout.
    EXPECT_EQ(inkIn(left), firstLetter);
    EXPECT_EQ(inkIn(right), 0);
    draw(0);
    EXPECT_EQ(inkIn({{0, 0}, {90, 80}}), 0);
}

TEST(FontsTest, JapaneseHasItsOwnShapes)
{
    const auto inkOf = [](const char* text, std::string_view language) {
        // The language is handed over as a function that the fonts can ask, not as a fixed value.
        const Fonts fonts(std::string(VELMORA_ASSETS) + "/fonts", [=] { return language; });
        Screen screen({{120, 60}, true, {}});
        Painter painter(screen);
        painter.Begin({0, 0, 0, 1});
        painter.DrawText(TextLayout(fonts, text, {.size = 50}), {{}, {1, 0}, {0, 1}});
        painter.End();
        float ink = 0;
        for (int i = 0; i < 120 * 60; ++i) {
            ink += screen.ColorAt({i % 120, i / 120}).r;
        }
        return ink;
    };
    // Both languages use the same code point here, so the difference can come from the chosen font
    // alone.
    EXPECT_NE(inkOf("直", "JA"), inkOf("直", "ZH"));
    // A word that lacks a letter in one font is written in the other.
    EXPECT_EQ(inkOf("简直", "JA"), inkOf("简直", "ZH"));
}

TEST(FontsTest, AFolderWithoutFontsIsRefused)
{
    // A missing folder is reported on construction, before any text is laid out.
    EXPECT_THROW(Fonts(testing::TempDir() + "no_such_folder"), std::runtime_error);
}

} // namespace
} // namespace Velmora
