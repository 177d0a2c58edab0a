#pragma once

#include <string>

#include "engine/base/Math.h"

namespace Velmora::GameData {
struct GameMysteryBoxStaticModel;
}

namespace Velmora::MysteryBoxes {

struct MysteryBoxesSystemPersistentData;

/// A box that lies in the building.
struct MysteryBoxModel {
    std::string Id;
    const GameData::GameMysteryBoxStaticModel* StaticModel = nullptr;
    /// What it gives, or of which level; known from the start.
    double Amount = 0;
    Vec2Int GridPosition;
};

struct IMysteryBoxController {
    virtual ~IMysteryBoxController() = default;
    virtual const MysteryBoxModel& Model() const = 0;
    virtual void SetGridPosition(Vec2Int position) = 0;
};

/// Now and then lets a box of unknown content drop onto the floors, one at a time.
struct IMysteryBoxesSystem {
    virtual ~IMysteryBoxesSystem() = default;
    /// None while there is no box.
    virtual IMysteryBoxController* MysteryBox() const = 0;
    virtual bool HasMysteryBox() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// While time is skipped, the wait for better boxes stands still.
    virtual void Tick(float deltaTime, bool isTimeSkip) = 0;
    virtual void SetCurrentLevel(int level) = 0;
    /// False when there is no such box.
    virtual bool Claim(const std::string& mysteryBoxId) = 0;
    virtual MysteryBoxesSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const MysteryBoxesSystemPersistentData& data) = 0;
    virtual void CreateMysteryBox(const GameData::GameMysteryBoxStaticModel& staticModel) = 0;
    /// Puts a box of this kind in the place of the one that is there.
    virtual void ResetMysteryBox(const GameData::GameMysteryBoxStaticModel& staticModel) = 0;
};

} // namespace Velmora::MysteryBoxes
