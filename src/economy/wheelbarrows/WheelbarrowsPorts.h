#pragma once

namespace Velmora::Wheelbarrows {

struct WheelbarrowsSystemPersistentData;

/// Keeps the wheelbarrows of the level that is played.
struct IWheelbarrowsSystem {
    virtual ~IWheelbarrowsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void SetCurrentLevel(int level) = 0;
    virtual void ClearWheelbarrows() = 0;
    virtual WheelbarrowsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const WheelbarrowsSystemPersistentData& data) = 0;
};

} // namespace Velmora::Wheelbarrows
