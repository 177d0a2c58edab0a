/*
 * Checks the ready-made animations of a canvas group at rest, halfway and at the end. The fixture
 * builds one element whose start values differ from each other, and State turns all that may
 * change into one line of text, so a side effect on another property fails the comparison too.
 * Each case supplies a function that makes a sequence of one second and the two texts expected
 * from it. The tweens are advanced by hand, so the middle is hit exactly.
 */
#include "engine/scene/RectTransform.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Older {
namespace {

/// An element of 100 × 50 at (10, 50), half transparent, that asks its layout for 300 × 200.
class UIAnimationsTest : public EngineTest {
protected:
    UIAnimationsTest()
    {
        AddUiTypes(GetEngine().GetTypes());
        Open(
            R"({ "Canvas": {}, "children": [{ "name": "Element", "rect": { "size": [100, 50], "position": [10, 50] },
                  "CanvasGroup": { "alpha": 0.5 }, "LayoutElement": { "preferredSize": [300, 200] } }] })");
        // Both pointers belong to the scene and are good as long as it is open.
        element = GetEngine().GetScenes().Find("Element");
        group = element->Get<CanvasGroup>();
    }

    /// Everything that an animation may change.
    std::string State() const
    {
        const RectTransform& rect = *element->Rect();
        const Vec2 asked = element->Get<LayoutElement>()->PreferredSize();
        // Only x is written for the scale. The "asks" pair is the size wanted from the layout,
        // which is separate from the element's own size.
        return fmt::format("{} alpha {:g} scale {:g} at {:g} {:g} size {:g} {:g} asks {:g} {:g}",
                           element->IsActive() ? "on" : "off", group->Alpha(), element->LocalScale().x,
                           rect.AnchoredPosition().x, rect.AnchoredPosition().y, rect.SizeDelta().x,
                           rect.SizeDelta().y, asked.x, asked.y);
    }

    SceneObject* element;
    CanvasGroup* group;
};

struct Case {
    const char* name;
    // A plain function pointer, so the lambdas of the cases can't capture anything.
    Sequence (*make)(CanvasGroup& group);
    /// In the middle of the animation, where the default easing has come three quarters of its way.
    const char* halfway;
    // Starts with "off" for animations that take the element away: they also make it inactive.
    const char* end;
};

class UIAnimationsCases : public UIAnimationsTest, public testing::WithParamInterface<Case> {};

TEST_P(UIAnimationsCases, PlaysAsItsNameSays)
{
    const std::string before = State();
    const Sequence sequence = GetParam().make(*group);
    // Paused before it has had a frame. The two frames then show that making a sequence doesn't
    // apply its start values, such as alpha 0 or a position of -200.
    sequence.Pause();
    Frames(2);
    EXPECT_EQ(State(), before) << "an animation that does not play changes nothing";
    sequence.Resume();
    // Steps the tweens directly instead of running frames: two updates of 0.5 s make up the one
    // second of each case, with no rounding to frame lengths.
    GetEngine().GetTweens().BeginFrame();
    GetEngine().GetTweens().Update(0.5f);
    EXPECT_EQ(State(), GetParam().halfway);
    GetEngine().GetTweens().Update(0.5f);
    EXPECT_EQ(State(), GetParam().end);
}

using A = UIAnimations;
using G = CanvasGroup;

// The fades begin at the present alpha: 0.5 + 0.75 * 0.5 = 0.875. The appearing ones begin at 0
// and the disappearing ones at 1, whatever it was. Appearing goes between absolute places, -200 +
// 0.75 * 200 = -50, but disappearing is counted from the element's own place: 50 - 0.75 * 200 =
// -100. The bouncy scales pass 1 on their way: 1 - 2.7 * 0.125 + 1.7 * 0.25 = 1.0875. Resizing
// starts from the given size, not from the present one: 0 + 0.75 * 400 = 300. The layout variants
// change what is asked for and leave the element's own size alone.
INSTANTIATE_TEST_SUITE_P(
    All, UIAnimationsCases,
    testing::Values(
        Case{"FadeIn", [](G& g) { return A::FadeIn(g, 1); },
             "on alpha 0.875 scale 1 at 10 50 size 100 50 asks 300 200",
             "on alpha 1 scale 1 at 10 50 size 100 50 asks 300 200"},
        Case{"FadeOut", [](G& g) { return A::FadeOut(g, 1); },
             "on alpha 0.125 scale 1 at 10 50 size 100 50 asks 300 200",
             "off alpha 0 scale 1 at 10 50 size 100 50 asks 300 200"},
        Case{"BouncyScaleIn", [](G& g) { return A::BouncyScaleIn(g, 1.7f, 1); },
             "on alpha 0.5 scale 1.0875 at 10 50 size 100 50 asks 300 200",
             "on alpha 0.5 scale 1 at 10 50 size 100 50 asks 300 200"},
        Case{"BouncyScaleOut", [](G& g) { return A::BouncyScaleOut(g, 1.7f, 1); },
             "on alpha 0.5 scale 1.0875 at 10 50 size 100 50 asks 300 200",
             "off alpha 0.5 scale 0 at 10 50 size 100 50 asks 300 200"},
        Case{"AppearVertical", [](G& g) { return A::AppearVertical(g, -200, 0, 1); },
             "on alpha 0.75 scale 1 at 10 -50 size 100 50 asks 300 200",
             "on alpha 1 scale 1 at 10 0 size 100 50 asks 300 200"},
        Case{"AppearHorizontal", [](G& g) { return A::AppearHorizontal(g, -200, 0, 1); },
             "on alpha 0.75 scale 1 at -50 50 size 100 50 asks 300 200",
             "on alpha 1 scale 1 at 0 50 size 100 50 asks 300 200"},
        Case{"DisappearVertical", [](G& g) { return A::DisappearVertical(g, 0, -200, 1); },
             "on alpha 0.25 scale 1 at 10 -100 size 100 50 asks 300 200",
             "off alpha 0 scale 1 at 10 -150 size 100 50 asks 300 200"},
        Case{"DisappearHorizontal", [](G& g) { return A::DisappearHorizontal(g, 0, -200, 1); },
             "on alpha 0.25 scale 1 at -140 50 size 100 50 asks 300 200",
             "off alpha 0 scale 1 at -190 50 size 100 50 asks 300 200"},
        Case{"ResizeHorizontal", [](G& g) { return A::ResizeHorizontal(g, 0, 400, 1); },
             "on alpha 0.5 scale 1 at 10 50 size 300 50 asks 300 200",
             "on alpha 0.5 scale 1 at 10 50 size 400 50 asks 300 200"},
        Case{"ResizeVertical", [](G& g) { return A::ResizeVertical(g, 0, 400, 1); },
             "on alpha 0.5 scale 1 at 10 50 size 100 300 asks 300 200",
             "on alpha 0.5 scale 1 at 10 50 size 100 400 asks 300 200"},
        Case{"ResizeHorizontalLayout", [](G& g) { return A::ResizeHorizontalLayout(g, 0, 400, 1); },
             "on alpha 0.5 scale 1 at 10 50 size 100 50 asks 300 200",
             "on alpha 0.5 scale 1 at 10 50 size 100 50 asks 400 200"},
        Case{"ResizeVerticalLayout", [](G& g) { return A::ResizeVerticalLayout(g, 0, 400, 1); },
             "on alpha 0.5 scale 1 at 10 50 size 100 50 asks 300 300",
             "on alpha 0.5 scale 1 at 10 50 size 100 50 asks 300 400"},
        Case{"AppearResizingHorizontal", [](G& g) { return A::AppearResizingHorizontal(g, 0, 400, 1); },
             "on alpha 0.75 scale 1 at 10 50 size 300 50 asks 300 200",
             "on alpha 1 scale 1 at 10 50 size 400 50 asks 300 200"},
        Case{"DisappearResizingHorizontal", [](G& g) { return A::DisappearResizingHorizontal(g, 400, 0, 1); },
             "on alpha 0.25 scale 1 at 10 50 size 100 50 asks 300 200",
             "off alpha 0 scale 1 at 10 50 size 0 50 asks 300 200"}),
    [](const testing::TestParamInfo<Case>& tested) { return tested.param.name; });

TEST_F(UIAnimationsTest, ComingBackSwitchesTheElementOn)
{
    element->SetActive(false);
    // The returned sequence is not kept; it plays on without anyone holding it. The wait is twice
    // its length.
    A::FadeIn(*group, 0.1f);
    Seconds(0.2);
    EXPECT_TRUE(element->IsActive());
}

} // namespace
} // namespace Velmora::Older
