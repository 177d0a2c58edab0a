/*
 * Works out from the workers' assignments whether an obstacle is being worked on and for how long,
 * keeping no state of its own.
 */
#include "world/obstacles/ObstaclesUseCases.h"

#include <algorithm>
#include <cmath>

#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Obstacles {

void ObstaclesUseCases::Inject(Container& container)
{
    container.Fill(_obstaclesSystem, _workersBonuses, _workersSystem);
}

// Two workers with DPS 2 and a bonus of 0.5 do 2 * 1.5 * 2 = 6 a second, so health 25 takes 4.17,
// rounded up to 5. Testing the damage first avoids dividing by 0, and health below 0 counts as 0.
float ObstaclesUseCases::GetTimeLeft(const std::string& obstacleId) const
{
    double damagePerSecond = 0;
    for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
        if (worker->Model().AssignedElement == obstacleId) {
            damagePerSecond += worker->Model().DPS() * (1 + _workersBonuses->GetDpsBonus());
        }
    }
    const IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (!obstacle || damagePerSecond <= 0) {
        return 0;
    }
    return static_cast<float>(std::ceil(std::max(0.0, obstacle->Model().CurrentHealth) / damagePerSecond));
}

bool ObstaclesUseCases::IsObstacleFocused(const std::string& id) const
{
    const auto& workers = _workersSystem->Workers();
    return std::any_of(workers.begin(), workers.end(), [&](const Workers::IWorkerController* worker) {
        return worker->Model().AssignedElement == id;
    });
}

} // namespace Velmora::Obstacles
