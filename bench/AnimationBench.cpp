/*
 * Measures animated objects and particles, the particles both when they move and when they are
 * drawn. Stage writes a clip and a scene into a temporary folder, starts a headless engine that
 * reads them, and runs ten frames before the benchmark takes over. The benchmarks then call the
 * animation or particle code directly, so that the rest of a frame stays out of the figures.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <filesystem>
#include <fstream>

#include "Allocations.h"
#include "engine/Engine.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/base/Container.h"
#include "engine/drawing/Painter.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/ParticleTypes.h"
#include "engine/scene/Scenes.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"

namespace Velmora {
namespace {

/// A scene with a camera and these objects, which has run for a moment.
class Stage {
public:
    explicit Stage(const std::string& objects)
    {
        // This makes the folder above it, too. The two streams below are temporaries that close at
        // the end of their statements, so the files are complete before the scene is loaded.
        std::filesystem::create_directories(_folder / "scenes");
        std::ofstream(_folder / "hop.jsonc") << R"({ "AnimationClip": { "loop": true, "objects": { "Body": [
            { "scale": [1.12, 0.86] },
            { "at": 0.2, "move": [0, 0.16], "turn": -6, "scale": [0.95, 1.06], "ease": "outQuad" },
            { "at": 0.4, "move": [0, 0], "turn": 0, "scale": [1.12, 0.86], "ease": "inQuad" }] } } })";
        std::ofstream(_folder / "scenes/Stage.jsonc")
            << R"({ "objects": [{ "name": "Camera", "position": [0, 20, 0], "rotation": [90, 0, 0], "Camera": {} },)"
            << objects << "] }";
        EngineSettings settings;
        settings.clock = Clock::Mode::Stepped;
        settings.screen = {.size = {540, 960}, .isHeadless = true, .title = ""};
        settings.contentFolders = {_folder, VELMORA_ASSETS};
        engine = std::make_unique<Engine>(settings);
        AddWorldTypes(engine->GetTypes());
        AddAnimationTypes(engine->GetTypes());
        AddParticleTypes(engine->GetTypes());
        engine->GetScenes().Load("Stage", LoadMode::Replace);
        for (int i = 0; i < 10; ++i) {
            engine->RunFrame();
        }
    }
    ~Stage()
    {
        // The engine goes first, because the folder that is removed next is one of its content
        // folders.
        engine.reset();
        std::filesystem::remove_all(_folder);
    }

    template <class T>
    T& Find(const char* name) const
    {
        // The name must be in the scene and its object must carry a T, for nothing is checked
        // here.
        return *engine->GetScenes().Find(name)->Get<T>();
    }

    std::unique_ptr<Engine> engine;

private:
    std::filesystem::path _folder = std::filesystem::temp_directory_path() / "velmora-animation-bench";
};

/// Budget: 50 µs for 60 workers who hop.
void MoveWorkers(benchmark::State& state)
{
    std::string workers;
    for (int i = 0; i < 60; ++i) {
        // The objects are pasted into a JSON array, so a comma stands before all but the first.
        workers += std::string(i > 0 ? "," : "") +
                   R"({ "Animator": { "states": { "working": { "clip": "hop" } } },
                        "children": [{ "name": "Body", "SpriteRenderer": { "sprite": "icon_worker" } }] })";
    }
    const Stage stage(workers);
    Animations* animations = nullptr;
    stage.engine->GetContainer().Fill(animations);
    Measure(state, [&] { animations->Update(0.01f); });
}
BENCHMARK(MoveWorkers)->Unit(benchmark::kMicrosecond);

// Doubled braces become single ones in fmt::format; the lone pair takes the spin.
constexpr const char* swarm =
    R"({{ "name": "Swarm", "ParticleSystem": {{ "sprites": ["icon_star"], "playsItself": true, "life": 1000000,
          "bursts": [{{ "count": 2000 }}], "speed": [0, 0.01], "area": [5, 9], "size": [0.1, 0.2], "spin": {} }} }})";

/// Budget: 50 µs for 2,000 particles.
void MoveParticles(benchmark::State& state)
{
    const Stage stage(fmt::format(swarm, 0));
    auto& particles = stage.Find<ParticleSystem>("Swarm");
    // With steps of 0.001 against a life of 1000000, it would take a billion steps for the swarm
    // to die out.
    Measure(state, [&] { particles.Animate(0.001f); });
}
BENCHMARK(MoveParticles)->Unit(benchmark::kMicrosecond);

/// Nearly all of it is the software renderer's own work, most of all for pictures that turn.
void DrawParticles(benchmark::State& state)
{
    // The benchmark's argument becomes the spin, so the runs with 0 and 90 differ in nothing else.
    const Stage stage(fmt::format(swarm, state.range(0)));
    const auto& particles = stage.Find<ParticleSystem>("Swarm");
    const auto& camera = stage.Find<Camera>("Camera");
    Painter painter(stage.engine->GetScreen());
    Measure(state, [&] {
        painter.Begin({});
        particles.Draw(painter, camera);
        painter.End();
    });
}
BENCHMARK(DrawParticles)->Unit(benchmark::kMicrosecond)->ArgName("spin")->Arg(0)->Arg(90);

} // namespace
} // namespace Velmora
