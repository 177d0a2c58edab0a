#pragma once

namespace Velmora::TimeTravels {

struct TimeTravelsSystemPersistentModel;

/// Keeps the leaps through time that the player owns.
struct ITimeTravelsSystem {
    virtual ~ITimeTravelsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual TimeTravelsSystemPersistentModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const TimeTravelsSystemPersistentModel& data) = 0;
};

} // namespace Velmora::TimeTravels
