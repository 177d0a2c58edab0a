#include "engine/world/BoxCollider.h"

#include <algorithm>
#include <utility>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Colliders.h"

namespace Velmora {

void BoxCollider::Inject(Container& container)
{
    container.Fill(_colliders);
}

void BoxCollider::OnEnabled()
{
    _colliders->Add(*this);
}

void BoxCollider::OnDisabled()
{
    _colliders->Remove(*this);
}

Bounds BoxCollider::WorldBounds() const
{
    Bounds bounds;
    for (const float x : {-0.5f, 0.5f}) {
        for (const float y : {-0.5f, 0.5f}) {
            for (const float z : {-0.5f, 0.5f}) {
                bounds.Include(
                    Object().ToWorld().Point(_center + Vec3{_size.x * x, _size.y * y, _size.z * z}));
            }
        }
    }
    return bounds;
}

bool BoxCollider::Hit(const Ray& ray, float& distance) const
{
    // In the box's own space the box is upright, and distances along the ray stay the same.
    const Affine toLocal = Object().ToWorld().Inverse();
    const Vec3 origin = toLocal.Point(ray.origin) - _center;
    const Vec3 direction = toLocal.Direction(ray.direction);
    float enter = 0, leave = std::numeric_limits<float>::max();
    const auto cut = [&](float from, float along, float size) {
        if (along == 0) {
            return std::abs(from) <= size / 2;
        }
        float near = (-size / 2 - from) / along, far = (size / 2 - from) / along;
        if (near > far) {
            std::swap(near, far);
        }
        enter = std::max(enter, near);
        leave = std::min(leave, far);
        return enter <= leave;
    };
    distance = 0;
    const bool isHit = cut(origin.x, direction.x, _size.x) && cut(origin.y, direction.y, _size.y) &&
                       cut(origin.z, direction.z, _size.z);
    distance = enter;
    return isHit;
}

} // namespace Velmora
