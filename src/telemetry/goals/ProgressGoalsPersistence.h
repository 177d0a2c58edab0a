#pragma once

#include "engine/files/Fields.h"

namespace Velmora::ProgressGoals {

/// Seconds played and sessions begun since the last goal.
struct OstProgressGoalExtraDataModel {
    float playtime = 0;
    int sessions = 0;

    void Describe(Fields& fields) { fields("playtime", playtime)("sessions", sessions); }
};

} // namespace Velmora::ProgressGoals
