/*
 * Meets rays with planes, and builds, inverts and takes apart the placements of objects. An
 * `Affine` holds its axes as columns, and `Place` and `TakeApart` must agree on the order of
 * turns: a change to one needs the same in the other.
 */
#include "engine/base/Math.h"

#include <numbers>

namespace Velmora {
namespace {

constexpr float radians = std::numbers::pi_v<float> / 180;

Vec3 Cross(Vec3 a, Vec3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

} // namespace

bool Plane::Hit(const Ray& ray, float& distance) const
{
    const float slope = ray.direction.Dot(normal);
    if (std::abs(slope) < 1e-6f) {
        return false;
    }
    // Measured in lengths of the direction, as `Ray::At` takes it. From height 10 down to 0 with a
    // direction of -2 this is -10 / -2 = 5.
    distance = (point - ray.origin).Dot(normal) / slope;
    return distance >= 0;
}

Affine Affine::Inverse() const
{
    // Each product is at right angles to two axes. Divided by the volume, it picks out the share
    // of the third.
    const Vec3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
    const float volume = x.Dot(yz);
    if (volume == 0) {
        const auto flat = [](Vec3 axis) {
            const float square = axis.SquaredLength();
            // Dividing by the squared length undoes the scale for axes at right angles: with x =
            // (2, 0, 0), a point at 6 gives 3.
            return square > 0 ? axis / square : Vec3{};
        };
        const Vec3 fx = flat(x), fy = flat(y), fz = flat(z);
        // The vectors found are the rows of the inverse, so they are turned into columns here.
        return {{fx.x, fy.x, fz.x},
                {fx.y, fy.y, fz.y},
                {fx.z, fy.z, fz.z},
                {-fx.Dot(origin), -fy.Dot(origin), -fz.Dot(origin)}};
    }
    const Vec3 a = yz / volume, b = zx / volume, c = xy / volume;
    return {
        {a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {-a.Dot(origin), -b.Dot(origin), -c.Dot(origin)}};
}

Affine Affine::Place(Vec3 position, Vec3 degrees, Vec3 scale)
{
    if (degrees == Vec3{}) {
        return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
    }
    const float sx = std::sin(degrees.x * radians), cx = std::cos(degrees.x * radians);
    const float sy = std::sin(degrees.y * radians), cy = std::cos(degrees.y * radians);
    const float sz = std::sin(degrees.z * radians), cz = std::cos(degrees.z * radians);
    const Vec3 right{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz};
    const Vec3 up{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz};
    const Vec3 forward{sy * cx, -sx, cy * cx};
    return {right * scale.x, up * scale.y, forward * scale.z, position};
}

void Affine::TakeApart(Vec3& degrees, Vec3& scale) const
{
    // A negative volume means mirrored axes. Which axis was mirrored can't be told, so x takes the
    // sign.
    scale = {x.Dot(Cross(y, z)) < 0 ? -x.Length() : x.Length(), y.Length(), z.Length()};
    const Vec3 right = scale.x != 0 ? x / scale.x : Vec3{1, 0, 0};
    const Vec3 up = scale.y != 0 ? y / scale.y : Vec3{0, 1, 0};
    const Vec3 forward = scale.z != 0 ? z / scale.z : Vec3{0, 0, 1};
    // `forward.y` is minus the sine of the x angle. Rounding may push it just past 1, where `asin`
    // gives NaN, hence the clamp.
    degrees = Vec3{std::asin(std::clamp(-forward.y, -1.0f, 1.0f)), std::atan2(forward.x, forward.z),
                   std::atan2(right.y, up.y)} /
              radians;
}

} // namespace Velmora
