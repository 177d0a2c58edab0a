/*
 * Makes a scene object draggable: it registers with the drag system, reports the presses that the
 * input filter allows, and jumps or glides to a place. Registration needs both the injected system
 * and an id, so SetElementId and OnEnabled each try it and the later one succeeds. OnDisabled
 * undoes it and stops the running glide.
 */
#include "world/drag/BaseDraggableElement.h"

#include <utility>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/SpriteRenderer.h"

namespace Velmora::DragAndDrop {

void BaseDraggableElement::Describe(Fields& fields)
{
    fields("_positionRoot", _positionRoot)("_dropTweenDuration", _dropTweenDuration);
}

void BaseDraggableElement::Inject(Container& container)
{
    container.Fill(_input, _dragAndDropSystem, _inputFilterService);
}

void BaseDraggableElement::SetElementId(const std::string& elementId)
{
    if (elementId.empty()) {
        throw ArgumentError("Element identifier cannot be null or empty.", "elementId");
    }
    _elementId = elementId;
    Register();
}

void BaseDraggableElement::Register()
{
    if (!_isRegistered && _dragAndDropSystem && !ElementId().empty()) {
        _dragAndDropSystem->RegisterElement(*this);
        _isRegistered = true;
    }
}

void BaseDraggableElement::OnEnabled()
{
    Register();
}

void BaseDraggableElement::OnDisabled()
{
    _activeTween->Kill();
    // The flag is cleared with the test, so only an element that did register is taken out, and
    // OnEnabled can register it anew.
    if (std::exchange(_isRegistered, false)) {
        _dragAndDropSystem->UnregisterElement(*this);
    }
}

Vec3 BaseDraggableElement::GetWorldPosition() const
{
    return GetPositionTarget().Position();
}

void BaseDraggableElement::SetWorldPosition(Vec3 worldPosition)
{
    // A tween still running would move it away again.
    _activeTween->Kill();
    GetPositionTarget().SetPosition(worldPosition);
}

void BaseDraggableElement::OnColliderPressed()
{
    if (!_inputFilterService->IsInputAllowed(Object())) {
        return;
    }
    int pointer = -1; // the mouse
    for (const Touch& touch : _input->Touches()) {
        // The first finger still down wins: with finger 0 ended and finger 1 moving, the pointer
        // is 1. Without such a touch it stays -1.
        if (pointer < 0 && touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) {
            pointer = touch.finger;
        }
    }
    _dragAndDropSystem->NotifyElementPointerDown(*this, pointer, _input->MousePosition());
}

void BaseDraggableElement::Raise(SceneObject* picture, bool isCarried)
{
    constexpr int carriedOrders = 20;
    if (picture) {
        // Hidden sprites count too, so one that is switched on or off on the way gets back its
        // order: 3 becomes 23 and then 3 again. Each raise needs its lowering.
        for (SpriteRenderer* sprite : picture->GetAllBelow<SpriteRenderer>(Include::Inactive)) {
            sprite->order += isCarried ? carriedOrders : -carriedOrders;
        }
    }
}

void BaseDraggableElement::AnimateToPosition(Vec3 targetPosition)
{
    GetTweens().KillByOwner(Object()); // it may be on its way to new floors
    _activeTween->Kill();
    // Zero or less means no glide: it is there at once.
    if (_dropTweenDuration <= 0) {
        GetPositionTarget().SetPosition(targetPosition);
        return;
    }
    _activeTween.Renew(GetTweens(), Previous::Kill)
        .Append(TweenTo(GetPositionTarget(), &SceneObject::Position, &SceneObject::SetPosition,
                        targetPosition, _dropTweenDuration)
                    .Ease({EasingKind::OutQuad}))
        .OnComplete({this, [this] { OnAnimateToPositionEnds(); }});
}

} // namespace Velmora::DragAndDrop
