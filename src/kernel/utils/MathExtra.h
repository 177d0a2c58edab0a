#pragma once

#include <algorithm>
#include <array>
#include <chrono>
#include <ranges>
#include <span>

#include "engine/files/Fields.h"

namespace Velmora {
class Camera;
}

/// Geometry, curves and ratings. Heights are y, angles are degrees.
namespace Velmora::MathExtra {

using Date = std::chrono::system_clock::time_point;

/// A level ground. It lies at the height `normal.y` × `distance`.
struct GroundPlane {
    Vec3 normal{0, 1, 0};
    float distance = 0;

    void Describe(Fields& fields) { fields("normal", normal)("distance", distance); }
};

// ---- cameras

/// Between what is right for the camera and the direction; negative for one that leads down.
float Angle2D(const Camera& camera, Vec3 direction);
inline float Angle2D(const Camera& camera, Vec3 from, Vec3 to)
{
    return Angle2D(camera, to - from);
}
/// The place, at the second camera itself, that is seen where the first one sees this place.
Vec3 CameraPos2Camera(const Camera& cameraFrom, Vec3 pos, const Camera& cameraTo);
/// Where the ray's line meets the ground, also behind its origin. Not finite for a ray along the ground.
Vec3 GetPointInPlane(const Ray& ray, const GroundPlane& plane);
Vec3 GetPointInPlane(const Camera& camera, Vec2 pixel, const GroundPlane& plane);

// ---- ways

/// A throw from start to end that is highest in its middle, at t = 0.5.
Vec3 Parabola(Vec3 start, Vec3 end, float height, float t);
/// A quarter as high.
Vec3 SemiParabola(Vec3 start, Vec3 end, float height, float t);
/// The steep angle at which something thrown at this speed comes down at the end; 0 when that is too far.
float BallisticPath(Vec3 start, Vec3 end, float speed);
/// The point between two others that is nearest to a third one.
Vec3 PuntoCercanoEnLinea(Vec3 vA, Vec3 vB, Vec3 vPoint);
/// False when the lines don't meet, or run side by side.
bool LineToLineIntersection(Vec3 pointA, Vec3 directionA, Vec3 pointB, Vec3 directionB,
                            Vec3& intersectionPoint);
/// The new angle, or the same one a turn further or less: whichever is nearest to the present one.
float AnguloMasCercano(float actual, float nuevo);

// ---- polygons

/// The middle of its area, whichever way round its corners are named; (0, 0) without an area.
Vec2 GetCentroid(std::span<const Vec2> poly);
bool PolyContainsPoint(std::span<const Vec2> polyPoints, Vec2 p);

// ---- orders, times, ratings

/// What stands lower is drawn in front.
int getSortingOrder(float positionY);
int getSortingOrderBase(Vec3 position, float heightSprite);

/// From 1 to 0. Between equal dates all time has passed.
float GetTimeLeftPercentage(Date startDate, Date endDate, Date currentDate);
float GetTimeLapsedPercentage(Date startDate, Date endDate, Date currentDate);

/// The points that a victory brings and a defeat costs: 20 in all, more for beating a stronger player.
std::array<int, 2> EloCalculator(int localPlayerElo, int opponentElo);

/// All whole numbers from start to end, from the middle outwards: 2, 3, 1, 4, 0.
inline auto NumbersFromCenterToEdge(int start, int end)
{
    const int center = (start + end) / 2;
    return std::views::iota(0, std::max(2 * (center - start + 1), 0)) |
           std::views::transform(
               [center](int step) { return step % 2 == 0 ? center - step / 2 : center + (step + 1) / 2; }) |
           std::views::filter([end](int number) { return number <= end; });
}

} // namespace Velmora::MathExtra
