#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "economy/workers/WorkersPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Cranes {
class CranesUseCases;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Grid {
class GridUseCases;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::Obstacles {
struct IObstacleController;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles
namespace Velmora::Pickups {
struct IPickupsSystem;
}
namespace Velmora::PointerHint {
struct IContextualPointerHintSystem;
}

namespace Velmora::Workers {

/// Somebody would be of more use elsewhere.
struct Errand {
    std::string workerId;
    Vec3 from;
    Vec3 to;
    /// Until then it only rests.
    bool isResting = true;
};

/// What is done with workers across the game: buy them, send them to work, merge them.
class WorkersUseCases {
public:
    void Inject(Container& container);

    bool CanSpawnWorker() const;
    bool CanPurchaseWorker() const;
    /// Ignored when it can't be done.
    void PurchaseWorker();
    /// Ignored without a free cell.
    void SpawnFreeWorker(int level);

    /// The active obstacles beside a cell: above, on its right, on its left, below.
    std::vector<Obstacles::IObstacleController*> GetAdjacentObstacles(Vec2Int cell) const;
    /// The way from the cell to the obstacle beside it; zero when it is not there.
    Vec3 DirectionTo(Vec2Int cell, const std::string& obstacleId) const;
    /// The worker takes the preferred obstacle if it is beside it, else the first one there is.
    void TryStartWork(const std::string& workerId, const Obstacles::IObstacleController* preferred);

    /// Whoever rests up to this floor goes to the lowest free place above it.
    void BringUpResting(int floor);
    static bool IsResting(const IWorkerController& worker);

    /// Where the player could carry somebody who rests: to the nearest rubble, else to a worker to merge
    /// with, or to take the place of a weaker one. When nobody rests and the house is full, two who work
    /// could merge.
    std::optional<Errand> FindErrand() const;

    bool CanMerge(const std::string& movingWorkerId, const std::string& targetWorkerId) const;
    /// Two workers that can merge.
    bool IsThereAPair() const;
    /// The target rises a level and goes on with its work; the other one is gone.
    void Merge(IWorkerController& targetWorker, const std::string& movingWorkerId);

private:
    void DropBox(int level);
    static bool CanMerge(const IWorkerController& moving, const IWorkerController& target);
    /// Who works though somebody better rests, and that one.
    std::pair<const IWorkerController*, const IWorkerController*> FindUnfairPlace() const;
    /// Somebody to merge with.
    const IWorkerController* FindMate(const IWorkerController& worker) const;

    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    IWorkersSystem* _workersSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Cranes::CranesUseCases* _cranesUseCases = nullptr;
    PointerHint::IContextualPointerHintSystem* _pointerHintSystem = nullptr;
};

} // namespace Velmora::Workers
