#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Workers {

struct WorkerPersistentModel {
    std::string id;
    int level = 1;
    int gridX = 0, gridY = 0;
    std::string assignedElementId;

    void Describe(Fields& fields)
    {
        fields("id", id)("level", level)("gridX", gridX)("gridY", gridY);
        fields("assignedElementId", assignedElementId);
    }
};

/// The workers' part of a level's save.
struct WorkersSystemPersistentData {
    std::vector<WorkerPersistentModel> models;
    int pendingWorkers = 0;
    float freeWorkerTimeElapsed = 0;
    int currentWorkerIndex = 0;
    /// How many hires made the next worker better when this was saved. Older saves don't say it.
    int levelIncreaseStep = 0;

    void Describe(Fields& fields)
    {
        fields("models", models)("pendingWorkers", pendingWorkers);
        fields("freeWorkerTimeElapsed", freeWorkerTimeElapsed)("currentWorkerIndex", currentWorkerIndex);
        fields("levelIncreaseStep", levelIncreaseStep);
    }
};

} // namespace Velmora::Workers
