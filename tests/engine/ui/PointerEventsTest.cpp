/*
 * Sends finger and mouse input through the engine and checks which components hear of which
 * pointer event, and in what order. Each small component here takes one group of events and writes
 * its object's name and the event into a shared journal. Gesture plays a finger's whole way over
 * several frames and returns what was written, so an expected string such as "M.down M.up M.click
 * " is the full story of a touch. Places are in pixels, whereas the scenes use design units.
 */
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiTypes.h"
#include "engine/world/WorldTypes.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

// Outside the fixture because the engine creates the components, which have no way to reach the
// running test. The fixture clears it, so nothing is carried over from one test to the next.
std::string journal;

void Write(const Component& component, const char* event)
{
    journal += component.Object().Name() + "." + event + " ";
}

class Clickable : public Component, public IPointerClickHandler {
public:
    void OnPointerClick(PointerEvent&) override { Write(*this, "click"); }
};

class Pressable : public Component, public IPointerDownHandler, public IPointerUpHandler {
public:
    void OnPointerDown(PointerEvent&) override { Write(*this, "down"); }
    void OnPointerUp(PointerEvent&) override { Write(*this, "up"); }
};

class Hoverable : public Component, public IPointerEnterHandler, public IPointerExitHandler {
public:
    void OnPointerEnter(PointerEvent&) override { Write(*this, "enter"); }
    void OnPointerExit(PointerEvent&) override { Write(*this, "exit"); }
};

class Draggable : public Component,
                  public IPotentialDragHandler,
                  public IBeginDragHandler,
                  public IDragHandler,
                  public IEndDragHandler {
public:
    void OnPotentialDrag(PointerEvent&) override { Write(*this, "potential"); }
    void OnBeginDrag(PointerEvent&) override { Write(*this, "begin"); }
    void OnDrag(PointerEvent&) override { Write(*this, "drag"); }
    // Also writes what the pointer is over at the end; that may be null, for instance when the
    // finger was lost.
    void OnEndDrag(PointerEvent& event) override
    {
        Write(*this, "end");
        journal += "over:" + (event.hovered ? event.hovered->Name() : "nothing") + " ";
    }
};

class Droppable : public Component, public IDropHandler {
public:
    void OnDrop(PointerEvent&) override { Write(*this, "drop"); }
};

class PointerEventsTest : public EngineTest {
protected:
    // The types must be known before a test opens a scene that uses them.
    PointerEventsTest()
    {
        AddTypes<Clickable, Pressable, Hoverable, Draggable, Droppable>();
        AddUiTypes(GetEngine().GetTypes());
        journal.clear();
    }
    Input& GetInput() { return GetEngine().GetInput(); }
    PointerEvents& Events()
    {
        PointerEvents* events = nullptr;
        GetEngine().GetContainer().Fill(events);
        return *events;
    }
    std::string TakeJournal() { return std::exchange(journal, {}); }
    /// One finger goes from place to place, a frame each, and is lifted at the last one.
    std::string Gesture(std::initializer_list<Vec2> places)
    {
        GetInput().PutFinger(3, *places.begin());
        Frames(1);
        for (const Vec2 place : places) {
            GetInput().MoveFinger(3, place);
            Frames(1);
        }
        // The finger is lifted where it already is, so lifting adds no movement. Two more frames
        // let everything that follows the lift reach the journal.
        GetInput().LiftFinger(3, *(places.end() - 1));
        Frames(2);
        return TakeJournal();
    }
};

// The screen is 540 × 960 for a design of 1080 × 1920: half a pixel for each unit.
constexpr Vec2 middle{270, 480}, above{270, 680}, nowhere{20, 20};

TEST_F(PointerEventsTest, EachGestureIsToldInOrder)
{
    struct Case {
        const char* rule;
        const char* middle;
        std::initializer_list<Vec2> gesture;
        const char* events;
    };
    // Five pixels each way is about 7 from where the finger went down and stays a tap; 20 makes a
    // drag. A object that takes both press and drag stays pressed during it and still gets its
    // click. The drop goes to what lies under the finger, A, before the dragged object hears of
    // the end.
    const Case cases[] = {
        {"a tap", R"("Pressable": {}, "Clickable": {})", {middle}, "M.down M.up M.click "},
        {"a finger that trembles still taps",
         R"("Pressable": {}, "Draggable": {}, "Clickable": {})",
         {middle, middle + Vec2{5, 5}, middle - Vec2{5, 5}},
         "M.down M.potential M.up M.click "},
        {"let go elsewhere", R"("Pressable": {}, "Clickable": {})", {middle, above}, "M.down M.up "},
        {"enter before down, exit last",
         R"("Hoverable": {}, "Pressable": {})",
         {middle},
         "M.enter M.down M.up M.exit "},
        {"who takes press and drag stays pressed and hears of the click",
         R"("Pressable": {}, "Draggable": {}, "Clickable": {})",
         {middle, middle + Vec2{20, 0}},
         "M.down M.potential M.begin M.drag M.up M.click M.end over:M "},
        {"a drag knows what it ends over",
         R"("Draggable": {})",
         {middle, above},
         "M.potential M.begin M.drag A.drop M.end over:A "},
        {"nothing under the finger", R"("Pressable": {})", {nowhere}, ""},
    };
    for (const Case& test : cases) {
        // A lies 400 units over the middle, which is 200 pixels and thus the place called above.
        // The components of M are pasted in from the case.
        SceneObject& canvas = Open(std::string(R"({ "name": "Root", "Canvas": {}, "children": [
            { "name": "A", "rect": { "size": [200, 200], "position": [0, 400] }, "Image": {}, "Droppable": {} },
            { "name": "M", "rect": { "size": [200, 200] }, "Image": {}, )") +
                                   test.middle + "}] }")
                                  .Root(0);
        EXPECT_EQ(Gesture(test.gesture), test.events) << test.rule;
        canvas.Destroy();
        Frames(1);
    }
}

// Each event climbs from the topmost object on its own: the icon takes hovering, the button press
// and click, the list the drag. Entering is told to the icon and to the list, the inner one first.
TEST_F(PointerEventsTest, TheNearestAncestorThatTakesAnEventGetsIt)
{
    Open(
        R"({ "name": "Root", "Canvas": {}, "children": [{ "name": "List", "Draggable": {}, "Hoverable": {}, "children": [
              { "name": "Button", "rect": { "size": [300, 300] }, "Image": {}, "Pressable": {}, "Clickable": {},
                "children": [{ "name": "Icon", "Image": {}, "Hoverable": {} }] }] }] })");
    EXPECT_EQ(Gesture({middle}),
              "Icon.enter List.enter Button.down List.potential Button.up Button.click "
              "Icon.exit List.exit ");
    // Here press and drag belong to different objects, so the button gets its up as soon as the
    // list's drag begins, and no click. The end names the icon, which is what was hit, not what
    // handled the event.
    EXPECT_EQ(Gesture({middle, middle + Vec2{0, 30}}),
              "Icon.enter List.enter Button.down List.potential List.begin Button.up List.drag "
              "List.end over:Icon Icon.exit List.exit ")
        << "a button gives way once its list is dragged";
}

TEST_F(PointerEventsTest, AFingerLostToAPauseClicksAndDropsNothing)
{
    Open(R"({ "name": "Root", "Canvas": {}, "children": [
              { "name": "M", "rect": { "size": [200, 200] }, "Image": {}, "Hoverable": {}, "Pressable": {},
                "Clickable": {}, "Draggable": {}, "Droppable": {} }] })");
    GetInput().PutFinger(3, middle);
    Frames(1);
    GetInput().MoveFinger(3, middle + Vec2{20, 0});
    Frames(1);
    // Press and begin of the drag are thrown away; only what the pause causes is compared.
    TakeJournal();
    // The finger is never lifted by the test. The object must still be released from hover, press
    // and drag, but a click or a drop would be something the player didn't do, even though M takes
    // both and lies under the finger.
    GetEngine().Pause();
    GetEngine().Resume();
    Frames(2);
    EXPECT_EQ(TakeJournal(), "M.exit M.up M.end over:nothing ");
}

TEST_F(PointerEventsTest, TheMouseCountsOnlyWithoutFingers)
{
    Open(R"({ "name": "Root", "Canvas": {}, "children": [
              { "name": "M", "rect": { "size": [200, 200] }, "Image": {}, "Hoverable": {}, "Clickable": {} }] })");
    GetInput().MoveMouse(middle);
    Frames(2);
    EXPECT_EQ(TakeJournal(), "M.enter ");
    // Press and release fall between the same two frames and must still make a click.
    GetInput().PressButton(0, middle);
    GetInput().ReleaseButton(0, middle);
    Frames(2);
    EXPECT_EQ(TakeJournal(), "M.click M.exit ");
    GetInput().MoveMouse(nowhere);
    Frames(2);
    // What the mouse tells on its way out is not of interest here, so the gesture starts with an
    // empty journal.
    TakeJournal();
    // The first three events are the finger's. The last enter is the mouse's, which counts again
    // once no finger is down.
    EXPECT_EQ(Gesture({middle}), "M.enter M.click M.exit M.enter ") << "the mouse stays where the finger was";
}

// The camera looks straight down on the box, which lies under both points. In the middle the image
// covers it: M handles no click itself, but the touch doesn't pass through to the box. A hit in
// the world is found by Cast and yet doesn't count as being over a canvas.
TEST_F(PointerEventsTest, TheWorldTakesEventsWhereNoMenuLiesOverIt)
{
    AddWorldTypes(GetEngine().GetTypes());
    Open(
        R"({ "name": "Camera", "position": [0, 20, 0], "rotation": [90, 0, 0], "Camera": { "orthographicSize": 8 },
              "ColliderCaster": {} },
            { "name": "Box", "BoxCollider": { "size": [4, 1, 9] }, "Clickable": {} },
            { "Canvas": {}, "children": [{ "name": "M", "rect": { "size": [200, 200] }, "Image": {} }] })");
    EXPECT_EQ(Gesture({above}), "Box.click ");
    EXPECT_EQ(Gesture({middle}), "");
    EXPECT_TRUE(!Events().Cast(above).empty() && !Events().IsOverCanvas(above));
}

TEST_F(PointerEventsTest, AnyoneCanAskWhatLiesOverThePointer)
{
    // Asked before a scene is opened, so there isn't any canvas to hit.
    EXPECT_FALSE(Events().IsOverCanvas(middle)) << "with nothing shown";
    Open(
        R"({ "name": "Low", "Canvas": {}, "children": [{ "name": "M", "rect": { "size": [200, 200] }, "Image": {} }] },
            { "name": "High", "Canvas": { "order": 5 }, "CanvasGroup": {}, "children": [
              { "name": "A", "rect": { "size": [200, 200], "position": [0, 400] }, "Image": {} },
              { "name": "Hole", "Image": { "takesHits": false } }] })");
    const Canvas& low = *GetEngine().GetScenes().Find("Low")->Get<Canvas>();
    CanvasGroup& group = *GetEngine().GetScenes().Find("High")->Get<CanvasGroup>();
    // Hole belongs to the higher canvas but takes no hits, so the topmost hit in the middle is M
    // of Low. Above it is A, which belongs to High, so the question about Low is answered with no.
    EXPECT_TRUE(Events().IsOverCanvas(middle, &low));
    EXPECT_TRUE(Events().IsOverCanvas(above) && !Events().IsOverCanvas(above, &low));
    EXPECT_FALSE(Events().IsOverCanvas(nowhere));
    // Invisible is not the same as out of the way: alpha 0 still stops pointers, and only
    // SetBlocksRays(false) lets them through.
    group.SetAlpha(0);
    EXPECT_TRUE(Events().IsOverCanvas(above)) << "a menu that fades in keeps touches from what is behind it";
    group.SetBlocksRays(false);
    EXPECT_FALSE(Events().IsOverCanvas(above));
}

} // namespace
} // namespace Velmora
