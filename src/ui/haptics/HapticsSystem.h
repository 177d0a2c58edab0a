#pragma once

#include "ui/haptics/HapticsPorts.h"

namespace Velmora {
class Clock;
class Container;
class StoredSettings;
} // namespace Velmora

namespace Velmora::Haptics {

/// Lets the player feel what happens, unless that is switched off. Pulses that come too fast are dropped.
class HapticsSystem {
public:
    void Inject(Container& container);

    bool IsVibrationEnabled() const;
    void ToogleVibration(bool enable);
    bool CanVibrate() const;

    void LightFeedback() { Pulse(HapticFeedback::ContextClick); }
    void MediumFeedback() { Pulse(HapticFeedback::VirtualKey); }
    void HeavyFeedback() { Pulse(HapticFeedback::LongPress); }

private:
    void Pulse(HapticFeedback feedback);

    IHapticMotor* _motor = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Clock* _clock = nullptr;
    float _lastPulseTime = 0;
};

} // namespace Velmora::Haptics
