/*
 * Holds what a save keeps of the generators: their progress in a list of entries, each found again
 * by its id.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Generators {

struct GeneratorSaveModel {
    std::string id;
    // Starts at 1, while a GeneratorModel starts at 0, which means locked.
    int level = 1;
    double amountStored = 0;
    float timeElapsed = 0;
    bool automated = false;

    void Describe(Fields& fields)
    {
        fields("id", id)("level", level)("amountStored", amountStored)("timeElapsed", timeElapsed);
        fields("automated", automated);
    }
};

/// The generators' part of a level's save.
struct GeneratorsSystemPersistentData {
    std::vector<GeneratorSaveModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Generators
