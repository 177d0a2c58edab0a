#pragma once

namespace Velmora::Haptics {

/// Android's numbers for short vibrations.
enum class HapticFeedback { LongPress = 0, VirtualKey = 1, ContextClick = 6 };

/// The motor of a phone.
struct IHapticMotor {
    virtual ~IHapticMotor() = default;
    virtual void Perform(HapticFeedback feedback) = 0;
};

} // namespace Velmora::Haptics
