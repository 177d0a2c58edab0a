/*
 * Drives three small widgets through their states: a popup that follows an object, a row of page
 * dots, and a joystick that shares the screen with a button in the world. Each has a fixture that
 * builds its scene from JSON and a listener that writes calls into a string, which is emptied on
 * reading. Many checks look at a widget in the middle of an animation, because turning round,
 * following and handing over between two pictures can go wrong there without showing at the end.
 */
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "support/MenuTest.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/InfoPopupWidget.h"
#include "ui/framework/Joystick.h"
#include "ui/framework/Paginator.h"

namespace Velmora::UI {
namespace {

// ---- popup

class Bubble : public InfoPopupWidget<std::string> {
public:
    // The hooks below append to this in the order in which the base class calls them, so a hook
    // that is missing or called twice shows up in the string.
    std::string calls;

private:
    void PreShow() override { calls += "preShow "; }
    void PostShow() override { calls += "postShow "; }
    void PreHide() override { calls += "preHide "; }
    void PostHide() override { calls += "postHide "; }
};

class InfoPopupTest : public MenuTest {
protected:
    InfoPopupTest()
    {
        // The type must be known before the scene that names it is opened.
        GetEngine().GetTypes().Add<Bubble>();
        Open(R"({ "name": "Canvas", "Canvas": {}, "children": [
            { "name": "Point", "rect": { "size": [10, 10], "position": [100, 0] } },
            { "name": "Bubble", "active": false, "rect": { "size": [200, 100] }, "CanvasGroup": { "alpha": 0 },
              "Bubble": { "_screenOffsetPos": [0, 80], "_shouldFollow": true } }] })");
        // The popup starts inactive, so it is reached through the active canvas above it.
        bubble = GetEngine().GetScenes().Find("Canvas")->FindBelow("Bubble")->Get<Bubble>();
        point = GetEngine().GetScenes().Find("Point");
        bubble->SetData("words");
        bubble->Initialize();
    }
    // The popup is ticked by hand after each frame, and without that it would neither animate nor
    // follow. Times are rounded to frames at 60 a second: 0.02 seconds are 1 frame, 0.05 are 3 and
    // 0.1 are 6.
    void Pass(double seconds)
    {
        for (int i = 0; i < std::lround(seconds * 60); ++i) {
            Frames(1);
            bubble->Tick(1.0f / 60);
        }
    }
    Vec2 Place() const { return bubble->Object().Rect()->AnchoredPosition(); }
    float Scale() const { return bubble->Object().LocalScale().x; }
    std::string Take() { return std::exchange(bubble->calls, {}); }

    Ref<Bubble> bubble;
    Ref<SceneObject> point;
};

TEST_F(InfoPopupTest, ComesFollowsGoesAndTurnsRound)
{
    bubble->Hide();
    Pass(0.1);
    EXPECT_EQ(Take(), "") << "there is nothing to hide";

    bubble->Show(*point);
    Pass(0.05);
    EXPECT_TRUE(bubble->Object().IsActive() && bubble->IsVisible() && bubble->IsTransitioningToVisible());
    // The point at (100, 0) plus the offset (0, 80) from the scene.
    EXPECT_EQ(Place(), (Vec2{100, 80}));
    EXPECT_GT(bubble->Object().Get<CanvasGroup>()->Alpha(), 0);
    Pass(0.2);
    EXPECT_EQ(Take(), "preShow postShow ");
    EXPECT_EQ(Scale(), 1);
    EXPECT_FALSE(bubble->IsTransitioning());

    point->Rect()->SetAnchoredPosition({-60, 20});
    Pass(0.02);
    // Again the point plus the offset: (-60, 20) and (0, 80).
    EXPECT_EQ(Place(), (Vec2{-60, 100})) << "it stays on what moves";
    // Showing what is already visible calls no hook. The next reading proves it, as it begins with
    // "preHide".
    bubble->Show();
    Pass(0.1);
    EXPECT_EQ(Place(), (Vec2{-60, 100})) << "where it is";

    bubble->Hide();
    Pass(0.1);
    const float reached = Scale();
    // Half way through hiding, the scale lies between its hidden size of 0.25 and 1.
    EXPECT_TRUE(reached > 0.25f && reached < 1) << reached;
    bubble->Show(point->Position(), Vec2{0, -50});
    Pass(0.02);
    EXPECT_GE(Scale(), reached) << "it turns round where it stands";
    Pass(0.2);
    // There is no "postHide", because the hiding was broken off before its end.
    EXPECT_EQ(Take(), "preHide preShow postShow ");

    bubble->Hide();
    Pass(0.2);
    EXPECT_EQ(Take(), "preHide postHide ");
    EXPECT_FALSE(bubble->Object().IsActive() || bubble->IsVisible());
    const Vec2 left = Place();
    point->Rect()->SetAnchoredPosition({0, 0});
    Pass(0.02);
    EXPECT_EQ(Place(), left) << "once hidden it follows nobody";

    bubble->Show(*point);
    Pass(0.05);
    // Comes while the popup is still growing. It must jump to the hidden state and drop the
    // animation, so that nothing is left running.
    bubble->HideInstantly();
    EXPECT_EQ(Scale(), 0.25f);
    EXPECT_EQ(bubble->Object().Get<CanvasGroup>()->Alpha(), 0);
    EXPECT_FALSE(bubble->Object().IsActive() || bubble->IsVisible() || bubble->IsTransitioning());
}

// ---- dots

class Turned : public Tracked, public IPageIndicatorEventsListener {
public:
    // Writes the step as "previous>page", with "none" when no page was selected before.
    void OnPageChanged(int page, std::optional<int> previous) override
    {
        heard += previous ? std::to_string(*previous) : "none";
        heard += ">" + std::to_string(page) + " ";
    }
    std::string heard;
};

class PaginatorTest : public MenuTest {
protected:
    // The argument is the bare word true or false, as it is put into the JSON without quotation
    // marks. The dot is an inactive template, of which the pool shows five, so pages run from 0 to
    // 4.
    PaginatorWidget& Make(const std::string& isCyclic)
    {
        Open(R"({ "name": "Canvas", "Canvas": {}, "children": [
            { "name": "Dot", "active": false, "rect": { "size": [60, 60] }, "PageIndicatorWidget": { "_selectionAnimation": "." },
              "PageIndicatorScaleAnimation": { "_selected": "Large", "_unselected": "Small" }, "children": [
                { "name": "Small", "rect": { "size": [20, 20] }, "Image": {} },
                { "name": "Large", "rect": { "size": [40, 40] }, "Image": {} }] },
            { "name": "Dots", "CanvasGroup": {}, "PageIndicatorWidgetPool": { "_template": "Dot" },
              "PaginatorWidget": { "_pageIndicatorWidgetsPool": ".", "_canvasGroup": ".", "_enableCyclicSelection": )" +
             isCyclic + " } }] }");
        auto& dots = Find<PaginatorWidget>("Dots");
        dots.Initialize();
        dots.ShowPageIndicators(5);
        return dots;
    }
    // Searches below one dot, since each dot has parts of the same names.
    SceneObject& Part(int page, const char* name)
    {
        return *Find<PageIndicatorWidgetPool>("Dots").GetPageIndicator(page)->Object().FindBelow(name);
    }
    std::string Take() { return std::exchange(turned.heard, {}); }
    Turned turned;
};

TEST_F(PaginatorTest, TurnsRoundAndRoundOrStopsAtTheEnds)
{
    PaginatorWidget& dots = Make("true");
    // Happens before the listener is set and is then taken back, so the first step heard has to
    // start from "none".
    dots.Select(1);
    dots.ResetSelectedPage();
    dots.SetListener(&turned);
    dots.SelectNextPage();
    EXPECT_EQ(Take(), "") << "beside nothing there is nothing";
    // The second 2 changes nothing, and 5 and -1 lie outside of the pages 0 to 4. That leaves
    // none>2 and 2>4. From the last page the next one is 0, and from there the previous one is 4
    // again.
    for (const int page : {2, 2, 5, -1, 4}) {
        dots.Select(page);
    }
    dots.SelectNextPage();
    dots.SelectPrevPage();
    EXPECT_EQ(Take(), "none>2 2>4 4>0 0>4 ");
    dots.SetInteractable(false);
    EXPECT_FALSE(dots.Interactable());

    // The second row uses the same names, so the first must be gone before it is built.
    GetEngine().GetScenes().Find("Canvas")->Destroy();
    Frames(1);
    PaginatorWidget& row = Make("false");
    row.SetListener(&turned);
    row.Select(4);
    // Without the cycle, going on from the last page or back from the first is silently ignored.
    row.SelectNextPage();
    row.Select(0);
    row.SelectPrevPage();
    EXPECT_EQ(Take(), "none>4 4>0 ");
}

TEST_F(PaginatorTest, ADotGrowsIntoTheSelectedOneAndBackWithoutAJump)
{
    PaginatorWidget& dots = Make("false");
    EXPECT_TRUE(Part(2, "Small").IsActive() && !Part(2, "Large").IsActive());
    dots.Select(2);
    Frames(2);
    const float grown = Part(2, "Small").LocalScale().x;
    // The small picture is 20 wide and the large one 40, so the small one has to grow to twice its
    // size to match. The limit leaves a little room above that.
    EXPECT_TRUE(grown > 1 && grown < 2.2f) << grown;
    // Selects another dot while dot 2 is still growing, so it has to turn back from a size in
    // between.
    dots.Select(3);
    Frames(1);
    EXPECT_TRUE(Part(2, "Large").IsActive() && !Part(2, "Small").IsActive());
    // The large picture is twice as wide, so its scale is doubled to compare. At 0.75 it is 30
    // wide, just as the small one is at 1.5.
    EXPECT_NEAR(Part(2, "Large").LocalScale().x * 2, grown, 0.2f) << "it is as large as it was";
    Seconds(0.2);
    EXPECT_TRUE(Part(2, "Small").IsActive() && !Part(2, "Large").IsActive());
    EXPECT_TRUE(Part(3, "Large").IsActive() && !Part(3, "Small").IsActive());
    EXPECT_EQ(Part(3, "Large").LocalScale().x, 1);
}

// ---- joystick

class Thumb : public Tracked {
public:
    void Down() { heard += "down "; }
    void Up() { heard += "up "; }
    void Clicked() { heard += "click "; }
    std::string heard;
};

class JoystickTest : public MenuTest {
protected:
    JoystickTest()
    {
        GetEngine().GetTypes().GetLayers().Of("WorldUI");
        // The canvas of the joystick has the higher order and lies above the one with the door.
        // The base lets touches through, so they reach the area behind it.
        Open(R"({ "name": "World", "Canvas": { "order": 1 }, "children": [
            { "name": "Door", "layer": "WorldUI", "rect": { "size": [200, 100], "position": [0, 400] }, "Image": {}, "BaseButton": {} }] },
          { "name": "Canvas", "Canvas": { "order": 2 }, "children": [
            { "name": "Area", "Image": {}, "JoystickPositionBehaviour": { "_joystick": "Base", "_handle": "Handle", "_joystickCanvasGroup": "Base" },
              "children": [
                { "name": "Base", "rect": { "size": [200, 200], "position": [0, -500] }, "CanvasGroup": { "blocksRays": false }, "children": [
                    { "name": "Handle", "rect": { "size": [80, 80] }, "JoystickHandle": {} }] }] }] })");
        stick = &Find<JoystickPositionBehaviour>("Area");
        stick->onPointerDown.Add({&thumb, &Thumb::Down});
        stick->onPointerUp.Add({&thumb, &Thumb::Up});
        Find<BaseButton>("Door").Initialize();
        Find<BaseButton>("Door").onClick.Add({&thumb, &Thumb::Clicked});
    }
    Vec2 PlaceOf(const char* name) { return GetEngine().GetScenes().Find(name)->Rect()->AnchoredPosition(); }
    std::string Take() { return std::exchange(thumb.heard, {}); }

    Thumb thumb;
    Ref<JoystickPositionBehaviour> stick;
};

TEST_F(JoystickTest, ComesToTheFingerFollowsItAndGoesBack)
{
    EXPECT_FLOAT_EQ(Find<CanvasGroup>("Base").Alpha(), 0.4f);
    Press({});
    // The base leaves its resting place at (0, -500) and comes to where the finger went down.
    EXPECT_EQ(PlaceOf("Base"), Vec2{});
    Move({300, 0});
    // The handle goes no further than the rim, 100 from the middle of a base that is 200 wide.
    EXPECT_NEAR(PlaceOf("Handle").x, 100, 0.01);
    // With the finger at 300 and the rim at 100, the base has to travel 200. Right after the
    // movement it has covered about 75 of that, and half a second later nearly all.
    EXPECT_NEAR(PlaceOf("Base").x, 200 * 0.377f, 0.2);
    Seconds(0.5);
    EXPECT_NEAR(PlaceOf("Base").x, 200, 1) << "until the finger is over its rim";
    Lift({300, 0});
    EXPECT_EQ(Take(), "down up ") << "once each";
    EXPECT_EQ(PlaceOf("Base"), (Vec2{0, -500}));
    EXPECT_EQ(PlaceOf("Handle"), Vec2{});

    stick->SetJoystickFollow(false);
    Press({});
    Move({300, 0});
    EXPECT_EQ(PlaceOf("Base"), Vec2{});
    // Switching off under a finger that is still down tells "up" by itself. The real lift
    // afterwards must not tell it a second time.
    stick->SetEnableJoystick(false);
    EXPECT_EQ(Take(), "down up ");
    EXPECT_EQ(Find<CanvasGroup>("Base").Alpha(), 0);
    Lift({300, 0});
    Tap({});
    EXPECT_EQ(Take(), "");
    stick->SetEnableJoystick(true);
    EXPECT_EQ(Find<CanvasGroup>("Base").Alpha(), 1);
}

TEST_F(JoystickTest, LeavesTheWorldItsButtons)
{
    const Vec2 door{0, 400}, ground{0, 100};
    // The area of the joystick lies above the door, yet a tap there goes to the button and the
    // joystick stays silent.
    Tap(door);
    EXPECT_EQ(Take(), "click ");
    Press(door);
    // The door spans 350 to 450 in height, so a finger at 100 has left it. The joystick starts
    // there, at the finger, and the button gets no click.
    Move(ground);
    EXPECT_EQ(Take(), "down ") << "a finger that leaves the button takes the joystick";
    EXPECT_EQ(PlaceOf("Base"), ground);
    Move(door);
    // Lifting over the door belongs to the joystick: there is an "up" but no "click".
    Lift(door);
    EXPECT_EQ(Take(), "up ") << "and keeps it, whatever it comes over";
    // The touch is over, so the button gets the next tap again.
    Tap(door);
    EXPECT_EQ(Take(), "click ");
}

} // namespace
} // namespace Velmora::UI
