/*
 * Works out geometry for cameras, throws, lines and polygons, together with drawing orders, shares
 * of time and rating points. The functions keep no state between calls, so they can be used in any
 * order. Parallel lines, polygons without area and equal dates are caught before they lead to a
 * division by zero.
 */
#include "kernel/utils/MathExtra.h"

#include <cmath>
#include <limits>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/world/Camera.h"

namespace Velmora::MathExtra {
namespace {

constexpr float degrees = 180 / std::numbers::pi_v<float>;
constexpr float gravity = 9.81f; // downwards

Vec3 Cross(Vec3 a, Vec3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

/// Calls the function with each corner and the one before it.
template <class Function>
void ForEachEdge(std::span<const Vec2> poly, const Function& function)
{
    // Corner 0 is paired with the last one, which closes the outline. An empty polygon runs no
    // step, so the remainder by 0 is not reached.
    for (std::size_t i = 0; i < poly.size(); ++i) {
        function(poly[i], poly[(i + poly.size() - 1) % poly.size()]);
    }
}

} // namespace

// ---- cameras

float Angle2D(const Camera& camera, Vec3 direction)
{
    const Vec3 right = camera.Right();
    const float lengths = right.Length() * direction.Length();
    if (lengths < 1e-15f) {
        return 0;
    }
    // Rounding can push the quotient slightly past 1, where acos would give NaN. Its result has no
    // sign, so that comes from the height of the direction.
    const float angle = std::acos(std::clamp(right.Dot(direction) / lengths, -1.0f, 1.0f)) * degrees;
    return direction.y < 0 ? -angle : angle;
}

Vec3 CameraPos2Camera(const Camera& cameraFrom, Vec3 pos, const Camera& cameraTo)
{
    const Vec3 pixel = cameraFrom.WorldToScreen(pos);
    return cameraTo.ScreenToRay({pixel.x, pixel.y}).origin;
}

Vec3 GetPointInPlane(const Ray& ray, const GroundPlane& plane)
{
    if (ray.direction.y == 0) {
        constexpr float nowhere = std::numeric_limits<float>::infinity();
        return {nowhere, nowhere, nowhere};
    }
    // Solves height = origin.y + t * direction.y for t: from 10 down to 0 with a direction of -2,
    // t is 5.
    return ray.At((plane.normal.y * plane.distance - ray.origin.y) / ray.direction.y);
}

Vec3 GetPointInPlane(const Camera& camera, Vec2 pixel, const GroundPlane& plane)
{
    return GetPointInPlane(camera.ScreenToRay(pixel), plane);
}

// ---- ways

Vec3 Parabola(Vec3 start, Vec3 end, float height, float t)
{
    // t - t * t peaks at a quarter, so a throw of height 2 passes 8 and reaches 2 at t = 0.5.
    return SemiParabola(start, end, 4 * height, t);
}

Vec3 SemiParabola(Vec3 start, Vec3 end, float height, float t)
{
    return Lerp(start, end, t) + Vec3{0, height * t - height * t * t, 0};
}

float BallisticPath(Vec3 start, Vec3 end, float speed)
{
    const float x = std::hypot(end.x - start.x, end.z - start.z), y = end.y - start.y;
    const float square = speed * speed;
    // Negative when the speed can't reach the end. At speed 10, a target 10 away on the same level
    // leaves about 376, and adding its root below gives the steep answer of about 50.6 degrees.
    const float root = square * square - gravity * (gravity * x * x + 2 * y * square);
    if (root < 0) {
        Log::Info("No Solution");
        return 0;
    }
    return std::atan2(square + std::sqrt(root), gravity * x) * degrees;
}

Vec3 PuntoCercanoEnLinea(Vec3 vA, Vec3 vB, Vec3 vPoint)
{
    const Vec3 direction = (vB - vA).Normalized();
    const float way = (vPoint - vA).Dot(direction);
    if (way <= 0) {
        return vA;
    }
    return way >= (vB - vA).Length() ? vB : vA + direction * way;
}

bool LineToLineIntersection(Vec3 pointA, Vec3 directionA, Vec3 pointB, Vec3 directionB,
                            Vec3& intersectionPoint)
{
    const Vec3 between = pointB - pointA, normal = Cross(directionA, directionB);
    // Lines that pass each other have a gap along their common normal. Parallel ones have almost
    // no normal, and its square is the divisor below.
    const bool isOnePlane = std::abs(between.Dot(normal)) < 0.0001f;
    const bool meets = isOnePlane && normal.SquaredLength() > 0.0001f;
    intersectionPoint = {};
    if (meets) {
        const float way = Cross(between, directionB).Dot(normal) / normal.SquaredLength();
        intersectionPoint = pointA + directionA * way;
    }
    return meets;
}

float AnguloMasCercano(float actual, float nuevo)
{
    // From 350 to 10, the angle 370 is 20 away and wins over 10; with equal distances the new
    // angle stays as given.
    float nearest = nuevo;
    for (const float turned : {nuevo - 360, nuevo + 360}) {
        if (std::abs(turned - actual) < std::abs(nearest - actual)) {
            nearest = turned;
        }
    }
    return nearest;
}

// ---- polygons

Vec2 GetCentroid(std::span<const Vec2> poly)
{
    // Becomes twice the signed area, hence 3 and not 6 in the divisor. Corners named the other way
    // round flip the sign of both sums, which cancels out.
    float area = 0;
    Vec2 sum;
    ForEachEdge(poly, [&](Vec2 corner, Vec2 before) {
        const float part = before.y * corner.x - before.x * corner.y;
        area += part;
        sum += (before + corner) * part;
    });
    return std::abs(area) >= 1e-7f ? sum / (3 * area) : Vec2{};
}

bool PolyContainsPoint(std::span<const Vec2> polyPoints, Vec2 p)
{
    bool isInside = false;
    ForEachEdge(polyPoints, [&](Vec2 corner, Vec2 before) {
        // A corner at exactly p's height counts the same way for both its edges, so a crossing
        // there is not counted twice. Where this holds the two heights differ, so nothing is
        // divided by 0.
        const bool isBeside = (p.y >= corner.y) != (p.y >= before.y);
        if (isBeside && p.x < corner.x + (p.y - corner.y) * (before.x - corner.x) / (before.y - corner.y)) {
            isInside = !isInside;
        }
    });
    return isInside;
}

// ---- orders, times, ratings

int getSortingOrder(float positionY)
{
    return 10000 - static_cast<int>(positionY * 100);
}

int getSortingOrderBase(Vec3 position, float heightSprite)
{
    return getSortingOrder(position.y - heightSprite);
}

float GetTimeLeftPercentage(Date startDate, Date endDate, Date currentDate)
{
    return 1 - GetTimeLapsedPercentage(startDate, endDate, currentDate);
}

float GetTimeLapsedPercentage(Date startDate, Date endDate, Date currentDate)
{
    if (startDate == endDate) {
        return 1;
    }
    const std::chrono::duration<double> all = endDate - startDate, lapsed = currentDate - startDate;
    return static_cast<float>(std::clamp(lapsed / all, 0.0, 1.0));
}

std::array<int, 2> EloCalculator(int localPlayerElo, int opponentElo)
{
    constexpr int points = 20;
    const float expected = 1 / (1 + std::pow(10.0f, static_cast<float>(opponentElo - localPlayerElo) / 400));
    int won = static_cast<int>((1 - expected) * points);
    int lost = static_cast<int>(expected * points);
    // Cutting both shares can lose a point. Against an opponent 400 stronger they are 18 and 1,
    // and the missing point goes to the loss: 18 and 2.
    if (won + lost < points) {
        ++(opponentElo < localPlayerElo ? won : lost);
    }
    return {won, lost};
}

} // namespace Velmora::MathExtra
