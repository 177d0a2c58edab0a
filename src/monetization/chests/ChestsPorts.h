#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"

namespace Velmora::GachaChests {

struct FreeGachaChestsPersistentModel;

/// How the rewards of a chest are revealed.
enum class eRewardsMenuType { BASIC = 0, CHEST_BACKGROUND = 1, CHEST_NO_BACKGROUND = 2 };

/// Opens chests for the player.
struct IGachaChestsOpening {
    virtual ~IGachaChestsOpening() = default;
    /// First the rewards are added, then they are revealed. Without a chest both callbacks come at once.
    virtual void LaunchGachaChest(const std::string& gachaChestId, eRewardsMenuType menuType,
                                  Callback<void()> onComplete, Callback<void()> onRewardsAdded = {}) = 0;
};

/// Gives a chest away from time to time.
struct IFreeGachaChestsSystem {
    virtual ~IFreeGachaChestsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual bool HasAvailableFreeGachaChests() const = 0;
    virtual std::optional<FreeGachaChestsPersistentModel> GeneratePersistentData() const = 0;
    /// None for a new player, who keeps the chest that waits from the start.
    virtual void LoadPersistentData(const std::optional<FreeGachaChestsPersistentModel>& data) = 0;
};

} // namespace Velmora::GachaChests
