#pragma once

#include "engine/files/Fields.h"

namespace Velmora {
class Camera;
}

namespace Velmora::MathExtra {

/// A level ground. It lies at the height `normal.y` × `distance`.
struct GroundPlane {
    Vec3 normal{0, 1, 0};
    float distance = 0;

    void Describe(Fields& fields) { fields("normal", normal)("distance", distance); }
};

/// Where the ray's line meets the ground, also behind its origin. Not finite for a ray along the ground.
Vec3 GetPointInPlane(const Ray& ray, const GroundPlane& plane);
Vec3 GetPointInPlane(const Camera& camera, Vec2 pixel, const GroundPlane& plane);

} // namespace Velmora::MathExtra
