#pragma once

#include <optional>
#include <string>

#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::DragAndDrop {

// ---- what drag and drop offers

/// Something that a finger can carry over the floors.
struct IDraggableElement {
    virtual ~IDraggableElement() = default;
    virtual const std::string& ElementId() const = 0;
    virtual Vec3 GetWorldPosition() const = 0;
    virtual void SetWorldPosition(Vec3 worldPosition) = 0;
    virtual void OnPicked() = 0;
    virtual void OnDragging(Vec3 worldPosition) = 0;
    virtual void OnDropped(Vec3 worldPosition) = 0;
    virtual void OnDropFailed(Vec3 fallbackPosition) = 0;
    /// It steps aside for another one, and that has ended: it stays there or is back.
    virtual void OnSwapStarted() {}
    virtual void OnSwapEnded() {}
};

/// Carries one element at a time from cell to cell. Whoever is in the way steps aside, and comes back when
/// the finger moves on.
struct IDragAndDropSystem {
    virtual ~IDragAndDropSystem() = default;
    virtual bool IsDragging() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual void RegisterElement(IDraggableElement& element) = 0;
    virtual void UnregisterElement(IDraggableElement& element) = 0;
    /// The drag begins once the pointer has moved far enough.
    virtual void NotifyElementPointerDown(IDraggableElement& element, int pointerId, Vec2 screenPosition) = 0;
    virtual bool TryBeginDrag(IDraggableElement& element, Vec3 worldPosition) = 0;
    virtual void DragTo(Vec3 worldPosition) = 0;
    virtual void EndDrag(Vec3 worldPosition) = 0;
    /// Everything goes back to where it was.
    virtual void CancelDrag() = 0;
};

// ---- what drag and drop needs

struct IDragAndDropEventsEmitter {
    virtual ~IDragAndDropEventsEmitter() = default;
    virtual void EmitElementPicked(IDraggableElement& element) = 0;
    virtual void EmitElementDragging(IDraggableElement& element, Vec3 worldPosition) = 0;
    virtual void EmitElementDropped(IDraggableElement& element, Vec2Int coordinates, Vec3 worldPosition,
                                    bool isASwap) = 0;
    /// The other end of a drag: it was in vain, interrupted, or what was carried is gone.
    virtual void EmitElementDropFailed() = 0;
};

/// The cells, as far as something that is carried may use them.
struct IDragAndDropGridService {
    virtual ~IDragAndDropGridService() = default;
    virtual std::optional<Vec2Int> TryFindCellByElementId(const std::string& elementId) const = 0;
    virtual void ReleaseCellOccupant(Vec2Int coordinates, const std::string& expectedElementId) = 0;
    virtual bool TryAssignElementToCell(Vec2Int coordinates, const std::string& elementId) = 0;
    virtual std::optional<Vec2Int> TryFindCell(Vec3 worldPosition) const = 0;
    virtual std::optional<Vec2Int> TryFindClosestAvailableCell(Vec3 worldPosition) const = 0;
    virtual std::optional<Vec2Int> TryFindFirstAvailableCell(Vec2Int startCell, Vec2Int direction) const = 0;
    /// Empty for a free cell.
    virtual std::string GetCellOccupant(Vec2Int coordinates) const = 0;
    virtual std::optional<Vec3> TryGetCellWorldPosition(Vec2Int coordinates) const = 0;
    virtual bool CanMerge(const std::string& movingElementId, const std::string& targetElementId) const = 0;
};

/// Menus and scripts may allow touches on some objects only.
struct IDragAndDropInputFilterService {
    virtual ~IDragAndDropInputFilterService() = default;
    virtual bool IsInputAllowed(SceneObject& object) const = 0;
};

} // namespace Velmora::DragAndDrop
