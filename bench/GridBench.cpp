#include <benchmark/benchmark.h>

#include "app/Game.h"
#include "engine/Container.h"
#include "engine/Engine.h"
#include "engine/Scenes.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LoadGridFromJsonUseCases.h"

namespace Velmora {
namespace {

/// From the level's file to its first frame on the screen.
void LoadAndShowLevel(benchmark::State& state)
{
    CommandLine line;
    line.isHeadless = true;
    line.size = {540, 960};
    line.seed = 1;
    const auto engine = MakeGame(line);
    engine->GetScenes().Load("Boot", LoadMode::Replace);
    while (!engine->GetScenes().Find("GridViewRoot")) {
        engine->RunFrame();
    }
    Container& container = engine->GetScenes().Get("Game")->GetContainer();
    auto& grid = container.Get<Grid::IGridSystem>();
    auto& levels = container.Get<Grid::LoadGridFromJsonUseCases>();
    for (auto _ : state) {
        state.PauseTiming();
        grid.DeleteCurrentGrid();
        engine->RunFrame();
        state.ResumeTiming();
        levels.TryLoadFromJson(levels.FindLevelAsset(1));
        engine->RunFrame();
    }
}
BENCHMARK(LoadAndShowLevel)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Velmora
