#pragma once

#include "kernel/enums/Enums.h"
#include "monetization/rewards/RewardsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Cards {
struct ICardsSystem;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::TimeTravels {
struct ITimeTravelsSystem;
}
namespace Velmora::Videos {
struct IVideoSystem;
}

namespace Velmora::Rewards {

/// The one place that grants whatever is won or bought. It shows nothing: "REWARDS" does.
class RewardsUseCases {
public:
    void Inject(Container& container);
    /// By the tables first, then by the words, however those are written.
    eReward GetRewardType(const std::string& reward) const;
    /// The context is where it comes from, for reports. A leap through time may be used at once. Chests and
    /// workers are left to whoever deals them out. The callback always comes, within this call.
    void GiveReward(const std::string& reward, double amount, const std::string& context, bool useInstant,
                    const Callback<void()>& onComplete = {});
    /// One that can't be granted takes none of the others along.
    void GiveRewards(const RewardSet& rewards, const std::string& context, bool useInstant,
                     const Callback<void()>& onComplete = {});

private:
    void Give(const std::string& reward, double amount, const std::string& context, bool useInstant);

    TimeTravels::ITimeTravelsSystem* _timeTravelsSystem = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
};

} // namespace Velmora::Rewards
