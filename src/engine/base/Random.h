#pragma once

#include <cstdint>
#include <random>

namespace Velmora {

/// Chance. The same seed gives the same game on every machine, which the standard distributions do not
/// promise.
class Random {
public:
    explicit Random(std::uint64_t seed) : _engine(seed) {}

    /// From 0 up to, but never 1.
    double Next() { return static_cast<double>(_engine() >> 11) * 0x1p-53; }
    /// From the first up to, but never the last; the first when there is nothing in between.
    int Range(int first, int last)
    {
        return last > first
                   ? static_cast<int>(first +
                                      static_cast<std::int64_t>(Next() * (static_cast<double>(last) - first)))
                   : first;
    }
    /// Both ends can come up.
    float Range(float first, float last)
    {
        return static_cast<float>(first + (static_cast<double>(last) - first) *
                                              (static_cast<double>(_engine() >> 11) / 0x1.fffffffffffffp52));
    }

private:
    std::mt19937_64 _engine;
};

} // namespace Velmora
