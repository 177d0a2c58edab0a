/*
 * Drives the camera service and its kit in a small scene, with simulated fingers and direct calls,
 * and reads back which point of the ground lies in the middle of the view. Place builds the scene
 * and has to come first in a test, since it finds the service that the other helpers use. Fingers
 * and Lift feed the engine's input and then tick, so a gesture has reached the camera before the
 * next line runs. Movements settle over several frames, hence the long ticks before the checks.
 */
#include <set>
#include <tuple>

#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"
#include "support/EngineTest.h"
#include "world/camerakit/CameraKitInstaller.h"
#include "world/camerakit/CameraService.h"

namespace Velmora::CameraManager {
namespace {

using Kit = CameraBounds3d::CameraBounds3d;
using KitZoom = CameraBounds3d::CameraBounds3dZoom;

/// A camera 10 above the ground that sees 10 units from top to bottom: 96 pixels a unit.
class CameraKitTest : public EngineTest {
protected:
    // The arguments are pieces of JSON pasted into the scene, so bounds has to begin with a comma
    // when it isn't empty. kind is pasted in as well, so a test that wants another camera sets it
    // before this call.
    void Place(const std::string& bounds = "", const std::string& camera = R"("orthographicSize": 5)",
               const std::string& angles = "[90, 0, 0]", const std::string& widest = "2")
    {
        AddWorldTypes(GetEngine().GetTypes());
        AddCameraKitTypes(GetEngine().GetTypes());
        Open(R"({ "name": "Low", "position": [-6, 0, -8] }, { "name": "High", "position": [6, 0, 8] },
                { "name": "Eye", "position": [0, 10, 0], "rotation": )" +
             angles + R"(, "Camera": { )" + camera + R"( },
                  ")" +
             kind + R"(": { "Distance": 10 )" + bounds + R"( },
                  "CameraBounds3dZoom": { "minimumZoom": 0.5, "ReducePinchFactor": 100, "maximumZoom": )" +
             widest + R"( },
                  "CameraGameInstaller": { "worldCamera": ".", "worldCameraZoom": "." } })");
        service = &GetEngine()
                       .GetScenes()
                       .FindAny<Kit>()
                       ->Object()
                       .GetScene()
                       ->GetContainer()
                       .Get<ICameraService>();
        service->Initialize();
    }
    // A finger that isn't in down yet is put on the screen, one that is gets moved. Fingers named
    // in one call share a single tick, so the camera sees them change together.
    void Fingers(std::initializer_list<std::pair<int, Vec2>> fingers)
    {
        for (const auto& [finger, pixel] : fingers) {
            if (down.insert(finger).second) {
                GetEngine().GetInput().PutFinger(finger, pixel);
            } else {
                GetEngine().GetInput().MoveFinger(finger, pixel);
            }
        }
        Tick();
    }
    void Lift(int finger, Vec2 pixel)
    {
        down.erase(finger);
        GetEngine().GetInput().LiftFinger(finger, pixel);
        Tick(2);
    }
    void Tick(int count = 1)
    {
        for (int i = 0; i < count; ++i) {
            Frames(1);
            // The test ticks the service itself after each engine frame, with the delta of that
            // frame.
            service->Tick(GetEngine().GetClock().Delta());
        }
    }
    /// The ground in the middle of the view.
    Vec2 Look()
    {
        const Vec3 ground = service->ViewportToWorldPoint({0.5f, 0.5f});
        return {ground.x, ground.z};
    }
    void ExpectLook(Vec2 place, const char* why)
    {
        EXPECT_NEAR(Look().x, place.x, 0.02f) << why;
        EXPECT_NEAR(Look().y, place.y, 0.02f) << why;
    }
    Kit& TheKit() { return service->WorldCamera(); }

    std::string kind = "CameraBounds3d";
    ICameraService* service = nullptr;
    std::set<int> down;
};

TEST_F(CameraKitTest, OneFingerMovesTheGroundAndTwoZoom)
{
    Place();
    Fingers({{1, {200, 400}}});
    // 96 pixels along both axes are one unit each at this size, and the view moves against the
    // finger, to -1, -1.
    Fingers({{1, {296, 496}}});
    Tick(60);
    ExpectLook({-1, -1}, "the ground has stayed under the finger");

    Fingers({{2, {296, 300}}});
    Tick(60);
    const Vec2 before = Look();
    // The gap between the fingers grows from 196 to 246 pixels. Those 50, divided by the
    // ReducePinchFactor of 100, take 0.5 off a zoom of 1, and 5 * 0.5 is 2.5.
    Fingers({{1, {296, 546}}});
    EXPECT_FALSE(TheKit().ListeningEvents()) << "a pinch keeps the view where it is";
    EXPECT_FLOAT_EQ(service->Camera().OrthographicSize(), 2.5f) << "50 pixels wider are half the way in";
    Fingers({{1, {296, 496}}, {2, {296, 300}}});
    EXPECT_FLOAT_EQ(service->Camera().OrthographicSize(), 5);
    // A gap of 6 pixels is 190 less than at the start and would give a zoom of 2.9, but
    // maximumZoom stops it at 2, so the size is 10.
    Fingers({{2, {296, 490}}});
    EXPECT_FLOAT_EQ(service->Camera().OrthographicSize(), 10) << "the widest";
    ExpectLook(before, "only the size has changed");

    Lift(2, {296, 490});
    EXPECT_TRUE(TheKit().ListeningEvents());
    // At size 10 a unit is 48 pixels, so going from 496 to 448 shifts the view by one.
    Fingers({{1, {296, 448}}});
    Tick(60);
    ExpectLook(before + Vec2{0, 1}, "the finger that stays goes on from where it is");
    Lift(1, {296, 448});
    Tick(120);
    EXPECT_EQ(TheKit().Status(), Kit::enumStatus::NONE);
}

TEST_F(CameraKitTest, TheViewGlidesOnAndStaysInsideItsLimits)
{
    // Tilted by 60 degrees, so that the lower and the upper limit can push it.
    Place(R"(, "lowerBound": "Low", "upperBound": "High")", R"("orthographicSize": 5)", "[60, 0, 0]");
    Fingers({{1, {200, 400}}});
    Fingers({{1, {230, 400}}});
    Fingers({{1, {260, 400}}});
    Lift(1, {260, 400});
    EXPECT_EQ(TheKit().Status(), Kit::enumStatus::INTERTIA);
    const float atRelease = Look().x;
    Tick(20);
    EXPECT_LT(Look().x, atRelease - 0.1f);
    Tick(200);
    EXPECT_EQ(TheKit().Status(), Kit::enumStatus::NONE);

    // The view is 5.625 wide and 10 high, which covers 11.547 of the tilted ground.
    for (const auto& [way, edge] : {std::pair(Vec2{90, 0}, Vec2{3.1875f, 2.2265f}),
                                    std::pair(Vec2{-90, 0}, Vec2{-3.1875f, -2.2265f})}) {
        // Both axes are pushed by 90, far past the limits, and with the sign turned because the
        // view moves against the movement. Half a view stays between its middle and the marker: 6
        // - 5.625 / 2 = 3.1875 and 8 - 11.547 / 2 = 2.2265.
        for (int i = 0; i < 3; ++i) {
            TheKit().ApplyMovement({-way.x, -way.x});
            Tick(60);
        }
        ExpectLook(edge, "a marker lies on the edge of the view");
    }
    service->SetLimits(nullptr, nullptr);
    TheKit().ApplyMovement({30, 0});
    Tick(120);
    EXPECT_LT(Look().x, -30);
}

TEST_F(CameraKitTest, WallsKeepTheCameraItselfBetweenThem)
{
    kind = "CameraInsideVolume3d";
    Place(R"(, "leftPlane": "Low", "bottomPlane": "Low", "rightPlane": "High", "topPlane": "High")",
          R"("orthographicSize": 5)", "[60, 0, 0]");
    for (const float side : {1.0f, -1.0f}) {
        TheKit().ApplyMovement({-30 * side, -30 * side});
        Tick(90);
        // The camera object is measured here, not the ground it looks at, so the size of the view
        // takes nothing off the 6 and the 8.
        const Vec3 place = TheKit().Object().Position();
        EXPECT_NEAR(place.x, 6 * side, 0.02f);
        EXPECT_NEAR(place.z, 8 * side, 0.02f);
    }
}

TEST_F(CameraKitTest, TheServiceLeadsTheView)
{
    Place("", R"("fieldOfView": 60)", "[45, 0, 0]");
    bool hasArrived = false;
    const auto go = [&](Vec3 place, float duration) {
        // The coroutine captures nothing and gets what it needs as parameters, which are copied
        // into its frame. Captures would die with the lambda when go returns, while the routine
        // may still be waiting.
        const auto way = [](ICameraService* camera, Vec3 to, float seconds, bool* arrived) -> Routine {
            *arrived = co_await camera->CenterOn(to, seconds);
        };
        GetEngine().GetContainer().Get<Routines>().Start(TheKit(),
                                                         way(service, place, duration, &hasArrived));
    };
    go({3, 0, 4}, 0);
    EXPECT_TRUE(std::exchange(hasArrived, false)) << "at once";
    ExpectLook({3, 4}, "the point lies in the middle");
    go({-3, 0, 0}, 1);
    EXPECT_FALSE(TheKit().ListeningEvents());
    Seconds(0.5);
    // Starts halfway through the trip before it. A tenth of a second later this one still has 0.9
    // to go, so a flag set by then comes from the first.
    go({0, 0, 8}, 1);
    Seconds(0.1);
    EXPECT_TRUE(std::exchange(hasArrived, false)) << "who was overtaken waits no longer";
    Seconds(1.2);
    EXPECT_TRUE(hasArrived);
    EXPECT_TRUE(TheKit().ListeningEvents());
    ExpectLook({0, 8}, "the later one counts");

    // What is asked for is held between 0 and 1, the ends of the zoom range, so the Distance of 10
    // becomes 10 * 2 = 20 or 10 * 0.5 = 5.
    for (const auto& [asked, zoom, distance] :
         {std::tuple(1.5f, 1.0f, 20.0f), std::tuple(-1.0f, 0.0f, 5.0f)}) {
        service->ZoomTo(asked, 0.2f);
        Seconds(0.4);
        EXPECT_EQ(service->WorldCameraZoom()->ZoomFactor(), zoom);
        EXPECT_FLOAT_EQ(TheKit().Distance, distance);
    }
    service->WorldCameraZoom()->ApplyZoomTween(0.5f, 0.2f);
    Seconds(0.4);
    EXPECT_FLOAT_EQ(service->WorldCameraZoom()->ZoomFactor(), 0.5f);
    ExpectLook({0, 8}, "zooming keeps the place");

    SceneObject& element = *GetEngine().GetScenes().Find("High");
    // behind is how far the camera still is from its target position after 180 ticks: 4 for an
    // element on the ground, 1.6 for one that is 2 units up.
    for (const auto& [height, behind] : {std::pair(0.0f, 4.0f), std::pair(2.0f, 1.6f)}) {
        element.SetPosition({6, height, 8});
        service->LockOnElement(element);
        Tick(180);
        const Vec3 center = TheKit().GetCameraTargetPosition(element.Position());
        EXPECT_NEAR((TheKit().Object().Position() - center).Length(), behind, 0.05f) << height;
    }
    service->Unlock();
    EXPECT_TRUE(TheKit().ListeningEvents());
}

TEST_F(CameraKitTest, AViewWithoutGroundAndAZoomWithoutRangeStayAsTheyAre)
{
    // An angle of 0 looks level, so the middle of the view meets no ground. A maximumZoom of 0.5
    // equals the minimum, which leaves no range.
    Place("", R"("orthographicSize": 5)", "[0, 0, 0]", "0.5");
    const Vec3 place = TheKit().Object().Position();
    EXPECT_EQ(TheKit().SetCameraPosition({1, 2, 3}), place);
    service->CenterOnPoint({5, 0, 5}, 1, 0);
    EXPECT_EQ(TheKit().Object().Position(), place);

    Fingers({{1, {200, 400}}, {2, {200, 600}}});
    Fingers({{1, {200, 300}}});
    EXPECT_TRUE(TheKit().ListeningEvents()) << "two fingers that can't zoom keep nobody from swiping";
    EXPECT_EQ(service->WorldCameraZoom()->ZoomFactor(), 0);
}

} // namespace
} // namespace Velmora::CameraManager
