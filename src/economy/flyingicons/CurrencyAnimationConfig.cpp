/*
 * Picks the number of icons for an amount from the first threshold that lies above it.
 */
#include "economy/flyingicons/CurrencyAnimationConfig.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Velmora::ParticleAnimations {

int CurrencyAnimationConfig::GetFragmentsForAmount(double amount) const
{
    if (amount <= 0) {
        Log::Error("Trying to calculate fragments for incorrect amount of {} gems.", amount);
        return 0;
    }
    if (Thresholds.empty()) {
        return MinFragments;
    }
    if (amount < Thresholds.front().Threshold) {
        // The limits don't apply here, and 0.5 gives 0, which ParticleAnimationsSystem raises to
        // 1.
        return static_cast<int>(amount);
    }
    // With thresholds 10 and 50, an amount of 10 takes the count of 50, and 50 itself takes
    // MaxFragments.
    const auto next = std::find_if(
        Thresholds.begin(), Thresholds.end(),
        [&](const CurrencyAnimationAmountThreshold& threshold) { return threshold.Threshold > amount; });
    const int count = next == Thresholds.end() ? MaxFragments : next->FragmentCount;
    return std::clamp(count, MinFragments, std::max(MinFragments, MaxFragments));
}

} // namespace Velmora::ParticleAnimations
