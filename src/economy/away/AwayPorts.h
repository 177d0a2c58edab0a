#pragma once

#include <cstdint>

namespace Velmora::Away {

/// What happened while nobody played.
struct AwaySimulationResult {
    std::int32_t TimeElapsed = 0;
    double MoneyGenerated = 0;
};

/// Plays the time forward that the player was away.
struct IAwayService {
    virtual ~IAwayService() = default;
    /// Seconds; -1 when no save tells.
    virtual std::int32_t CalculateTimeAway() const = 0;
    virtual AwaySimulationResult SimulateGame() = 0;
};

} // namespace Velmora::Away
