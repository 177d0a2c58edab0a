/*
 * Holds the saved form of the mystery boxes as plain values, with a Describe in each struct that
 * pairs its members with their keys.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/files/Fields.h"

namespace Velmora::MysteryBoxes {

// Refers to the kind of box by id, not by pointer, and keeps the amount that was fixed for it.
struct MysteryBoxPersistentModel {
    std::string id;
    std::string staticModelId;
    double amount = 0;
    int gridX = 0, gridY = 0;

    void Describe(Fields& fields)
    {
        fields("id", id)("staticModelId", staticModelId)("amount", amount)("gridX", gridX)("gridY", gridY);
    }
};

/// The mystery boxes' part of a level's save.
struct MysteryBoxesSystemPersistentData {
    std::optional<MysteryBoxPersistentModel> currentMysteryBox;
    float elapsedTime = 0;
    float timeUntilNextSpawn = 0;

    void Describe(Fields& fields)
    {
        fields("currentMysteryBox", currentMysteryBox)("elapsedTime", elapsedTime);
        fields("timeUntilNextSpawn", timeUntilNextSpawn);
    }
};

} // namespace Velmora::MysteryBoxes
