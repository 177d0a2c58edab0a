/*
 * Joins workers with money, grid, obstacles, boxes and the crane. Buying and free hiring both end
 * in DropBox, which puts a box at the spawn position and hands it to the crane. Work goes by
 * neighbourhood: GetAdjacentObstacles looks at the four cells around a worker, and TryStartWork
 * and FindErrand build on it. Nothing is remembered here between calls; the answers come from the
 * injected systems each time, so they hold only until a worker, a cell or an obstacle changes.
 */
#include "economy/workers/WorkersUseCases.h"

#include <algorithm>
#include <iterator>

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
    // Boxes still on their way count towards the maximum, so several quick purchases can't
    // overshoot it.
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
    // Runs when the payment has gone through, and captures this, so the object has to live until
    // then. The level is read before the index goes up: with a step of 5, the purchase at index 4
    // is a level 1 worker, but read afterwards it would be level 2.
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
    // Unlike a purchase, this leaves the pending count alone, since WorkersSystem raises it for
    // the free workers it sends. Raised beforehand, it could make the last open place look taken,
    // and no box would drop.
    if (CanSpawnWorker()) {
        DropBox(std::min(level, _workersSystem->Data().MaxLevel));
    }
}

void WorkersUseCases::DropBox(int level)
{
    auto& box =
        _pickupsSystem->CreatePickup(ePickup::WORKER, "", level, _gridUseCases->GetSpawnPosition(), "");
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
            // The grid lies flat in the scene: its y becomes the scene's z, so the cell above, {0,
            // 1}, gives {0, 0, 1}.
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
    // The preferred obstacle is only compared by address and never read, so null is fine and
    // simply leads to the first one found.
    const auto found = std::find(obstacles.begin(), obstacles.end(), preferred);
    if (!obstacles.empty()) {
        worker->SetWorkingOn((found == obstacles.end() ? obstacles.front() : *found)->Model().Id);
    }
}

bool WorkersUseCases::IsResting(const IWorkerController& worker)
{
    // An idle worker in the player's hand does not count as resting. Whoever passes has a view,
    // which BringUpResting and FindErrand rely on when they use it unchecked.
    return worker.Model().State() == eWorkerState::IDLE && worker.View() && !worker.View()->IsDragging();
}

void WorkersUseCases::BringUpResting(int floor)
{
    for (IWorkerController* worker : _workersSystem->Workers()) {
        // The floor itself is included: with floor 3, workers in rows up to 3 are moved and one in
        // row 4 stays.
        if (!IsResting(*worker) || worker->Model().GridPosition.y > floor) {
            continue;
        }
        SceneObject& view = worker->View()->GetSceneObject();
        // Without a free place the worker stays where it is. Otherwise model and view are moved
        // together, so that the cell it works from matches the place where it is seen.
        if (const auto* place = _gridUseCases->BringUp(worker->Model().Id, view.Position(), floor)) {
            worker->SetGridPosition(place->Model().Coordinates());
            view.SetPosition(place->GetPosition());
        }
    }
}

std::optional<Errand> WorkersUseCases::FindErrand() const
{
    const auto position = [](const IWorkerController& worker) {
        return worker.View()->GetSceneObject().Position();
    };
    std::vector<const IWorkerController*> resting;
    std::ranges::copy_if(_workersSystem->Workers(), std::back_inserter(resting),
                         [](const IWorkerController* worker) { return IsResting(*worker); });
    // The reasons are tried from best to weakest, and the first that holds ends the search: rubble
    // right beside a resting worker, a free cell next to rubble, a mate to merge with, a weaker
    // worker's place, and last a pair from the whole crew.
    for (const IWorkerController* worker : resting) {
        const WorkerModel& model = worker->Model();
        if (const auto beside = GetAdjacentObstacles(model.GridPosition); !beside.empty()) {
            const Vec3 from = position(*worker);
            return Errand{model.Id, from, from + DirectionTo(model.GridPosition, beside.front()->Model().Id)};
        }
    }
    if (!resting.empty()) { // a place that one of them doesn't find is not there for the others either
        const IWorkerController& worker = *resting.front();
        const Grid::ICellController* place = _gridUseCases->FindClosestFreeCell(
            position(worker), [this](Vec2Int cell) { return !GetAdjacentObstacles(cell).empty(); });
        if (place) {
            return Errand{worker.Model().Id, position(worker), place->GetPosition()};
        }
    }
    // Takes either list, as one holds const pointers and the other doesn't. The mate may be
    // anybody, even one who works. Views are checked here because the full list, unlike the
    // resting one, can hold workers without a view.
    const auto findPair = [&](const auto& workers, bool isResting) -> std::optional<Errand> {
        for (const IWorkerController* worker : workers) {
            const IWorkerController* mate = worker->View() ? FindMate(*worker) : nullptr;
            if (mate && mate->View()) {
                return Errand{worker->Model().Id, position(*worker), position(*mate), isResting};
            }
        }
        return {};
    };
    if (const auto pair = findPair(resting, true)) {
        return pair;
    }
    if (const auto [weakest, best] = FindUnfairPlace(); best) {
        return Errand{best->Model().Id, position(*best), position(*weakest)};
    }
    // A pending box also counts towards the maximum, so it is checked that none is on its way:
    // only then are all the places held by real workers.
    const bool isFull = _workersSystem->MaxWorkersReached() && _workersSystem->PendingWorkersCount() == 0;
    return isFull ? findPair(_workersSystem->Workers(), false) : std::nullopt;
}

std::pair<const IWorkerController*, const IWorkerController*> WorkersUseCases::FindUnfairPlace() const
{
    const IWorkerController *weakest = nullptr, *best = nullptr;
    for (const IWorkerController* worker : _workersSystem->Workers()) {
        const int level = worker->Model().Level;
        if (IsResting(*worker)) {
            // Strict comparison keeps the first of equals. With 2 and 5 resting and 3 and 4
            // working, the result is the pair of 3 and 5; with 3 resting and 3 working nobody has
            // to move, and both pointers are null.
            best = !best || level > best->Model().Level ? worker : best;
        } else if (worker->Model().State() == eWorkerState::WORKING && worker->View()) {
            weakest = !weakest || level < weakest->Model().Level ? worker : weakest;
        }
    }
    const bool isUnfair = best && weakest && best->Model().Level > weakest->Model().Level;
    return isUnfair ? std::pair(weakest, best)
                    : std::pair<const IWorkerController*, const IWorkerController*>();
}

bool WorkersUseCases::CanMerge(const std::string& movingWorkerId, const std::string& targetWorkerId) const
{
    const IWorkerController* moving = _workersSystem->Find(movingWorkerId);
    const IWorkerController* target = _workersSystem->Find(targetWorkerId);
    return moving && target && CanMerge(*moving, *target);
}

bool WorkersUseCases::CanMerge(const IWorkerController& moving, const IWorkerController& target)
{
    // The address check matters to FindMate, whose list contains the worker itself: without it
    // everybody below the maximum level would be their own mate.
    return &moving != &target && !target.Model().IsAtMaxLevel() &&
           moving.Model().Level == target.Model().Level;
}

const IWorkerController* WorkersUseCases::FindMate(const IWorkerController& worker) const
{
    const std::vector<IWorkerController*>& workers = _workersSystem->Workers();
    const auto mate = std::ranges::find_if(
        workers, [&](const IWorkerController* other) { return CanMerge(worker, *other); });
    return mate == workers.end() ? nullptr : *mate;
}

bool WorkersUseCases::IsThereAPair() const
{
    return std::ranges::any_of(_workersSystem->Workers(),
                               [this](const IWorkerController* worker) { return FindMate(*worker); });
}

void WorkersUseCases::Merge(IWorkerController& targetWorker, const std::string& movingWorkerId)
{
    // Checks nothing, so ask CanMerge first. The id is read again after the worker has been
    // removed: pass a string that does not belong to that worker. Its cell is released separately,
    // since removing the controller does not touch the grid here.
    _workersSystem->RemoveWorkerController(movingWorkerId);
    _gridSystem->ReleaseElement(movingWorkerId, false);
    targetWorker.LevelUp();
}

} // namespace Velmora::Workers
