#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Velmora {

class Colliders;

/// A box around an object that rays and fingers can hit.
class BoxCollider : public Component {
public:
    Vec3 Center() const { return _center; }
    Vec3 Size() const { return _size; }
    void SetCenter(Vec3 center) { _center = center; }
    void SetSize(Vec3 size) { _size = size; }
    Bounds WorldBounds() const;
    /// The distance to the nearest point that the ray hits.
    bool Hit(const Ray& ray, float& distance) const;

    void Describe(Fields& fields) override { fields("center", _center)("size", _size); }
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vec3 _center;
    Vec3 _size{1, 1, 1};
    Colliders* _colliders = nullptr;
};

} // namespace Velmora
