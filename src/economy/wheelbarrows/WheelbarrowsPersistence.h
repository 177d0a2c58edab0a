/*
 * Records each wheelbarrow's id, level and cell under named fields, from which WheelbarrowsSystem
 * creates it anew on loading.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Wheelbarrows {

struct WheelbarrowPersistentModel {
    std::string id;
    int level = 1;
    int gridX = 0, gridY = 0;

    void Describe(Fields& fields) { fields("id", id)("level", level)("gridX", gridX)("gridY", gridY); }
};

/// The wheelbarrows' part of a level's save.
struct WheelbarrowsSystemPersistentData {
    // In the order of creation, which loading repeats.
    std::vector<WheelbarrowPersistentModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Wheelbarrows
