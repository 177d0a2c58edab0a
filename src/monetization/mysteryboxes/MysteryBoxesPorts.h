#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "kernel/enums/Enums.h"

namespace Velmora {
class SceneObject;
}
namespace Velmora::GameData {
struct GameMysteryBoxGroupStaticModel;
struct GameMysteryBoxStaticModel;
} // namespace Velmora::GameData

namespace Velmora::MysteryBoxes {

struct MysteryBoxesSystemPersistentData;

// ---- what the mystery boxes offer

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

/// The menu of a box that opens only after a video.
struct IMysteryBoxesMenu {
    virtual ~IMysteryBoxesMenu() = default;
    /// For the next time it opens: one of them is called, once.
    virtual void SetVideoActions(Callback<void()> onComplete, Callback<void()> onCancel) = 0;
    /// What the box gives comes out of it.
    virtual SceneObject& RewardObject() const = 0;
};

// ---- what the mystery boxes need

struct IMysteryBoxesRepository {
    virtual ~IMysteryBoxesRepository() = default;
    /// When boxes come; none without a table.
    virtual const GameData::GameMysteryBoxGroupStaticModel* GetMysteryBoxesGroupStaticModel() const = 0;
    /// The kinds of boxes, in the order of their table.
    virtual std::vector<const GameData::GameMysteryBoxStaticModel*> GetMysteryBoxesStaticModels() const = 0;
};

struct IMysteryBoxesRewardsService {
    virtual ~IMysteryBoxesRewardsService() = default;
    /// Keeps a place free for the worker that a box holds.
    virtual double CalculateRewardAmount(const MysteryBoxModel& box) = 0;
    /// Hands out what the box holds, at once or after a video. One of the callbacks is called.
    virtual void Claim(const MysteryBoxModel& box, Callback<void()> onComplete,
                       Callback<void()> onCancel) = 0;
    virtual bool IsRewardAvailable(eMysteryBoxReward reward) const = 0;
};

struct IMysteryBoxesEventsEmitter {
    virtual ~IMysteryBoxesEventsEmitter() = default;
    virtual void OnMysteryBoxClaimed(const MysteryBoxModel& box) = 0;
    /// Nobody gets what it held.
    virtual void OnMysteryBoxCanceled(const MysteryBoxModel& box) = 0;
};

struct IMysteryBoxesSpawnService {
    virtual ~IMysteryBoxesSpawnService() = default;
    virtual bool CanSpawn() const = 0;
    /// Lets the crane bring it to a free cell.
    virtual void SpawnMysteryBox(IMysteryBoxController& box) = 0;
    /// Puts a loaded box back on its cell, unless it lies there. It does not while its menu is open.
    virtual void RestoreMysteryBox(IMysteryBoxController& box) = 0;
};

struct IMysteryBoxesDataService {
    virtual ~IMysteryBoxesDataService() = default;
    /// The weight of a kind in the draw.
    virtual float GetProbability(const GameData::GameMysteryBoxStaticModel& kind, int stepIndex) const = 0;
    virtual bool IsSystemActive() const = 0;
};

} // namespace Velmora::MysteryBoxes
