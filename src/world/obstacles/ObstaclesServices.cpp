#include "world/obstacles/ObstaclesServices.h"

#include <fmt/format.h>

#include "data/save/SavePorts.h"
#include "engine/Container.h"
#include "kernel/enums/Enums.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/obstacles/ObstacleView.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Obstacles {
namespace {

eObstacleType TypeOf(const IObstacleController& obstacle)
{
    return ToObstacleType(obstacle.Model().StaticModel->Type);
}

} // namespace

void ObstaclesViewService::Inject(Container& container)
{
    container.Fill(_gridElements);
    _views.Inject(container);
}

IObstacleView& ObstaclesViewService::CreateView(const std::string& elementId)
{
    return _views.Create<ObstacleView>(_gridElements->GetView(elementId),
                                       fmt::format("assigned to obstacle '{}'", elementId));
}

void ObstacleEventsEmitter::Inject(Container& container)
{
    container.Fill(_gridSystem, _cleanGridUseCases, _checkpointsUseCases, _gameElementsWidget, _saveService,
                   _tutorialsSystem);
}

void ObstacleEventsEmitter::OnObstacleClicked(IObstacleController&) {}

void ObstacleEventsEmitter::OnObstacleCreated(IObstacleController&)
{
    _gameElementsWidget->Refresh();
}

void ObstacleEventsEmitter::OnObstacleDamaged(IObstacleController& obstacle, double)
{
    _gameElementsWidget->Refresh();
    if (TypeOf(obstacle) == eObstacleType::CHECKPOINT) {
        _tutorialsSystem->TryStartTutorial("TUTORIAL_TIME_SKIP");
    }
}

void ObstacleEventsEmitter::OnObstacleFinished(IObstacleController& obstacle)
{
    _gameElementsWidget->Refresh();
    switch (TypeOf(obstacle)) {
        case eObstacleType::END_LEVEL:
            _cleanGridUseCases->RefreshRowsCleanState(false);
            break;
        case eObstacleType::APARTMENT:
            ActivateApartmentCells(obstacle);
            break;
        default:
            break;
    }
    _tutorialsSystem->TryStartAnyTutorial();
    _saveService->Save(nullptr);
}

void ObstacleEventsEmitter::OnObstacleDestroyed(IObstacleController& obstacle)
{
    if (TypeOf(obstacle) != eObstacleType::APARTMENT) {
        _gridSystem->ReleaseElement(obstacle.Model().Id, true);
    }
    _gameElementsWidget->Refresh();
    _cleanGridUseCases->RefreshRowsCleanState(true);
    _saveService->Save(nullptr);
}

void ObstacleEventsEmitter::OnObstacleLoaded(IObstacleController& obstacle)
{
    const ObstacleModel& model = obstacle.Model();
    const eObstacleType type = TypeOf(obstacle);
    if (type == eObstacleType::APARTMENT && !model.IsActive()) {
        ActivateApartmentCells(obstacle);
    }
    if (model.IsDestroyed()) {
        if (type != eObstacleType::APARTMENT) {
            _gridSystem->ReleaseElement(model.Id, true);
        }
        _cleanGridUseCases->RefreshRowsCleanState(false);
        if (type == eObstacleType::CHECKPOINT) {
            _checkpointsUseCases->CheckpointUnlocked(model.Id, model.GridPosition);
        }
    }
}

void ObstacleEventsEmitter::ActivateApartmentCells(const IObstacleController& obstacle)
{
    for (Grid::ICellController* cell : _gridSystem->CurrentGrid()->Cells()) {
        if (cell->IsOccupiedBy(obstacle.Model().Id)) {
            cell->SetState(Grid::CellState::DIRTY);
        }
    }
}

} // namespace Velmora::Obstacles
