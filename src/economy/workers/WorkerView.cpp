/*
 * Shows one worker and turns a drag into new work, a move or a merge. RefreshVisual puts on the
 * outfit for a level and takes its animator, through which all the flags go. Initialize finds
 * three sensors below the object, and the drag handlers steer them: picking up stops the work,
 * dragging moves the cell indicators, and letting go tries a merge before the base class handles
 * the drop. Work is tried again once the move to a position has ended, or when a swap is over.
 */
#include "economy/workers/WorkerView.h"

#include <cmath>

#include "data/looks/VisualSettings.h"
#include "economy/workers/MergeSensorBehaviour.h"
#include "economy/workers/WorkSensorBehaviour.h"
#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/files/Fields.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "world/drag/DraggableSensorBehaviour.h"

namespace Velmora::Workers {

void WorkerView::Describe(Fields& fields)
{
    BaseDraggableElement::Describe(fields);
    fields("_mergeableIndicator", _mergeableIndicator)("_mergeFX", _mergeFX)("_levelUpFx", _levelUpFx);
}

void WorkerView::Inject(Container& container)
{
    BaseDraggableElement::Inject(container);
    container.Fill(_assets, _workersSystem);
}

// ---- what is seen

void WorkerView::Initialize(const std::string& id)
{
    // All three sensors must be found here before the first pick, because the drag handlers use
    // them without a null check.
    _workSensor = Object().GetBelow<WorkSensorBehaviour>(Include::Inactive);
    _workSensor->Initialize(id);
    _mergeSensor = Object().GetBelow<MergeSensorBehaviour>(Include::Inactive);
    _mergeSensor->Initialize(id);
    _draggableSensor = Object().GetBelow<DragAndDrop::DraggableSensorBehaviour>(Include::Inactive);
    SetMergeableVisibility(false);
}

void WorkerView::SetFlag(std::string_view flag, bool isSet)
{
    // The animator belongs to the outfit. Before RefreshVisual has put one on, a flag is dropped,
    // not kept for later.
    if (_animator) {
        _animator->SetBool(flag, isSet);
    }
}

void WorkerView::SetIdle()
{
    SetFlag("working", false);
    SetFlag("cheer", false);
    SetDirection({});
}

void WorkerView::SetWorking()
{
    SetFlag("working", true);
}

void WorkerView::SetCelebrating(Vec3 forward)
{
    SetIdle(); // nobody hammers and cheers
    // Face, not SetDirection: the remembered direction stays at the zero that SetIdle left, so
    // cheering doesn't count as the place of its work.
    Face(forward);
    SetFlag("cheer", true);
}

void WorkerView::RefreshVisual(int level, bool showFx)
{
    StopMergeFX();
    if (showFx && _levelUpFx) {
        // Off and on again, so that an effect still active from the last level-up starts anew.
        _levelUpFx->SetActive(false);
        _levelUpFx->SetActive(true);
    }
    if (_visual) {
        // Hidden first, so the old outfit can't be seen beside the new one, whatever Destroy
        // leaves for later.
        _visual->SetActive(false);
        _visual->Destroy();
    }
    const auto settings = WorkersSettings::GetSettings(*_assets);
    if (const Ref<SceneObject> original = settings ? settings->GetVisual(level) : nullptr) {
        _visual = &Object().AddCopy(*original);
        _animator = _visual->GetBelow<Animator>(Include::Inactive);
        if (SceneObject* light = _visual->FindBelow("Light")) {
            // Only the top level shines: with a MaxLevel of 10, level 9 keeps the light off and
            // level 10 turns it on.
            light->SetActive(level >= _workersSystem->Data().MaxLevel);
        }
    }
    if (showFx) {
        Appear();
    }
    SetDirection(_direction); // only now: who is busy has no time to cheer
}

void WorkerView::Appear()
{
    if (_animator) {
        _animator->SetTrigger("appears");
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

// Remembers the direction for the next outfit and splits it in two: x mirrors the picture, z picks
// a flag. {-1, 0, 1} faces left with "above" set; zero clears both flags and faces the unmirrored
// way.
void WorkerView::SetDirection(Vec3 direction)
{
    _direction = direction;
    Face(direction);
    SetFlag("above", direction.z > 0);
    SetFlag("below", direction.z < 0);
}

/// Pictures know left and right only; everywhere else it looks at the player.
void WorkerView::Face(Vec3 direction)
{
    if (_visual) {
        const Vec3 scale = _visual->LocalScale();
        // The sign is set from the absolute value, so repeated calls don't flip it back: a scale
        // of 1.2 turned left is -1.2, stays -1.2 when turned left again, and returns to 1.2 for x
        // = 0.
        _visual->SetLocalScale({direction.x < 0 ? -std::abs(scale.x) : std::abs(scale.x), scale.y, scale.z});
    }
}

// ---- while it is carried

void WorkerView::OnPicked()
{
    GetTweens().KillByOwner(Object()); // he may be on his way to new floors
    Raise(_visual.Get(), true);
    SetDirection({});
    // Set before the sensors are called, so whatever they set off already finds IsDragging true.
    // LetGo clears it only after the merge was tried.
    _isDragging = true;
    _mergeSensor->ShowMergeables();
    _workSensor->TryStopWork();
    SetFlag("drag", true);
}

void WorkerView::OnDragging(Vec3 worldPosition)
{
    BaseDraggableElement::OnDragging(worldPosition);
    const bool hasWork = _workSensor->UpdateDraggingCellIndicator(worldPosition);
    // One target at a time: where work or a merge waits, the plain cell indicator gives way.
    if (hasWork || _mergeSensor->CanMerge()) {
        _draggableSensor->ClearDraggingCellIndicator();
    } else {
        _draggableSensor->UpdateDraggingCellIndicator(worldPosition);
    }
    _mergeSensor->ShowMergeableFX();
}

void WorkerView::OnDropped(Vec3 worldPosition)
{
    // During a swap the || skips LetGo, so no merge is tried and the base class acts at once.
    // Otherwise a merge ends the drop here.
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

// Takes back every sign of the drag before TryMerge, because a merge ends this worker. The
// pointed-at work is looked up first, before the indicators are cleared.
bool WorkerView::LetGo()
{
    _workSensor->FindPointingWork();
    _workSensor->ClearDraggingCellIndicator();
    _draggableSensor->ClearDraggingCellIndicator();
    _mergeSensor->HideMergeables();
    SetFlag("drag", false);
    Raise(_visual.Get(), false);
    const bool hasMerged = _mergeSensor->TryMerge();
    _isDragging = false;
    return !hasMerged;
}

void WorkerView::OnAnimateToPositionEnds()
{
    // With another worker held over its cell it neither lands nor works; OnSwapEnded makes up for
    // the work.
    if (!_isSwapBlocked) {
        if (_animator) {
            _animator->SetTrigger("lands");
        }
        _workSensor->TryStartWork();
    }
}

void WorkerView::OnSwapStarted()
{
    _isSwapBlocked = true;
    SetDirection({});
    _workSensor->TryStopWork();
}

void WorkerView::OnSwapEnded()
{
    _isSwapBlocked = false;
    _workSensor->TryStartWork();
}

} // namespace Velmora::Workers
