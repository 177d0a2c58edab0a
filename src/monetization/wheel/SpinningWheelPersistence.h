/*
 * Holds the shape in which the wheel's turns and fields are saved. Each model lists its members to
 * a Fields visitor under string keys.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::SpinningWheel {

struct SpinningWheelRewardPersistentModel {
    std::string rewardStaticId;
    double amount = 0;

    void Describe(Fields& fields) { fields("rewardStaticId", rewardStaticId)("amount", amount); }
};

// SpinningWheelSystem::GeneratePersistentData fills this by position, so members must keep their
// order there as well as here.
struct SpinningWheelPersistentModel {
    /// Server seconds; -1 before the first turn.
    std::int32_t lastDailySpinTimestamp = -1;
    int availableAdSpins = 0;
    std::int32_t lastAdSpinGenerationTimestamp = 0;
    bool adSpinGenerationStarted = false;
    // Empty means nothing to restore: loading then leaves the wheel as it stood.
    std::string rewardTableId;
    std::vector<SpinningWheelRewardPersistentModel> rewards;

    void Describe(Fields& fields)
    {
        fields("lastDailySpinTimestamp", lastDailySpinTimestamp)("availableAdSpins", availableAdSpins);
        fields("lastAdSpinGenerationTimestamp", lastAdSpinGenerationTimestamp);
        fields("adSpinGenerationStarted", adSpinGenerationStarted)("rewardTableId", rewardTableId);
        fields("rewards", rewards);
    }
};

} // namespace Velmora::SpinningWheel
