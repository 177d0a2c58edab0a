#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/scene/Layers.h"

namespace Velmora {

class BoxCollider;
class Input;
class WorldRenderer;

struct ColliderHit {
    BoxCollider* collider = nullptr;
    float distance = 0;
    Vec3 point;

    explicit operator bool() const { return collider != nullptr; }
};

/// Implemented by components beside a collider. A menu above does not stop these calls: who minds asks
/// himself.
struct IColliderPressHandler {
    virtual ~IColliderPressHandler() = default;
    virtual void OnColliderPressed() {}
    /// Only for the collider that was pressed, and only with the pointer still over it.
    virtual void OnColliderReleased() {}
};

/// Everything in the world that can be hit.
class Colliders {
public:
    void Add(BoxCollider& collider) { _colliders.push_back(&collider); }
    void Remove(BoxCollider& collider) { std::erase(_colliders, &collider); }

    /// The nearest first; on equal distances the one that was switched on first.
    std::vector<ColliderHit> CastAll(const Ray& ray, LayerMask layers = ~LayerMask{0}) const;
    ColliderHit CastFirst(const Ray& ray, LayerMask layers = ~LayerMask{0}) const;

    /// Tells the colliders under the mouse that it was pressed or released.
    void UpdatePointer(const Input& input, const WorldRenderer& world);

private:
    std::vector<BoxCollider*> _colliders;
    Ref<BoxCollider> _pressed;
};

} // namespace Velmora
