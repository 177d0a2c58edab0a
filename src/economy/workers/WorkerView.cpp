#include "economy/workers/WorkerView.h"

#include <cmath>
#include <utility>

#include "data/looks/VisualSettings.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/Assets.h"
#include "engine/Container.h"
#include "engine/Fields.h"
#include "engine/SceneObject.h"
#include "engine/animation/Animator.h"
#include "world/grid/CellView.h"
#include "world/grid/GridUseCases.h"
#include "world/input/PointerLook.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Workers {

void WorkerView::Describe(Fields& fields)
{
    BaseDraggableElement::Describe(fields);
    fields("_mergeableIndicator", _mergeableIndicator)("_mergeFX", _mergeFX)("_levelUpFx", _levelUpFx);
}

void WorkerView::Inject(Container& container)
{
    BaseDraggableElement::Inject(container);
    container.Fill(_assets, _gridUseCases, _workersSystem, _obstaclesSystem, _pointerLook, _workersUseCases);
}

// ---- what is seen

void WorkerView::Initialize(const std::string&)
{
    SetMergeableVisibility(false);
}

void WorkerView::SetFlag(std::string_view flag, bool isSet)
{
    if (_animator) {
        _animator->SetBool(flag, isSet);
    }
}

void WorkerView::SetIdle()
{
    SetFlag("working", false);
    SetDirection({});
}

void WorkerView::SetWorking()
{
    SetFlag("working", true);
}

void WorkerView::SetCelebrating(Vec3 forward)
{
    SetIdle(); // nobody hammers and cheers
    Face(forward);
    if (_animator) {
        _animator->SetTrigger("cheer");
    }
}

void WorkerView::RefreshVisual(int level, bool showFx)
{
    StopMergeFX();
    if (showFx && _levelUpFx) {
        _levelUpFx->SetActive(false);
        _levelUpFx->SetActive(true);
    }
    if (_visual) {
        _visual->SetActive(false);
        _visual->Destroy();
    }
    const auto settings = WorkersSettings::GetSettings(*_assets);
    if (const Ref<SceneObject> original = settings ? settings->GetVisual(level) : nullptr) {
        _visual = &Object().AddCopy(*original);
        _animator = _visual->GetBelow<Animator>(Include::Inactive);
    }
}

void WorkerView::ShowMergeFX()
{
    if (_mergeFX) {
        _mergeFX->SetActive(true);
    }
}

void WorkerView::StopMergeFX()
{
    if (_mergeFX) {
        _mergeFX->SetActive(false);
    }
}

void WorkerView::SetMergeableVisibility(bool isMergeable)
{
    if (_mergeableIndicator) {
        _mergeableIndicator->SetActive(isMergeable);
    }
}

void WorkerView::SetDirection(Vec3 direction)
{
    Face(direction);
    SetFlag("above", direction.z > 0);
}

/// Pictures know left and right only; everywhere else it looks at the player.
void WorkerView::Face(Vec3 direction)
{
    if (_visual) {
        const Vec3 scale = _visual->LocalScale();
        _visual->SetLocalScale({direction.x < 0 ? -std::abs(scale.x) : std::abs(scale.x), scale.y, scale.z});
    }
}

// ---- while it is carried

void WorkerView::OnPicked()
{
    SetDirection({});
    _isDragging = true;
    ShowMergeables(true);
    if (IWorkerController* worker = _workersSystem->Find(ElementId())) {
        worker->StopWorking();
    }
    SetFlag("drag", true);
}

void WorkerView::OnDragging(Vec3 worldPosition)
{
    BaseDraggableElement::OnDragging(worldPosition);
    IWorkerController* target = FindMergeTarget();
    UpdateMarks(worldPosition, target != nullptr);
    UpdateMergeFX(target);
}

void WorkerView::OnDropped(Vec3 worldPosition)
{
    if (_isSwapBlocked || LetGo()) {
        BaseDraggableElement::OnDropped(worldPosition);
    }
}

void WorkerView::OnDropFailed(Vec3 fallbackPosition)
{
    if (_isSwapBlocked || LetGo()) {
        BaseDraggableElement::OnDropFailed(fallbackPosition);
    }
}

bool WorkerView::LetGo()
{
    const Obstacles::IObstacleController* pointed = FindPointedObstacle();
    _pointedObstacleId = pointed ? pointed->Model().Id : std::string();
    IWorkerController* target = FindMergeTarget();
    ClearMarks();
    UpdateMergeFX(nullptr);
    ShowMergeables(false);
    SetFlag("drag", false);
    _isDragging = false;
    if (target) {
        _workersUseCases->Merge(*target, ElementId());
    }
    return !target;
}

void WorkerView::OnAnimateToPositionEnds()
{
    if (!_isSwapBlocked) {
        if (_animator) {
            _animator->SetTrigger("lands");
        }
        _workersUseCases->TryStartWork(ElementId(), _obstaclesSystem->Find(_pointedObstacleId));
    }
}

void WorkerView::OnSwapStarted()
{
    _isSwapBlocked = true;
    SetDirection({});
    if (IWorkerController* worker = _workersSystem->Find(ElementId())) {
        worker->StopWorking();
    }
}

void WorkerView::OnSwapEnded()
{
    _isSwapBlocked = false;
    _workersUseCases->TryStartWork(ElementId(), nullptr);
}

void WorkerView::ShowMergeables(bool areShown)
{
    for (const IWorkerController* worker : _workersSystem->Workers()) {
        if (IWorkerView* view = worker->View()) {
            view->SetMergeableVisibility(areShown &&
                                         _workersUseCases->CanMerge(ElementId(), worker->Model().Id));
        }
    }
}

IWorkerController* WorkerView::FindMergeTarget() const
{
    const Grid::ICellController* cell = _isDragging ? _pointerLook->FindCell() : nullptr;
    if (!cell || !_workersUseCases->CanMerge(ElementId(), cell->Model().OccupantId())) {
        return nullptr;
    }
    return _workersSystem->Find(cell->Model().OccupantId());
}

void WorkerView::UpdateMergeFX(IWorkerController* target)
{
    const std::string targetId = target ? target->Model().Id : std::string();
    const std::string previousId = std::exchange(_fxWorkerId, targetId);
    if (previousId == targetId) {
        return;
    }
    const IWorkerController* previous = _workersSystem->Find(previousId);
    if (previous && previous->View()) {
        previous->View()->StopMergeFX();
    }
    if (target && target->View()) {
        target->View()->ShowMergeFX();
    }
}

void WorkerView::UpdateMarks(Vec3 worldPosition, bool canMerge)
{
    const Grid::ICellController* cell = _gridUseCases->TryFindClosestFallbackCell(worldPosition);
    auto* view = cell ? dynamic_cast<Grid::CellView*>(cell->View()) : nullptr;
    if (_markedCell != view) {
        ClearMarks();
        _markedCell = view;
    }
    if (!view) {
        return;
    }
    Vec3 direction;
    const auto obstacles = _workersUseCases->GetAdjacentObstacles(cell->Model().Coordinates());
    if (!obstacles.empty() && !_pointerLook->IsOverUI()) {
        const Obstacles::IObstacleController* pointed = FindPointedObstacle();
        const bool isPointedBeside =
            std::find(obstacles.begin(), obstacles.end(), pointed) != obstacles.end();
        const auto& target = isPointedBeside ? *pointed : *obstacles.front();
        direction = _workersUseCases->DirectionTo(cell->Model().Coordinates(), target.Model().Id);
    }
    const bool hasWork = direction != Vec3{};
    view->SetAvailableIndicator(hasWork, direction);
    // A finger on the very cell needs no mark: it shows the place itself.
    view->SetDropIndicator(!hasWork && !canMerge && _pointerLook->FindCellView() != view);
}

void WorkerView::ClearMarks()
{
    if (_markedCell) {
        _markedCell->SetAvailableIndicator(false, {});
        _markedCell->SetDropIndicator(false);
        _markedCell = nullptr;
    }
}

const Obstacles::IObstacleController* WorkerView::FindPointedObstacle() const
{
    const Grid::ICellController* cell = _pointerLook->FindCell();
    const auto* obstacle = cell ? _obstaclesSystem->Find(cell->Model().OccupantId()) : nullptr;
    return obstacle && obstacle->Model().IsActive() ? obstacle : nullptr;
}

} // namespace Velmora::Workers
