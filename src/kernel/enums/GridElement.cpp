/*
 * Lists the fields of grid elements for files, an obstacle's own after those of its base.
 */
#include "kernel/enums/GridElement.h"

#include <algorithm>

#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

void GridElement::Describe(Fields& fields)
{
    fields("id", id)("elementType", elementType)("subtype", subtype)("view", view)("size", size);
    // Comes after the fields, so it also corrects a size just read: {0, 3} becomes {1, 3}.
    size = {std::max(1, size.x), std::max(1, size.y)};
}

void ObstacleGridElement::Describe(Fields& fields)
{
    GridElement::Describe(fields);
    fields("ObstacleType", ObstacleType)("RewardType", RewardType)("RewardId", RewardId);
}

} // namespace Velmora
