#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "kernel/enums/Enums.h"

namespace Velmora::Obstacles {
struct IObstacleController;
}

namespace Velmora::Checkpoints {

/// Something that becomes better for good once a checkpoint is passed.
struct CheckpointBonusData {
    eBonus BonusId = eBonus::NONE;
    float Value = 0;
};

/// What the tables say about the checkpoints of some levels.
struct CheckpointStaticModel {
    std::string Id;
    /// Empty for none.
    std::string ChestId;
    std::vector<CheckpointBonusData> Bonuses;
};

// ---- what the checkpoints offer

/// How far up the building the player has come.
struct ICheckpointsProgress {
    virtual ~ICheckpointsProgress() = default;
    /// False above a checkpoint that still stands.
    virtual bool IsPositionUnlocked(Vec2Int coordinates) const = 0;
    /// The row of the highest destroyed checkpoint; 1 when none is.
    virtual int GetCheckpointY() const = 0;
};

// ---- what the checkpoints need

struct ICheckpointsRepository {
    virtual ~ICheckpointsRepository() = default;
    /// None below the levels of all rows.
    virtual std::optional<CheckpointStaticModel> GetCheckpoint(int level) = 0;
};

} // namespace Velmora::Checkpoints
