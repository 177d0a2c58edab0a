#include <benchmark/benchmark.h>

#include <filesystem>

#include "Allocations.h"
#include "app/Game.h"
#include "engine/Container.h"
#include "engine/Engine.h"
#include "engine/SceneObject.h"
#include "engine/Scenes.h"
#include "engine/ui/Canvases.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {
namespace {

/// The real menus over a staged game.
class StagedMenus {
public:
    StagedMenus()
    {
        CommandLine line;
        line.isHeadless = true;
        line.size = {540, 960};
        line.data = _folder;
        game = MakeGame(line);
        game->GetScenes().Load("Menus", LoadMode::Replace);
        game->GetContainer().Fill(canvases);
        RunFrames(60);
        menus = game->GetScenes().FindAny<OstUISystem>();
    }
    ~StagedMenus()
    {
        game.reset();
        std::filesystem::remove_all(_folder);
    }
    void RunFrames(int count)
    {
        for (int i = 0; i < count; ++i) {
            game->RunFrame();
        }
    }

    std::shared_ptr<Engine> game;
    Canvases* canvases = nullptr;
    OstUISystem* menus = nullptr;

private:
    std::filesystem::path _folder = std::filesystem::temp_directory_path() / "velmora-menus-bench";
};

/// Budget: 50 microseconds, and no allocation.
void BarAndHeaderInAFrame(benchmark::State& state)
{
    StagedMenus staged;
    Measure(state, [&] {
        staged.menus->Tick(1.0f / 60);
        staged.canvases->UpdateLayout();
    });
}
BENCHMARK(BarAndHeaderInAFrame)->Unit(benchmark::kMicrosecond);

/// Budget: 3 milliseconds with bar and header, 5 with the settings; the sky behind them is in it, too.
void FrameWithMenus(benchmark::State& state)
{
    StagedMenus staged;
    if (state.range(0) != 0) {
        staged.menus->ShowMenu("SETTINGS");
        staged.RunFrames(60);
    }
    for (auto _ : state) {
        staged.game->RunFrame();
    }
}
BENCHMARK(FrameWithMenus)->ArgName("settings")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

/// From the touch to the first frame that shows the menu. Budget: 8 milliseconds.
void OpeningTheSettings(benchmark::State& state)
{
    StagedMenus staged;
    for (auto _ : state) {
        staged.menus->ShowMenu("SETTINGS");
        staged.RunFrames(1);
        state.PauseTiming();
        staged.RunFrames(30);
        staged.menus->HideMenu("SETTINGS");
        staged.RunFrames(30);
        state.ResumeTiming();
    }
}
BENCHMARK(OpeningTheSettings)->Unit(benchmark::kMillisecond)->Iterations(30);

} // namespace
} // namespace Velmora::UI
