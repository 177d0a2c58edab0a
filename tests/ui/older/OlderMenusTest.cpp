/*
 * Checks menus from the single one up to the stack that opens them. Notice is a menu whose show
 * and hide sequences last 0.1 s and which writes down its hooks; Listener writes down the events
 * seen from outside. Tests order a change, let frames or seconds pass and compare both records,
 * the log and the visible state. A loading screen is tried with the kernel changing scenes, and
 * the last fixture adds a UISystem with three stacked menus and a main menu. The component types
 * must be registered before a scene that uses them is opened.
 */
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiTypes.h"
#include "support/KernelTest.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/older/LoadingScreen.h"
#include "ui/older/OlderInstaller.h"
#include "ui/older/UISystem.h"

namespace Velmora::Older {
namespace {

/// Writes down its hooks.
class Notice : public Menu {
public:
    std::string journal;

private:
    // An empty interval gives the transition a length without moving anything: tests look in
    // before 0.1 s to catch it under way, and after 0.2 s to find it over.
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
        InputFilter::AddInputFilterTypes(GetEngine().GetTypes());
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
    // The second call does nothing; "initialize" stands in the journal once.
    menu.Initialize();
    EXPECT_TRUE(menu.IsVisible()) << "its object is active";
    menu.HideInstantly();
    // Reads the journal and empties it, so that the later comparison covers the animated changes
    // alone.
    EXPECT_EQ(std::exchange(menu.journal, {}), "initialize pre-hide at-once post-hide ");

    menu.Show();
    // Show has only ordered the change at this point. The sequence starts in a later frame, so
    // both states are asked for again after three frames.
    EXPECT_FALSE(menu.IsTransitioning());
    Frames(3);
    EXPECT_TRUE(menu.IsTransitioning() && !menu.IsVisible());
    // The menu is still appearing, so this is refused with a log line and the menu ends up
    // visible. The next pair is the reverse: Show is refused since the menu is visible, and Hide
    // goes through.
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

    // The menu has no focus yet, so this press is lost; the one after GainFocus gives the single
    // "closed". Gaining focus twice must not make it two.
    menu.OnAndroidBackButtonClicked();
    menu.GainFocus();
    menu.GainFocus();
    menu.OnAndroidBackButtonClicked();
    menu.LoseFocus();
    menu.Show();
    Frames(3);
    // Cuts off a Show that is under way. The listener hears of neither: HideInstantly raises no
    // "hidden", here or at the start, and the broken-off Show never gets to "shown".
    menu.HideInstantly();
    Seconds(0.2);
    EXPECT_TRUE(!menu.IsVisible() && !menu.IsTransitioning()) << "what was under way is over";
    EXPECT_EQ(listener.journal, "shown hidden closed ") << "deaf without focus";

    // Canvases below the menu keep their distance to it: the menu goes from 2 to 101, so the
    // button goes from 7 to 101 + (7 - 2) = 106.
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
    // The screen must be hidden first, or its appearance on entering the scene would prove
    // nothing.
    screen.HideInstantly();
    // Progress adds up, here to 0.6. This also leaves a remainder that entering the scene must
    // reset to 0.
    screen.AddProgress(0.3f);
    screen.AddProgress(0.3f);
    EXPECT_FLOAT_EQ(screen.Progress(), 0.6f);

    GetKernel().EnterScene(1, &screen);
    Frames(2);
    EXPECT_TRUE(screen.IsVisible());
    EXPECT_EQ(screen.Progress(), 0);
    // Progress is full while the screen is still there; its disappearance takes more frames, which
    // the next wait allows for.
    Frames(5);
    EXPECT_EQ(screen.Progress(), 1);
    Frames(10);
    EXPECT_TRUE(IsLoaded("Game"));
    EXPECT_FALSE(screen.IsVisible());
}

/// Three menus, a main menu, and the stack that opens them.
class OlderUISystemTest : public OlderMenusTest {
protected:
    OlderUISystemTest()
    {
        // The rest of a menu object after its name, closing brace included; the scene text below
        // supplies the opening and the name.
        const std::string closable = R"("active": false, "Notice": { "closeButton": "Close" },
                                        "children": [{ "name": "Close", "Button": {} }] })";
        Open(R"({ "name": "UI", "Canvas": {}, "FilteredInputModule": {}, "DIEventSystemInstaller": {},
                  "UISystem": { "_mainMenu": "main", "_menusContainer": "Menus", "_topBarRect": "Bar" },
                  "DIUIInstaller": { "uiSystem": "UI" }, "children": [
            { "name": "Bar" },
            { "name": "Menus", "rect": { "anchor": "stretch", "size": [0, 0] } },
            { "name": "main", "Notice": {} },
            { "name": "a", )" +
             closable + R"(, { "name": "b", )" + closable + R"(, { "name": "c", )" + closable + "] }");
        SceneObject& ui = *GetEngine().GetScenes().Find("UI");
        menus = ui.Get<UISystem>();
        filter = ui.Get<InputFilter::FilteredInputModule>();
        for (const char* name : {"a", "b", "c"}) {
            // Only a, b and c are collected. The main menu is left out, so Seen never lists it.
            all.push_back(ui.FindBelow(name)->Get<Notice>());
            all.back()->Initialize();
        }
        menus->Initialize();
    }
    /// What is open, with its order; * has focus.
    std::string Seen() const
    {
        std::string text;
        for (const Notice* menu : all) {
            if (menu->IsVisible()) {
                text += menu->Object().Name() + std::to_string(menu->SortingOrder()) +
                        (menu->HasFocus() ? "* " : " ");
            }
        }
        return text;
    }
    // The key needs a frame to be noticed, and Tick then handles it. Passing 0 keeps the visible
    // time of the menus unchanged.
    void PressBack()
    {
        GetEngine().GetInput().PressKey(Key::Escape);
        Frames(1);
        menus->Tick(0);
    }

    UISystem* menus = nullptr;
    InputFilter::FilteredInputModule* filter = nullptr;
    std::vector<Notice*> all;
};

TEST_F(OlderUISystemTest, WhereTheOlderStackDiffersFromTheNewer)
{
    Notice &a = *all[0], &b = *all[1], &c = *all[2];
    // The cases are one continuous story: each starts from what the one before left open, so their
    // order can't be changed. Waits are chosen around the 0.1 s of a transition. After 0.08 s menu
    // c is still visible and b has no focus; another 0.1 s later c is gone and b has it.
    const struct {
        const char* rule;
        std::function<void()> deed;
        double seconds;
        const char* seen;
    } cases[] = {
        {"the first order is 100", [&] { menus->ShowMenu(a); }, 0.2, "a100* "},
        {"the next ones follow without a gap, also from one call",
         [&] { menus->ShowMenu(b), menus->ShowMenu(c); }, 0.2, "a100 b101 c102* "},
        {"the focus stays away until the menu above is gone", [&] { menus->HideMenu(c); }, 0.08,
         "a100 b101 c102 "},
        {"and comes then", [] {}, 0.1, "a100 b101* "},
        {"a menu that has not moved yet can't be closed either",
         [&] { menus->ShowMenu(c), menus->HideMenu(c); }, 0.2, "a100 b101 c102* "},
        {"the back key presses the close button", [&] { PressBack(); }, 0.2, "a100 b101* "},
        {"and nothing while a menu is on its way", [&] { PressBack(), PressBack(); }, 0.2, "a100* "},
        {"a new beginning closes what is open", [&] { menus->ShowMenu(b), menus->Initialize(); }, 0.2, ""},
    };
    for (const auto& [rule, deed, seconds, seen] : cases) {
        deed();
        Seconds(seconds);
        EXPECT_EQ(Seen(), seen) << rule;
    }
    EXPECT_FALSE(filter->isFilterEnabled());
    // One line in all, from the attempt to hide c just after showing it. The back key pressed
    // during a transition is ignored without a word.
    EXPECT_EQ(
        TakeLog(),
        "#UI# Menu c (Notice) is transitioning. Ignoring hide command to avoid breaking the animations.\n");
}

TEST_F(OlderUISystemTest, WithoutANotchMenusUseTheRoomAtTheTop)
{
    const RectTransform& bar = *GetEngine().GetScenes().Find("Bar")->Rect();
    const RectTransform& area = *GetEngine().GetScenes().Find("Menus")->Rect();
    EXPECT_EQ(bar.AnchoredPosition(), (Vec2{0, 80}));
    // The area grows by 80 and its middle rises by half of that, so the whole gain is at the top.
    EXPECT_EQ(area.AnchoredPosition(), (Vec2{0, 40}));
    EXPECT_EQ(area.SizeDelta(), (Vec2{0, 80})) << "its lower edge stays where it is";
    GetEngine().GetScreen().SetSafeArea({0, 0, 0, 100});
    // The places are worked out in Initialize, so it has to run again after the safe area has
    // changed. With 100 taken off the top, bar and area go back to zero.
    menus->Initialize();
    EXPECT_EQ(bar.AnchoredPosition(), Vec2{});
    EXPECT_EQ(area.SizeDelta(), Vec2{});
}

TEST_F(OlderUISystemTest, TheMainMenuIsNeverPartOfTheStack)
{
    Notice& main = Find<Notice>("main");
    EXPECT_FALSE(main.IsVisible());
    Listener listener;
    const Callback<void()> onFinished{&listener, [&] { listener.journal += "finished "; }};
    menus->ShowMainMenu(onFinished);
    menus->ShowMainMenu(onFinished); // only says that it is on its way
    Seconds(0.2);
    EXPECT_TRUE(main.IsVisible() && main.HasFocus() && !menus->HasOpenMenu());
    // The back key must not close the main menu, which is shown by the time it has gathered: 0.5 s
    // from the Tick below, and nothing from the press.
    PressBack();
    menus->Tick(0.5f);
    EXPECT_EQ(main.VisibleElapsedTime(), 0.5f);
    menus->HideMainMenu(onFinished);
    // The focus goes at once, although the menu stays visible until its sequence ends.
    EXPECT_FALSE(main.HasFocus());
    Seconds(0.2);
    EXPECT_FALSE(main.IsVisible());
    // Three reports, for two calls to show and one to hide: a call that finds the menu on its way
    // still gets its callback.
    EXPECT_EQ(listener.journal, "finished finished finished ");
}

} // namespace
} // namespace Velmora::Older
