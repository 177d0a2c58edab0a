#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Bonuses {

struct TimedBonusPersistentModel {
    std::string bonusId;
    std::string sourceId;
    float timeRemaining = 0;

    void Describe(Fields& fields)
    {
        fields("bonusId", bonusId)("sourceId", sourceId)("timeRemaining", timeRemaining);
    }
};

/// The bonuses that run out. Whoever grants the others adds them again.
struct BonusesSystemPersistentModel {
    std::vector<TimedBonusPersistentModel> timedBonuses;

    void Describe(Fields& fields) { fields("timedBonuses", timedBonuses); }
};

} // namespace Velmora::Bonuses
