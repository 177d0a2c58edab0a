#pragma once

#include "engine/files/Asset.h"

namespace Velmora {

/// How often task graphs look at their tasks, and whether they tell.
class TaskManagerSettings : public Asset {
public:
    void Describe(Fields& fields) override;

    /// Seconds of game time.
    float checkCompletedTaskInterval = 0.016f;
    bool enableTaskLogs = false;
};

} // namespace Velmora
