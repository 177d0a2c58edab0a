/*
 * Works out how much of each reward a chest holds in the present building, and draws from it.
 * RangesOf turns the columns of a chest into a least and a most per reward. LaunchGachaChest picks
 * a point in each range and passes the amount for "CARDS" on to DrawCards, which chooses cards by
 * rarity and splits fragments among them. The results are only returned. GetMost and
 * GetFragmentsOf stand outside the class because the check of the tables counts with them too.
 */
#include "monetization/chests/GachaChestSystem.h"

#include <algorithm>
#include <cmath>

#include "data/globals/GlobalsPorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "kernel/enums/Enums.h"
#include "kernel/utils/Levels.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::GachaChests {
namespace {

constexpr const char* CARDS_REWARD_TYPE = "CARDS";

/// Halves go to the even number.
int Round(float value)
{
    return static_cast<int>(std::nearbyint(value));
}

} // namespace

void GachaChestSystem::Inject(Container& container)
{
    container.Fill(_cardsSystem, _gameStaticModel, _globalsSystem, _levelsSystem, _random);
}

const GachaChestSystem::Chest* GachaChestSystem::Find(const std::string& gachaChestId) const
{
    const Chest* chest = _gameStaticModel->gachaChests.Find(gachaChestId);
    if (!chest) {
        Log::Error("#GACHA CHEST# Cannot find gacha chest static model for {}", gachaChestId);
    }
    return chest;
}

std::string GachaChestSystem::GetIcon(const std::string& chest) const
{
    // Asks the table directly, because Find would log an error for an unknown chest.
    const Chest* found = _gameStaticModel->gachaChests.Find(chest);
    return found ? found->icon : "";
}

std::optional<OrderedMap<RewardRange>> GachaChestSystem::GetGachaChestRewardsAmounts(
    const std::string& gachaChestId) const
{
    const Chest* chest = Find(gachaChestId);
    return chest ? std::optional(RangesOf(*chest)) : std::nullopt;
}

OrderedMap<RewardRange> GachaChestSystem::RangesOf(const Chest& chest) const
{
    // The shortest column sets the count, so rewards without a full set of amounts are left out
    // instead of being read past the end.
    const std::size_t size = std::min({chest.rewards.size(), chest.min_factor.size(), chest.max_factor.size(),
                                       chest.min_constant.size(), chest.max_constant.size()});
    if (size < chest.rewards.size()) {
        Log::Error("#GACHA CHEST# {} has amounts for {} of its {} rewards only", chest.id, size,
                   chest.rewards.size());
    }
    const int level = _levelsSystem->Model().CurrentLevel;
    const auto amount = [&](const std::vector<float>& factor, const std::vector<float>& constant) {
        // The factor is multiplied by the level and the constant is not: factor 1.5 and constant 2
        // give 8 in building 4.
        const float grown = GetByLevel(factor, level) * static_cast<float>(level);
        return static_cast<double>(grown + GetByLevel(constant, level));
    };
    OrderedMap<RewardRange> ranges;
    for (std::size_t i = 0; i < size; ++i) {
        // A new entry starts at zero, so a reward listed twice gets the sum of both ranges.
        RewardRange& range = ranges[chest.rewards[i]];
        range.min += amount(chest.min_factor[i], chest.min_constant[i]);
        range.max += amount(chest.max_factor[i], chest.max_constant[i]);
    }
    return ranges;
}

std::vector<GachaRewardModel> GachaChestSystem::LaunchGachaChest(const std::string& gachaChestId)
{
    std::vector<GachaRewardModel> drawn;
    if (const Chest* chest = Find(gachaChestId)) {
        for (const auto& [reward, range] : RangesOf(*chest)) {
            // A range of 10 to 20 and a random 0.25 give 12.5. Only cards are rounded here; other
            // rewards keep their fraction.
            const double amount = range.min + (range.max - range.min) * _random->Next();
            if (reward == CARDS_REWARD_TYPE) {
                DrawCards(*chest, amount, drawn);
            } else {
                drawn.push_back({reward, amount});
            }
        }
    }
    return drawn;
}

// The greatest whole amount that a draw can reach. The upper end itself is taken as out of reach:
// 10 to 50 gives 49, and 10 to 50.5 gives 50. A fixed amount of 50 stays 50.
double GetMost(double min, double max)
{
    return min < max ? std::ceil(max) - 1 : std::trunc(max);
}

// ---- cards

void GachaChestSystem::DrawCards(const Chest& chest, double amount, std::vector<GachaRewardModel>& drawn)
{
    const int total = Round(static_cast<float>(amount));
    // Chosen even if there is nothing to deal: what is drawn next must not depend on it.
    for (const auto& [rarity, cards] : ChooseCards(chest)) {
        if (total > 0) {
            DistributeFragmentsAmongCards(GetFragmentsOf(chest, rarity, total, *_globalsSystem), cards,
                                          drawn);
        }
    }
}

GachaChestSystem::CardsByRarity GachaChestSystem::ChooseCards(const Chest& chest)
{
    CardsByRarity chosen;
    for (int rarity = 0; rarity < static_cast<int>(chest.total_cards.size()); ++rarity) {
        const int wanted = chest.total_cards[static_cast<std::size_t>(rarity)];
        // A rarity that isn't wanted uses up no random numbers.
        if (wanted < 1) {
            continue;
        }
        std::vector<std::pair<double, std::string>> shuffled;
        for (std::string& card : GetAvailableCardsOfRarity(rarity)) {
            // Shuffles by giving each card a random key and sorting by it. Every available card
            // takes one number, even if it is not chosen afterwards.
            shuffled.emplace_back(_random->Next(), std::move(card));
        }
        std::ranges::stable_sort(shuffled, {}, &std::pair<double, std::string>::first);
        for (auto& [key, card] : shuffled) {
            // The entry for a rarity appears with its first card, so DrawCards meets no rarity
            // without cards. If fewer are available than wanted, all of them are chosen.
            if (static_cast<int>(chosen[rarity].size()) < wanted) {
                chosen[rarity].push_back(std::move(card));
            }
        }
    }
    return chosen;
}

std::vector<std::string> GachaChestSystem::GetAvailableCardsOfRarity(int rarity) const
{
    std::vector<std::string> ids;
    for (const Cards::ICardController* card : _cardsSystem->Cards()) {
        const Cards::CardStaticModel& rules = *card->Model().StaticModel;
        if (rules.UnlockAtLevel <= _levelsSystem->Model().CurrentLevel &&
            static_cast<int>(rules.Rarity) == rarity) {
            ids.push_back(rules.Id);
        }
    }
    return ids;
}

// The fragments out of total that go to one rarity. A rarity without a probability, or with a
// negative one, gets none. Each rarity is rounded by itself, so the parts need not add up to
// total: two shares of 0.5 rounded to the nearest make 2 and 2 out of 5.
int GetFragmentsOf(const GameData::GameGachaChestStaticModel& chest, int rarity, int total,
                   const Globals::IGlobalsSystem& globals)
{
    const auto index = static_cast<std::size_t>(rarity);
    const float share =
        index < chest.cards_probabilities.size() ? std::max(chest.cards_probabilities[index], 0.0f) : 0.0f;
    const float fragments = share * static_cast<float>(total);
    if (share >= globals.GetFloat("GACHA_CHEST_ROUND_PROBABILITY")) {
        return Round(fragments);
    }
    // Small shares are rounded up only from the threshold on: if it were 0.8, then 2.7 fragments
    // would become 2 and 2.9 would become 3.
    const float whole = std::floor(fragments);
    const bool isEnough = fragments - whole >= globals.GetFloat("GACHA_CHEST_ROUND_TRESHOLD");
    return static_cast<int>(isEnough ? std::ceil(fragments) : whole);
}

// Deals all fragments, as the last card takes what is left. With 10 fragments and 3 cards, the
// first gets 8 at most, which leaves one for each of the others.
void GachaChestSystem::DistributeFragmentsAmongCards(int fragments, const std::vector<std::string>& cards,
                                                     std::vector<GachaRewardModel>& drawn)
{
    auto cardsLeft = static_cast<int>(cards.size());
    for (const std::string& card : cards) {
        // With fewer fragments than cards the last ones get no entry, rather than one with zero.
        if (fragments <= 0) {
            return;
        }
        // Each that follows gets one at least.
        const int count = cardsLeft == 1 ? fragments : _random->Range(1, fragments - cardsLeft + 2);
        --cardsLeft;
        fragments -= count;
        drawn.push_back({card, static_cast<double>(count)});
    }
}

} // namespace Velmora::GachaChests
