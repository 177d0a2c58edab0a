/*
 * Measures the message bus and the two object pools in their steady state. Each benchmark sets up
 * its handlers or objects first and then repeats one complete cycle, a notification or a spawn
 * with its despawn, so that iterations do not pile up objects.
 */
#include <benchmark/benchmark.h>

#include <vector>

#include "Allocations.h"
#include "engine/Engine.h"
#include "engine/scene/Scenes.h"
#include "kernel/messaging/MessageBus.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "kernel/pools/InternalPool.h"

namespace Velmora {
namespace {

struct Tick : IMessageBusEvent {};

struct Counter : Tracked {
    void OnTick(const Tick&) { ++count; }
    int count = 0;
};

/// Budget: 3 µs.
void EventToHundredHandlers(benchmark::State& state)
{
    MessageBus bus;
    // Made at full size, because the subscriptions take the counters' addresses and growing the
    // vector would move them.
    std::vector<Counter> counters(100);
    for (Counter& counter : counters) {
        bus.Subscribe<Tick>({&counter, &Counter::OnTick});
    }
    for (auto _ : state) {
        bus.Notify(Tick{});
    }
}
BENCHMARK(EventToHundredHandlers);

// Does nothing in its update, so that the figure shows the pool's work and not the component's.
class Walker : public Component {
public:
    void OnUpdate(float) override {}
};

/// Budget: 5 µs for an object with 19 others below it.
void SpawnFromPool(benchmark::State& state)
{
    EngineSettings settings;
    settings.clock = Clock::Mode::Stepped;
    settings.screen = {.size = {540, 960}, .isHeadless = true, .title = ""};
    Engine engine(settings);
    Scene scene(engine.GetScenes(), "Bench", engine.GetContainer());
    SceneObject& original = scene.AddObject("Worker");
    Walker& walker = original.Add<Walker>();
    for (int i = 0; i < 19; ++i) {
        original.AddChild("Part").Add<Walker>();
    }
    InternalPool<Walker> pool(walker, scene.AddObject("Pool"), 10);
    for (auto _ : state) {
        // The object goes straight back, so at most one of them is out at a time.
        pool.Despawn(pool.Spawn());
    }
}
BENCHMARK(SpawnFromPool);

/// No allocation once the pool holds one.
void ReuseGlobalPoolObject(benchmark::State& state)
{
    EngineSettings settings;
    settings.clock = Clock::Mode::Stepped;
    settings.screen = {.size = {540, 960}, .isHeadless = true, .title = ""};
    Engine engine(settings);
    Scene scene(engine.GetScenes(), "Bench", engine.GetContainer());
    Container container(&engine.GetContainer());
    container.Instance(scene.AddObject("PoolParent"), "PoolParent");
    const auto pool = container.Make<GlobalPoolSystem>();
    const SceneObject& original = scene.AddObject("Effect");
    const std::string id = "an id of some length, as of an obstacle";
    const auto reuse = [&] {
        pool->SpawnObject(&original, id);
        pool->Despawn(id);
        pool->Tick(0);
    };
    // One cycle ahead of the measurement makes the object that is reused, so that its allocations
    // are not counted.
    reuse();
    Measure(state, reuse);
}
BENCHMARK(ReuseGlobalPoolObject);

} // namespace
} // namespace Velmora
