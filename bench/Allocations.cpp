/*
 * Counts the calls of the program's replaced operator new, and divides their growth over a
 * benchmark's loop by its iterations. Memory that is taken straight from malloc is not counted.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

namespace {
std::size_t count = 0;
}

void Velmora::Measure(benchmark::State& state, const std::function<void()>& work)
{
    // Only the difference counts, so what the staging allocated earlier stays out.
    const std::size_t before = count;
    for (auto _ : state) {
        work();
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(count - before), benchmark::Counter::kAvgIterations);
}

void* operator new(std::size_t size)
{
    ++count;
    if (void* memory = std::malloc(size)) {
        return memory;
    }
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}
