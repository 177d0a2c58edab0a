/*
 * Holds what a save keeps of an obstacle: its id, and the level, health and state that
 * ObstacleController::Load takes. The field names belong to the saved format, so renaming one cuts
 * it off from existing saves.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Obstacles {

struct ObstacleSaveModel {
    std::string id;
    int level = 1;
    double currentHealth = 0;
    ObstacleState state = ObstacleState::Active;

    void Describe(Fields& fields)
    {
        fields("id", id)("level", level)("currentHealth", currentHealth)("state", state);
    }
};

/// The obstacles' part of a level's save.
struct ObstaclesSystemPersistentData {
    std::vector<ObstacleSaveModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Obstacles
