/*
 * Plays fingers and mouse buttons on buttons in small canvases and compares the callbacks they
 * fire, in order, as one string. The fixture hooks a single listener to the four events of a
 * button, and a test then presses, moves, lifts or lets time pass and reads the record. Reading
 * empties the record, so an expectation covers what happened since the previous reading, and
 * events that are of no interest have to be read away first. Scale, pixel colours, sounds and list
 * position are checked where the callbacks can't tell the result.
 */
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "support/MenuTest.h"
#include "ui/framework/ToggleButton.h"

namespace Velmora::UI {
namespace {

/// Writes down what the button tells.
class Ear : public Tracked {
public:
    void Clicked() { heard += "click "; }
    void Started() { heard += "start "; }
    void LetGo() { heard += "letGo "; }
    void Released() { heard += "released "; }
    void Changed(bool isOn) { heard += isOn ? "on " : "off "; }
    std::string heard;
};

class BaseButtonTest : public MenuTest {
protected:
    // The scene must be open already, because the button is looked up by name. All four events
    // write into the same string, which is what makes their order testable.
    BaseButton& Listen(const char* name)
    {
        BaseButton& button = Find<BaseButton>(name);
        button.Initialize();
        button.onClick.Add({&ear, &Ear::Clicked});
        button.onClickStarted.Add({&ear, &Ear::Started});
        button.onClickReleasedImmediately.Add({&ear, &Ear::LetGo});
        button.onClickReleased.Add({&ear, &Ear::Released});
        return button;
    }
    // Hands over the record and leaves an empty one behind in a single step.
    std::string Take() { return std::exchange(ear.heard, {}); }
    // Presses and lifts in the middle of the canvas, where the buttons here lie. The result also
    // contains whatever was heard before and not yet taken.
    std::string Tap()
    {
        Press({});
        Lift({});
        return Take();
    }
    Ear ear;
};

// With a size of 200 the button reaches 100 to each side of its middle: a finger at 80 is still on
// it, one at 300 is not.
constexpr const char* plainButton =
    R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "Button", "rect": { "size": [200, 200] }, "Image": {}, "BaseButton": {} }] })";
constexpr const char* buttonInList =
    R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "List", "rect": { "size": [400, 400] }, "ScrollView": {}, "children": [
        { "name": "Content", "rect": { "size": [400, 1000] }, "children": [
            { "name": "Button", "rect": { "size": [200, 200] }, "Image": {}, "BaseButton": {} }] }] }] })";

TEST_F(BaseButtonTest, AClickIsAPressAndAReleaseInside)
{
    Open(plainButton);
    BaseButton& button = Listen("Button");
    EXPECT_EQ(Tap(), "start letGo click letGo ") << "a finger that is lifted leaves, too";
    EXPECT_EQ(sounds.played, "click ");
    Seconds(0.25);
    EXPECT_EQ(Take(), "released ") << "when it has sprung back";

    Press({});
    Move({80, 0});
    Lift({80, 0});
    EXPECT_EQ(Take(), "start letGo click letGo ") << "outside of lists a finger may wander";
    Seconds(0.25);
    // Drops the "released" of this press, which would otherwise stand in front of the next
    // "start".
    Take();

    Press({});
    Move({300, 0});
    EXPECT_EQ(Take(), "start letGo ");
    Move({0, 0});
    Lift({0, 0});
    // Looks just for the click, since how often the finger's coming and going is told doesn't
    // matter here.
    EXPECT_EQ(Take().find("click"), std::string::npos) << "who left doesn't click by coming back";

    Press({});
    // The lock comes between press and lift. What that lift tells is thrown away, so the next tap
    // shows a locked button from its beginning: no "start" and no "click".
    button.SetInteractable(false);
    Lift({});
    Take();
    EXPECT_EQ(Tap(), "letGo ") << "a locked button can't be clicked";
    button.SetInteractable(true);
    Press({});
    // The finger is still down when the object goes inactive, so this must end the press without a
    // click.
    button.Object().SetActive(false);
    EXPECT_EQ(Take(), "start letGo ") << "a button that vanishes was not clicked";
}

TEST_F(BaseButtonTest, AButtonThatVanishedWhileItWasDraggedCanBeClickedAgain)
{
    Open(
        R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "Button", "rect": { "size": [200, 200] }, "Image": {},
        "BaseButton": { "_forceDragDetection": true } }] })");
    BaseButton& button = Listen("Button");
    Press({});
    Move({50, 0});
    // The button goes while the drag is under way, and the finger is lifted before it is back. If
    // the drag were still remembered afterwards, the "click" would be missing from the last tap.
    button.Object().SetActive(false);
    Lift({50, 0});
    button.Object().SetActive(true);
    Take();
    EXPECT_EQ(Tap(), "start letGo click letGo ");
}

TEST_F(BaseButtonTest, OnlyTheLeftButtonOfAMouseClicks)
{
    Open(plainButton);
    Listen("Button");
    // Buttons 1 and 2 must leave the record empty, which also means that the "released" of the
    // left click isn't heard within these few frames.
    for (const int button : {0, 1, 2}) {
        GetEngine().GetInput().PressButton(button, Pixel({}));
        Frames(2);
        GetEngine().GetInput().ReleaseButton(button, Pixel({}));
        Frames(2);
        EXPECT_EQ(Take(), button == 0 ? "start letGo click letGo " : "");
    }
}

TEST_F(BaseButtonTest, AButtonThatCantBeUsedShowsWhy)
{
    Open(R"({ "name": "Canvas", "Canvas": {}, "children": [
        { "name": "Button", "rect": { "size": [200, 200] }, "Image": { "sprite": "square" },
          "BaseButton": { "_refusal": "Price", "_changeMaterial": true, "_disabledMaterial": "blue" },
          "children": [{ "name": "Price", "rect": { "size": [50, 50] } }] }] })");
    BaseButton& button = Listen("Button");
    // Looks 0.05 seconds after the tap, while a refusal would still be turning the price, then
    // waits half a second so that the next call starts with the price at rest. The tap empties the
    // record as well.
    const auto turnsPrice = [&] {
        Tap();
        Seconds(0.05);
        const bool isTurned = button.Object().FindBelow("Price")->LocalAngles().z != 0;
        Seconds(0.5);
        return isTurned;
    };
    // Reads the drawn pixel, so the material has to arrive on the screen and not just in a field.
    const auto color = [&] { return GetEngine().GetScreen().ColorAt({240, 480}); };
    EXPECT_FALSE(turnsPrice());
    EXPECT_EQ(color(), (Color{1, 1, 1, 1}));
    // The filter holds the button back by its name, without SetInteractable. The look must follow
    // within one frame, in both directions.
    filter.heldBack = "Button";
    Frames(1);
    EXPECT_EQ(color(), (Color{0, 0, 1, 1})) << "looks switched off";
    filter.heldBack.clear();
    Frames(1);
    EXPECT_EQ(color(), (Color{1, 1, 1, 1}));
    button.SetInteractable(false);
    EXPECT_TRUE(turnsPrice());
    EXPECT_EQ(color(), (Color{0, 0, 1, 1}));
    // One sound for each of the two taps: the usable button clicks, the locked one reports an
    // error. Being held back by the filter makes no sound by itself.
    EXPECT_EQ(sounds.played, "click error ");
}

TEST_F(BaseButtonTest, InAListAFarMovementScrollsInsteadOfClicking)
{
    struct Case {
        float movement; // in pixels
        const char* heard;
    };
    // The limit lies between the two cases: 19 pixels still click, 20 scroll. A pixel is two
    // canvas units here, so the finger moves 38 or 40 units. Both stay well inside the button,
    // which reaches 100 units, so it is the scrolling that takes the click away and not the
    // leaving.
    for (const Case& test : {Case{19, "start letGo click letGo "}, Case{20, "start letGo letGo "}}) {
        Scene& scene = Open(buttonInList);
        Listen("Button");
        const SceneObject& content = *scene.Find("Content");
        const Vec3 before = content.LocalPosition();
        Press({});
        Move({0, test.movement * 2});
        Lift({0, test.movement * 2});
        EXPECT_EQ(Take(), test.heard) << test.movement;
        // The list has to stay exactly where it was as long as the movement counts as a click.
        EXPECT_EQ(content.LocalPosition() == before, test.movement < 20);
        // The next case opens the same names again. The old scene must be gone by then, or the
        // lookup could meet its button.
        GetEngine().GetScenes().UnloadInBackground(scene.Name());
        Frames(2);
    }
}

TEST_F(BaseButtonTest, APressShowsInTheNextFrameAndSpringsBack)
{
    Open(plainButton);
    const SceneObject& object = Listen("Button").Object();
    Press({});
    Frames(1);
    EXPECT_LT(object.LocalScale().x, 1);
    Seconds(0.25);
    // While the finger rests on it, the button settles at 95 percent of its size.
    EXPECT_FLOAT_EQ(object.LocalScale().x, 0.95f);
    Lift({});
    float largest = 0;
    // The spring goes beyond the full size for a moment, so the largest scale is gathered frame by
    // frame. After these 14 frames the scale must be back at 1.
    for (int frame = 0; frame < 14; ++frame) {
        Frames(1);
        largest = std::max(largest, object.LocalScale().x);
    }
    EXPECT_GT(largest, 1.01f);
    EXPECT_FLOAT_EQ(object.LocalScale().x, 1);
}

TEST_F(BaseButtonTest, ASwitchTellsOnlyWhatThePlayerChanged)
{
    Open(
        R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "Switch", "rect": { "size": [200, 200] }, "Image": {},
              "ToggleButton": { "_onContent": "On", "_offContent": "Off", "_isOn": true }, "children": [{ "name": "On" }, { "name": "Off" }] }] })");
    ToggleButton& toggle = Find<ToggleButton>("Switch");
    toggle.Initialize();
    toggle.Initialize(); // still one switch for each click
    toggle.OnValueChanged.Add({&ear, &Ear::Changed});
    // Shows the content that fits the value. The test tells which one is visible by whether the
    // lookup finds it, as a hidden object isn't found.
    toggle.Refresh();
    EXPECT_TRUE(GetEngine().GetScenes().Find("On"));
    EXPECT_FALSE(GetEngine().GetScenes().Find("Off"));
    EXPECT_EQ(Tap(), "off ");
    EXPECT_TRUE(GetEngine().GetScenes().Find("Off"));
    // Code sets the value here, so the switch changes without telling its listeners.
    toggle.UpdateSwitch(true);
    EXPECT_EQ(Take(), "");
    // After this a tap no longer turns the switch, so the listener that is still attached hears
    // nothing.
    toggle.Dispose();
    EXPECT_EQ(Tap(), "");
}

} // namespace
} // namespace Velmora::UI
