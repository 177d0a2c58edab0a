#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "kernel/utils/Levels.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Wheelbarrows {

struct WheelbarrowsSystemPersistentData;

/// How wheelbarrows are on one level of the game.
struct WheelbarrowsDataStaticModel {
    std::string Id;
    int MaxWheelbarrows = 0;
    int MaxLevel = 0;
    /// Begins with level 0.
    std::vector<double> DamageByLevel;
};

// ---- what the wheelbarrows offer

/// One wheelbarrow as it is. It strikes an obstacle once.
struct WheelbarrowModel {
    std::string Id;
    const WheelbarrowsDataStaticModel* StaticModel = nullptr;
    int Level = 1;
    Vec2Int GridPosition;

    double Damage() const { return SafeGet(StaticModel->DamageByLevel, Level); }
    bool IsAtMaxLevel() const { return Level >= StaticModel->MaxLevel; }
};

/// What shows a wheelbarrow in the world.
struct IWheelbarrowView {
    virtual ~IWheelbarrowView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual bool IsVisible() const = 0;
    /// Somebody carries it.
    virtual bool IsPicked() const = 0;
    /// The id of the obstacle that it would strike if it were let go now; empty when there is none.
    virtual std::string PointedObstacle() const = 0;
    virtual void Initialize(const std::string& wheelbarrowId) = 0;
    virtual void PlayLevelUpFX() = 0;
    virtual void ShowMergeFX() = 0;
    virtual void StopMergeFX() = 0;
    /// The ring around a wheelbarrow that the carried one can merge with.
    virtual void SetMergeableVisibility(bool isMergeable) = 0;
};

struct IWheelbarrowController {
    virtual ~IWheelbarrowController() = default;
    virtual const WheelbarrowModel& Model() const = 0;
    /// None once it is gone.
    virtual IWheelbarrowView* View() const = 0;
    /// It has struck.
    virtual bool Disabled() const = 0;
    virtual void SetGridPosition(Vec2Int position) = 0;
    virtual void LevelUp() = 0;
    virtual void ApplyDamage(const std::string& obstacleId) = 0;
};

/// Keeps the wheelbarrows of the level that is played.
struct IWheelbarrowsSystem {
    virtual ~IWheelbarrowsSystem() = default;
    /// In the order of their creation.
    virtual const std::vector<IWheelbarrowController*>& Wheelbarrows() const = 0;
    virtual int MaxWheelbarrows() const = 0;
    virtual bool MaxWheelbarrowsReached() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void SetCurrentLevel(int level) = 0;
    virtual IWheelbarrowController* Find(const std::string& wheelbarrowId) const = 0;
    /// Also beyond the maximum: whoever gives one away asks first.
    virtual IWheelbarrowController& CreateWheelbarrowWithLevel(int level, Vec2Int coordinates) = 0;
    virtual void ClearWheelbarrows() = 0;
    /// Takes its view and its place on the floor along.
    virtual void RemoveWheelbarrowController(const std::string& wheelbarrowId) = 0;
    virtual WheelbarrowsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const WheelbarrowsSystemPersistentData& data) = 0;
};

// ---- what the wheelbarrows need

struct IWheelbarrowsDamageService {
    virtual ~IWheelbarrowsDamageService() = default;
    virtual void ApplyDamage(double damage, const std::string& obstacleId) = 0;
};

struct IWheelbarrowsEventsEmitter {
    virtual ~IWheelbarrowsEventsEmitter() = default;
    virtual void OnWheelbarrowCreated(IWheelbarrowController& wheelbarrow) = 0;
    virtual void OnWheelbarrowLevelUp(IWheelbarrowController& wheelbarrow) = 0;
    /// The other one is gone by then.
    virtual void OnWheelbarrowMerged(IWheelbarrowController& target, const std::string& consumedId) = 0;
    virtual void OnWheelbarrowDamagedObstacle(IWheelbarrowController& wheelbarrow,
                                              const std::string& obstacleId, double damage) = 0;
};

struct IWheelbarrowsRepository {
    virtual ~IWheelbarrowsRepository() = default;
    /// None without a table.
    virtual const WheelbarrowsDataStaticModel* GetWheelbarrowsData(int level) = 0;
};

struct IWheelbarrowsViewService {
    virtual ~IWheelbarrowsViewService() = default;
    /// Gives the wheelbarrow its cell, or another one when that is not free.
    virtual IWheelbarrowView& CreateView(WheelbarrowModel& model) = 0;
    virtual void ReleaseCell(const std::string& wheelbarrowId) = 0;
};

} // namespace Velmora::Wheelbarrows
