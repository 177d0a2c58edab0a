#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/files/Asset.h"
#include "kernel/enums/Enums.h"

namespace Velmora {

class SceneObject;

/// One kind of thing that a level file can place on the grid.
class GridElement : public Asset {
public:
    void Describe(Fields& fields) override;

    /// As level files and tables name it.
    std::string id;
    eGridElementType elementType = eGridElementType::NONE;
    std::string subtype;
    /// The template that shows it.
    Ref<SceneObject> view;
    /// In cells, at least one each way.
    Vec2Int size{1, 1};
};

/// An obstacle, and what the player gets for clearing it away.
class ObstacleGridElement : public GridElement {
public:
    void Describe(Fields& fields) override;

    eObstacleType ObstacleType = eObstacleType::NONE;
    eObstacleReward RewardType = eObstacleReward::NONE;
    /// Such as a chest or a generator.
    std::string RewardId;
};

} // namespace Velmora
