/*
 * Declares a checkpoint lookup by level over the static game model, whose pointer is null at first
 * and so has to be injected before use.
 */
#pragma once

#include "world/checkpoints/CheckpointsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::Checkpoints {

class CheckpointsRepository : public ICheckpointsRepository {
public:
    void Inject(Container& container);
    std::optional<CheckpointStaticModel> GetCheckpoint(int level) override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::Checkpoints
