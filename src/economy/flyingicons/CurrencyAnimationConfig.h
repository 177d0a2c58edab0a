#pragma once

#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::ParticleAnimations {

/// From the previous threshold up to this one, so many icons fly.
struct CurrencyAnimationAmountThreshold {
    double Threshold = 0;
    int FragmentCount = 1;

    void Describe(Fields& fields) { fields("Threshold", Threshold)("FragmentCount", FragmentCount); }
};

/// How many icons show an amount of one currency.
struct CurrencyAnimationConfig {
    int MinFragments = 1;
    int MaxFragments = 25;
    /// Ascending. Below the first one, each unit has an icon of its own.
    std::vector<CurrencyAnimationAmountThreshold> Thresholds;

    int GetFragmentsForAmount(double amount) const;
    void Describe(Fields& fields)
    {
        fields("MinFragments", MinFragments)("MaxFragments", MaxFragments)("Thresholds", Thresholds);
    }
};

} // namespace Velmora::ParticleAnimations
