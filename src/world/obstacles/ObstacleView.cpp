/*
 * Shows the picture that belongs to an obstacle's state, shrinks its heap as health falls and
 * passes taps on to the delegate. Initialize has to come first: it fits the collider to the
 * covered cells and remembers the offset and the heap height that CenterPosition and ShowHealth
 * work from.
 */
#include "world/obstacles/ObstacleView.h"

#include "engine/base/Container.h"
#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/BoxCollider.h"
#include "world/effects/PooledEffects.h"
#include "world/input/PointerLook.h"

namespace Velmora::Obstacles {

void ObstacleView::Describe(Fields& fields)
{
    fields("_activeState", _activeState)("_finishedState", _finishedState);
    fields("_destroyedState", _destroyedState)("_fxTransform", _fxTransform)("_pieces", _pieces)("_heap",
                                                                                                 _heap);
}

void ObstacleView::Inject(Container& container)
{
    container.Fill(_effects, _pointerLook);
}

Vec3 ObstacleView::CenterPosition() const
{
    return Object().Position() + _pivotOffset;
}

Vec3 ObstacleView::CleanFxPosition() const
{
    return _fxTransform ? _fxTransform->Position() : CenterPosition() + Vec3{0, 0.5f, 0};
}

void ObstacleView::Initialize(const std::string& id, Vec2Int size, Delegate<void()> onClicked)
{
    _id = id;
    _onClicked = onClicked;
    // The object stands at the middle of its lowest cell, so a size of 3 by 2 moves the centre by
    // 1 and 0.5, and a single cell by nothing.
    _pivotOffset = {static_cast<float>(size.x - 1) * 0.5f, 0, static_cast<float>(size.y - 1) * 0.5f};
    _heapHeight = _heap ? _heap->LocalPosition().z : 0;
    auto& collider = Object().Add<BoxCollider>();
    collider.SetSize({static_cast<float>(size.x), 1, static_cast<float>(size.y)});
    collider.SetCenter(_pivotOffset);
}

void ObstacleView::SetState(ObstacleState state)
{
    _currentState = state;
    const Ref<SceneObject> pictures[] = {_activeState, _finishedState, _destroyedState};
    // All go off first, so an object that serves two states ends up on.
    for (const Ref<SceneObject>& picture : pictures) {
        if (picture) {
            picture->SetActive(false);
        }
    }
    // The state's number is the index, so the array has to keep the enum's order.
    if (const Ref<SceneObject>& picture = pictures[static_cast<std::size_t>(state)]) {
        picture->SetActive(true);
    } else {
        Object().SetActive(state == ObstacleState::Active);
    }
}

void ObstacleView::FallApart()
{
    if (_pieces) { // barriers and lifts stand until the player has seen it
        _effects->Play(_pieces.Get(), _id + "_pieces", CenterPosition() + Vec3{0, 0.4f, 0});
    }
}

void ObstacleView::ShowHealth(float health)
{
    if (_heap) {
        constexpr float leastSize = 0.65f, floor = -0.42f;
        const float size = Lerp(leastSize, 1, health);
        _heap->SetLocalScale({size, size, size});
        Vec3 position = _heap->LocalPosition();
        // The height follows the size, not the health: at health 0.5 the size is 0.825, and a heap
        // that stood at 0 sinks to about -0.07.
        position.z = Lerp(floor, _heapHeight, size);
        _heap->SetLocalPosition(position);
    }
}

void ObstacleView::OnColliderReleased()
{
    // Finished obstacles still pass taps on.
    if (_pointerLook->HasTappedBuilding() && _currentState != ObstacleState::Destroyed) {
        _onClicked();
    }
}

} // namespace Velmora::Obstacles
