#pragma once

#include <benchmark/benchmark.h>

#include <functional>

namespace Velmora {

/// Repeats the work, and also tells how often it asks for memory.
void Measure(benchmark::State& state, const std::function<void()>& work);

} // namespace Velmora
