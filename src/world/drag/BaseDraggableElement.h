#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"
#include "engine/world/Colliders.h"
#include "world/drag/DragAndDropPorts.h"

namespace Velmora {
class Input;
}

namespace Velmora::DragAndDrop {

/// Part of everything that a finger can carry: takes the press, follows, and settles on its cell.
class BaseDraggableElement : public Component, public IDraggableElement, public IColliderPressHandler {
public:
    const std::string& ElementId() const override { return _elementId; }
    /// From then on it can be carried.
    void SetElementId(const std::string& elementId);
    Vec3 GetWorldPosition() const override;
    void SetWorldPosition(Vec3 worldPosition) override;
    void OnPicked() override {}
    void OnDragging(Vec3 worldPosition) override { SetWorldPosition(worldPosition); }
    void OnDropped(Vec3 worldPosition) override { AnimateToPosition(worldPosition); }
    void OnDropFailed(Vec3 fallbackPosition) override { AnimateToPosition(fallbackPosition); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnColliderPressed() override;

protected:
    void AnimateToPosition(Vec3 targetPosition);
    virtual void OnAnimateToPositionEnds() {}
    /// Draws a carried picture above everybody who stands and their effects, and puts it back.
    static void Raise(SceneObject* picture, bool isCarried);

private:
    void Register();
    SceneObject& GetPositionTarget() const { return _positionRoot ? *_positionRoot : Object(); }

    std::string _elementId;
    /// What is moved, if not the object itself.
    Ref<SceneObject> _positionRoot;
    /// Seconds.
    float _dropTweenDuration = 0.1f;
    bool _isRegistered = false;
    SequenceSlot _activeTween;
    Input* _input = nullptr;
    IDragAndDropSystem* _dragAndDropSystem = nullptr;
    IDragAndDropInputFilterService* _inputFilterService = nullptr;
};

} // namespace Velmora::DragAndDrop
