#include "economy/workers/WorkersUseCases.h"

#include <algorithm>

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "world/crane/CranesUseCases.h"
#include "world/grid/GridUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Workers {
namespace {

/// In the order in which a worker looks for work.
constexpr Vec2Int AdjacentDirections[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};

} // namespace

void WorkersUseCases::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _gridUseCases, _gridSystem, _workersSystem, _obstaclesSystem,
                   _pointerHintSystem, _pickupsSystem, _cranesUseCases);
}

bool WorkersUseCases::CanSpawnWorker() const
{
    return !_workersSystem->MaxWorkersReached() && _gridUseCases->CanSpawnElement();
}

bool WorkersUseCases::CanPurchaseWorker() const
{
    return CanSpawnWorker() && _currenciesSystem->HasEnough("money", _workersSystem->GetNextWorkerCost());
}

void WorkersUseCases::PurchaseWorker()
{
    if (!CanPurchaseWorker()) {
        return;
    }
    const Callback<void()> onSuccess([this] {
        const int level = _workersSystem->GetNextWorkerLevel();
        _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() + 1);
        _workersSystem->UpgradeWorkerIndex();
        DropBox(level);
        _pointerHintSystem->CheckCurrentHintAvailabilty();
    });
    _currenciesSystem->Spend("money", _workersSystem->GetNextWorkerCost(), {"Game", "none", "none"},
                             onSuccess);
    _pointerHintSystem->OnActionPerformed(PointerHint::eContextualPointerHintActionId::PurchaseWorker);
}

void WorkersUseCases::SpawnFreeWorker(int level)
{
    if (CanSpawnWorker()) {
        DropBox(std::min(level, _workersSystem->Data().MaxLevel));
    }
}

void WorkersUseCases::DropBox(int level)
{
    auto& box = _pickupsSystem->CreatePickup("WORKER", "", level, _gridUseCases->GetSpawnPosition(), "");
    _cranesUseCases->PlayCraneAnimation(box, false);
}

std::vector<Obstacles::IObstacleController*> WorkersUseCases::GetAdjacentObstacles(Vec2Int cell) const
{
    std::vector<Obstacles::IObstacleController*> obstacles;
    for (const Vec2Int direction : AdjacentDirections) {
        const Grid::ICellController* neighbour = _gridUseCases->FindCell(cell + direction);
        auto* obstacle = neighbour ? _obstaclesSystem->Find(neighbour->Model().OccupantId()) : nullptr;
        if (obstacle && obstacle->Model().IsActive()) {
            obstacles.push_back(obstacle);
        }
    }
    return obstacles;
}

Vec3 WorkersUseCases::DirectionTo(Vec2Int cell, const std::string& obstacleId) const
{
    for (const Vec2Int direction : AdjacentDirections) {
        const Grid::ICellController* neighbour = _gridUseCases->FindCell(cell + direction);
        if (neighbour && neighbour->IsOccupiedBy(obstacleId)) {
            return {static_cast<float>(direction.x), 0, static_cast<float>(direction.y)};
        }
    }
    return {};
}

void WorkersUseCases::TryStartWork(const std::string& workerId,
                                   const Obstacles::IObstacleController* preferred)
{
    IWorkerController* worker = _workersSystem->Find(workerId);
    if (!worker) {
        return;
    }
    const auto obstacles = GetAdjacentObstacles(worker->Model().GridPosition);
    const auto found = std::find(obstacles.begin(), obstacles.end(), preferred);
    if (!obstacles.empty()) {
        worker->SetWorkingOn((found == obstacles.end() ? obstacles.front() : *found)->Model().Id);
    }
}

bool WorkersUseCases::IsResting(const IWorkerController& worker)
{
    return worker.Model().State() == eWorkerState::IDLE && worker.View() && !worker.View()->IsDragging();
}

const IWorkerController* WorkersUseCases::FindMate(const IWorkerController& worker) const
{
    const std::vector<IWorkerController*>& workers = _workersSystem->Workers();
    const auto mate = std::ranges::find_if(workers, [&](const IWorkerController* other) {
        return other->View() && CanMerge(worker.Model().Id, other->Model().Id);
    });
    return mate == workers.end() ? nullptr : *mate;
}

std::optional<Errand> WorkersUseCases::FindErrand() const
{
    const auto positionOf = [](const IWorkerController& worker) {
        return worker.View()->GetSceneObject().Position();
    };
    bool isThereWork = true; // what one of them doesn't find is not there for the others either
    for (const IWorkerController* worker : _workersSystem->Workers()) {
        if (!IsResting(*worker)) {
            continue;
        }
        const WorkerModel& model = worker->Model();
        const Vec3 position = positionOf(*worker);
        if (const auto place = isThereWork ? FindPlaceToWork(model, position) : std::nullopt) {
            return Errand{model.Id, position, *place};
        }
        isThereWork = false;
        if (const IWorkerController* mate = FindMate(*worker)) {
            return Errand{model.Id, position, positionOf(*mate)};
        }
    }
    if (_workersSystem->MaxWorkersReached() && _workersSystem->PendingWorkersCount() == 0) {
        for (const IWorkerController* worker : _workersSystem->Workers()) {
            const IWorkerController* mate = worker->View() ? FindMate(*worker) : nullptr;
            if (mate) {
                return Errand{worker->Model().Id, positionOf(*worker), positionOf(*mate), false};
            }
        }
    }
    return {};
}

std::optional<Vec3> WorkersUseCases::FindPlaceToWork(const WorkerModel& worker, Vec3 position) const
{
    if (const auto beside = GetAdjacentObstacles(worker.GridPosition); !beside.empty()) {
        return position + DirectionTo(worker.GridPosition, beside.front()->Model().Id);
    }
    const Grid::ICellController* cell = _gridUseCases->FindClosestFreeCell(
        position, [this](Vec2Int place) { return !GetAdjacentObstacles(place).empty(); });
    return cell ? std::optional(cell->GetPosition()) : std::nullopt;
}

bool WorkersUseCases::CanMerge(const std::string& movingWorkerId, const std::string& targetWorkerId) const
{
    const IWorkerController* moving = _workersSystem->Find(movingWorkerId);
    const IWorkerController* target = _workersSystem->Find(targetWorkerId);
    return moving && target && moving != target && !target->Model().IsAtMaxLevel() &&
           moving->Model().Level == target->Model().Level;
}

bool WorkersUseCases::IsThereAPair() const
{
    const std::vector<IWorkerController*>& workers = _workersSystem->Workers();
    for (auto one = workers.begin(); one != workers.end(); ++one) {
        const WorkerModel& model = (*one)->Model();
        if (!model.IsAtMaxLevel() && std::any_of(one + 1, workers.end(), [&](const IWorkerController* other) {
                return other->Model().Level == model.Level;
            })) {
            return true;
        }
    }
    return false;
}

void WorkersUseCases::Merge(IWorkerController& targetWorker, const std::string& movingWorkerId)
{
    _workersSystem->RemoveWorkerController(movingWorkerId);
    _gridSystem->ReleaseElement(movingWorkerId, false);
    targetWorker.LevelUp();
}

} // namespace Velmora::Workers
