#pragma once

namespace Velmora::BonusX2 {

/// Doubles all profits, for a while or for good.
struct IBonusX2UseCases {
    /// No boost lasts longer, however many videos were watched. In seconds.
    static constexpr float MAX_TIME_VALUE = 43200;

    virtual ~IBonusX2UseCases() = default;
    /// What one video is worth.
    virtual void AddTimedBonus() = 0;
    virtual void AddPermanentBonus() = 0;
    /// In seconds. 0 also when it is there for good.
    virtual int GetTimeLeft() const = 0;
    /// From the level BONUS_X2_UNLOCK_LEVEL on; for developers without lessons, always.
    virtual bool IsX2Available() const = 0;
};

} // namespace Velmora::BonusX2
