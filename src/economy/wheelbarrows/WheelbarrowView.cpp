/*
 * Lets the player drag a wheelbarrow and decides what a drop does: strike an obstacle, merge with
 * another wheelbarrow, or land. The view takes the drag calls and passes them to its sensors; the
 * damage sensor looks for a target under the pointer, and a new target refreshes the game elements
 * widget. On release LetGo tries the strike, then the merge, and the base class handles the drop
 * only when neither happened. Initialize must run before a drag, because it finds the sensors.
 */
#include "economy/wheelbarrows/WheelbarrowView.h"

#include <algorithm>

#include "economy/workers/WorkersPorts.h"
#include "engine/animation/Animator.h"
#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/drag/DraggableSensorBehaviour.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Wheelbarrows {

// ---- what it would strike

void WheelbarrowDamageSensorBehaviour::Inject(Container& container)
{
    SensorBaseBehaviour::Inject(container);
    container.Fill(_checkpointsUseCases, _gridSystem, _obstaclesSystem, _gameElementsWidget,
                   _wheelbarrowsUseCases, _workersSystem);
}

std::string WheelbarrowDamageSensorBehaviour::PointedObstacle() const
{
    // Over the UI the pointer counts as being on no cell, so a drop there strikes nothing.
    const Grid::ICellController* cell = Pointer().IsOverUI() ? nullptr : Pointer().FindCell();
    if (!cell || !_checkpointsUseCases->IsPositionUnlocked(cell->Model().Coordinates())) {
        return {};
    }
    const std::string& id = cell->Model().OccupantId();
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(id);
    return obstacle && obstacle->Model().IsActive() && HasFreeAdjacentCell(id) ? id : std::string();
}

/// Nobody strikes through a wall of others.
bool WheelbarrowDamageSensorBehaviour::HasFreeAdjacentCell(const std::string& obstacleId) const
{
    // The obstacle may cover several cells, and one free neighbour of one of them is enough. For a
    // cell at (2, 3) the neighbours are (2, 4), (2, 2), (1, 3) and (3, 3); diagonals do not count.
    return std::ranges::any_of(_gridSystem->CurrentGrid()->Cells(), [&](const Grid::ICellController* cell) {
        const Vec2Int place = cell->Model().Coordinates();
        return cell->IsOccupiedBy(obstacleId) &&
               (IsFree(place + Vec2Int{0, 1}) || IsFree(place + Vec2Int{0, -1}) ||
                IsFree(place + Vec2Int{-1, 0}) || IsFree(place + Vec2Int{1, 0}));
    });
}

/// Workers make room.
bool WheelbarrowDamageSensorBehaviour::IsFree(Vec2Int coordinates) const
{
    const Grid::ICellController* cell = _gridSystem->CurrentGrid()->Find(coordinates);
    // A place outside the grid or still locked is not free. The wheelbarrow's own cell counts as
    // free, because the strike uses the wheelbarrow up.
    return cell && _checkpointsUseCases->IsPositionUnlocked(coordinates) &&
           (!cell->Model().IsOccupied() || cell->IsOccupiedBy(_wheelbarrowId) ||
            _workersSystem->Find(cell->Model().OccupantId()));
}

bool WheelbarrowDamageSensorBehaviour::TryApplyDamage()
{
    // Only a pointer that has let go can strike. ApplyDamage is called in either case, so it has
    // to accept an empty obstacle id.
    const std::string obstacleId = Pointer().HasLetGo() ? PointedObstacle() : std::string();
    _wheelbarrowsUseCases->ApplyDamage(_wheelbarrowId, obstacleId);
    return !obstacleId.empty();
}

void WheelbarrowDamageSensorBehaviour::UpdatePointingObstacle(const std::string& obstacleId)
{
    // Dragging calls this again and again, so the widget is refreshed only when the target
    // changes.
    if (_lastPointingObstacleId != obstacleId) {
        _lastPointingObstacleId = obstacleId;
        _gameElementsWidget->Refresh();
    }
}

// ---- what is seen

void WheelbarrowView::Describe(Fields& fields)
{
    BaseDraggableElement::Describe(fields);
    fields("_visual", _visual)("_animator", _animator)("_mergeableIndicator", _mergeableIndicator);
    fields("_mergeFX", _mergeFX)("_levelUpFx", _levelUpFx)("_trailFx", _trailFx);
}

void WheelbarrowView::Initialize(const std::string& wheelbarrowId)
{
    // Inactive children are searched too, so a sensor that is switched off is still found. This
    // one and the merge sensor must exist, as they are used at once.
    _damageSensor = Object().GetBelow<WheelbarrowDamageSensorBehaviour>(Include::Inactive);
    _damageSensor->Initialize(wheelbarrowId);
    _mergeSensor = Object().GetBelow<WheelbarrowMergeSensorBehaviour>(Include::Inactive);
    _mergeSensor->Initialize(wheelbarrowId);
    _draggableSensor = Object().GetBelow<DragAndDrop::DraggableSensorBehaviour>(Include::Inactive);
    SetMergeableVisibility(false);
}

bool WheelbarrowView::IsVisible() const
{
    return Object().IsActive();
}

std::string WheelbarrowView::PointedObstacle() const
{
    return _isPicked ? _damageSensor->PointedObstacle() : std::string();
}

void WheelbarrowView::PlayLevelUpFX()
{
    StopMergeFX();
    if (_levelUpFx) {
        // Switching it off first restarts an effect that is still active from an earlier level.
        _levelUpFx->SetActive(false);
        _levelUpFx->SetActive(true);
    }
    if (_animator) {
        _animator->SetTrigger("appears");
    }
}

void WheelbarrowView::ShowMergeFX()
{
    if (_mergeFX) {
        _mergeFX->SetActive(true);
    }
}

void WheelbarrowView::StopMergeFX()
{
    if (_mergeFX) {
        _mergeFX->SetActive(false);
    }
}

void WheelbarrowView::SetMergeableVisibility(bool isMergeable)
{
    if (_mergeableIndicator) {
        _mergeableIndicator->SetActive(isMergeable);
    }
}

// ---- while it is carried

void WheelbarrowView::SetCarried(bool isCarried)
{
    Raise(_visual.Get(), isCarried);
    if (_animator) {
        _animator->SetBool("drag", isCarried);
    }
    if (_trailFx) {
        _trailFx->SetActive(isCarried);
    }
}

void WheelbarrowView::OnPicked()
{
    GetTweens().KillByOwner(Object()); // it may be on its way to new floors
    _isPicked = true;
    SetCarried(true);
    _damageSensor->OnDragStarted();
    _mergeSensor->ShowMergeables();
}

void WheelbarrowView::OnDragging(Vec3 worldPosition)
{
    BaseDraggableElement::OnDragging(worldPosition);
    _damageSensor->OnDragging();
    // The indicator belongs to a landing on a cell, so it is cleared while a release would strike
    // or merge instead.
    if (_damageSensor->CanApplyDamage() || _mergeSensor->CanMerge()) {
        _draggableSensor->ClearDraggingCellIndicator();
    } else {
        _draggableSensor->UpdateDraggingCellIndicator(worldPosition);
    }
    _mergeSensor->ShowMergeableFX();
}

void WheelbarrowView::OnDropped(Vec3 worldPosition)
{
    if (LetGo()) {
        BaseDraggableElement::OnDropped(worldPosition);
    }
}

void WheelbarrowView::OnDropFailed(Vec3 fallbackPosition)
{
    if (LetGo()) {
        BaseDraggableElement::OnDropFailed(fallbackPosition);
    }
}

bool WheelbarrowView::LetGo()
{
    if (!_isPicked) {
        return true; // it only makes room for another one, whose finger must not strike with this one
    }
    _draggableSensor->ClearDraggingCellIndicator();
    _damageSensor->OnDragEnded();
    _mergeSensor->HideMergeables();
    SetCarried(false);
    // The merge is tried only when nothing was struck. The flag falls after both, since the merge
    // sensor is built on IsPicked; this view must therefore still exist after a strike or a merge.
    const bool isGone = _damageSensor->TryApplyDamage() || _mergeSensor->TryMerge();
    _isPicked = false;
    return !isGone;
}

void WheelbarrowView::OnAnimateToPositionEnds()
{
    if (_animator) {
        _animator->SetTrigger("lands");
    }
}

} // namespace Velmora::Wheelbarrows
