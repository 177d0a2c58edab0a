#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/base/Tracked.h"
#include "world/drag/DragAndDropPorts.h"

namespace Velmora {
class Camera;
class Container;
class Input;
} // namespace Velmora
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::DragAndDrop {

/// Carries one element at a time over the floors. Elements may go away at any moment: all are remembered so
/// that "gone" is an answer.
class DragAndDropSystem : public IDragAndDropSystem {
public:
    void Inject(Container& container);

    bool IsDragging() const override { return _activeElement.Get() != nullptr; }
    void Initialize() override { ClearActiveElement(); }
    void Dispose() override { CancelDrag(); }
    void Tick(float deltaTime) override;
    void RegisterElement(IDraggableElement& element) override;
    void UnregisterElement(IDraggableElement& element) override;
    void NotifyElementPointerDown(IDraggableElement& element, int pointerId, Vec2 screenPosition) override;
    bool TryBeginDrag(IDraggableElement& element, Vec3 worldPosition) override;
    void DragTo(Vec3 worldPosition) override;
    void EndDrag(Vec3 worldPosition) override;
    void CancelDrag() override;

private:
    /// In pixels of the screen.
    static constexpr float DragStartDistanceThreshold = 10;

    /// A press that has not moved far enough yet.
    struct Press {
        Ref<IDraggableElement> element;
        int pointerId;
        Vec2 startPosition;
    };
    /// Somebody has stepped aside.
    struct Swap {
        Ref<IDraggableElement> element;
        std::string elementId;
        Vec2Int originCell, destinationCell;
    };
    struct Pointer {
        Vec2 position;
        bool isUp = false;
        bool isCanceled = false;
    };

    Pointer Find(int pointerId) const;
    void TickPress();
    void TickDrag();
    bool TryBeginPointerDrag(const Press& press, Vec2 screenPosition);
    /// Where the finger is, on the plane in which the element hangs.
    std::optional<Vec3> GetDragWorldPosition(Vec2 screenPosition, Vec3 elementPosition) const;

    void UpdateSwap(Vec3 worldPosition);
    void BeginSwap(Vec2Int hovered);
    std::optional<Vec2Int> FindSwapDestination(Vec2Int hovered) const;
    void RestoreSwapIfNeeded();
    void FinishSwap();

    bool TryCompleteDrop(Vec3 worldPosition);
    std::optional<Vec2Int> AssignNear(Vec3 worldPosition);
    /// Where it is now: in its cell, or in the nearest free one when a box has landed there meanwhile.
    Vec2Int PutBack(const std::string& elementId, Vec2Int cell);
    void ClearActiveElement();

    Camera* _worldCamera = nullptr;
    Input* _input = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
    IDragAndDropGridService* _gridService = nullptr;
    IDragAndDropEventsEmitter* _eventsEmitter = nullptr;

    std::map<std::string, IDraggableElement*> _registeredElements;
    std::optional<Press> _press;
    Ref<IDraggableElement> _activeElement;
    std::optional<int> _activePointerId;
    std::optional<Vec2Int> _originCell;
    Vec3 _originWorldPosition;
    std::optional<Swap> _swap;
};

} // namespace Velmora::DragAndDrop
