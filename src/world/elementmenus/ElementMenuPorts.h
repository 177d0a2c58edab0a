#pragma once

#include <memory>
#include <optional>
#include <string>

#include "monetization/chests/ChestsPorts.h"

namespace Velmora::ElementMenus {

/// What the menu of an apartment, a checkpoint or a lift says: how things stand.
struct ElementMenuModel {
    /// Whether it can be claimed, or what is still in the way. The last lift leads nowhere yet.
    enum class eState { CLAIMABLE, LOCKED, APARTMENTS_LEFT, COMING_SOON };

    std::string ObstacleId;
    std::string Title;
    eState State = eState::LOCKED;

    // What becomes better for good with a checkpoint. Empty for what it leaves as it is.
    std::string BonusProfits;
    std::string BonusWorkerPrice;
    std::string BonusWorkerSpawn;
    std::string BonusWorkerLimit;

    /// The chest that waits there; none when it has been given.
    std::optional<GachaChests::ChestInfoWidgetModel> Chest = {};
    /// It comes first, and covers the building.
    bool OpensChest = false;
};

/// A menu about one obstacle, which is named before the menu opens.
struct IElementMenu {
    virtual ~IElementMenu() = default;
    virtual void SetData(const std::string& obstacleId) = 0;
    /// Things stand otherwise than when it opened.
    virtual void Renew() = 0;
};

/// What such a menu needs of the game.
struct IElementMenuService {
    virtual ~IElementMenuService() = default;
    virtual std::unique_ptr<ElementMenuModel> GetMenuModel(const std::string& obstacleId) = 0;
    /// Gives the player what waits behind the obstacle.
    virtual void OnClaimButtonClicked(const std::string& obstacleId) = 0;
};

} // namespace Velmora::ElementMenus
