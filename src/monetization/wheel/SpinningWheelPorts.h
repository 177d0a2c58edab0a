#pragma once

namespace Velmora::SpinningWheel {

struct SpinningWheelPersistentModel;

/// The wheel of fortune: one free turn a day.
struct ISpinningWheelSystem {
    virtual ~ISpinningWheelSystem() = default;
    virtual bool HasDailyFreeSpin() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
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
