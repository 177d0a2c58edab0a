/*
 * Checks the maths helpers with values that can be worked out by hand: ratings, sorting orders,
 * angles, curves, lines, polygons, shares of time and camera projections. Most calls are pure
 * functions on literals; the camera test alone needs an engine, because it opens a scene with two
 * cameras.
 */
#include <vector>

#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"
#include "kernel/utils/MathExtra.h"
#include "support/EngineTest.h"

namespace Velmora::MathExtra {
namespace {

TEST(MathExtra, RatingsOrdersAndAngles)
{
    // Both numbers of a row share 20 points. With 200 rating points between them the stronger
    // player has a 76% chance, so 20 * 0.24 gives 5 and the weaker one 15. Even at a difference of
    // 1000 one point is left for the favourite.
    const std::vector<std::pair<std::pair<int, int>, std::array<int, 2>>> ratings{
        {{1500, 1500}, {10, 10}}, {{1600, 1400}, {5, 15}}, {{1400, 1600}, {15, 5}}, {{1000, 2000}, {19, 1}}};
    for (const auto& [players, points] : ratings) {
        EXPECT_EQ(EloCalculator(players.first, players.second), points) << players.first;
    }
    // A height counts 100 per unit downwards from 10000 and is cut first: 10000 - 345 = 9655. With
    // a base of 2 the height 4.5 counts as 2.5.
    EXPECT_EQ(getSortingOrder(3.456f), 9655);
    EXPECT_EQ(getSortingOrder(-2.5f), 10250);
    EXPECT_EQ(getSortingOrderBase({0, 4.5f, 0}, 2), 9750);
    // The second angle is moved by whole turns until it is nearest to the first, so the result may
    // leave the range from 0 to 360.
    EXPECT_EQ(AnguloMasCercano(350, 10), 370);
    EXPECT_EQ(AnguloMasCercano(10, 350), -10);
    EXPECT_EQ(AnguloMasCercano(0, 180), 180);

    // Starts in the middle and alternates, upper side first, skipping what lies outside. The
    // middle of -3 and 0 is -1.5, cut towards zero to -1. Reversed ends give nothing.
    const std::vector<std::pair<std::pair<int, int>, std::vector<int>>> rows{{{0, 5}, {2, 3, 1, 4, 0, 5}},
                                                                             {{0, 4}, {2, 3, 1, 4, 0}},
                                                                             {{3, 3}, {3}},
                                                                             {{-3, 0}, {-1, 0, -2, -3}},
                                                                             {{1, 0}, {}}};
    for (const auto& [ends, expected] : rows) {
        std::vector<int> numbers;
        for (const int number : NumbersFromCenterToEdge(ends.first, ends.second)) {
            numbers.push_back(number);
        }
        EXPECT_EQ(numbers, expected) << ends.first;
    }
}

TEST(MathExtra, WaysAndLines)
{
    const Vec3 start{0, 1, 0}, end{4, 1, 0};
    EXPECT_EQ(Parabola(start, end, 3, 0), start);
    EXPECT_EQ(Parabola(start, end, 3, 0.5f), (Vec3{2, 4, 0}));
    EXPECT_EQ(Parabola(start, end, 3, 1), end);
    EXPECT_EQ(SemiParabola(start, end, 4, 0.5f), (Vec3{2, 2, 0}));
    // Two angles reach a distance of 10 at speed 20: sin(2a) = 9.81 * 10 / 400 gives about 7.1 or
    // 82.9 degrees, and the steep one is returned. For 100 the sine would be 2.45, so no angle
    // exists and the result is 0.
    EXPECT_NEAR(BallisticPath({}, {10, 0, 0}, 20), 82.9, 0.1) << "it must come down at the end";
    EXPECT_EQ(BallisticPath({}, {100, 0, 0}, 20), 0);

    EXPECT_EQ(PuntoCercanoEnLinea(start, end, {9, 5, 0}), end);
    EXPECT_EQ(PuntoCercanoEnLinea(start, end, {-1, 5, 0}), start);
    EXPECT_EQ(PuntoCercanoEnLinea(start, end, {1, 5, 2}), (Vec3{1, 1, 0}));
    // Filled with sevens to show that parallel lines reset it to zero instead of leaving it alone.
    Vec3 meeting{7, 7, 7};
    EXPECT_FALSE(LineToLineIntersection({}, {1, 0, 0}, {0, 1, 0}, {2, 0, 0}, meeting));
    EXPECT_EQ(meeting, Vec3{});
    EXPECT_TRUE(LineToLineIntersection({}, {1, 0, 0}, {3, 5, 0}, {0, 1, 0}, meeting));
    EXPECT_EQ(meeting, (Vec3{3, 0, 0}));
}

TEST(MathExtra, PolygonsAndTimes)
{
    const std::vector<Vec2> square{{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // The signed area changes its sign with the direction of the corners; the centroid must not.
    const std::vector<Vec2> otherWay(square.rbegin(), square.rend());
    EXPECT_TRUE(PolyContainsPoint(square, {0.5f, 0.5f}));
    EXPECT_FALSE(PolyContainsPoint(square, {1.5f, 0.5f}));
    for (const auto& poly : {square, otherWay}) {
        EXPECT_NEAR(GetCentroid(poly).x, 0.5, 1e-6);
        EXPECT_NEAR(GetCentroid(poly).y, 0.5, 1e-6);
    }
    EXPECT_EQ(GetCentroid({}), Vec2{});

    const auto at = [](int seconds) { return Date(std::chrono::seconds(seconds)); };
    EXPECT_FLOAT_EQ(GetTimeLapsedPercentage(at(10), at(20), at(13)), 0.3f);
    EXPECT_FLOAT_EQ(GetTimeLeftPercentage(at(10), at(20), at(13)), 0.7f);
    // The share is clamped: unclamped, second 99 would give 1 - 89 / 10 = -7.9.
    EXPECT_EQ(GetTimeLeftPercentage(at(10), at(20), at(99)), 0);
    EXPECT_EQ(GetTimeLeftPercentage(at(10), at(10), at(10)), 0) << "all of no time has passed";
}

class MathExtraCameraTest : public EngineTest {};

TEST_F(MathExtraCameraTest, PlacesAndAnglesAreThoseOfTheGivenCamera)
{
    AddWorldTypes(GetEngine().GetTypes());
    Open(
        R"({ "name": "High", "position": [0, 20, 0], "rotation": [90, 0, 0], "Camera": { "orthographicSize": 8 } },
            { "name": "Low", "position": [3, 10, 0], "rotation": [90, 0, 0], "Camera": { "orthographicSize": 4 } })");
    const Camera &high = Find<Camera>("High"), &low = Find<Camera>("Low");
    const auto expect = [](Vec3 place, Vec3 expected) {
        EXPECT_NEAR((place - expected).Length(), 0, 0.001f) << place.x << ' ' << place.y << ' ' << place.z;
    };
    // Both cameras look straight down. The offset (1, 2) is halved because the second one shows
    // half the height, and is then added to its place: 3 + 0.5 and 0 + 1.
    expect(CameraPos2Camera(high, {1, 0, 2}, low), {3.5f, 10, 1});
    expect(GetPointInPlane(high, {330, 600}, {{0, 1, 0}, 5}), {1, 5, 2});
    EXPECT_NEAR(Angle2D(high, {1, 1, 0}), 45, 0.001f);
    EXPECT_NEAR(Angle2D(high, {1, 1, 0}, {}), -135, 0.001f);
}

} // namespace
} // namespace Velmora::MathExtra
