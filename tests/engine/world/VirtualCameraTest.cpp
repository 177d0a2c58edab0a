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
    const auto look = [&](const char* name, float seconds) {
        close.SetActive(name == std::string("Close"));
        eye.Get<CameraBrain>()->UpdateCamera(seconds);
        return Vec2{eye.Position().x, scene.Find("Over")->Get<Camera>()->OrthographicSize()};
    };
    EXPECT_EQ(look("Far", 0.1f), Vec2(0, 7));
    EXPECT_EQ(look("Close", 0.25f), Vec2(2, 5));
    EXPECT_EQ(look("Close", 0.25f), Vec2(4, 3));
    EXPECT_EQ(look("Far", 0.5f), Vec2(0, 7));
    camera.SetOrthographicSize(6);
    EXPECT_EQ(look("Far", 0.5f), Vec2(0, 6)) << "others may zoom";
    scene.Find("Far")->SetPosition({8, 0, 0});
    eye.Get<CameraBrain>()->Glide();
    EXPECT_EQ(look("Far", 0.25f), Vec2(4, 6));
    EXPECT_EQ(look("Far", 0.25f), Vec2(8, 6));
}

} // namespace
} // namespace Velmora
