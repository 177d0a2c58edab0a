#pragma once

#include <map>

#include "monetization/chests/ChestsPorts.h"

namespace Velmora {
class Container;
class Random;
} // namespace Velmora
namespace Velmora::Cards {
struct ICardsSystem;
}
namespace Velmora::GameData {
class OstGameStaticModel;
struct GameGachaChestStaticModel;
} // namespace Velmora::GameData
namespace Velmora::Globals {
struct IGlobalsSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}

namespace Velmora::GachaChests {

/// How many fragments of all that a chest holds go to the cards of a rarity. Small shares are rounded up from
/// the threshold on.
int GetFragmentsOf(const GameData::GameGachaChestStaticModel& chest, int rarity, int total,
                   const Globals::IGlobalsSystem& globals);

/// The most of a reward that can come out: drawn amounts lie below the end of their range, and are cut off.
double GetMost(double min, double max);

/// Draws what comes out of a chest. "CARDS" stand for fragments that are dealt out over cards by chance, some
/// of each rarity. The order of the draws never changes.
class GachaChestSystem : public IGachaChestSystem {
public:
    void Inject(Container& container);
    std::optional<OrderedMap<RewardRange>> GetGachaChestRewardsAmounts(
        const std::string& gachaChestId) const override;
    std::string GetIcon(const std::string& chest) const override;
    std::vector<GachaRewardModel> LaunchGachaChest(const std::string& gachaChestId) override;

private:
    using Chest = GameData::GameGachaChestStaticModel;
    using CardsByRarity = std::map<int, std::vector<std::string>>;

    const Chest* Find(const std::string& gachaChestId) const;
    OrderedMap<RewardRange> RangesOf(const Chest& chest) const;
    void DrawCards(const Chest& chest, double amount, std::vector<GachaRewardModel>& drawn);
    CardsByRarity ChooseCards(const Chest& chest);
    std::vector<std::string> GetAvailableCardsOfRarity(int rarity) const;
    void DistributeFragmentsAmongCards(int fragments, const std::vector<std::string>& cards,
                                       std::vector<GachaRewardModel>& drawn);

    Cards::ICardsSystem* _cardsSystem = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Random* _random = nullptr;
};

} // namespace Velmora::GachaChests
