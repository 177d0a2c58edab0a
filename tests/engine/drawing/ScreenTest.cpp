/*
 * Checks how a screen relates its own pixels, with y upwards, to points in its window, with y
 * downwards, and which part of it counts as safe. A game size may be fixed, and is then fitted
 * into the window, or be left out, and then follows the window.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/WindowEvents.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Screen.h"

namespace Velmora {
namespace {

/// Windows on a display that nobody sees.
struct ScreenTest : testing::Test {
    // Must be set before SDL opens a window; the fixture is built before the test's body, where
    // the screens are made.
    ScreenTest() { setenv("SDL_VIDEODRIVER", "dummy", 1); }
    ~ScreenTest() override { unsetenv("SDL_VIDEODRIVER"); }

    static void ExpectNear(Vec2 a, Vec2 b)
    {
        EXPECT_NEAR(a.x, b.x, 0.01f);
        EXPECT_NEAR(a.y, b.y, 0.01f);
    }
};

TEST_F(ScreenTest, AGivenSizeIsFittedIntoTheWindow)
{
    Screen screen({{2000, 1000}, false, "test"});
    Painter painter(screen);
    painter.Begin({1, 0, 0, 1});
    painter.End();

    EXPECT_EQ(screen.Size(), (Vec2Int{2000, 1000}));
    const Vec2 window = screen.WindowSize();
    ExpectNear(screen.ToGame(window * 0.5f), {1000, 500});
    // Whatever the window's shape, a point of it is as far in both directions.
    const Vec2 a = screen.ToGame({10, 10}), b = screen.ToGame({20, 20});
    EXPECT_GT(b.x, a.x);
    // The y difference is taken the other way round because window y runs down and game y runs up.
    EXPECT_NEAR(b.x - a.x, a.y - b.y, 0.01f);
    EXPECT_EQ(screen.ColorAt({1999, 999}), (Color{1, 0, 0, 1}));
}

TEST_F(ScreenTest, WithoutASizeTheGameFillsTheWindow)
{
    Screen screen({{}, false, "test"});
    Painter painter(screen);
    painter.Begin({});
    painter.End();

    const Vec2 size{static_cast<float>(screen.Size().x), static_cast<float>(screen.Size().y)};
    ExpectNear(screen.WindowSize(), size);
    ExpectNear(screen.ToGame({0, 0}), {0, size.y});
    ExpectNear(screen.ToGame(size), {size.x, 0});
}

TEST_F(ScreenTest, WhatIsPressedBesideThePictureTouchesNothing)
{
    const Screen screen({{10, 1000}, false, "test"}); // in the middle of a window that is wider
    const Vec2 middle = screen.WindowSize() * 0.5f;
    EXPECT_TRUE(IsOnPicture(screen, screen.ToGame(middle)));
    // A fifth of the way to the middle is a tenth of the window's width, in the empty band beside
    // the narrow picture.
    EXPECT_FALSE(IsOnPicture(screen, screen.ToGame({middle.x * 0.2f, middle.y})));
}

TEST_F(ScreenTest, TheSafeAreaIsWhatTheInsetsLeave)
{
    Screen screen({{100, 200}, true, {}});
    EXPECT_EQ(screen.SafeArea(), (Rect{{0, 0}, {100, 200}}));
    screen.SetSafeArea({1, 20, 3, 40});
    // Insets are left, bottom, right and top: 100 - 1 - 3 = 96 wide and 200 - 20 - 40 = 140 high.
    EXPECT_EQ(screen.SafeArea(), (Rect{{1, 20}, {96, 140}}));
    Screen wide({{1000, 400}, true, {}});
    // A wide screen is limited to three quarters of its height, 300, in the middle: (1000 - 300) /
    // 2 = 350. An inset of 80 ends before that and changes nothing.
    EXPECT_EQ(wide.SafeArea(), (Rect{{350, 0}, {300, 400}}));
    wide.SetSafeArea({80, 0, 0, 0});
    EXPECT_EQ(wide.SafeArea(), (Rect{{350, 0}, {300, 400}})) << "a notch beside it takes nothing";
}

} // namespace
} // namespace Velmora
