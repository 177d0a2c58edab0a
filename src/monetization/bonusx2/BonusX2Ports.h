#pragma once

namespace Velmora::BonusX2 {

/// Doubles all profits for a while.
struct IBonusX2UseCases {
    virtual ~IBonusX2UseCases() = default;
    /// From the level BONUS_X2_UNLOCK_LEVEL on.
    virtual bool IsX2Available() const = 0;
};

} // namespace Velmora::BonusX2
