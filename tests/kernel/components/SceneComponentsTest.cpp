/*
 * Exercises scene components in a running engine: objects are opened from JSON, frames pass, and
 * the effect is read from rotations, camera state, screen pixels or the clipboard. The fixture
 * writes the shared assets and registers the component types first, because the scenes opened
 * later name both. Most components act by themselves as frames pass, while operations such as a
 * snapshot or a copy are called by name.
 */
#include "engine/Device.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiTypes.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"
#include "kernel/components/SceneComponents.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class SceneComponentsTest : public EngineTest {
protected:
    SceneComponentsTest()
    {
        UseAssets();
        Write("texture.jsonc", R"({ "RenderTexture": {} })");
        Write("blue.jsonc", R"({ "Material": { "color": "#0000FF" } })");
        AddSceneComponents(GetEngine().GetTypes());
        AddWorldTypes(GetEngine().GetTypes());
        AddUiTypes(GetEngine().GetTypes());
    }
    SceneObject& Object(const char* name) { return *GetEngine().GetScenes().Find(name); }
    // Offers one request to each component of the object and calls what was found only after the
    // loop. The name has to match an operation of one of them, as the result is called without a
    // check.
    void Call(const char* object, const char* operation)
    {
        Operations operations(operation);
        for (const auto& component : Object(object).Components()) {
            component->Offer(operations);
        }
        operations.Found()();
    }
};

TEST_F(SceneComponentsTest, ABillboardFacesTheCamera)
{
    Open(
        R"({ "name": "Sign", "position": [0, 0, 5], "Billboard": {} }, { "name": "Post", "Billboard": { "onlyRotateAroundY": true } })");
    Frames(2);
    EXPECT_EQ(Object("Sign").LocalAngles(), Vec3{}) << "there is no camera yet";
    Open(R"({ "name": "Camera", "position": [5, 0, 5], "Camera": {} })");
    Frames(1);
    // The camera is 5 to the right of Sign at the same height and depth, so the way to it is
    // exactly +x.
    EXPECT_NEAR(Object("Sign").Forward().x, 1, 1e-5);
    // Without its height the camera is at (3, 0, 0) as seen from Post, which again gives +x; a
    // tilt towards the height of 9 would make x smaller.
    Object("Camera").SetPosition({3, 9, 0});
    Frames(1);
    EXPECT_NEAR(Object("Post").Forward().x, 1, 1e-5) << "it stays upright";
    // Straight above, nothing is left once the height is dropped, so there is no direction to turn
    // to and the last rotation has to stay.
    Object("Camera").SetPosition({0, 9, 0});
    Frames(1);
    EXPECT_NEAR(Object("Post").Forward().x, 1, 1e-5) << "from above there is no better side";
}

TEST_F(SceneComponentsTest, ASnapshotIsDrawnForAMoment)
{
    Open(
        R"({ "name": "Camera", "Camera": {}, "SnapshotCamera": { "resolutionDownsampling": 7, "targetTexture": "texture" } })");
    Camera& camera = Find<Camera>("Camera");
    // The texture's asset gives no size, so this one results from the downsampling.
    EXPECT_EQ(camera.Target()->size, (Vec2Int{154, 274}));
    EXPECT_FALSE(camera.IsEnabled());
    Frames(1);
    Call("Camera", "TakeSnapshot");
    Frames(1);
    EXPECT_TRUE(camera.IsEnabled()) << "one frame is drawn";
    Frames(1);
    EXPECT_FALSE(camera.IsEnabled());
}

TEST_F(SceneComponentsTest, AnImageEffectRecolorsWhatItsCameraShows)
{
    Open(
        R"({ "name": "Camera", "position": [0, 9, 0], "rotation": [90, 0, 0], "Camera": {}, "CameraImageEffect": { "EffectMaterial": "blue" } },
        { "SpriteRenderer": { "sprite": "square", "size": [2, 2] } },
        { "name": "Menu", "Canvas": {}, "children": [{ "rect": { "size": [40, 40] }, "Image": { "sprite": "square" } }] })");
    // Draws a frame before reading, so each call sees the latest state. The second point lies on
    // the menu's image, the first 40 pixels beside it, where only the sprite shows.
    const auto colors = [this] {
        Frames(1);
        const Screen& screen = GetEngine().GetScreen();
        return std::pair(screen.ColorAt({230, 480}), screen.ColorAt({270, 480}));
    };
    constexpr Color white{1, 1, 1, 1}, blue{0, 0, 1, 1};
    EXPECT_EQ(colors(), std::pair(blue, white)) << "menus keep their colours";
    // The effect stands last in the camera's JSON, and this relies on the components keeping that
    // order.
    Object("Camera").Components().back()->SetEnabled(false);
    EXPECT_EQ(colors(), std::pair(white, white));
}

TEST_F(SceneComponentsTest, ChanceFingersAndTheClipboard)
{
    Open(
        R"({ "name": "Any", "RandomVisual": { "_visuals": ["One", "Two"] }, "children": [{ "name": "One" }, { "name": "Two" }] },
        { "name": "None", "RandomVisual": {} }, { "name": "Globe" },
        { "name": "Canvas", "Canvas": {}, "children": [
            { "name": "Area", "Image": {}, "RotateTargetByTouch": { "target": "Globe" } },
            { "name": "Words", "Label": { "text": "Hello" }, "CopyToClipboard": { "_richTextLabel": "Words" } }] })");
    // Chance decides which of the two is shown, so the test asks only that exactly one is active.
    EXPECT_NE(Object("Any").FindBelow("One")->IsActive(), Object("Any").FindBelow("Two")->IsActive());
    Press({});
    Move({60, 40});
    Lift({60, 40});
    EXPECT_NEAR(Object("Globe").LocalAngles().y, -30, 1e-3) << "a degree for each pixel";
    Call("Words", "Copy");
    EXPECT_EQ(GetEngine().GetDevice().Clipboard(), "Hello");
}

} // namespace
} // namespace Velmora
