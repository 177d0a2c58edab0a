#pragma once

#include <chrono>
#include <cstdint>

namespace Velmora::GameData {
struct ChestDynamicModel;
struct ChestStaticModel;
struct GachaSpinStaticModel;
} // namespace Velmora::GameData

namespace Velmora::Rules {

class ResourcesWarehouse;

/// What the player can do with a chest.
enum class EChestDeed { StartOpen, OpenInstantly, FinishOpen, FinishOpenInstantly };

/// Until the chest can be opened, from now on if nobody has started yet. Below 0 when it has been ready.
std::chrono::seconds GetOpenTimeLeft(const GameData::ChestDynamicModel& chest,
                                     const GameData::ChestStaticModel& definition,
                                     std::chrono::sys_seconds now);
/// What skipping the time costs; -1 when it can't be skipped.
std::int32_t GetInstantPrice(std::chrono::seconds timeLeft, const ResourcesWarehouse& prices);

// Why the player may not do it, as a code; 0 when he may. The game asks before it
// troubles the server, and the server before it does it.

std::int32_t CheckChest(EChestDeed deed, const GameData::ChestDynamicModel* chest,
                        const GameData::ChestStaticModel* definition, std::chrono::sys_seconds now,
                        const ResourcesWarehouse& prices, std::int32_t ownedPremium);
std::int32_t CheckSpin(const GameData::GachaSpinStaticModel* spin, std::chrono::sys_seconds now,
                       std::int32_t ownedResource);

} // namespace Velmora::Rules
