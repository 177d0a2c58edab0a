/*
 * Turns the pointer and a landing cell into work for one worker. FindPointingWork stores the
 * obstacle under the pointer, and TryStartWork later offers it to WorkersUseCases, so they are
 * called in that order. During a drag, UpdateDraggingCellIndicator puts an arrow on the landing
 * cell and ClearDraggingCellIndicator takes it off.
 */
#include "economy/workers/WorkSensorBehaviour.h"

#include <algorithm>

#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "world/grid/GridPorts.h"
#include "world/input/PointerLook.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Workers {

void WorkSensorBehaviour::Inject(Container& container)
{
    SensorBaseBehaviour::Inject(container);
    container.Fill(_obstaclesSystem, _workersSystem, _workersUseCases);
}

const Obstacles::IObstacleController* WorkSensorBehaviour::GetPointingObstacle() const
{
    const Grid::ICellController* cell = Pointer().FindCell();
    const auto* obstacle = cell ? _obstaclesSystem->Find(cell->Model().OccupantId()) : nullptr;
    return obstacle && obstacle->Model().IsActive() ? obstacle : nullptr;
}

void WorkSensorBehaviour::FindPointingWork()
{
    const Obstacles::IObstacleController* pointed = GetPointingObstacle();
    _pointingObstacleId = pointed ? pointed->Model().Id : std::string();
}

void WorkSensorBehaviour::TryStartWork()
{
    // Found anew by id, since the obstacle may have gone since it was pointed at.
    _workersUseCases->TryStartWork(_workerId, _obstaclesSystem->Find(_pointingObstacleId));
}

void WorkSensorBehaviour::TryStopWork()
{
    if (IWorkerController* worker = _workersSystem->Find(_workerId)) {
        worker->StopWorking();
    }
}

Vec3 WorkSensorBehaviour::DirectionToWork(Vec2Int cell) const
{
    const auto obstacles = _workersUseCases->GetAdjacentObstacles(cell);
    if (obstacles.empty()) {
        return {};
    }
    // The pointed obstacle counts only if it is beside the cell; otherwise the first neighbour is
    // the target.
    const auto pointed = std::find(obstacles.begin(), obstacles.end(), GetPointingObstacle());
    const auto& target = pointed == obstacles.end() ? *obstacles.front() : **pointed;
    return _workersUseCases->DirectionTo(cell, target.Model().Id);
}

bool WorkSensorBehaviour::UpdateDraggingCellIndicator(Vec3 worldPosition)
{
    Grid::ICellView* cell = Pointer().IsOverUI() ? nullptr : FindLandingCell(worldPosition);
    if (_draggedCellView != cell) {
        // Takes the arrow off the old cell, and has to come before the assignment because it also
        // empties _draggedCellView.
        ClearDraggingCellIndicator();
        _draggedCellView = cell;
    }
    const Vec3 direction = cell ? DirectionToWork(cell->GridPosition()) : Vec3{};
    const bool hasWork = direction != Vec3{};
    if (cell) {
        // Set even when the cell is the same, as the pointer may now be on another neighbour and
        // turn the arrow.
        cell->SetAvailableIndicator(hasWork, direction);
    }
    return hasWork;
}

void WorkSensorBehaviour::ClearDraggingCellIndicator()
{
    if (_draggedCellView) {
        _draggedCellView->SetAvailableIndicator(false, {});
        _draggedCellView = nullptr;
    }
}

} // namespace Velmora::Workers
