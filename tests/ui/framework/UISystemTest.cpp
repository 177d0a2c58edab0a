/*
 * Plays menus through a real UISystem and checks what reaches them, in which order, and when
 * touches are free again. View, controller and system write their hooks into one shared Calls
 * text, so a single string shows how the three interleave. The fixture opens the system first and
 * its menus later; tests then ask for menus, let time run, and read the text, the stack or the
 * engine's log. Take empties the text, so the next check sees just what came after it.
 */
#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvas.h"
#include "support/MenuTest.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {
namespace {

struct Calls {
    virtual ~Calls() = default;
    std::string text;
    // Holds object and hook as Log joins them, such as "a.PreShow", without the space that follows
    // in the text.
    std::string failing; // the call that throws
};
struct Listener {
    virtual ~Listener() = default;
};

/// Writes down every hook, as "show.GainFocus".
class LoggedView : public OstMenuView<int, Listener> {
public:
    void Inject(Container& container) override { container.Fill(calls); }
    void Refresh() override { Log("Refresh"); }
    // The hook is written down before it may throw, so a failing call still shows in the text. It
    // uses calls unchecked, so Inject has to come first.
    void Log(const std::string& hook)
    {
        calls->text += Object().Name() + "." + hook + " ";
        if (calls->failing == Object().Name() + "." + hook) {
            throw std::runtime_error("broken");
        }
    }
    Calls* calls = nullptr;

protected:
    void SubscribeToEventsInternal(Subscriptions&) override { Log("Subscribe"); }
    void GainFocusInternal() override { Log("GainFocus"); }
    void LoseFocusInternal() override { Log("LoseFocus"); }
    void PreShow() override { Log("PreShow"); }
    void PostShow() override { Log("PostShow"); }
    void PreHide() override { Log("PreHide"); }
    void PostHide() override { Log("PostHide"); }
    void SetModelInternal(int* model) override { Log("Model" + std::to_string(*model)); }
    void SetListenerInternal(Listener*) override { Log("Listener"); }
};

class LoggedMenu : public OstMenuController<LoggedView, int, Listener> {
protected:
    std::unique_ptr<int> CreateModel() override { return std::make_unique<int>(++_models); }
    // The controller writes through its view, which puts the hooks of both into one order; the
    // prefix tells them apart.
    void PreShow() override { CastedView().Log("Menu:PreShow"); }
    void PostShow() override { CastedView().Log("Menu:PostShow"); }
    void PreHide() override { CastedView().Log("Menu:PreHide"); }
    void PostHide() override { CastedView().Log("Menu:PostHide"); }

private:
    int _models = 0;
};

class LoggedSystem : public UISystem {
public:
    void Inject(Container& container) override
    {
        UISystem::Inject(container);
        container.Fill(_calls);
    }

protected:
    void OnMenuShowStarted(MenuController& menu) override
    {
        _calls->text += "ShowStarted:" + menu.Id() + " ";
    }
    void OnMenuShowFinished(MenuController& menu) override
    {
        _calls->text += "ShowFinished:" + menu.Id() + " ";
    }
    void OnMenuHideStarted(MenuController& menu) override
    {
        _calls->text += "HideStarted:" + menu.Id() + " ";
    }
    void OnMenuHideFinished(MenuController& menu) override
    {
        _calls->text += "HideFinished:" + menu.Id() + " ";
    }

private:
    Calls* _calls = nullptr;
};

class UISystemTest : public MenuTest {
protected:
    // The order matters: the types have to be known before content names them, and the Calls
    // instance has to be in the container before the system's Inject asks for it. The system is
    // registered last, as it exists only after Create has opened its scene.
    UISystemTest()
    {
        GetEngine().GetTypes().Add<LoggedView, LoggedMenu, LoggedSystem>();
        GetEngine().GetContainer().Instance(calls);
        GetEngine().GetContainer().Instance<LoggedSystem, UISystem>(*Create());
    }
    // Closes the engine here because calls is still alive: members are destroyed after this body,
    // and the engine's objects hold pointers to that one.
    ~UISystemTest() override { CloseEngine(); }

    /// The system lies in a scene of its own, so that the menus can be filled with it.
    LoggedSystem* Create()
    {
        Open(
            R"({ "name": "UI", "Canvas": {}, "LoggedSystem": { "_uiContainer": "UI", "_menusContainer": "UI" } })");
        return menus = &Find<LoggedSystem>("UI");
    }
    // more is pasted behind the third menu inside the children array, so it has to begin with a
    // comma.
    void Start(const std::string& more = "")
    {
        Open(R"({ "name": "Menus", "children": [
            { "name": "a", "LoggedMenu": { "_identifier": "A" }, "LoggedView": {} },
            { "name": "b", "LoggedMenu": { "_identifier": "B" }, "LoggedView": {}, "children": [{ "name": "Above", "Canvas": { "order": 3 } }] },
            { "name": "c", "LoggedMenu": { "_identifier": "C", "_allowCloseByBackButton": false }, "LoggedView": {} })" +
             more + "] }");
        SceneObject& all = *GetEngine().GetScenes().Find("Menus");
        all.SetParent(GetEngine().GetScenes().Find("UI"));
        menus->Initialize();
        Frames(1);
    }
    std::string Take() { return std::exchange(calls.text, {}); }
    // Lists the stack from the bottom up as identifier, sorting order and a star for focus: "A101
    // B103* " is A at 101 below the focused B at 103.
    std::string Stack()
    {
        std::string text;
        for (const MenuController* menu : menus->MenusInStack()) {
            text += menu->Id() + std::to_string(menu->View().SortingOrder()) +
                    (menu->View().HasFocus() ? "* " : " ");
        }
        return text;
    }
    void PressBack()
    {
        GetEngine().GetInput().PressKey(Key::Escape);
        Frames(1);
        menus->Tick(0);
    }

    Calls calls;
    LoggedSystem* menus = nullptr;
};

TEST_F(UISystemTest, MenusComeAndGoInAFixedOrderOfSteps)
{
    Start();
    menus->ShowMenu("A");
    EXPECT_TRUE(filter.isLocked);
    EXPECT_EQ(Take(), "") << "the stack changes at once, everything else when the sequence plays";
    Seconds(0.3);
    // The view has its listener and model before any PreShow, and it refreshes, subscribes and
    // gains focus before its own PreShow.
    EXPECT_EQ(Take(),
              "ShowStarted:A a.Listener a.Model1 a.Menu:PreShow a.Refresh a.Subscribe a.GainFocus "
              "a.PreShow a.PostShow a.Menu:PostShow ShowFinished:A ");
    EXPECT_FALSE(filter.isLocked);

    menus->ShowMenu("B");
    // A loses focus within the call itself, while the steps of B wait for the sequence.
    EXPECT_EQ(Take(), "a.LoseFocus ");
    Seconds(0.3);
    EXPECT_EQ(Stack(), "A101 B103* ");
    // Above was given order 3 inside B, so it ends at 103 + 3 = 106.
    EXPECT_EQ(Find<Canvas>("Above").Order(), 106) << "what is nested keeps its distance";
    Take();

    menus->HideMenu("B");
    Seconds(0.3);
    EXPECT_EQ(Take(),
              "HideStarted:B a.Refresh a.Subscribe a.GainFocus b.LoseFocus b.Menu:PreHide b.PreHide "
              "b.PostHide b.Menu:PostHide HideFinished:B ");
    EXPECT_EQ(Stack(), "A101* ");
}

TEST_F(UISystemTest, RefusedRequestsChangeNothingAndSayWhy)
{
    Start();
    // The unknown identifier and the repeated requests to show A leave no line in the log below;
    // the three refused hides do.
    menus->ShowMenu("Unknown");
    menus->ShowMenu("A");
    menus->HideMenu("A"); // still opening
    menus->HideMenu("B"); // not open
    Seconds(0.3);
    menus->ShowMenu("B");
    Seconds(0.3);
    menus->HideMenu("A"); // covered
    menus->ShowMenu("A"); // open
    Frames(2);
    EXPECT_EQ(Stack(), "A101 B103* ");
    EXPECT_FALSE(filter.isLocked);
    EXPECT_EQ(
        TakeLog(),
        "#UI# Menu a (LoggedMenu) is transitioning. Ignoring hide command to avoid breaking the animations.\n"
        "#UI# Menu b (LoggedMenu) is not on the menus stack. Ignoring the hide command.\n"
        "#UI# Menu a (LoggedMenu) is not the top most menu. Ignoring hide command. You should close menus in "
        "order from top to bottom.\n");
}

TEST_F(UISystemTest, ACoveredMenuStaysDeaf)
{
    Start();
    menus->ShowMenu("A");
    Seconds(0.3);
    menus->ShowMenu("B");
    Seconds(0.3);
    menus->HideMenu("B");
    menus->ShowMenu("C"); // in the same call: A never comes to lie on top
    Seconds(0.3);
    EXPECT_EQ(Stack(), "A101 C103* ");
}

TEST_F(UISystemTest, TheBackKeyClosesTheTopMenuIfThatAllowsIt)
{
    Start();
    for (const char* menu : {"A", "C"}) {
        menus->ShowMenu(menu);
        Seconds(0.3);
    }
    // C is on top and its content sets _allowCloseByBackButton to false, so the key leaves it
    // open.
    PressBack();
    EXPECT_EQ(Stack(), "A101 C103* ");
    // HideMenu takes C off the stack at once, which leaves A. The key pressed during that hide
    // must not remove A as well; it works again once the hide is over.
    menus->HideMenu("C");
    PressBack();
    EXPECT_EQ(menus->MenusInStack().size(), 1u) << "locked while a menu moves";
    Seconds(0.3);
    PressBack();
    EXPECT_TRUE(menus->MenusInStack().empty());
}

TEST_F(UISystemTest, TouchesAreFreeOnlyWhenNoMenuMovesAnyMore)
{
    Start();
    // B is asked for when A completes, so after 0.3 s A is visible while B still moves. The lock
    // has to last until the second one is over.
    menus->ShowMenu("A").OnComplete({menus, [this] { menus->ShowMenu("B"); }});
    Seconds(0.3);
    EXPECT_TRUE(Find<LoggedView>("a").IsVisible());
    EXPECT_TRUE(filter.isLocked) << "the second is still on its way";
    EXPECT_TRUE(menus->IsTransitioning());
    Seconds(0.3);
    EXPECT_EQ(Stack(), "A101 B103* ");
    EXPECT_FALSE(filter.isLocked);
}

TEST_F(UISystemTest, ContentFilesMayLetAButtonCloseItsMenu)
{
    Start();
    menus->ShowMenu("A");
    Seconds(0.3);
    SceneCall{GetEngine().GetScenes().Find("a"), "Close"}.Invoke();
    EXPECT_TRUE(menus->MenusInStack().empty());
}

TEST_F(UISystemTest, MenusCloseDownToOneOrAllTogether)
{
    Start();
    for (const char* menu : {"A", "B", "C"}) {
        menus->ShowMenu(menu);
        Seconds(0.3);
    }
    // C and B both have to go, hence 0.7 s where a single menu gets 0.3 s.
    menus->HideTo("A");
    Seconds(0.7);
    EXPECT_EQ(Stack(), "A101* ");
    menus->ShowMenu("B");
    Seconds(0.3);
    menus->HideAll(true);
    Frames(2);
    EXPECT_EQ(Stack(), "");
    EXPECT_FALSE(GetEngine().GetScenes().Find("a")) << "it is switched off";
}

TEST_F(UISystemTest, AHookThatThrowsJamsNothing)
{
    Start();
    // Each round opens and closes A with another hook broken. CreateModel counts upwards, so
    // "a.Model1" can match only the first model and stands first. The hooks of the hide let the
    // show pass and break the second half of the round.
    for (const char* failing : {"a.Model1", "a.Menu:PreShow", "a.Refresh", "a.Subscribe", "a.PreShow",
                                "a.PostShow", "a.Menu:PreHide", "a.PreHide", "a.PostHide", "a.LoseFocus"}) {
        calls.failing = failing;
        menus->ShowMenu("A");
        Seconds(0.3);
        EXPECT_TRUE(Stack() == "A101* ") << failing;
        menus->HideMenu("A");
        Seconds(0.3);
        EXPECT_FALSE(filter.isLocked) << failing;
        EXPECT_TRUE(TakeLog().starts_with("Menu a (")) << failing;
    }
}

TEST_F(UISystemTest, EndingInTheMiddleOfATransitionFreesTheTouches)
{
    Start();
    menus->ShowMenu("A");
    Frames(2);
    Take();
    menus->Dispose();
    EXPECT_FALSE(filter.isLocked);
    Seconds(0.3);
    EXPECT_EQ(Take().find("ShowFinished"), std::string::npos);
}

TEST_F(UISystemTest, ContentThatCannotWorkIsNamed)
{
    Start(R"(, { "name": "Twin", "LoggedMenu": { "_identifier": "A" }, "LoggedView": {} },
               { "name": "Blind", "LoggedMenu": { "_identifier": "D" } })");
    EXPECT_EQ(TakeLog(),
              "#UI# Tried to add menu with id already existing A\nMenu Blind (LoggedMenu) has no view\n");
    EXPECT_EQ(menus->FindController("A")->Object().Name(), "a");
}

} // namespace
} // namespace Velmora::UI
