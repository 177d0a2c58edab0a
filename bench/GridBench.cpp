/*
 * Measures how long a level takes from its file to a drawn frame. Each iteration first deletes the
 * grid that is there and runs a frame without it, outside the timing, so that the timed part
 * starts from an empty building.
 */
#include <benchmark/benchmark.h>

#include "PlayedGame.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LoadGridFromJsonUseCases.h"

namespace Velmora {
namespace {

/// From the level's file to its first frame on the screen.
void LoadAndShowLevel(benchmark::State& state)
{
    const PlayedGame game;
    game.engine->SetDrawsFrames(true);
    Container& container = game.Building();
    auto& grid = container.Get<Grid::IGridSystem>();
    auto& levels = container.Get<Grid::LoadGridFromJsonUseCases>();
    for (auto _ : state) {
        state.PauseTiming();
        grid.DeleteCurrentGrid();
        game.engine->RunFrame();
        state.ResumeTiming();
        levels.TryLoadFromJson(levels.FindLevelAsset(1));
        game.engine->RunFrame();
    }
}
BENCHMARK(LoadAndShowLevel)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Velmora
