/*
 * Times the scene engine on a tiny headless screen with a stepped clock: a frame with 10,000
 * updated components, the copying of a template, and switching a tree of objects off and on. Each
 * benchmark makes an engine of its own. Counter gives the frame something to update, and Part
 * gives the templates fields of several kinds.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/scene/Scenes.h"

namespace Velmora {
namespace {

class Counter : public Component {
public:
    void OnUpdate(float delta) override { total += delta; }
    float total = 0;
};

class Part : public Component {
public:
    void Describe(Fields& fields) override { fields("name", name)("neighbour", neighbour)("color", color); }
    void OnEnabled() override { benchmark::DoNotOptimize(this); }
    std::string name = "part";
    Ref<SceneObject> neighbour;
    Color color;
};

std::unique_ptr<Engine> MakeEngine()
{
    EngineSettings settings;
    settings.clock = Clock::Mode::Stepped;
    settings.screen = {.size = {8, 8}, .isHeadless = true, .title = ""};
    return std::make_unique<Engine>(settings);
}

void UpdateTenThousandComponents(benchmark::State& state)
{
    const auto engine = MakeEngine();
    SceneObject& root = engine->GetScenes().AddScene("Bench").AddObject("Root");
    for (int i = 0; i < 10'000; ++i) {
        root.AddChild("Child").Add<Counter>();
    }
    // The first frame after the objects are added runs before the measurement.
    engine->RunFrame();
    for (auto _ : state) {
        engine->RunFrame();
    }
}
BENCHMARK(UpdateTenThousandComponents)->Unit(benchmark::kMicrosecond);

// One top and 19 children make the twenty objects, each with a Part. The children point back to
// the top, so a copy also has references within its own tree to deal with.
void FillTemplate(SceneObject& top)
{
    top.Add<Part>();
    for (int i = 0; i < 19; ++i) {
        SceneObject& child = top.AddChild("Child");
        child.Add<Part>().neighbour = &top;
        child.SetLocalPosition({1, 2, 3});
    }
}

void PlaceTemplateOfTwentyObjects(benchmark::State& state)
{
    const auto engine = MakeEngine();
    SceneObject& root = engine->GetScenes().AddScene("Bench").AddObject("Root");
    SceneObject original("Template");
    FillTemplate(original);
    for (auto _ : state) {
        SceneObject& copy = root.AddCopy(original);
        state.PauseTiming();
        // Only the copying is timed. Each copy is destroyed before the next one, so that they
        // don't pile up under the root.
        copy.Destroy();
        engine->RunFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(PlaceTemplateOfTwentyObjects)->Unit(benchmark::kMicrosecond);

void SwitchOnTwentyObjects(benchmark::State& state)
{
    const auto engine = MakeEngine();
    SceneObject& object = engine->GetScenes().AddScene("Bench").AddObject("Pooled");
    FillTemplate(object);
    for (auto _ : state) {
        object.SetActive(false);
        object.SetActive(true);
    }
}
BENCHMARK(SwitchOnTwentyObjects)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora
