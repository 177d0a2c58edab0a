/*
 * Holds what FreeGachaChestsSystem hands out to be saved and takes back on loading.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::GachaChests {

/// The free chests that wait, the next one first.
struct FreeGachaChestsPersistentModel {
    // Counts the chests generated so far, the one from the start included: 1 means that none was
    // opened yet.
    int chestsCounter = 0;
    int availableDequeues = 0;
    float timeElapsed = 0;
    bool canBeSkipped = false;
    std::vector<std::string> availableFreeGachaChests;

    void Describe(Fields& fields)
    {
        fields("chestsCounter", chestsCounter)("availableDequeues", availableDequeues);
        fields("timeElapsed", timeElapsed)("canBeSkipped", canBeSkipped);
        fields("availableFreeGachaChests", availableFreeGachaChests);
    }
};

} // namespace Velmora::GachaChests
