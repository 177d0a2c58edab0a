/*
 * Opens small scenes written as JSON and checks where canvases, masks and layouts put their
 * objects and which object lies topmost under a pixel. Places are compared as short strings such
 * as "95,40 50x20", the lower left corner within the parent and the size, and the topmost object
 * by its name. Sizes in the scenes are units of a 1080 × 1920 design, while pointers and screens
 * are measured in pixels. Most checks on layouts play a frame first, because layouts do their work
 * within frames.
 */
#include "engine/scene/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class CanvasTest : public EngineTest {
protected:
    CanvasTest()
    {
        UseAssets();
        AddUiTypes(GetEngine().GetTypes());
    }
    SceneObject& Find(const char* name) { return *GetEngine().GetScenes().Find(name); }
    /// The lower left corner in its parent, and the size.
    std::string Place(const SceneObject& object)
    {
        const Rect rect = object.Rect()->LocalRect();
        const Vec3 position = object.LocalPosition();
        const Vec2 corner =
            Vec2{position.x, position.y} + rect.min - object.Parent()->Rect()->LocalRect().min;
        return fmt::format("{:g},{:g} {:g}x{:g}", std::round(corner.x), std::round(corner.y),
                           std::round(rect.size.x), std::round(rect.size.y));
    }
    std::string Places(const SceneObject& object)
    {
        std::string places;
        for (std::size_t i = 0; i < object.ChildCount(); ++i) {
            places += (i > 0 ? " | " : "") + Place(object.Child(i));
        }
        return places;
    }
    // The first hit is the topmost one; an empty name stands for no hit at all.
    std::string TopmostAt(Vec2 pixel)
    {
        PointerEvents* events = nullptr;
        GetEngine().GetContainer().Fill(events);
        const std::vector<PointerHit>& hits = events->Cast(pixel);
        return hits.empty() ? "" : hits[0].object->Name();
    }
};

TEST_F(CanvasTest, TheDesignFitsEveryScreen)
{
    struct Case {
        Vec2Int screen;
        const char* match;
        Vec2 size;
    };
    // "whole" takes the smaller of the two scales so that all of the design fits: 1536 / 1080 =
    // 1.42 and 2048 / 1920 = 1.07, so the height stays 1920 and the width becomes 1536 / 1.07 =
    // 1440. "width" and "height" keep that side of the design and let the other follow.
    for (const Case& test :
         {Case{{1080, 1920}, "whole", {1080, 1920}}, Case{{1080, 2400}, "whole", {1080, 2400}},
          Case{{1536, 2048}, "whole", {1440, 1920}}, Case{{1536, 2048}, "width", {1080, 1440}},
          Case{{540, 1200}, "height", {864, 1920}}}) {
        GetEngine().GetScreen().Resize(test.screen);
        Frames(1);
        SceneObject& root =
            Open(fmt::format(R"({{ "name": "Root", "Canvas": {{ "match": "{}" }}, "children": [
            {{ "name": "Corner", "active": false, "rect": {{ "anchor": "topRight", "size": [100, 50] }} }}] }})",
                             test.match))
                .Root(0);
        EXPECT_NEAR((root.Rect()->Size() - test.size).Length(), 0, 0.01f)
            << "right at once, before any frame";
        // Corner 2 is the upper right one. The object sits in that corner of the canvas, so it
        // must meet the screen's own corner in pixels, although it is inactive.
        Vec3 corners[4];
        root.Child(0).Rect()->WorldCorners(corners);
        EXPECT_NEAR(corners[2].x, static_cast<float>(test.screen.x), 0.01f);
        EXPECT_NEAR(corners[2].y, static_cast<float>(test.screen.y), 0.01f);
        // The old root has to be gone before the next case opens its scene.
        root.Destroy();
        Frames(1);
    }
}

TEST_F(CanvasTest, ATurnedPhoneIsFittedBeforeAnythingLooksAtIt)
{
    SceneObject& root = Open(R"({ "name": "Root", "Canvas": { "match": "height" } })").Root(0);
    GetEngine().GetScreen().Resize({960, 540});
    Frames(2);
    // The height stays at 1920 units, so the width follows the new screen: 1920 × 960 / 540, about
    // 3413.
    EXPECT_NEAR(root.Rect()->Size().x, 1920 * 960.0f / 540, 0.01f);
}

// Inside names no order of its own and is still carried up with First. With equal orders the later
// sibling wins, so moving Second to the front of the list puts it behind First again.
TEST_F(CanvasTest, MenusLieOverEachOtherByOrderThenByHierarchy)
{
    Open(R"({ "name": "Root", "Canvas": {}, "children": [
              { "name": "First", "Canvas": { "order": 103 }, "Image": {}, "children": [{ "name": "Inside", "Canvas": {}, "Image": {} }] },
              { "name": "Second", "Canvas": { "order": 101 }, "Image": {} },
              { "name": "Plain", "Image": {} }] })");
    EXPECT_EQ(TopmostAt({270, 480}), "Inside");
    Find("Second").Get<Canvas>()->SetOrder(103);
    EXPECT_EQ(TopmostAt({270, 480}), "Second");
    Find("Second").SetSiblingIndex(0);
    EXPECT_EQ(TopmostAt({270, 480}), "Inside");
    Find("First").SetActive(false);
    Find("Second").SetActive(false);
    EXPECT_EQ(TopmostAt({270, 480}), "Plain");
}

TEST_F(CanvasTest, AMaskKeepsPointersFromWhatItHides)
{
    Open(
        R"({ "name": "Root", "Canvas": {}, "children": [{ "name": "Window", "rect": { "size": [200, 200] }, "Mask": {},
              "children": [{ "name": "Long", "rect": { "size": [200, 1000] }, "Image": {} }] }] })");
    // On a screen of half a pixel a unit, Window reaches from 430 to 530 in height and Long from
    // 230 to 730. The second point, at 600, is on Long but outside the mask.
    EXPECT_EQ(TopmostAt({270, 480}), "Long");
    EXPECT_EQ(TopmostAt({270, 600}), "");
}

TEST_F(CanvasTest, LayoutsPlaceTheirChildren)
{
    struct Case {
        const char* rule;
        const char* layout;
        const char* children;
        const char* places;
    };
    const std::string box = R"({ "rect": { "size": [50, 20] } })", free = "{}";
    // The parent is 300 × 100. Two boxes with a gap of 10 take 110, so a centred row begins at 95.
    // Beside one box, two children without a size share 300 - 50 - 20 = 230, 115 each. A preferred
    // height of 0 asks for none, so that child gets the full 100. Two grid cells and their gap
    // take 290 and the third wraps. The arc puts its children at 90, 135 and 180 degrees around
    // the middle.
    const Case cases[] = {
        {"a row keeps described sizes and lies in the middle", R"("HorizontalLayout": { "spacing": 10 })",
         "{B}, {B}", "95,40 50x20 | 155,40 50x20"},
        {"what has no size of its own shares the rest", R"("HorizontalLayout": { "spacing": 10 })",
         "{B}, {}, {}", "0,40 50x20 | 60,0 115x100 | 185,0 115x100"},
        {"a column begins at its top", R"("VerticalLayout": { "vertical": "top", "padding": 5 })", "{B}, {B}",
         "125,75 50x20 | 125,55 50x20"},
        {"an element says how large it is", R"("HorizontalLayout": { "horizontal": "left" })",
         R"({B}, { "LayoutElement": { "preferredSize": [70, 0] } })", "0,40 50x20 | 50,0 70x100"},
        {"an ignored one stays where it is", R"("HorizontalLayout": { "horizontal": "left" })",
         R"({ "rect": { "size": [10, 10] }, "LayoutElement": { "ignored": true } }, {B})",
         "145,45 10x10 | 0,40 50x20"},
        {"inactive ones take no room", R"("HorizontalLayout": { "horizontal": "left" })",
         R"({ "active": false, "rect": { "size": [10, 10] } }, {B})", "145,45 10x10 | 0,40 50x20"},
        {"a grid fills its rows",
         R"("GridLayout": { "cellSize": [140, 40], "spacing": [10, 0], "horizontal": "left" })", "{}, {}, {}",
         "0,50 140x40 | 150,50 140x40 | 0,10 140x40"},
        {"a grid's last row lies in its middle",
         R"("GridLayout": { "cellSize": [140, 40], "spacing": [10, 0] })", "{}, {}, {}",
         "5,50 140x40 | 155,50 140x40 | 80,10 140x40"},
        {"an arc ends with its last child",
         R"("RadialLayout": { "_distance": 100, "_startAngle": 90, "_maxAngle": 90 })", "{B}, {B}, {B}",
         "125,140 50x20 | 54,111 50x20 | 25,40 50x20"},
        {"on a full circle first and last meet", R"("RadialLayout": {})", "{B}, {B}",
         "225,40 50x20 | 225,40 50x20"},
    };
    for (const Case& test : cases) {
        std::string children = test.children;
        // Each round puts the box in place of one {B}, and the loop ends when none is found. The
        // box doesn't contain the mark itself, so it can't go on forever.
        for (std::size_t at; (at = children.find("{B}")) != children.npos;) {
            children.replace(at, 3, box);
        }
        SceneObject& root =
            Open(fmt::format(R"({{ "Canvas": {{}}, "children": [{{ "rect": {{ "size": [300, 100] }}, {},
                                                "children": [{}] }}] }})",
                             test.layout, children))
                .Root(0);
        Frames(1);
        EXPECT_EQ(Places(root.Child(0)), test.places) << test.rule;
        root.Destroy();
        Frames(1);
    }
}

// Widths have to be settled from the list down before a text knows how many lines it needs, and
// heights then add up from the texts to the list. Both must happen within a single frame.
TEST_F(CanvasTest, SizesGoUpFromTextsAndDownToThemInOneFrame)
{
    Open(
        R"({ "Canvas": {}, "children": [{ "name": "List", "rect": { "size": [300, 1] }, "SizeFitter": { "width": false },
              "VerticalLayout": { "padding": 10 }, "children": [
                { "name": "Long", "Label": { "text": "a text that needs a few lines in so narrow a list" } },
                { "name": "Modest", "Label": { "text": "a text that needs a few lines in so narrow a list", "overflow": "shrink" } },
                { "name": "Row", "HorizontalLayout": {}, "children": [{ "rect": { "size": [20, 70] } }] }] }] })");
    Frames(1);
    const float text = Find("Long").Rect()->Size().y;
    // 300 less a padding of 10 on either side.
    EXPECT_EQ(Find("Long").Rect()->Size().x, 280);
    EXPECT_GT(text, 100);
    EXPECT_EQ(Find("Modest").Rect()->Size().y, text) << "what may shrink asks for its full size all the same";
    // Two texts, the row of 70, and the padding above and below.
    EXPECT_NEAR(Find("List").Rect()->Size().y, text * 2 + 70 + 20, 0.1f);
}

TEST_F(CanvasTest, ALayoutStepsInOnlyWhenSomethingChanges)
{
    Open(
        R"({ "Canvas": {}, "children": [{ "name": "Row", "rect": { "size": [300, 100] }, "HorizontalLayout": {},
              "children": [{ "name": "A", "rect": { "size": [50, 20] } }] }] })");
    Frames(1);
    const Vec3 home = Find("A").LocalPosition();
    // Moving a child is not a change that calls the layout, so its new place survives the frames
    // that follow.
    Find("A").SetLocalPosition(home + Vec3{30, 0, 0});
    Frames(2);
    EXPECT_EQ(Find("A").LocalPosition().x, home.x + 30) << "whoever moves it has a free hand";
    // A new size of the row does call it. The child lies in the middle, so its place relative to
    // the row is the same at a width of 320 as at 300.
    Find("Row").Rect()->SetSize({320, 100});
    Frames(1);
    EXPECT_NEAR(Find("A").LocalPosition().x, home.x, 0.01f);
}

} // namespace
} // namespace Velmora
