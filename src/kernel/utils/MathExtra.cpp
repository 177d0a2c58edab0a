#include "kernel/utils/MathExtra.h"

#include "engine/world/Camera.h"

namespace Velmora::MathExtra {

Vec3 GetPointInPlane(const Ray& ray, const GroundPlane& plane)
{
    if (ray.direction.y == 0) {
        constexpr float nowhere = std::numeric_limits<float>::infinity();
        return {nowhere, nowhere, nowhere};
    }
    return ray.At((plane.normal.y * plane.distance - ray.origin.y) / ray.direction.y);
}

Vec3 GetPointInPlane(const Camera& camera, Vec2 pixel, const GroundPlane& plane)
{
    return GetPointInPlane(camera.ScreenToRay(pixel), plane);
}

} // namespace Velmora::MathExtra
