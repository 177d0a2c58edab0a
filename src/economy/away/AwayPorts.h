#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Callback.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Away {

/// What happened while nobody played.
struct AwaySimulationResult {
    std::int32_t TimeElapsed = 0;
    double MoneyGenerated = 0;
};

/// Plays the time forward that the player was away.
struct IAwayService {
    virtual ~IAwayService() = default;
    /// Seconds; -1 when no save tells.
    virtual std::int32_t CalculateTimeAway() const = 0;
    virtual AwaySimulationResult SimulateGame() = 0;
};

/// What the greeting says.
struct WelcomeBackMenuModel {
    static constexpr int VIDEO_MULTIPLIER = 2;

    /// Once at most, whatever was watched or bought.
    void MultiplyRewardAmount()
    {
        RewardAmount *= ClaimedX2 ? 1 : VIDEO_MULTIPLIER;
        ClaimedX2 = true;
    }

    std::string Level;
    std::string TimeSimulated;
    double RewardAmount = 0;
    /// Somebody whose rent only comes while the player is there.
    bool HasTenantWithoutKeys = false;
    /// Adverts may be removed out of this menu.
    std::function<bool()> HasNoaAds = [] { return false; };
    bool ClaimedX2 = false;
};

/// What the greeting needs of the game.
struct IWelcomeBackMenuService {
    virtual ~IWelcomeBackMenuService() = default;
    virtual WelcomeBackMenuModel GetMenuModel(std::int32_t timeElapsed, double rewardAmount) const = 0;
    /// The counter doesn't tell yet.
    virtual void ClaimRewardAmount(double amountGenerated) = 0;
    /// Coins of what was claimed fly from the source to their counter.
    virtual void ShowClaimedAmount(double amount, SceneObject& source) = 0;
};

/// Greets who comes back with what the house has earned. It is paid however the menu closes.
struct IWelcomeBackMenu {
    virtual ~IWelcomeBackMenu() = default;
    virtual void SetData(std::int32_t timeElapsed, double rewardAmount, Callback<void()> onHide) = 0;
    /// At once, for a menu that could not open, or that others cover.
    virtual void Claim() = 0;
};

} // namespace Velmora::Away
