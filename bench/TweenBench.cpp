/*
 * Times the tween engine in two ways: the steady cost of updating many running tweens, and the
 * whole course of a nested sequence from building to playing. Both move the place of a Thing
 * through its getter and setter, and a frame is BeginFrame followed by Update.
 */
#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

#include "engine/tweens/Tweens.h"

namespace Velmora {
namespace {

struct Thing : Tracked {
    Vec3 Place() const { return place; }
    void SetPlace(Vec3 value) { place = value; }
    Vec3 place;
};

/// Budget: 0.1 ms for 1,000 running tweens.
void UpdateTweens(benchmark::State& state)
{
    Tweens tweens;
    std::vector<std::unique_ptr<Thing>> things;
    for (int i = 0; i < state.range(0); ++i) {
        Thing& thing = *things.emplace_back(std::make_unique<Thing>());
        // A duration of 1e9 seconds keeps every tween running for the whole measurement.
        tweens.Create().Append(TweenTo(thing, &Thing::Place, &Thing::SetPlace, {1, 2, 3}, 1e9f));
    }
    for (auto _ : state) {
        tweens.BeginFrame();
        tweens.Update(0.016f);
    }
}
BENCHMARK(UpdateTweens)->Arg(1000)->Unit(benchmark::kMicrosecond);

/// What a menu builds and plays when it opens: three levels of steps with callbacks.
void BuildAndPlayNested(benchmark::State& state)
{
    Tweens tweens;
    Thing thing;
    const auto callback = [] { return Callback<void()>([] {}); };
    for (auto _ : state) {
        const Sequence fade = tweens.Create()
                                  .AppendCallback(callback())
                                  .Append(TweenTo(thing, &Thing::Place, &Thing::SetPlace, {1, 2, 3}, 0.2f));
        const Sequence view = tweens.Create().AppendCallback(callback()).Append(fade);
        tweens.Create().AppendCallback(callback()).Append(view).AppendCallback(callback());
        // Thirteen steps of 0.016 make 0.208 seconds, just past the 0.2 of the tween. Twelve would
        // stop at 0.192 and leave sequences running into the next iteration.
        for (int i = 0; i < 13; ++i) {
            tweens.BeginFrame();
            tweens.Update(0.016f);
        }
    }
}
BENCHMARK(BuildAndPlayNested)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora
