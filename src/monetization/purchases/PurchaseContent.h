#pragma once

#include <string>
#include <vector>

namespace Velmora::GameData {
struct OstInAppStaticModel;
struct OstInGameStaticModel;
} // namespace Velmora::GameData

namespace Velmora::Purchases {

/// One thing that a purchase contains, by the id of the reward.
struct PurchasedReward {
    std::string id;
    int amount = 0;
};

/// What is granted, told and shown of a purchase, in this order.
std::vector<PurchasedReward> ContentOf(const GameData::OstInAppStaticModel& inApp);
std::vector<PurchasedReward> ContentOf(const GameData::OstInGameStaticModel& inGame);

} // namespace Velmora::Purchases
