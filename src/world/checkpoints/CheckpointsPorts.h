#pragma once

#include "engine/Math.h"

namespace Velmora::Checkpoints {

/// How far up the building the player has come.
struct ICheckpointsProgress {
    virtual ~ICheckpointsProgress() = default;
    /// False above a checkpoint that still stands.
    virtual bool IsPositionUnlocked(Vec2Int coordinates) const = 0;
    /// The row of the highest destroyed checkpoint; 1 when none is.
    virtual int GetCheckpointY() const = 0;
};

} // namespace Velmora::Checkpoints
