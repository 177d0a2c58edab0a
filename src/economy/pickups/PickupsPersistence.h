/*
 * Lays out the pickups in a level's save, each as a flat record.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Pickups {

struct PickupPersistentModel {
    std::string id;
    // Kept as text, so a type that can't be parsed survives loading and saving.
    std::string type;
    std::string rewardId;
    double amount = 0;
    int gridX = 0, gridY = 0;

    void Describe(Fields& fields)
    {
        fields("id", id)("type", type)("rewardId", rewardId)("amount", amount)("gridX", gridX);
        fields("gridY", gridY);
    }
};

/// The pickups' part of a level's save.
struct PickupsSystemPersistentData {
    std::vector<PickupPersistentModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Pickups
