#pragma once

#include <memory>
#include <string>

#include "engine/base/Callback.h"
#include "engine/files/OrderedMap.h"

namespace Velmora {
class Sprite;
enum class eRewardType;
} // namespace Velmora
namespace Velmora::Cards {
class CardWidgetModel;
}

namespace Velmora::Rewards {

/// Amounts by the id of what is given: a currency ("MONEY"), a card, a leap through time, a chest, "WORKER"
/// or "NO_ADS". They are granted, and shown, in this order.
using RewardSet = OrderedMap<double>;

/// What "REWARDS" shows them on: nothing, a chest before a wall of its own, or a chest alone.
enum class eRewardsMenuType { BASIC = 0, CHEST_BACKGROUND = 1, CHEST_NO_BACKGROUND = 2 };
EnumNames NamesOf(eRewardsMenuType);

/// "REWARDS": shows what has been granted, one after the other.
struct IRewardsMenu {
    virtual ~IRewardsMenu() = default;
    /// The chest that the rewards come out of may be empty. Waits while others are shown. The callback comes
    /// when the menu has closed. False, and no callback, when there is nothing to show.
    virtual bool ShowRewards(const RewardSet& rewards, eRewardsMenuType menuType, const std::string& spinId,
                             Callback<void()> onComplete) = 0;
};

/// What widgets show of one reward.
struct RewardUIModel {
    std::string Id;
    eRewardType Type{};
    double Amount = 0;
    std::shared_ptr<Sprite> Icon;
    std::string Name;
    std::string AmountLabel;

    /// For a card.
    std::shared_ptr<const Cards::CardWidgetModel> Card;
    bool IsNew = false;

    /// What a leap through time would pay now. It is shown in place of the amount where somebody says so.
    std::string MoneyEarned;
    bool ShowMoneyEarned = false;
};

struct IRewardsUIService {
    virtual ~IRewardsUIService() = default;
    /// Also for an unknown id, which is logged.
    virtual RewardUIModel GetRewardUIModel(const std::string& reward, double amount) = 0;
};

/// Hears of touches on a reward that can tell more about itself.
struct IRewardWidgetEventListener {
    virtual ~IRewardWidgetEventListener() = default;
    virtual void OnButtonClicked(eRewardType type, const std::string& id) = 0;
};

} // namespace Velmora::Rewards
