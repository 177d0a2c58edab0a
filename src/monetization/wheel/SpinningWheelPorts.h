#pragma once

#include <vector>

#include "engine/base/Callback.h"

namespace Velmora::GameData {
struct GameSpinningWheelRewardStaticModel;
}

namespace Velmora::SpinningWheel {

struct SpinningWheelPersistentModel;

/// A field of the wheel.
struct SpinningWheelRewardModel {
    const GameData::GameSpinningWheelRewardStaticModel* StaticModel = nullptr;
    /// What it grants now.
    double Amount = 0;
};

/// The wheel of fortune: one free turn a day, and some for videos.
struct ISpinningWheelSystem {
    virtual ~ISpinningWheelSystem() = default;
    virtual bool HasDailyFreeSpin() const = 0;
    virtual int AvailableAdSpins() const = 0;
    virtual int MaxAdSpins() const = 0;
    /// In their order on the wheel.
    virtual const std::vector<SpinningWheelRewardModel>& Rewards() const = 0;
    /// Seconds until the next turn for a video comes back, while there is a wait.
    virtual int NextAdTimeElapsed() const = 0;
    virtual bool HasCooldown() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    /// The same, never below 0.
    virtual int GetSecondsUntilNextAdSpin() const = 0;
    /// Exactly one of the callbacks is called. The prize is granted by then.
    virtual void LaunchSpinningWheel(Callback<void(const SpinningWheelRewardModel&)> onComplete,
                                     Callback<void()> onError) = 0;
    virtual SpinningWheelPersistentModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const SpinningWheelPersistentModel& data) = 0;
};

/// Who may turn the wheel.
struct ISpinningWheelUseCases {
    virtual ~ISpinningWheelUseCases() = default;
    /// From the level SPINNING_WHEEL_UNLOCK_LEVEL on.
    virtual bool IsSpinningWheelAvailable() const = 0;
};

} // namespace Velmora::SpinningWheel
