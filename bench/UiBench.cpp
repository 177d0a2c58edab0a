/*
 * Times the user interface on a headless engine: a whole frame, layout with and without changes,
 * and the search for what lies under a point. BusyMenu writes its scene as text into a temporary
 * folder, loads it and runs ten frames, so that the benchmarks don't start on a menu fresh from
 * loading. They reach the layout and the search through the Canvases that the container fills in.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <filesystem>
#include <fstream>

#include "Allocations.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiTypes.h"

namespace Velmora {
namespace {

/// A menu of 40 rows, each with six pictures and five labels in a row of its own.
class BusyMenu {
public:
    BusyMenu()
    {
        std::string rows;
        for (int i = 0; i < 40; ++i) {
            rows += i > 0 ? "," : "";
            rows +=
                R"({ "rect": { "anchor": "stretchX", "size": [0, 44] }, "HorizontalLayout": {}, "children": [)";
            for (int k = 0; k < 5; ++k) {
                // This piece goes through format, so its braces are doubled, unlike those around
                // it. Row 1 with k = 2 gets the text 7921. The comma at the end is right even for
                // the last label, as the button picture follows it.
                rows +=
                    fmt::format(R"({{ "rect": {{ "size": [40, 40] }}, "Image": {{ "sprite": "icon_gem" }} }},
                                       {{ "Label": {{ "text": "{}", "size": 24 }} }},)",
                                i * 7919 + k);
            }
            rows += R"({ "Image": { "sprite": "button" } }] })";
        }
        std::filesystem::create_directories(_folder / "scenes");
        // The stream is a temporary that closes at the end of the statement, so the file is
        // complete before Load reads it. It doesn't create folders, hence the line above.
        std::ofstream(_folder / "scenes/Menu.jsonc")
            << R"({ "objects": [{ "Canvas": {}, "VerticalLayout": {}, "children": [)" << rows << "] }] }";
        EngineSettings settings;
        settings.clock = Clock::Mode::Stepped;
        settings.screen = {.size = {540, 960}, .isHeadless = true, .title = ""};
        settings.contentFolders = {_folder, VELMORA_ASSETS};
        settings.dataFolder = _folder / "data";
        engine = std::make_unique<Engine>(settings);
        AddUiTypes(engine->GetTypes());
        engine->GetScenes().Load("Menu", LoadMode::Replace);
        engine->GetContainer().Fill(canvases);
        for (int i = 0; i < 10; ++i) {
            engine->RunFrame();
        }
    }
    ~BusyMenu()
    {
        // The engine has its data folder inside this one, so it goes first.
        engine.reset();
        std::filesystem::remove_all(_folder);
    }

    std::unique_ptr<Engine> engine;
    Canvases* canvases = nullptr;

private:
    std::filesystem::path _folder = std::filesystem::temp_directory_path() / "velmora-menu-bench";
};

void FrameOfABusyMenu(benchmark::State& state)
{
    BusyMenu menu;
    Measure(state, [&] { menu.engine->RunFrame(); });
}
BENCHMARK(FrameOfABusyMenu)->Unit(benchmark::kMicrosecond);

void LayoutWithNothingChanged(benchmark::State& state)
{
    BusyMenu menu;
    for (auto _ : state) {
        menu.canvases->UpdateLayout();
    }
}
BENCHMARK(LayoutWithNothingChanged)->Unit(benchmark::kMicrosecond);

void LayoutOfEverything(benchmark::State& state)
{
    BusyMenu menu;
    SceneObject& root = menu.engine->GetScenes().Active().Root(0);
    for (auto _ : state) {
        // Switching off and on is part of the time, together with the layout that follows.
        root.SetActive(false);
        root.SetActive(true);
        menu.canvases->UpdateLayout();
    }
}
BENCHMARK(LayoutOfEverything)->Unit(benchmark::kMicrosecond);

void LookingUnderThePointer(benchmark::State& state)
{
    BusyMenu menu;
    std::vector<PointerHit> hits;
    for (auto _ : state) {
        // Clearing keeps the vector's memory, so later casts needn't allocate it again. The point
        // is the middle of the screen.
        hits.clear();
        menu.canvases->Cast({270, 480}, hits);
    }
}
BENCHMARK(LookingUnderThePointer)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora
