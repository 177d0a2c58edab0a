#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Callback.h"

namespace Velmora::GameData {
struct GameSpinningWheelRewardStaticModel;
}

namespace Velmora::SpinningWheel {

struct SpinningWheelPersistentModel;

// ---- what the wheel offers

/// A field of the wheel.
struct SpinningWheelRewardModel {
    const GameData::GameSpinningWheelRewardStaticModel* StaticModel = nullptr;
    /// What it grants now; for a worker, the level.
    double Amount = 0;
};

/// The wheel of fortune: one free turn a day, and some for videos.
struct ISpinningWheelSystem {
    virtual ~ISpinningWheelSystem() = default;
    virtual bool HasDailyFreeSpin() const = 0;
    virtual int AvailableAdSpins() const = 0;
    virtual int MaxAdSpins() const = 0;
    /// In their order on the wheel, against the clock. None without a table.
    virtual const std::vector<SpinningWheelRewardModel>& Rewards() const = 0;
    /// Seconds until the next turn for a video comes back, while there is a wait.
    virtual int NextAdTimeElapsed() const = 0;
    virtual bool HasCooldown() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    /// The same, never below 0.
    virtual int GetSecondsUntilNextAdSpin() const = 0;
    /// Exactly one of the callbacks is called, within this call. The prize is granted and saved by then.
    virtual void LaunchSpinningWheel(Callback<void(const SpinningWheelRewardModel&)> onComplete,
                                     Callback<void()> onError) = 0;
    virtual SpinningWheelPersistentModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const SpinningWheelPersistentModel& data) = 0;
    /// Before the player looks at the fields. They change with each turn only, but nobody's first turn shall
    /// be for what was worth something when the game was new.
    virtual void PrepareRewards() = 0;
};

/// Who may turn the wheel.
struct ISpinningWheelUseCases {
    virtual ~ISpinningWheelUseCases() = default;
    /// From the level SPINNING_WHEEL_UNLOCK_LEVEL on.
    virtual bool IsSpinningWheelAvailable() const = 0;
};

/// "SPINNING_WHEEL": turns the wheel and shows the prize.
struct ISpinningWheelMenu {
    virtual ~ISpinningWheelMenu() = default;
    /// Until the prize has been shown. Nothing else can be done meanwhile.
    virtual bool IsSpinning() const = 0;
};

// ---- what the wheel needs

struct ISpinningWheelDataProvider {
    virtual ~ISpinningWheelDataProvider() = default;
    /// The server's, in seconds.
    virtual std::int32_t Time() const = 0;
    /// False for a worker for whom there is no room.
    virtual bool CanClaimReward(const GameData::GameSpinningWheelRewardStaticModel& reward) const = 0;
    /// The wheel that players get.
    virtual std::string GetSpinningWheelTableId() const = 0;
};

struct ISpinningWheelRewardsService {
    virtual ~ISpinningWheelRewardsService() = default;
    virtual void ClaimReward(const SpinningWheelRewardModel& reward) = 0;
    virtual int GetRewardAmount(const GameData::GameSpinningWheelRewardStaticModel& reward) const = 0;
};

struct ISpinningWheelEventsEmitter {
    virtual ~ISpinningWheelEventsEmitter() = default;
    /// There are more turns for videos than before.
    virtual void OnSpinGenerated() = 0;
};

} // namespace Velmora::SpinningWheel
