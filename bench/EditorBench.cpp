#include <benchmark/benchmark.h>

#include "PlayedGame.h"
#include "app/ScriptedPlayer.h"
#include "debug/DeveloperProgram.h"
#include "debug/editor/GameEditor.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvases.h"

namespace Velmora::Tools {
namespace {

/// The developers' panel over the building, with the given section of the menu unfolded. Budget: 0.3
/// milliseconds; closed, nothing that can be measured.
void PanelInAFrame(benchmark::State& state, const char* menu, const char* section)
{
    const PlayedGame game("Boot", DeveloperProgram());
    auto& canvases = game.engine->GetContainer().Get<Canvases>();
    auto& editor = *game.engine->GetScenes().FindAny<GameEditor>();
    ScriptedPlayer player(*game.engine);
    player.Wait(1);
    if (*menu) {
        editor.isShown = true;
        editor.PushMenu(menu);
        player.Wait(0.5);
        player.Tap(section);
    }
    player.Wait(0.5);
    for (auto _ : state) {
        editor.OnUpdate(1.0f / 60);
        canvases.UpdateLayout();
    }
}
BENCHMARK_CAPTURE(PanelInAFrame, closed, "", "")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PanelInAFrame, controls, "TestUI", "CollapsibleFold")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PanelInAFrame, cheats, "Cheats", "BiGameEventHacksFold")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PanelInAFrame, calls, "Calls", "Window/Content")->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora::Tools
