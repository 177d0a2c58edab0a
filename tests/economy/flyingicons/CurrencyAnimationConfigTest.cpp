/*
 * Checks how many icons fly for an amount, from fractions below one up to huge numbers, and that
 * zero is logged as an error.
 */
#include <gtest/gtest.h>

#include "economy/flyingicons/CurrencyAnimationConfig.h"
#include "engine/base/Log.h"

namespace Velmora::ParticleAnimations {
namespace {

TEST(CurrencyAnimationConfigTest, MoreIconsFlyForLargerAmountsUpToALimit)
{
    const CurrencyAnimationConfig config{3, 25, {{10, 5}, {100, 10}, {1000, 20}}};
    // Each limit is exclusive: below 10 there are up to 5 icons, from 10 on there are 10, and from
    // 1000 on 25. Small amounts get no more icons than whole units, so 4.9 gives 4.
    for (const auto& [amount, fragments] :
         {std::pair(0.5, 0), std::pair(4.9, 4), std::pair(10.0, 10), std::pair(50.0, 10),
          std::pair(999.0, 20), std::pair(1e300, 25)}) {
        EXPECT_EQ(config.GetFragmentsForAmount(amount), fragments) << amount;
    }
    EXPECT_EQ((CurrencyAnimationConfig{3, 25, {}}.GetFragmentsForAmount(1000)), 3);

    std::string complaint;
    const Log::Listening listening([&](LogLevel, const std::string& message) { complaint = message; });
    EXPECT_EQ(config.GetFragmentsForAmount(0), 0);
    EXPECT_EQ(complaint, "Trying to calculate fragments for incorrect amount of 0 gems.");
}

} // namespace
} // namespace Velmora::ParticleAnimations
