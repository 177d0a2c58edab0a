#pragma once

#include "ui/haptics/HapticsPorts.h"

namespace Velmora::Haptics {

/// Stands in where there is no motor, as on every desktop: nothing moves, it only knows what would have.
class NoHapticMotor : public IHapticMotor {
public:
    void Perform(HapticFeedback feedback) override
    {
        ++_count;
        _last = feedback;
    }
    int Count() const { return _count; }
    /// Means something after the first one.
    HapticFeedback Last() const { return _last; }

private:
    int _count = 0;
    HapticFeedback _last = HapticFeedback::LongPress;
};

} // namespace Velmora::Haptics
