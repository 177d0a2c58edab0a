/*
 * Decides what kind of reward an id stands for and passes the grant on to the system in charge.
 * `GiveRewards` goes through `GiveReward` for each entry, which wraps `Give` so that a failure is
 * logged and the rest carries on. The class holds no state of its own besides the systems that
 * `Inject` fills.
 */
#include "monetization/rewards/RewardsUseCases.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/videos/VideosPorts.h"

namespace Velmora::Rewards {
namespace {

/// For what is counted in pieces.
int ToCount(double amount)
{
    // Converting a double beyond the range of int is undefined, hence the clamp first: 3e9 becomes
    // 2147483647. Fractions are cut off, so 2.9 counts as 2.
    constexpr double most = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(amount, -most, most));
}

} // namespace

void RewardsUseCases::Inject(Container& container)
{
    container.Fill(_timeTravelsSystem, _cardsSystem, _videoSystem, _gameStaticModel, _currenciesSystem);
}

// The order settles ids that fit twice: a table row wins over a word, and chests win over leaps
// and cards. Tables are asked with the id as written; only the words ignore case, so "no_ads"
// works.
eReward RewardsUseCases::GetRewardType(const std::string& reward) const
{
    if (_gameStaticModel->gachaChests.Has(reward)) {
        return eReward::CHEST;
    }
    if (_gameStaticModel->timeTravels.Has(reward)) {
        return eReward::TIME_TRAVEL;
    }
    if (_gameStaticModel->cards.Has(reward)) {
        return eReward::CARD;
    }
    const std::string word = ToUpper(reward);
    if (word == "NO_ADS") {
        return eReward::NO_ADS;
    }
    if (IsResource(word)) {
        return eReward::RESOURCE;
    }
    return word == "WORKER" ? eReward::WORKER : eReward::NONE;
}

void RewardsUseCases::GiveReward(const std::string& reward, double amount, const std::string& context,
                                 bool useInstant, const Callback<void()>& onComplete)
{
    try {
        Give(reward, amount, context, useInstant);
    } catch (const std::exception& exception) {
        Log::Exception(fmt::format("#REWARDS# {} of {} could not be granted", amount, reward), exception);
    }
    // Outside the try, so an exception from the callback isn't logged as a failed grant. It
    // carries no result: the caller can't tell a failure from a success.
    onComplete();
}

void RewardsUseCases::GiveRewards(const RewardSet& rewards, const std::string& context, bool useInstant,
                                  const Callback<void()>& onComplete)
{
    for (const auto& [reward, amount] : rewards) {
        // No callback is passed on, so the caller hears once, after the last reward, and also for
        // an empty set.
        GiveReward(reward, amount, context, useInstant);
    }
    onComplete();
}

void RewardsUseCases::Give(const std::string& reward, double amount, const std::string& context,
                           bool useInstant)
{
    switch (GetRewardType(reward)) {
        case eReward::CARD:
            _cardsSystem->AddFragments(reward, ToCount(amount));
            break;
        case eReward::RESOURCE:
            // Whole units only, 12.9 adds 12, but it stays a double, so large sums aren't held to
            // the range of int.
            _currenciesSystem->Add(ToStaticId(ToResource(reward)), std::trunc(amount),
                                   {context, reward, "none"});
            break;
        case eReward::TIME_TRAVEL:
            _timeTravelsSystem->Add(reward, ToCount(amount));
            // The leap has to be added before it can be used. `Use` is called once, whatever the
            // amount.
            if (useInstant) {
                _timeTravelsSystem->Use(reward, nullptr);
            }
            break;
        case eReward::NO_ADS:
            _videoSystem->EnableNoAds();
            break;
        case eReward::CHEST:
        case eReward::WORKER:
        // An unknown id ends here without an error, and `GiveReward` calls back as usual.
        case eReward::NONE:
            break;
    }
}

} // namespace Velmora::Rewards
