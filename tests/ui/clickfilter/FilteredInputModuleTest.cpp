/*
 * Checks which touches the input filter lets through and which callback it then calls. Components
 * on the scene's objects and the two callbacks write into one shared journal, so a single string
 * shows both the events and their order. Tap plays a whole touch over several frames and returns
 * what was written meanwhile. The journal outlives the single test, so the fixture clears it
 * before use.
 */
#include "engine/ui/PointerEvent.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/clickfilter/FilteredInputModule.h"

namespace Velmora::InputFilter {
namespace {

// Global because the engine creates the components from the scene text, and they have no way to
// reach the fixture.
std::string journal;

class Key : public Component,
            public IPointerDownHandler,
            public IPointerUpHandler,
            public IPointerClickHandler {
public:
    void OnPointerDown(PointerEvent&) override { Write("down"); }
    void OnPointerUp(PointerEvent&) override { Write("up"); }
    void OnPointerClick(PointerEvent&) override { Write("click"); }

private:
    // Each event ends with a space, while the callbacks add none. An expected string that ends
    // with a space therefore says that neither callback was called.
    void Write(const char* event) { journal += Object().Name() + "." + event + " "; }
};

// Handles drags but no clicks, so a plain tap on it counts as unhandled.
class Strip : public Component, public IPotentialDragHandler, public IDragHandler {
public:
    void OnPotentialDrag(PointerEvent&) override { journal += Object().Name() + ".potential "; }
    void OnDrag(PointerEvent&) override { journal += Object().Name() + ".drag "; }
};

class FilteredInputModuleTest : public EngineTest {
protected:
    FilteredInputModuleTest()
    {
        AddUiTypes(GetEngine().GetTypes());
        AddInputFilterTypes(GetEngine().GetTypes());
        GetEngine().GetTypes().Add<Key, Strip>();
        Scene& scene = Open(R"(
            { "name": "EventSystem", "FilteredInputModule": {}, "DIEventSystemInstaller": {} },
            { "name": "Root", "Canvas": {}, "children": [
              { "name": "Left", "rect": { "size": [200, 200], "position": [-200, 0] }, "Image": {}, "Key": {} },
              { "name": "Right", "rect": { "size": [200, 200], "position": [200, 0] }, "Image": {}, "Key": {} },
              { "name": "List", "rect": { "size": [200, 200], "position": [0, 400] }, "Image": {}, "Strip": {} }] })");
        // The filter comes from the container of this scene, where the installer beside the module
        // has put it.
        scene.GetContainer().Fill(filter);
        filter->onTouchHandled = OnTouchHandled([] { journal += "handled"; });
        filter->onTouchUnhandled = OnTouchUnhandled([] { journal += "unhandled"; });
        journal.clear();
    }
    std::string Tap(Vec2 from, Vec2 movement = {})
    {
        Input& input = GetEngine().GetInput();
        // Pressing, moving and lifting fall into separate frames, so that the module sees each of
        // them. Without a movement the finger is moved to where it already is.
        input.PutFinger(1, from);
        Frames(1);
        input.MoveFinger(1, from + movement);
        Frames(1);
        input.LiftFinger(1, from + movement);
        Frames(2);
        return std::exchange(journal, {});
    }

    FilteredInputModule* filter = nullptr;
    // Screen points of the objects above. The middle of the canvas is at 270, 480 and a unit of
    // the canvas is half a unit here: Left at -200 lies at 270 - 100 = 170, and List at 400 lies
    // at 480 + 200 = 680.
    const Vec2 left{170, 480}, right{370, 480}, list{270, 680}, nowhere{20, 20};
};

TEST_F(FilteredInputModuleTest, OnlyTheNamedObjectIsClicked)
{
    struct Case {
        const char* clickable;
        std::vector<std::string> silent;
        Vec2 place;
        const char* events;
    };
    // An empty name lets everything through, and the silent list then changes nothing. Under a
    // filter, a silent object still gets its events, but neither callback is called for it. A
    // refused object gets no events at all, not even the potential drag. Names are compared with
    // case, so "left" does not match Left.
    const Case cases[] = {
        {"", {}, left, "Left.down Left.up Left.click handled"},
        {"", {"Left"}, left, "Left.down Left.up Left.click handled"},
        {"", {}, nowhere, "unhandled"},
        {"", {}, list, "List.potential unhandled"},
        {"Left", {}, left, "Left.down Left.up Left.click handled"},
        {"Left", {}, right, "unhandled"},
        {"Left", {}, nowhere, "unhandled"},
        {"Left", {}, list, "unhandled"},
        {"Left", {"Right"}, right, "Right.down Right.up Right.click "},
        {"left", {}, left, "unhandled"},
    };
    for (const Case& test : cases) {
        // The filter keeps its state between rows, so both fields are set each time.
        filter->clickableObject = test.clickable;
        filter->clickableWithoutCallbackObjects = test.silent;
        EXPECT_EQ(Tap(test.place), test.events) << '"' << test.clickable << "\" at " << test.place.x;
    }
}

TEST_F(FilteredInputModuleTest, ALockRefusesAllButTheSilentOnes)
{
    filter->clickableWithoutCallbackObjects = {"Right"};
    filter->Lock();
    EXPECT_TRUE(filter->isFilterEnabled());
    // Lock works through the ordinary filter: it sets a name that no object here has, which
    // refuses every object outside the silent list.
    EXPECT_EQ(filter->clickableObject, "PERRITO_BONITO_123");
    EXPECT_EQ(Tap(left), "unhandled");
    EXPECT_EQ(Tap(right), "Right.down Right.up Right.click ");
    filter->Unlock();
    EXPECT_FALSE(filter->isFilterEnabled());
    // Right is still on the silent list, but with the filter off it is reported like any other
    // object.
    EXPECT_EQ(Tap(right), "Right.down Right.up Right.click handled");
}

TEST_F(FilteredInputModuleTest, AnotherListDoesNotScroll)
{
    // A movement of 50 turns the touch into a drag, which ends without a click and without a
    // callback.
    EXPECT_EQ(Tap(list, {0, 50}), "List.potential List.drag ");
    filter->clickableObject = "Left";
    EXPECT_EQ(Tap(list, {0, 20}), "unhandled");
}

TEST_F(FilteredInputModuleTest, ACallbackMaySetTheNextStep)
{
    filter->clickableObject = "Left";
    filter->onTouchHandled = OnTouchHandled([this] {
        journal += "first";
        filter->clickableObject = "Right";
        // This replaces the function that is running at that moment. It comes last because the
        // captured pointer may be gone afterwards.
        filter->onTouchHandled = OnTouchHandled([] { journal += "second"; });
    });
    EXPECT_EQ(Tap(left), "Left.down Left.up Left.click first");
    EXPECT_EQ(Tap(left), "unhandled");
    EXPECT_EQ(Tap(right), "Right.down Right.up Right.click second");
}

TEST_F(FilteredInputModuleTest, WithoutTheModuleEverythingIsClicked)
{
    filter->Lock();
    // With the module disabled the lock has no force, and the callbacks fall silent as well.
    filter->SetEnabled(false);
    EXPECT_EQ(Tap(left), "Left.down Left.up Left.click ");
}

TEST_F(FilteredInputModuleTest, WhatTheDeviceShowsOverTheGameIsNeverLocked)
{
    // The sheet lies above the first scene. Its Ground is 450 by 250 on the screen and so catches
    // the tap at the place of Right.
    Open(R"(
        { "name": "Sheet", "Canvas": { "order": 9 }, "OutsideGame": {}, "children": [{ "name": "Ground", "rect": { "size": [900, 500] }, "Image": {} },
                       { "name": "Buy", "rect": { "size": [200, 200], "position": [-200, 0] }, "Image": {}, "Key": {} }] })");
    filter->Lock();
    Frames(1);
    EXPECT_EQ(Tap(left), "Buy.down Buy.up Buy.click ");
    EXPECT_EQ(Tap(right), "") << "and nobody hears of taps beside its buttons";
    filter->Unlock();
    // The lock is gone, so it is the sheet alone that withholds the back button from the game.
    EXPECT_FALSE(filter->IsBackButtonAllowed());
    auto& sheet = Find<OutsideGame>("Sheet");
    // Locking serves as a visible sign: if the filter is on after the key press, the sheet has
    // received it.
    sheet.onBack.Add({filter, &FilteredInputModule::Lock});
    // Written in full because Key alone means the component declared above.
    GetEngine().GetInput().PressKey(Velmora::Key::Escape);
    Frames(1);
    EXPECT_TRUE(filter->isFilterEnabled()) << "the back key reaches the sheet";
    filter->Unlock();
    sheet.Object().SetActive(false);
    EXPECT_TRUE(filter->IsBackButtonAllowed());
}

} // namespace
} // namespace Velmora::InputFilter
