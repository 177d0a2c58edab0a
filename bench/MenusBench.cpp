#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "PlayedGame.h"
#include "debug/DeveloperProgram.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvases.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {
namespace {

/// The real menus over a staged game.
class StagedMenus : public PlayedGame {
public:
    StagedMenus() : PlayedGame("Menus", DeveloperProgram())
    {
        engine->SetDrawsFrames(true);
        engine->GetContainer().Fill(canvases);
        RunFrames(60);
        menus = engine->GetScenes().FindAny<OstUISystem>();
    }
    void RunFrames(int count)
    {
        for (int i = 0; i < count; ++i) {
            engine->RunFrame();
        }
    }

    Canvases* canvases = nullptr;
    OstUISystem* menus = nullptr;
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
        staged.engine->RunFrame();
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
