#pragma once

#include <string>

namespace Velmora {
class Container;
}
namespace Velmora::Workers {
struct IWorkersBonusesService;
struct IWorkersSystem;
} // namespace Velmora::Workers

namespace Velmora::Obstacles {

struct IObstaclesSystem;

/// Answers how the work on an obstacle goes.
class ObstaclesUseCases {
public:
    void Inject(Container& container);
    /// Whole seconds until those who work on it are done; 0 when nobody does.
    float GetTimeLeft(const std::string& obstacleId) const;
    /// Somebody works on it.
    bool IsObstacleFocused(const std::string& id) const;

private:
    IObstaclesSystem* _obstaclesSystem = nullptr;
    Workers::IWorkersBonusesService* _workersBonuses = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Obstacles
