/*
 * Checks the geometry helpers with numbers that can be worked out by hand: whether an element lies
 * in its viewport, how anchors and pivots change without moving it, and where a list has to stand
 * to show an entry. Each test opens its own small canvas, calls the helper and compares positions;
 * timed scrolls get 0.3 s to finish a move of 0.2 s. The last test does the same for a tiled image
 * that wraps around.
 */
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "support/MenuTest.h"
#include "ui/framework/ParallaxEffect.h"
#include "ui/framework/UIRectUtils.h"
#include "ui/framework/UIScrollUtils.h"

namespace Velmora::UI {
namespace {

class UtilitiesTest : public MenuTest {
protected:
    SceneObject& Object(const char* name) { return *GetEngine().GetScenes().Find(name); }
    /// A viewport of 1000 and an element of 100 x 60 in it.
    void OpenElement(float x, float y)
    {
        Open(fmt::format(
            R"({{ "name": "Canvas", "Canvas": {{}}, "children": [{{ "name": "Viewport", "rect": {{ "size": [1000, 1000] }}, "children": [
            {{ "name": "Element", "rect": {{ "size": [100, 60], "position": [{}, {}] }} }}] }}] }})",
            x, y));
    }
};

// The viewport reaches from -500 to 500 and the element 50 to each side of its pivot. At 480 its
// edges are 430 and 530: the pivot is inside, the right edge is not. To lie 10 inside, that edge
// has to come back from 530 to 490, a shift of -40. At 560 even the left edge, 510, is outside.
TEST_F(UtilitiesTest, AnElementIsInsideWhollyByItsPivotOrPartly)
{
    struct Case {
        float x;
        bool fully, byPivot, partly;
        float shift; // to lie 10 inside
    };
    for (const Case& test :
         {Case{0, true, true, true, 0}, Case{480, false, true, true, -40}, Case{520, false, false, true, -80},
          Case{560, false, false, false, -120}, Case{-480, false, true, true, 40}}) {
        OpenElement(test.x, 0);
        const auto isInside = [&](CheckMode mode) {
            return UIRectUtils::IsInsideViewportHorizontally(Object("Element"), Object("Viewport"), mode)
                .IsInside();
        };
        EXPECT_EQ(isInside(CheckMode::FullyInside), test.fully) << test.x;
        EXPECT_EQ(isInside(CheckMode::PivotInside), test.byPivot) << test.x;
        EXPECT_EQ(isInside(CheckMode::PartiallyInside), test.partly) << test.x;
        EXPECT_NEAR(
            UIRectUtils::EnsureInsideViewportPositionHorizontally(Object("Element"), Object("Viewport"), 10),
            test.shift, 0.01f)
            << test.x;
        // Each case opens objects with the same names, so the previous ones have to be gone before
        // Object looks them up again.
        GetEngine().GetScenes().Load("Scene1", LoadMode::Replace);
        Frames(2);
        GetEngine().GetScenes().UnloadInBackground("Scene1");
        Frames(2);
    }
}

TEST_F(UtilitiesTest, AnchorsAndPivotsChangeUnseen)
{
    OpenElement(120, 80);
    SceneObject& element = Object("Element");
    Vec3 before[4], after[4];
    element.Rect()->WorldCorners(before);
    UIRectUtils::SetPivot(element, {0, 1});
    UIRectUtils::SetAnchors(element, {0, 0}, {1, 0.5f});
    // The pivot moves to the viewport's position while the element stays where it is, so its
    // position changes and its world corners don't.
    UIRectUtils::SetPivotToPoint(element, Object("Viewport"));
    EXPECT_NEAR(element.Position().x, Object("Viewport").Position().x, 0.01f);
    element.Rect()->WorldCorners(after);
    for (int i : {0, 2}) {
        EXPECT_NEAR(before[i].x, after[i].x, 0.01f);
        EXPECT_NEAR(before[i].y, after[i].y, 0.01f);
    }
    // Stretched over its parent, the element takes the viewport's 1000 x 1000, which is -500 to
    // 500 in the viewport's own space.
    UIRectUtils::SetAnchorsToStretchReseted(element);
    EXPECT_EQ(element.Rect()->Size(), (Vec2{1000, 1000}));
    const Rect bounds = UIScrollUtils::TransformBoundsTo(&element, *Object("Viewport").Rect());
    EXPECT_NEAR(bounds.min.x, -500, 0.01f);
    EXPECT_NEAR(bounds.Max().y, 500, 0.01f);
}

// Position 1 is the top and 0 the bottom. With a content of 1000 the window can travel 600, and
// the entry covers 350 to 650 from the top. Centred, the window starts at 300, so 1 - 300 / 600 =
// 0.5; with the entry at its upper edge it starts at 350, so 1 - 350 / 600 = 0.417. A content of
// 300 fits into the window and stays at 0.
TEST_F(UtilitiesTest, AListBringsAnEntryIntoSightAndAShortOneStays)
{
    struct Case {
        float height;
        float center, top;
    };
    // The window shows 400; the entry lies in the middle of the content.
    for (const Case& test : {Case{1000, 0.5f, 0.417f}, Case{300, 0, 0}}) {
        // The height is part of the names, so the second pass doesn't find the list of the first,
        // which is still open.
        Open(fmt::format(
            R"({{ "name": "Canvas", "Canvas": {{}}, "children": [{{ "name": "List{0}", "rect": {{ "size": [400, 400] }}, "ScrollView": {{}}, "children": [
            {{ "name": "Content", "rect": {{ "anchor": "top", "size": [400, {0}] }}, "children": [{{ "name": "Entry{0}", "rect": {{ "size": [400, 300] }} }}] }}] }}] }})",
            test.height));
        ScrollView& list = Find<ScrollView>(fmt::format("List{}", test.height).c_str());
        const SceneObject& entry = Object(fmt::format("Entry{}", test.height).c_str());
        Frames(1);
        UIScrollUtils::ScrollToCenter(list, entry);
        EXPECT_NEAR(list.Position().y, test.center, 0.01f);
        UIScrollUtils::ScrollToTarget(list, entry);
        EXPECT_NEAR(list.Position().y, test.top, 0.01f);
        list.SetPosition({0, 1});
        UIScrollUtils::ScrollToTop(list, entry, 0.2f);
        Seconds(0.3);
        EXPECT_NEAR(list.Position().y, test.top, 0.01f);
    }
}

TEST_F(UtilitiesTest, ARowBringsAnEntryToEitherEdgeOrToItsMiddle)
{
    // The window shows 400 of 1000; the entry goes from 400 to 600.
    Open(
        R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "Row", "rect": { "size": [400, 400] }, "ScrollView": { "horizontal": true, "vertical": false }, "children": [
            { "name": "Content", "rect": { "anchor": "left", "size": [1000, 400] }, "children": [{ "name": "Entry", "rect": { "size": [200, 300] } }] }] }] })");
    ScrollView& row = Find<ScrollView>("Row");
    const SceneObject& entry = Object("Entry");
    Frames(1);
    const auto expectAt = [&](float position) {
        Seconds(0.3);
        EXPECT_NEAR(row.Position().x, position, 0.01f);
    };
    // The window can travel 600. Starting at 200 it shows 200 to 600, with the entry against its
    // right edge. ScrollToRight with 50 starts it at 400 - 50 = 350, so the entry begins 50 after
    // the left edge. The middle of the entry, 500, is centred from 300 on.
    UIScrollUtils::ScrollToLeft(row, entry, 0.2f, EasingKind::Linear);
    expectAt(200.0f / 600);
    UIScrollUtils::ScrollToRight(row, entry, 50, 0.2f);
    expectAt(350.0f / 600);
    UIScrollUtils::SmoothScrollToCenter(row, entry, 0.2f);
    expectAt(0.5f);
}

TEST_F(UtilitiesTest, APatternMovesOnWithoutEnd)
{
    Open(
        R"({ "name": "Pattern", "Canvas": {}, "Image": { "mode": "tiled" }, "ParallaxEffect": { "_speed": [0.1, 0] } })");
    Image& image = Find<Image>("Pattern");
    image.SetTiles({{0.02f, 0}, {1, 1}});
    // Half a second at speed 0.1 moves the tiles by 0.05: 0.02 - 0.05 = -0.03, which wraps to
    // 0.97.
    Find<ParallaxEffect>("Pattern").OnUpdate(0.5f);
    EXPECT_NEAR(image.Tiles().min.x, 0.97f, 0.001f);
}

} // namespace
} // namespace Velmora::UI
