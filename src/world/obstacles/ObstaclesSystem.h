/*
 * Declares the registry of obstacles that the rest of the game reaches through IObstaclesSystem.
 * Most calls go straight to the registry, while creation, saving and loading also use the
 * repository and the services filled in by Inject. Starting and disposing both empty it, so no
 * obstacle is carried from one level to the next.
 */
#pragma once

#include "kernel/elements/ControllerRegistry.h"
#include "world/obstacles/ObstacleController.h"

namespace Velmora {
class Container;
}

namespace Velmora::Obstacles {

/// Keeps what blocks the floors of the level that is played.
class ObstaclesSystem : public IObstaclesSystem {
public:
    void Inject(Container& container);

    // Hands out the registry's own list and not a copy, so do not add or remove obstacles while
    // walking through it.
    const std::vector<IObstacleController*>& Obstacles() const override { return _obstacles.All(); }
    void Initialize() override { ClearObstacles(); }
    void Dispose() override { ClearObstacles(); }
    void Tick(float) override { _obstacles.Tidy(); }
    IObstacleController* Find(const std::string& id) const override { return _obstacles.Find(id); }
    IObstacleController& CreateObstacleController(const std::string& obstacleId, int level,
                                                  Vec2Int coordinates) override;
    void Remove(IObstacleController& obstacle) override { _obstacles.Remove(obstacle); }
    void ClearObstacles() override { _obstacles.Clear(); }
    bool IsObstacle(const std::string& obstacleId) const override;
    ObstaclesSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const ObstaclesSystemPersistentData& data) override;

private:
    void ClearWhatIsNew(const ObstaclesSystemPersistentData& data);

    // Takes over each controller on creation; the pointers and references given out are only
    // borrowed.
    ControllerRegistry<IObstacleController, ObstacleController> _obstacles;
    IObstaclesRepository* _repository = nullptr;
    IObstaclesViewService* _viewService = nullptr;
    IObstaclesEventsEmitter* _eventsEmitter = nullptr;
    IObstaclesRewardsService* _rewardsService = nullptr;
};

} // namespace Velmora::Obstacles
