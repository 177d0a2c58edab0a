/*
 * Times the saving of a large progress, once through Save and once through ForceSaveInRemote.
 * SaveFullBuilding starts a game, binds FullBuilding as the model generator in a container on top
 * of the building's, and makes a SaveService there. FullBuilding takes the model of the running
 * game and stretches its lists before handing it on.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "PlayedGame.h"
#include "data/save/SaveService.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "world/persistence/SavedParts.h"

namespace Velmora {
namespace {

/// The progress of the running game, filled up to that of a full building and many cards.
struct FullBuilding : Save::IPersistentModelGeneratorService {
    explicit FullBuilding(Save::SavedParts& given) : parts(given) {}
    std::shared_ptr<Save::GamePersistentModelBase> GeneratePersistentModel() override
    {
        const auto model = parts.GeneratePersistentModel();
        // A cast to a reference throws if the model is of another type.
        auto& progress = dynamic_cast<Save::SavePersistentModel&>(*model);
        auto& level = progress.levels;
        // The game must already have one obstacle, as the added entries are copies of the first. A
        // list longer than 80 would be cut.
        level.obstacles.models.resize(80, level.obstacles.models.front());
        level.generators.models.resize(12, level.generators.models.front());
        level.workers.models.resize(60, {"WORKER-bc03d5402e77048e250a572d39e6e1d1", 3, 4, 3, "OBSTACLE_5_3"});
        progress.cards.models.resize(40, {"TEACHER", 3, 12});
        return model;
    }
    std::shared_ptr<Save::GamePersistentModelBase> CreateNewPersistentModel() override
    {
        return parts.CreateNewPersistentModel();
    }
    Save::SavedParts& parts;
};

/// Snapshot, text, cipher and file.
void SaveFullBuilding(benchmark::State& state,
                      void (Save::ISaveService::*save)(Save::ISaveDataEventListener*))
{
    const PlayedGame game;
    Container container(&game.Building());
    FullBuilding building(container.Get<Save::SavedParts>());
    container.Instance<FullBuilding, Save::IPersistentModelGeneratorService>(building);
    const auto service = container.Make<Save::SaveService>();
    service->Initialize();
    service->Save(nullptr); // the server gets its copy with the first one
    for (auto _ : state) {
        (*service.*save)(nullptr);
        // The wait and the frame stay out of the time, so only the call itself counts.
        state.PauseTiming();
        // Players don't save so fast.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        game.engine->RunFrame();
        state.ResumeTiming();
    }
    service->Dispose();
}

/// Budget: 2 ms.
void SaveDuringPlay(benchmark::State& state)
{
    SaveFullBuilding(state, &Save::ISaveService::Save);
}
// The count is fixed because the library goes by measured time and would not see the waits: 30
// iterations already sleep for 3 seconds.
BENCHMARK(SaveDuringPlay)->Unit(benchmark::kMillisecond)->Iterations(30);

/// Budget: 3 ms.
void SaveWithServerCopy(benchmark::State& state)
{
    SaveFullBuilding(state, &Save::ISaveService::ForceSaveInRemote);
}
BENCHMARK(SaveWithServerCopy)->Unit(benchmark::kMillisecond)->Iterations(30);

} // namespace
} // namespace Velmora
