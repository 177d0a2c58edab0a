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
};

struct IWheelbarrowController {
    virtual ~IWheelbarrowController() = default;
    virtual const WheelbarrowModel& Model() const = 0;
    /// None once it is gone.
    virtual IWheelbarrowView* View() const = 0;
    /// It has struck.
    virtual bool Disabled() const = 0;
};

/// Keeps the wheelbarrows of the level that is played.
struct IWheelbarrowsSystem {
    virtual ~IWheelbarrowsSystem() = default;
    /// In the order of their creation.
    virtual const std::vector<IWheelbarrowController*>& Wheelbarrows() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void SetCurrentLevel(int level) = 0;
    virtual void ClearWheelbarrows() = 0;
    virtual WheelbarrowsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const WheelbarrowsSystemPersistentData& data) = 0;
};

} // namespace Velmora::Wheelbarrows
