/*
 * Runs the workers of one level on the numbers of that level's table. Tick drives two clocks, one
 * that lets workers work in whole seconds and one that sends free workers. Workers enter through
 * CreateWorkerWithLevel in play or LoadPersistentData from a save, and both build them in Create.
 * A box on its way is a pending worker and takes up room under the maximum before its worker
 * exists. Inject comes first, and SetCurrentLevel before a load, because it resets the free worker
 * clock and supplies the step for converting the saved index.
 */
#include "economy/workers/WorkersSystem.h"

#include <algorithm>
#include <cmath>

#include "economy/workers/WorkersPersistence.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "kernel/utils/Texts.h"

namespace Velmora::Workers {

void WorkersSystem::Inject(Container& container)
{
    container.Fill(_neighbours.damageService, _neighbours.bonusesService, _neighbours.eventsEmitter,
                   _viewService, _repository, _automaticService);
}

int WorkersSystem::MaxWorkers() const
{
    return _data->MaxWorkers + _neighbours.bonusesService->GetExtraMaxWorkers();
}

int WorkersSystem::TotalWorkersCount() const
{
    return static_cast<int>(_workers.All().size()) + _pendingWorkersCount;
}

int WorkersSystem::FreeWorkerSpawnRate() const
{
    return _neighbours.bonusesService->GetFreeWorkerSpawnTime(_data->WorkerSpawnTime);
}

void WorkersSystem::Initialize()
{
    _workers.Clear();
    SetCurrentLevel(0);
}

void WorkersSystem::Dispose()
{
    _workers.Clear();
    _currentWorkerIndex = _pendingWorkersCount = 0;
    _elapsedSinceRefresh = 0;
}

void WorkersSystem::SetCurrentLevel(int level)
{
    const WorkersDataStaticModel* data = _repository->GetWorkersData(level);
    // Never null, so the other methods read it unchecked. The table is not copied: the repository
    // has to keep it in place while the level and its workers use it.
    _data = data ? data : &_noData;
    if (data && data->LevelIncreaseStep <= 0) {
        Log::Error("The workers of level {} have no LevelIncreaseStep: no better ones can ever be hired",
                   level);
    }
    _freeWorkerTimeElapsed = 0;
}

void WorkersSystem::Tick(float deltaTime)
{
    _workers.Tidy();
    TickWork(deltaTime);
    TickFreeWorkers(deltaTime);
}

void WorkersSystem::TickWork(float deltaTime)
{
    if (_workers.All().empty()) {
        return;
    }
    _elapsedSinceRefresh += deltaTime;
    if (_elapsedSinceRefresh < REFRESH_TIME) {
        return;
    }
    // Workers get whole seconds and the rest waits: after 2.4 seconds they work for 2, and 0.4
    // stays for the next round.
    const double seconds = std::floor(_elapsedSinceRefresh);
    _elapsedSinceRefresh -= seconds;
    _workers.ForEach([&](WorkerController& worker) { worker.OnSecondElapsed(static_cast<int>(seconds)); });
}

void WorkersSystem::TickFreeWorkers(float deltaTime)
{
    if (!_automaticService->IsAvailable() || _data->WorkerSpawnTime < 1) {
        return;
    }
    const auto canSpawn = [this] { return !MaxWorkersReached() && _automaticService->CanSpawn(); };
    if (!canSpawn()) {
        return;
    }
    _freeWorkerTimeElapsed += deltaTime;
    const auto rate = static_cast<float>(FreeWorkerSpawnRate());
    // A long frame can owe several boxes: with a rate of 10 and 25 seconds on the clock, two leave
    // and 5 seconds remain. Room is checked again before each one, and the raised pending count is
    // what lets that check see the box just sent.
    while (_freeWorkerTimeElapsed >= rate && canSpawn()) {
        _automaticService->SpawnFreeWorker(GetNextFreeWorkerLevel());
        ++_pendingWorkersCount;
        _freeWorkerTimeElapsed -= rate;
    }
    // Time that found no room for a box does not pile up.
    _freeWorkerTimeElapsed = MaxWorkersReached() ? 0 : std::min(_freeWorkerTimeElapsed, rate);
}

void WorkersSystem::RefreshWorkersState()
{
    _workers.ForEach([](WorkerController& worker) { worker.RefreshState(); });
}

IWorkerController* WorkersSystem::CreateWorkerWithLevel(int level, Vec2Int coordinates)
{
    if (MaxWorkersReached()) {
        Log::Error("#WORKERS# Try to create more workers than able");
        return nullptr;
    }
    // A level of 0 or less stands for the level that the next bought worker would have.
    WorkerController& worker =
        Create("WORKER-" + NewGuid(), level > 0 ? level : GetNextWorkerLevel(), coordinates);
    worker.View()->Appear();
    _neighbours.eventsEmitter->OnWorkerCreated(worker);
    return &worker;
}

WorkerController& WorkersSystem::Create(const std::string& id, int level, Vec2Int coordinates)
{
    WorkerModel model{id, _data, level, coordinates, {}};
    // The view comes first because CreateView can still change the model, for instance its cell.
    // Once the model has been moved into the controller, there would be nothing left here to build
    // a view from.
    IWorkerView& view = _viewService->CreateView(model);
    auto created = std::make_unique<WorkerController>(std::move(model), _neighbours);
    created->BindView(view);
    return _workers.Add(std::move(created));
}

void WorkersSystem::RemoveWorkerController(const std::string& workerId)
{
    if (const WorkerController* worker = _workers.Find(workerId)) {
        _workers.Remove(*worker);
    } else {
        Log::Error("#WORKERS# There is no worker with the index {}", workerId);
    }
}

double WorkersSystem::GetNextWorkerCost() const
{
    // With a base of 100, a multiplier of 1.5, two workers bought and a discount of 1.25, the next
    // one costs 100 * 2.25 / 1.25 = 180.
    return _data->BaseCost * std::pow(_data->CostMultiplier, _currentWorkerIndex) /
           _neighbours.bonusesService->GetPriceDiscount();
}

int WorkersSystem::GetNextWorkerLevel() const
{
    const int steps = _data->LevelIncreaseStep > 0 ? _currentWorkerIndex / _data->LevelIncreaseStep : 0;
    // With a step of 5, indices 0 to 4 give level 1 and 5 to 9 give level 2. The inner max is
    // needed because std::clamp must not get an upper bound below the lower one, as an empty table
    // would give it.
    return std::clamp(steps + 1, 1, std::max(_data->MaxLevel, 1));
}

int WorkersSystem::GetNextFreeWorkerLevel() const
{
    return std::max(1, GetNextWorkerLevel() - 1);
}

WorkersSystemPersistentData WorkersSystem::GeneratePersistentData() const
{
    WorkersSystemPersistentData data{
        {}, _pendingWorkersCount, _freeWorkerTimeElapsed, _currentWorkerIndex, _data->LevelIncreaseStep};
    for (const IWorkerController* worker : _workers.All()) {
        const WorkerModel& model = worker->Model();
        data.models.push_back(
            {model.Id, model.Level, model.GridPosition.x, model.GridPosition.y, model.AssignedElement});
    }
    return data;
}

int WorkersSystem::WorkerIndexIn(const WorkersSystemPersistentData& data) const
{
    const int now = _data->LevelIncreaseStep;
    int saved = data.levelIncreaseStep;
    if (saved <= 0) {
        // Before saves said it, the step was twice the building's number, and in the first three as today.
        saved = _data->Level > 3 ? 2 * _data->Level : now;
    }
    const int index = std::clamp(data.currentWorkerIndex, 0, 1'000'000); // more than anybody can pay
    // Keeps the level when the step has changed: index 10 at a step of 4 is level 3, and at a step
    // of 6 it becomes 15, again level 3. The cap above also keeps the product within an int for
    // steps up to 2147.
    return now > 0 && saved > 0 ? index * now / saved : index;
}

void WorkersSystem::LoadPersistentData(const WorkersSystemPersistentData& data)
{
    constexpr int more = 10'000; // than any building has cells
    _pendingWorkersCount = std::clamp(data.pendingWorkers, 0, more);
    _freeWorkerTimeElapsed = std::max(0.0f, data.freeWorkerTimeElapsed);
    _currentWorkerIndex = WorkerIndexIn(data);
    // Adds to the workers already there and does not check the maximum, so a saved worker is kept
    // even if the limit has since become lower.
    for (const WorkerPersistentModel& saved : data.models) {
        if (saved.id.empty()) {
            continue;
        }
        WorkerController& worker = Create(saved.id, std::max(1, saved.level), {saved.gridX, saved.gridY});
        const bool isAtItsPlace = worker.Model().GridPosition == Vec2Int{saved.gridX, saved.gridY};
        if (isAtItsPlace && !saved.assignedElementId.empty()) {
            worker.SetWorkingOn(saved.assignedElementId);
        } else {
            // There may be work here: for one that had to move, or was in a hand when the game was left.
            _neighbours.eventsEmitter->OnWorkerFinishedWorking(worker);
        }
    }
}

} // namespace Velmora::Workers
