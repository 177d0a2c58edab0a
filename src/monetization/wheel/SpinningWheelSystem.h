#pragma once

#include <optional>

#include "monetization/wheel/SpinningWheelPersistence.h"
#include "monetization/wheel/SpinningWheelPorts.h"

namespace Velmora {
class Container;
class Random;
} // namespace Velmora
namespace Velmora::GameData {
class OstGameStaticModel;
struct GameSpinningWheelTableStaticModel;
} // namespace Velmora::GameData
namespace Velmora::Save {
struct ISaveService;
}

namespace Velmora::SpinningWheel {

/// Counts the turns that the player has, by the server's clock, and draws what each one brings.
class SpinningWheelSystem : public ISpinningWheelSystem {
public:
    void Inject(Container& container);

    bool HasDailyFreeSpin() const override;
    int AvailableAdSpins() const override { return _availableAdSpins; }
    int MaxAdSpins() const override;
    const std::vector<SpinningWheelRewardModel>& Rewards() const override { return _rewards; }
    int NextAdTimeElapsed() const override;
    bool HasCooldown() const override { return _adSpinGenerationStarted; }
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    int GetSecondsUntilNextAdSpin() const override;
    void LaunchSpinningWheel(Callback<void(const SpinningWheelRewardModel&)> onComplete,
                             Callback<void()> onError) override;
    SpinningWheelPersistentModel GeneratePersistentData() const override;
    void LoadPersistentData(const SpinningWheelPersistentModel& data) override;
    void PrepareRewards() override;

private:
    static constexpr int DAILY_SECONDS = 86400;

    /// Takes a turn and gives the prize. None when there is nothing to win; the turn is gone all the same.
    std::optional<SpinningWheelRewardModel> Spin();
    void ConsumeSpin();
    const SpinningWheelRewardModel* Draw() const;
    /// Puts a wheel up as its table describes it.
    void SetTable(const std::string& tableId);
    void UpdateAmounts();
    std::int64_t SecondsSince(std::int32_t timestamp) const;

    const GameData::GameSpinningWheelTableStaticModel* _currentTable = nullptr;
    /// Of the wheel that the save names, whether or not the tables have it now.
    std::string _tableId;
    std::vector<SpinningWheelRewardModel> _rewards;
    /// Fields that the tables lack now, with their places on the wheel. They are saved, but not played for.
    std::vector<std::pair<std::size_t, SpinningWheelRewardPersistentModel>> _unknownRewards;
    /// Negative before the first turn.
    std::int32_t _lastDailySpinTimestamp = -1;
    int _availableAdSpins = 0;
    /// Since when the player waits for the next one.
    std::int32_t _lastAdSpinGenerationTimestamp = 0;
    bool _adSpinGenerationStarted = false;

    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    ISpinningWheelDataProvider* _dataProvider = nullptr;
    ISpinningWheelRewardsService* _rewardsService = nullptr;
    ISpinningWheelEventsEmitter* _emitter = nullptr;
    Random* _random = nullptr;
    Save::ISaveService* _saveService = nullptr;
};

} // namespace Velmora::SpinningWheel
