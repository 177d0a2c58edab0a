#include "world/drag/DragAndDropSystem.h"

#include <utility>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "world/input/PointerLook.h"

namespace Velmora::DragAndDrop {

void DragAndDropSystem::Inject(Container& container)
{
    container.FillNamed("World", _worldCamera);
    container.Fill(_input, _pointerLook, _gridService, _eventsEmitter);
}

void DragAndDropSystem::RegisterElement(IDraggableElement& element)
{
    if (!element.ElementId().empty()) {
        _registeredElements[element.ElementId()] = &element;
    }
}

void DragAndDropSystem::UnregisterElement(IDraggableElement& element)
{
    if (_swap && _swap->elementId == element.ElementId()) {
        _swap.reset();
    }
    _registeredElements.erase(element.ElementId());
}

// ---- fingers

void DragAndDropSystem::NotifyElementPointerDown(IDraggableElement& element, int pointerId,
                                                 Vec2 screenPosition)
{
    if (!IsDragging()) {
        _press = Press{&element, pointerId, screenPosition};
    }
}

void DragAndDropSystem::Tick(float)
{
    if (_press) {
        TickPress();
    } else if (_activePointerId) {
        TickDrag();
    }
}

DragAndDropSystem::Pointer DragAndDropSystem::Find(int pointerId) const
{
    if (pointerId < 0) {
        return {_input->MousePosition(), _input->IsButtonUp(0), _input->IsCanceled()};
    }
    for (const Touch& touch : _input->Touches()) {
        if (touch.finger == pointerId) {
            return {touch.position, touch.phase == TouchPhase::Ended, touch.phase == TouchPhase::Canceled};
        }
    }
    return {{}, false, true};
}

void DragAndDropSystem::TickPress()
{
    const Press press = *_press;
    const Pointer pointer = Find(press.pointerId);
    if (!press.element || pointer.isCanceled) {
        _press.reset();
        return;
    }
    const bool hasBegun = (pointer.position - press.startPosition).Length() >= DragStartDistanceThreshold &&
                          TryBeginPointerDrag(press, pointer.position);
    if (hasBegun || pointer.isUp) {
        _press.reset();
    }
    if (hasBegun && pointer.isUp) {
        TickDrag(); // a flick: moved and let go within one frame
    }
}

bool DragAndDropSystem::TryBeginPointerDrag(const Press& press, Vec2 screenPosition)
{
    if (_pointerLook->IsOverUI(screenPosition)) {
        return false;
    }
    const Vec3 position = press.element->GetWorldPosition();
    if (!TryBeginDrag(*press.element, GetDragWorldPosition(screenPosition, position).value_or(position))) {
        return false;
    }
    _activePointerId = press.pointerId;
    return true;
}

void DragAndDropSystem::TickDrag()
{
    const Pointer pointer = Find(*_activePointerId);
    if (!_activeElement) {
        RestoreSwapIfNeeded();
        ClearActiveElement();
        _eventsEmitter->EmitElementDropFailed();
        return;
    }
    const std::optional<Vec3> position =
        GetDragWorldPosition(pointer.position, _activeElement->GetWorldPosition());
    if (pointer.isCanceled || (pointer.isUp && !position)) {
        CancelDrag();
    } else if (pointer.isUp) {
        EndDrag(*position);
    } else if (position) {
        DragTo(*position);
    }
}

std::optional<Vec3> DragAndDropSystem::GetDragWorldPosition(Vec2 screenPosition, Vec3 elementPosition) const
{
    const Ray ray = _worldCamera->ScreenToRay(screenPosition);
    float distance = 0;
    if (!Plane{elementPosition, {0, 1, 0}}.Hit(ray, distance)) {
        return std::nullopt;
    }
    return ray.At(distance);
}

// ---- the drag

bool DragAndDropSystem::TryBeginDrag(IDraggableElement& element, Vec3 worldPosition)
{
    if (IsDragging()) {
        return false;
    }
    _originWorldPosition = element.GetWorldPosition();
    _originCell = _gridService->TryFindCellByElementId(element.ElementId());
    if (_originCell) {
        _gridService->ReleaseCellOccupant(*_originCell, element.ElementId());
    }
    _activeElement = &element;
    _swap.reset();
    element.OnPicked();
    _eventsEmitter->EmitElementPicked(element);
    DragTo(worldPosition);
    return true;
}

void DragAndDropSystem::DragTo(Vec3 worldPosition)
{
    if (IsDragging()) {
        _activeElement->SetWorldPosition(worldPosition);
        _activeElement->OnDragging(worldPosition);
        _eventsEmitter->EmitElementDragging(*_activeElement, worldPosition);
        UpdateSwap(worldPosition);
    }
}

void DragAndDropSystem::EndDrag(Vec3 worldPosition)
{
    if (IsDragging() && !TryCompleteDrop(worldPosition)) {
        CancelDrag();
    }
}

bool DragAndDropSystem::TryCompleteDrop(Vec3 worldPosition)
{
    const std::optional<Vec2Int> cell = AssignNear(worldPosition);
    if (!cell) {
        return false;
    }
    const Vec3 position = _gridService->TryGetCellWorldPosition(*cell).value_or(worldPosition);
    IDraggableElement& element = *_activeElement;
    element.OnDropped(position);
    _eventsEmitter->EmitElementDropped(element, *cell, position, false);
    FinishSwap();
    ClearActiveElement();
    return true;
}

std::optional<Vec2Int> DragAndDropSystem::AssignNear(Vec3 worldPosition)
{
    const std::string& id = _activeElement->ElementId();
    for (const std::optional<Vec2Int> cell : {_gridService->TryFindCell(worldPosition),
                                              _gridService->TryFindClosestAvailableCell(worldPosition)}) {
        if (cell && _gridService->TryAssignElementToCell(*cell, id)) {
            return cell;
        }
    }
    return std::nullopt;
}

void DragAndDropSystem::CancelDrag()
{
    if (!IsDragging()) {
        return;
    }
    RestoreSwapIfNeeded();
    IDraggableElement& element = *_activeElement;
    Vec3 position = _originWorldPosition;
    std::optional<Vec2Int> cell = _originCell;
    if (cell) {
        cell = PutBack(element.ElementId(), *cell);
        position = _gridService->TryGetCellWorldPosition(*cell).value_or(position);
    }
    element.SetWorldPosition(position);
    element.OnDropFailed(position);
    if (cell != _originCell) {
        _eventsEmitter->EmitElementDropped(element, *cell, position, true);
    }
    ClearActiveElement();
    _eventsEmitter->EmitElementDropFailed();
}

Vec2Int DragAndDropSystem::PutBack(const std::string& elementId, Vec2Int cell)
{
    if (!_gridService->TryAssignElementToCell(cell, elementId)) {
        const std::optional<Vec3> position = _gridService->TryGetCellWorldPosition(cell);
        const auto free = position ? _gridService->TryFindClosestAvailableCell(*position) : std::nullopt;
        if (free && _gridService->TryAssignElementToCell(*free, elementId)) {
            return *free;
        }
    }
    return cell;
}

void DragAndDropSystem::ClearActiveElement()
{
    _activeElement = nullptr;
    _activePointerId.reset();
    _originCell.reset();
    _press.reset();
}

// ---- who is in the way

void DragAndDropSystem::UpdateSwap(Vec3 worldPosition)
{
    const std::optional<Vec2Int> hovered = _gridService->TryFindCell(worldPosition);
    if (_swap && hovered == _swap->originCell) {
        return;
    }
    RestoreSwapIfNeeded();
    if (hovered) {
        BeginSwap(*hovered);
    }
}

void DragAndDropSystem::BeginSwap(Vec2Int hovered)
{
    const std::string occupantId = _gridService->GetCellOccupant(hovered);
    const std::string& draggedId = _activeElement->ElementId();
    const auto occupant = _registeredElements.find(occupantId);
    if (occupant == _registeredElements.end() || occupantId == draggedId ||
        _gridService->CanMerge(draggedId, occupantId)) {
        return;
    }
    const std::optional<Vec2Int> destination = FindSwapDestination(hovered);
    const std::optional<Vec3> position =
        destination ? _gridService->TryGetCellWorldPosition(*destination) : std::nullopt;
    if (!position) {
        return;
    }
    _gridService->ReleaseCellOccupant(hovered, occupantId);
    if (!_gridService->TryAssignElementToCell(*destination, occupantId)) {
        _gridService->TryAssignElementToCell(hovered, occupantId);
        return;
    }
    IDraggableElement& element = *occupant->second;
    _swap = Swap{&element, occupantId, hovered, *destination};
    element.OnSwapStarted();
    element.OnDropped(*position);
    _eventsEmitter->EmitElementDropped(element, *destination, *position, true);
}

/// Towards the place that the dragged one comes from, or right there.
std::optional<Vec2Int> DragAndDropSystem::FindSwapDestination(Vec2Int hovered) const
{
    if (!_originCell || *_originCell == hovered) {
        return std::nullopt;
    }
    const auto free = _gridService->TryFindFirstAvailableCell(hovered, *_originCell - hovered);
    return free ? free : _originCell;
}

void DragAndDropSystem::RestoreSwapIfNeeded()
{
    const std::optional<Swap> swap = std::exchange(_swap, std::nullopt);
    if (!swap || !swap->element) {
        return;
    }
    IDraggableElement& element = *swap->element;
    _gridService->ReleaseCellOccupant(swap->destinationCell, swap->elementId);
    const Vec2Int cell = PutBack(swap->elementId, swap->originCell);
    const Vec3 position = _gridService->TryGetCellWorldPosition(cell).value_or(element.GetWorldPosition());
    element.OnDropFailed(position);
    _eventsEmitter->EmitElementDropped(element, cell, position, true);
    element.OnSwapEnded();
}

void DragAndDropSystem::FinishSwap()
{
    const std::optional<Swap> swap = std::exchange(_swap, std::nullopt);
    if (swap && swap->element) {
        swap->element->OnSwapEnded();
    }
}

} // namespace Velmora::DragAndDrop
