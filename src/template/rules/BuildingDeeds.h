#pragma once

#include <cstdint>
#include <string>

#include "data/player/PlayerRecords.h"
#include "data/tables/Table.h"
#include "engine/files/OrderedMap.h"
#include "engine/files/Reactive.h"

namespace Velmora::Rules {

class BuildingsController;

/// What the player can do with a building.
enum class EBuildingDeed {
    Create,
    CreateInstantly,
    Build,
    BuildInstantly,
    CancelBuild,
    FinishBuild,
    FinishBuildInstantly,
    BoostProduction,
    Produce,
    Collect
};

/// What he wants done with which building.
struct BuildingOrder {
    std::string id;
    /// Of a new building.
    std::string templateId;
    /// The level that stands, for those who build on.
    std::int32_t level = -1;
    bool spendResources = true;
};

/// What of a player his deeds with buildings change.
struct BuildingOwner {
    /// Others than those that he has here are left alone.
    OrderedMap<Reactive<std::int32_t>>& resources;
    GameData::Table<GameData::BuildingDynamicModel>& buildings;
    /// Gets the experience; may be none.
    GameData::CharacterDynamicModel* mainCharacter;
};

/// What the player can hold of a resource.
std::int32_t GetMaxCapacity(const BuildingsController& rules, const std::string& resource);

/// Gives the rules the player's stock.
void UpdateResources(BuildingsController& rules, const BuildingOwner& owner);

/// Applies the rules at the time that they were given and carries over what they moved. The game foresees the
/// server's answer so, and the server decides so. Answers the code; a refused deed changes nothing.
std::int32_t Do(EBuildingDeed deed, const BuildingOrder& order, BuildingsController& rules,
                const BuildingOwner& owner);

} // namespace Velmora::Rules
