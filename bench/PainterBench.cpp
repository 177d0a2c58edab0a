/*
 * Draws the same crowded frame through Painter under different motions and times each. BusyFrame
 * loads sprites and text layouts once in its constructor, and Draw places them by arithmetic on
 * the index, so frames differ only by the camera, scale and turn passed in. FirstFrame builds a
 * new BusyFrame each time and so pays for the loading too. LabelThatChanges leaves BusyFrame aside
 * and lays out a new text in each iteration.
 */
#include <benchmark/benchmark.h>

#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Fonts.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/TextLayout.h"

namespace Velmora {
namespace {

/// A busy frame: 300 cells of a building, 700 things in it, 200 labels.
class BusyFrame {
public:
    BusyFrame()
    {
        const std::string folder = std::string(VELMORA_ASSETS) + "/sprites/";
        for (const char* name : {"cell_clean_1", "cell_dirty_1", "cell_clean_2", "cell_dirty_2"}) {
            _cells.push_back(std::make_unique<Sprite>(folder + name + ".png"));
        }
        for (const char* name :
             {"icon_worker", "icon_chest", "icon_brick", "icon_gem", "stain_1", "icon_gear"}) {
            _things.push_back(std::make_unique<Sprite>(folder + name + ".png"));
        }
        const TextStyle style{.size = 16, .outlineWidth = 1.5f};
        for (int i = 0; i < 200; ++i) {
            _labels.push_back(std::make_unique<TextLayout>(_fonts, std::to_string(i * 7919) + " K", style));
        }
    }

    /// The camera's place, the growth and the turn of the things, from frame to frame.
    void Draw(Vec2 camera, float scale, float turn)
    {
        _painter.Begin({0.7f, 0.9f, 1, 1});
        for (int i = 0; i < 300; ++i) {
            // Fifteen cells to a row make 20 rows, which cover the screen of 540 by 960. Cell 17
            // is in column 2 of row 1, at (72, 48).
            const Vec2 corner{static_cast<float>(i % 15) * 36, static_cast<float>(i / 15) * 48};
            _painter.DrawSprite(*_cells[static_cast<std::size_t>(i) % 4],
                                Quad::Of({corner + camera, {36, 48}}));
        }
        for (int i = 0; i < 700; ++i) {
            const float size = (24.0f + static_cast<float>(i % 4) * 6) * scale;
            // The remainders scatter the things, but in the same way in every frame: thing 14
            // lands at (8, 484).
            const Vec2 corner{static_cast<float>(i * 37 % 510), static_cast<float>(i * 101 % 930)};
            // The second edge is this one turned by 90 degrees, so a thing turns about its corner
            // and stays a square.
            const Vec2 right{size * std::cos(turn), size * std::sin(turn)};
            _painter.DrawSprite(*_things[static_cast<std::size_t>(i) % 6],
                                {corner + camera, right, {-right.y, right.x}});
        }
        for (std::size_t i = 0; i < _labels.size(); ++i) {
            const Vec2 corner{static_cast<float>(i * 83 % 480), static_cast<float>(i * 211 % 930)};
            _painter.DrawText(*_labels[i], {corner + camera, {1, 0}, {0, 1}});
        }
        _painter.End();
    }

private:
    // The painter is built on the screen, so the screen must be declared before it. Sprites and
    // labels come last and are therefore destroyed first.
    Screen _screen{{{540, 960}, true, {}}};
    Painter _painter{_screen};
    Fonts _fonts{std::string(VELMORA_ASSETS) + "/fonts"};
    std::vector<std::unique_ptr<Sprite>> _cells, _things;
    std::vector<std::unique_ptr<TextLayout>> _labels;
};

void FrameStandingStill(benchmark::State& state)
{
    BusyFrame frame;
    for (auto _ : state) {
        frame.Draw({}, 1, 0);
    }
}
BENCHMARK(FrameStandingStill)->Unit(benchmark::kMillisecond);

void FrameWhileTheCameraMoves(benchmark::State& state)
{
    BusyFrame frame;
    float place = 0;
    for (auto _ : state) {
        // Steps of 0.37 keep the camera between whole pixels: its y goes 0.37, 0.74, 0.11.
        place += 0.37f;
        frame.Draw({std::sin(place) * 10, place - std::floor(place)}, 1, 0);
    }
}
BENCHMARK(FrameWhileTheCameraMoves)->Unit(benchmark::kMillisecond);

void FrameWhileEverythingGrows(benchmark::State& state)
{
    BusyFrame frame;
    float time = 0;
    for (auto _ : state) {
        time += 0.1f;
        // The scale swings between 0.7 and 1.3, so a thing of 42 goes from 29.4 to 54.6.
        frame.Draw({}, 1 + std::sin(time) * 0.3f, 0);
    }
}
BENCHMARK(FrameWhileEverythingGrows)->Unit(benchmark::kMillisecond);

void FrameWhileEverythingTurns(benchmark::State& state)
{
    BusyFrame frame;
    float time = 0;
    for (auto _ : state) {
        time += 0.1f;
        frame.Draw({}, 1, time);
    }
}
BENCHMARK(FrameWhileEverythingTurns)->Unit(benchmark::kMillisecond);

void FirstFrame(benchmark::State& state)
{
    for (auto _ : state) {
        BusyFrame().Draw({}, 1, 0);
    }
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond);

void LabelThatChanges(benchmark::State& state)
{
    const Fonts fonts(std::string(VELMORA_ASSETS) + "/fonts");
    Screen screen({{200, 50}, true, {}});
    Painter painter(screen);
    int number = 0;
    for (auto _ : state) {
        // The number grows with each iteration, so no text comes twice in a run and the layout is
        // part of the time.
        const TextLayout label(fonts, std::to_string(++number) + " <b>K</b>",
                               {.size = 32, .outlineWidth = 3});
        painter.Begin({});
        painter.DrawText(label, {{}, {1, 0}, {0, 1}});
        painter.End();
    }
}
BENCHMARK(LabelThatChanges)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora
