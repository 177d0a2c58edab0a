#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "app/Game.h"
#include "data/save/SavePorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Engine.h"
#include "engine/Scene.h"
#include "engine/Scenes.h"
#include "world/game/GameSystem.h"

namespace Velmora {
namespace {

/// Budget: 2 ms, for the snapshot of a building full of workers, its text, its cipher and the file.
void SaveDuringPlay(benchmark::State& state)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "velmora-save-bench";
    CommandLine line;
    line.isHeadless = true;
    line.size = {1080, 1920};
    line.data = folder;
    line.seed = 1;
    const std::shared_ptr<Engine> engine = MakeGame(line);
    engine->SetDrawsFrames(false);
    engine->GetScenes().Load(line.scene, LoadMode::Replace);
    for (int i = 0; i < 120; ++i) {
        engine->RunFrame();
    }
    Container& container =
        engine->GetScenes().FindAny<Game::GameSystem>()->Object().GetScene()->GetContainer();
    auto& workers = container.Get<Workers::IWorkersSystem>();
    for (int i = 0; !workers.MaxWorkersReached() && i < 60; ++i) {
        workers.CreateWorkerWithLevel(1, {i % 6, i / 6});
    }
    auto& save = container.Get<Save::ISaveService>();
    for (auto _ : state) {
        save.Save(nullptr);
        state.PauseTiming();
        // Replacing a file waits for a disk that is still busy with it; players don't save so fast.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        state.ResumeTiming();
    }
    engine->Quit();
    std::filesystem::remove_all(folder);
}
BENCHMARK(SaveDuringPlay)->Unit(benchmark::kMillisecond)->Iterations(30);

} // namespace
} // namespace Velmora
