/*
 * Measures a frame of the city scene without drawing. A server's files and a large new player are
 * written to a temporary folder, MakeGame starts the game on it, and a scripted player opens the
 * buildings' list and taps a cell before the loop begins.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "app/ScriptedPlayer.h"
#include "debug/DeveloperProgram.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "support/CityFiles.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

/// A hundred buildings, of which twenty are under construction for ever.
std::string LargeCity()
{
    std::string buildings = R"("MAIN_BUILDING": { "templateId": "MAIN_BUILDING", "level": 5 })";
    for (int i = 1; i < 100; ++i) {
        // B1 to B20 get a 1 and B21 to B99 a 0; the main building makes it a hundred.
        buildings += fmt::format(
            R"(, "B{}": {{ "templateId": "TAVERN", "level": 1, "bIsBuilding": {}, "startBuildTime": 2000000000 }})",
            i, int(i <= 20));
    }
    return R"({ "player": { "resources": { "gold": 1, "wood": 1, "builder": 30 } },
                "characters": { "MAIN_PLAYER": { "templateId": "HERO" } }, "buildings": { )" +
           buildings + " } }";
}

void AFrameOfTheCity(benchmark::State& state)
{
    // Declared before the engine, so that the folder is removed after the engine's pointer is
    // released.
    const TemporaryFolder folder;
    WriteCityFiles(folder.Path() / "server");
    // Written after the common files, so that this player is the one that stays.
    WriteFile(folder.Path() / "server/newPlayer.json", LargeCity());
    CommandLine line;
    line.isHeadless = true;
    line.size = {540, 960};
    line.seed = 1;
    line.data = folder.Path();
    line.scene = "City";
    const std::shared_ptr<Engine> engine = MakeGame(line, DeveloperProgram());
    engine->SetDrawsFrames(false);
    ScriptedPlayer player(*engine);
    player.PositionOf("BuildingsButton");
    player.Wait(3);
    player.Tap("BuildingsButton");
    player.Wait(1);
    player.Tap("Cell 1");
    player.Wait(1);
    for (auto _ : state) {
        engine->RunFrame();
    }
    engine->Quit();
}
BENCHMARK(AFrameOfTheCity)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Velmora
