#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "kernel/enums/Enums.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Obstacles {

struct ObstaclesSystemPersistentData;

/// Active ones block their floors, finished ones wait for their reward, destroyed ones are out of the way.
enum class ObstacleState { Active = 0, Finished = 1, Destroyed = 2 };
EnumNames NamesOf(ObstacleState);

// ---- what the obstacles offer

/// One kind of obstacle.
struct ObstacleStaticModel {
    std::string Id;
    Vec2Int Size{1, 1};
    eObstacleType Type = eObstacleType::NONE;
    eObstacleReward RewardType = eObstacleReward::NONE;
    std::string RewardId;
    std::vector<double> HealthByLevel;
};

/// One obstacle as it is.
struct ObstacleModel {
    /// Names the column first, then the row where it was created: "OBSTACLE_3_7".
    std::string Id;
    const ObstacleStaticModel* StaticModel = nullptr;
    int Level = 1;
    double CurrentHealth = 0;
    /// The lowest column and row that it covers.
    Vec2Int GridPosition;
    ObstacleState State = ObstacleState::Active;

    /// The full health at its level.
    double Health() const;
    bool IsActive() const { return State == ObstacleState::Active; }
    bool IsDestroyed() const { return State == ObstacleState::Destroyed; }

    static std::string IdAt(Vec2Int coordinates);
};

/// What shows an obstacle in the world.
struct IObstacleView {
    virtual ~IObstacleView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual Vec3 CenterPosition() const = 0;
    /// Where effects on the obstacle play.
    virtual Vec3 CleanFxPosition() const = 0;
    virtual void Initialize(const std::string& id, Vec2Int size, Delegate<void()> onClicked) = 0;
    virtual void SetState(ObstacleState state) = 0;
    /// Shows what it was made of, at the last blow.
    virtual void FallApart() = 0;
    /// What is left of it, from 0 to 1.
    virtual void ShowHealth(float health) = 0;
};

struct IObstacleController {
    virtual ~IObstacleController() = default;
    virtual const ObstacleModel& Model() const = 0;
    /// None once it is gone.
    virtual IObstacleView* View() const = 0;
    /// Finishes the obstacle, and asks for its reward, when no health is left.
    virtual void ApplyDamage(double amount) = 0;
    virtual void MarkAsDestroyed() = 0;
};

/// Keeps the obstacles of the level that is played, destroyed ones too.
struct IObstaclesSystem {
    virtual ~IObstaclesSystem() = default;
    /// In the order of their creation. One blow may change the list: walk over a copy.
    virtual const std::vector<IObstacleController*>& Obstacles() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual IObstacleController* Find(const std::string& id) const = 0;
    /// Throws when nobody knows an obstacle of that kind.
    virtual IObstacleController& CreateObstacleController(const std::string& obstacleId, int level,
                                                          Vec2Int coordinates) = 0;
    virtual void Remove(IObstacleController& obstacle) = 0;
    virtual void ClearObstacles() = 0;
    /// Whether the text names an obstacle that stands here or a kind of obstacle.
    virtual bool IsObstacle(const std::string& obstacleId) const = 0;
    virtual ObstaclesSystemPersistentData GeneratePersistentData() const = 0;
    /// Applies what was saved to the obstacles that the level has built.
    virtual void LoadPersistentData(const ObstaclesSystemPersistentData& data) = 0;
};

// ---- what the obstacles need

struct IObstaclesRepository {
    virtual ~IObstaclesRepository() = default;
    virtual const ObstacleStaticModel* GetStaticModel(const std::string& obstacleId) = 0;
};

struct IObstaclesViewService {
    virtual ~IObstaclesViewService() = default;
    virtual IObstacleView& CreateView(const std::string& elementId) = 0;
};

struct IObstaclesEventsEmitter {
    virtual ~IObstaclesEventsEmitter() = default;
    virtual void OnObstacleClicked(IObstacleController& obstacle) = 0;
    virtual void OnObstacleCreated(IObstacleController& obstacle) = 0;
    virtual void OnObstacleDamaged(IObstacleController& obstacle, double damageAmount) = 0;
    virtual void OnObstacleFinished(IObstacleController& obstacle) = 0;
    virtual void OnObstacleDestroyed(IObstacleController& obstacle) = 0;
    /// Its saved state has been applied.
    virtual void OnObstacleLoaded(IObstacleController& obstacle) = 0;
};

struct IObstaclesRewardsService {
    virtual ~IObstaclesRewardsService() = default;
    virtual void ClaimReward(IObstacleController& obstacle) = 0;
};

} // namespace Velmora::Obstacles
