/*
 * Checks how a camera takes its place and zoom from virtual cameras. The brain goes through its
 * list in order and follows the first active one; a virtual camera without a size leaves the
 * camera its own. The tests switch the closer one on and off and pass time by calling UpdateCamera
 * with a number of seconds, so the results do not hang on frames.
 */
#include "engine/world/Camera.h"
#include "engine/world/VirtualCamera.h"
#include "engine/world/WorldTypes.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class VirtualCameraTest : public EngineTest {};

TEST_F(VirtualCameraTest, TheCameraGlidesToACloserLookAndBack)
{
    AddWorldTypes(GetEngine().GetTypes());
    Scene& scene = Open(R"(
        { "name": "Eye", "Camera": { "orthographicSize": 7 }, "CameraBrain": { "cameras": ["Close", "Far"] } },
        { "name": "Over", "Camera": { "sameView": "Eye" } },
        { "name": "Far", "VirtualCamera": {} },
        { "name": "Close", "position": [4, 0, 0], "VirtualCamera": { "orthographicSize": 3 } })");
    const SceneObject& eye = *scene.Find("Eye");
    SceneObject& close = *scene.Find("Close");
    auto& camera = *eye.Get<Camera>();
    auto& brain = *eye.Get<CameraBrain>();
    const auto look = [&](const char* name, float seconds) {
        close.SetActive(name == std::string("Close"));
        brain.UpdateCamera(seconds);
        return Vec2{eye.Position().x, scene.Find("Over")->Get<Camera>()->OrthographicSize()};
    };
    EXPECT_EQ(look("Far", 0.1f), Vec2(0, 7));
    // Half of the half-second way is done: x, going from 0 to 4, is at 2, and the size, going from
    // 7 to 3, is at 5.
    EXPECT_EQ(look("Close", 0.25f), Vec2(2, 5));
    EXPECT_EQ(look("Close", 0.25f), Vec2(4, 3));
    EXPECT_EQ(look("Far", 0.5f), Vec2(0, 7));
    camera.SetOrthographicSize(6);
    EXPECT_EQ(look("Far", 0.5f), Vec2(0, 6)) << "others may zoom";
    scene.Find("Far")->SetPosition({8, 0, 0});
    brain.Glide(1);
    EXPECT_EQ(look("Far", 0.5f), Vec2(4, 6));
    EXPECT_EQ(look("Far", 0.5f), Vec2(8, 6));
    EXPECT_EQ(look("Close", 0.5f), Vec2(4, 3));
    // The next glide starts while the size is still between 3 and 6. The camera must end at its
    // own 6, not at the size it had on the way.
    look("Far", 0.1f);
    brain.Glide(1);
    EXPECT_EQ(look("Far", 1), Vec2(8, 6)) << "also when it is called again on the way";
}

TEST_F(VirtualCameraTest, WithoutAWayTheCloserLookIsThereAtOnce)
{
    AddWorldTypes(GetEngine().GetTypes());
    Scene& scene = Open(R"(
        { "name": "First", "Camera": { "orthographicSize": 7 }, "CameraBrain": { "cameras": ["Close"] } },
        { "name": "Cut", "Camera": { "orthographicSize": 7 },
          "CameraBrain": { "cameras": ["Closer", "Far"], "blendTime": 0 } },
        { "name": "Far", "VirtualCamera": {} },
        { "name": "Closer", "VirtualCamera": { "orthographicSize": 2 } },
        { "name": "Close", "VirtualCamera": { "orthographicSize": 3 } })");
    const auto look = [&](const char* name) {
        scene.Find(name)->Get<CameraBrain>()->UpdateCamera(0.1f);
        return scene.Find(name)->Get<Camera>()->OrthographicSize();
    };
    // On its first update the brain has no earlier look to glide from, so 0.1 seconds are enough.
    EXPECT_EQ(look("First"), 3);
    scene.Find("First")->Get<Camera>()->SetOrthographicSize(5);
    EXPECT_EQ(look("First"), 5) << "others may zoom";
    SceneObject& closer = *scene.Find("Closer");
    for (const bool isClose : {false, true, false}) {
        closer.SetActive(isClose);
        EXPECT_EQ(look("Cut"), isClose ? 2 : 7);
    }
}

} // namespace
} // namespace Velmora
