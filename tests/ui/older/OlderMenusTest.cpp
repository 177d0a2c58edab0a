#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiTypes.h"
#include "support/KernelTest.h"
#include "ui/older/LoadingScreen.h"
#include "ui/older/OlderTypes.h"

namespace Velmora::Older {
namespace {

/// Writes down its hooks.
class Notice : public Menu {
public:
    std::string journal;

private:
    Sequence Moment() { return GetTweens().Create().AppendInterval(0.1f); }
    Sequence ShowInternal() override { return Moment(); }
    Sequence HideInternal() override { return Moment(); }
    void InitializeInternal() override { journal += "initialize "; }
    void DisposeInternal() override { journal += "dispose "; }
    void ShowInstantlyInternal() override { journal += "at-once "; }
    void HideInstantlyInternal() override { journal += "at-once "; }
    void PreShow() override { journal += "pre-show "; }
    void PostShow() override { journal += "post-show "; }
    void PreHide() override { journal += "pre-hide "; }
    void PostHide() override { journal += "post-hide "; }
};

struct Listener : Tracked {
    void OnShow(Menu&) { journal += "shown "; }
    void OnHide(Menu&) { journal += "hidden "; }
    void OnClose(Menu&) { journal += "closed "; }
    std::string journal;
};

class OlderMenusTest : public KernelTest {
protected:
    OlderMenusTest()
    {
        AddUiTypes(GetEngine().GetTypes());
        AddOlderTypes(GetEngine().GetTypes());
        GetEngine().GetTypes().Add<Notice>();
    }
};

TEST_F(OlderMenusTest, AMenuChangesWhileItsSequencesPlay)
{
    Open(R"({ "name": "Notice", "Notice": { "closeButton": "Close" }, "Canvas": { "order": 2 }, "children": [
        { "name": "Close", "Button": {}, "Canvas": { "order": 7 } } ] })");
    Notice& menu = Find<Notice>("Notice");
    Listener listener;
    menu.onShow.Add({&listener, &Listener::OnShow});
    menu.onHide.Add({&listener, &Listener::OnHide});
    menu.onCloseButtonClicked.Add({&listener, &Listener::OnClose});
    menu.Initialize();
    menu.Initialize();
    EXPECT_TRUE(menu.IsVisible()) << "its object is active";
    menu.HideInstantly();
    EXPECT_EQ(std::exchange(menu.journal, {}), "initialize pre-hide at-once post-hide ");

    menu.Show();
    EXPECT_FALSE(menu.IsTransitioning());
    Frames(3);
    EXPECT_TRUE(menu.IsTransitioning() && !menu.IsVisible());
    menu.Hide();
    Seconds(0.2);
    EXPECT_TRUE(menu.IsVisible() && !menu.IsTransitioning());
    menu.Show();
    menu.Hide();
    Seconds(0.2);
    EXPECT_FALSE(menu.IsVisible());
    EXPECT_EQ(menu.journal, "pre-show post-show pre-hide post-hide ");
    EXPECT_EQ(TakeLog(),
              "#UI# Element Notice is transitioning. Hide operation ignored.\n"
              "#UI# Element Notice is already visible. Show operation ignored.\n");

    menu.OnAndroidBackButtonClicked();
    menu.GainFocus();
    menu.GainFocus();
    menu.OnAndroidBackButtonClicked();
    menu.LoseFocus();
    EXPECT_EQ(listener.journal, "shown hidden closed ") << "deaf without focus";

    menu.ChangeSortOrder(101);
    EXPECT_EQ(Find<Canvas>("Close").Order(), 106);
}

TEST_F(OlderMenusTest, TheKernelLeavesTheOldSceneBehindALoadingScreen)
{
    WriteScene("Game", R"({ "TestTask": { "frames": 3, "isBoot": true } })");
    Boot("{}");
    Open(R"({ "name": "Screen", "DefaultLoadingScreen": { "_progressBar": "Bar" }, "children": [
        { "name": "Bar", "Slider": {} } ] })");
    Frames(3);
    auto& screen = Find<DefaultLoadingScreen>("Screen");
    screen.Initialize();
    screen.HideInstantly();
    screen.AddProgress(0.3f);
    screen.AddProgress(0.3f);
    EXPECT_FLOAT_EQ(screen.Progress(), 0.6f);

    GetKernel().EnterScene(1, &screen);
    Frames(2);
    EXPECT_TRUE(screen.IsVisible());
    EXPECT_EQ(screen.Progress(), 0);
    Frames(5);
    EXPECT_EQ(screen.Progress(), 1);
    Frames(10);
    EXPECT_TRUE(IsLoaded("Game"));
    EXPECT_FALSE(screen.IsVisible());
}

} // namespace
} // namespace Velmora::Older
