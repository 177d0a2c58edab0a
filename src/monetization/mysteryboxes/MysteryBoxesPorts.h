#pragma once

#include <string>

namespace Velmora::MysteryBoxes {

struct MysteryBoxesSystemPersistentData;

/// Now and then lets a box of unknown content drop onto the floors.
struct IMysteryBoxesSystem {
    virtual ~IMysteryBoxesSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// No box drops while time is skipped.
    virtual void Tick(float deltaTime, bool isTimeSkip) = 0;
    virtual void SetCurrentLevel(int level) = 0;
    virtual bool Claim(const std::string& mysteryBoxId) = 0;
    virtual MysteryBoxesSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const MysteryBoxesSystemPersistentData& data) = 0;
};

} // namespace Velmora::MysteryBoxes
