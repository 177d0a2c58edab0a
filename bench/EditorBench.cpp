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

/// The building with the developers' panel over it, which shows a menu with one of its sections unfolded.
class GameWithPanel : public PlayedGame {
public:
    GameWithPanel(const std::string& menu, const std::string& section)
        : PlayedGame("Boot", DeveloperProgram()), editor(*engine->GetScenes().FindAny<GameEditor>())
    {
        ScriptedPlayer player(*engine);
        player.Wait(1);
        if (!menu.empty()) {
            editor.isShown = true;
            editor.PushMenu(menu);
            player.Wait(0.5);
            player.Tap(section);
        }
        player.Wait(0.5);
    }

    GameEditor& editor;
};

/// Budget: 0.3 milliseconds; closed, nothing that can be measured.
void PanelInAFrame(benchmark::State& state, const char* menu, const char* section)
{
    const GameWithPanel game(menu, section);
    auto& canvases = game.engine->GetContainer().Get<Canvases>();
    for (auto _ : state) {
        game.editor.OnUpdate(1.0f / 60);
        canvases.UpdateLayout();
    }
}
BENCHMARK_CAPTURE(PanelInAFrame, closed, "", "")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PanelInAFrame, controls, "TestUI", "CollapsibleFold")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PanelInAFrame, cheats, "Cheats", "WorkersHacksFold")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(PanelInAFrame, calls, "Calls", "Window/Content")->Unit(benchmark::kMicrosecond);

/// The building is in it, too: what the panel adds is the difference.
void DrawnFrameWithPanel(benchmark::State& state, const char* menu, const char* section)
{
    const GameWithPanel game(menu, section);
    game.engine->SetDrawsFrames(true);
    for (int frame = 0; frame < 60; ++frame) {
        game.engine->RunFrame(); // pictures are made when they are first seen
    }
    for (auto _ : state) {
        game.engine->RunFrame();
    }
}
BENCHMARK_CAPTURE(DrawnFrameWithPanel, closed, "", "")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawnFrameWithPanel, cheats, "Cheats", "WorkersHacksFold")->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Velmora::Tools
