#pragma once

#include <memory>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"

namespace Velmora::Chests {

/// A chest of the player: its own record, which the server's replies change in place, and its definition.
struct ChestModel {
    std::shared_ptr<const GameData::ChestStaticModel> definition;
    std::shared_ptr<const GameData::ChestDynamicModel> data;
};

} // namespace Velmora::Chests
