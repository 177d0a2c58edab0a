#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

namespace Velmora {

struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

/// The world: x runs along a floor, z up the building, y towards the viewer. Screens and menus: x right, y
/// up.
struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    bool operator==(const Vec3&) const = default;
    float Dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
    float SquaredLength() const { return Dot(*this); }
    float Length() const { return std::sqrt(SquaredLength()); }
    /// The zero vector when this one is too short to have a direction.
    Vec3 Normalized() const { return Length() > 0.00001f ? *this / Length() : Vec3{}; }
};

/// A cell of the grid (column, row) or a size in cells.
struct Vec2Int {
    int x = 0, y = 0;

    Vec2Int operator+(Vec2Int o) const { return {x + o.x, y + o.y}; }
    Vec2Int operator-(Vec2Int o) const { return {x - o.x, y - o.y}; }
    bool operator==(const Vec2Int&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Color&) const = default;
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

inline float Lerp(float a, float b, float t)
{
    return a + (b - a) * t;
}
inline Vec2 Lerp(Vec2 a, Vec2 b, float t)
{
    return a + (b - a) * t;
}
inline Vec3 Lerp(Vec3 a, Vec3 b, float t)
{
    return a + (b - a) * t;
}
inline Color Lerp(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

/// An upright rectangle: lower left corner and size.
struct Rect {
    Vec2 min, size;

    Vec2 Max() const { return min + size; }
    Vec2 Center() const { return min + size * 0.5f; }
    bool Contains(Vec2 p) const
    {
        return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y;
    }
    bool Overlaps(const Rect& o) const
    {
        return min.x < o.min.x + o.size.x && o.min.x < min.x + size.x && min.y < o.min.y + o.size.y &&
               o.min.y < min.y + size.y;
    }
    bool operator==(const Rect&) const = default;
};

/// Widths along the four sides of a rectangle.
struct Insets {
    float left = 0, bottom = 0, right = 0, top = 0;

    bool operator==(const Insets&) const = default;
};

/// An upright box around something in the world.
struct Bounds {
    Vec3 min{std::numeric_limits<float>::max(), std::numeric_limits<float>::max(),
             std::numeric_limits<float>::max()};
    Vec3 max = -min;

    bool IsEmpty() const { return min.x > max.x; }
    Vec3 Center() const { return (min + max) * 0.5f; }
    Vec3 Size() const { return max - min; }
    void Include(Vec3 p)
    {
        min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
    }
};

struct Ray {
    Vec3 origin, direction;

    Vec3 At(float distance) const { return origin + direction * distance; }
};

struct Plane {
    Vec3 point, normal;

    /// False when the ray runs along the plane or away from it.
    bool Hit(const Ray& ray, float& distance) const;
};

/// Where something stands: three axes and a place. Carries points from an object's own space to its parent's.
struct Affine {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    Vec3 Point(Vec3 p) const { return x * p.x + y * p.y + z * p.z + origin; }
    Vec3 Direction(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
    Affine operator*(const Affine& inner) const
    {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.origin)};
    }
    /// An axis scaled to nothing stays nothing: points then land on the remaining ones.
    Affine Inverse() const;

    /// Turned by the angles in degrees about z, then x, then y, after scaling.
    static Affine Place(Vec3 position, Vec3 degrees, Vec3 scale);
    /// The angles and the scale that it was made of; a mirrored one gets a negative x scale.
    void TakeApart(Vec3& degrees, Vec3& scale) const;
};

} // namespace Velmora
