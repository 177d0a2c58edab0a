/*
 * Runs the show and hide animations on a single piece of content and checks its alpha, scale and
 * height along the way. Make builds the scene for whichever animation a test names and initializes
 * it; the tests then start animations, let frames or seconds pass, and look at the content itself.
 */
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "support/MenuTest.h"
#include "ui/framework/UISystem.h"
#include "ui/framework/VisibilityAnimations.h"

namespace Velmora::UI {
namespace {

class VisibilityAnimationsTest : public MenuTest {
protected:
    template <class T>
    T& Make(const std::string& fields)
    {
        GetEngine().GetTypes().Add<UISystem>();
        Open(
            R"({ "name": "UI", "Canvas": {}, "UISystem": { "_uiContainer": "UI", "_menusContainer": "UI" } })");
        // The system has to be in the container before the second scene opens, because the
        // animation is created there and may ask for it.
        GetEngine().GetContainer().Instance(Find<UISystem>("UI"));
        Open(
            R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "Content", "rect": { "size": [200, 200], "position": [0, 460] },
                  "CanvasGroup": {}, ")" +
            std::string(TypeName<T>()) + R"(": )" + fields + " }] }");
        T& animation = Find<T>("Content");
        animation.Initialize();
        return animation;
    }
    CanvasGroup& Content() { return Find<CanvasGroup>("Content"); }
    float Y() { return Content().Object().Rect()->AnchoredPosition().y; }
};

TEST_F(VisibilityAnimationsTest, TheyAreMeasuredWithoutBeingSeen)
{
    auto& animation = Make<ShowUpUIAnimation>(R"({ "_content": "Content" })");
    EXPECT_FLOAT_EQ(animation.LengthShowAnimation(), 0.2f);
    EXPECT_FLOAT_EQ(animation.LengthHideAnimation(), 0.2f);
    Frames(2);
    EXPECT_EQ(Content().Alpha(), 1);
    EXPECT_EQ(Content().Object().LocalScale().x, 1);
}

TEST_F(VisibilityAnimationsTest, TheNextOneCutsThePreviousShort)
{
    auto& animation = Make<FadeUIAnimation>(R"({ "_content": "Content" })");
    animation.Show();
    Frames(7);
    const float reached = Content().Alpha();
    EXPECT_GT(reached, 0.3f);
    EXPECT_LT(reached, 0.9f);
    animation.Hide();
    Frames(1);
    // The tolerance leaves room for the one frame in which the new fade has already begun.
    EXPECT_NEAR(Content().Alpha(), reached, 0.15f) << "it goes out from where it was";
    Seconds(0.25);
    EXPECT_EQ(Content().Alpha(), 0);
    animation.ShowInstantly();
    EXPECT_EQ(Content().Alpha(), 1);
}

TEST_F(VisibilityAnimationsTest, StepsOfALongerSequenceAreNotCut)
{
    auto& animation = Make<FadeUIAnimation>(R"({ "_content": "Content", "_completePrevious": true })");
    animation.HideInstantly();
    // Show and Hide are both called while the sequence is being built, before either has played,
    // so Hide must not complete or stop the Show just made. After 0.5 s the sequence is in its
    // pause of one second; a second later the pause and the fade out are over.
    animation.GetTweens().Create().Append(animation.Show()).AppendInterval(1).Append(animation.Hide());
    Seconds(0.5);
    EXPECT_EQ(Content().Alpha(), 1);
    Seconds(1);
    EXPECT_EQ(Content().Alpha(), 0);
}

TEST_F(VisibilityAnimationsTest, SlidesComeFromBeyondTheScreenAndEndAtHome)
{
    // The pivot lies 500 below the upper edge of the screen.
    auto& animation = Make<SlideFromTopUIAnimation>(R"({ "_content": "Content" })");
    animation.Show();
    Frames(1);
    // The screen's upper edge lies at 460 + 500 = 960 in these coordinates. The content is 200
    // high, so its pivot starts another 100 above, at 1060, and has come down only a little after
    // one frame.
    EXPECT_GT(Y(), 900) << "its lower edge lies at the screen's upper one, 1060";
    Seconds(0.25);
    EXPECT_EQ(Y(), 460);
    animation.Hide();
    Frames(5);
    animation.Dispose();
    EXPECT_EQ(Y(), 460) << "also when it ends on the way";
}

} // namespace
} // namespace Velmora::UI
