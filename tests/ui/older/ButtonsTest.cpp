/*
 * Drives buttons, tabs and toggles by simulated touches and checks both what they report and how
 * they look. A test opens a scene from JSON, initializes the component and subscribes the journal;
 * touches then pass through the engine, and the journal and the sound stub record what comes out.
 * Looks change over time, so the tests let some time pass before they read sizes and colours. The
 * tabs fixture builds on the button fixture and adds a row of three, and one plain test covers the
 * registration of component types.
 */
#include "engine/scene/RectTransform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"
#include "ui/audio/AudioPorts.h"
#include "ui/older/ButtonToggle.h"
#include "ui/older/OlderInstaller.h"
#include "ui/older/TabButtonsGroup.h"

namespace Velmora::Older {
namespace {

struct Sounds : Music::ISoundService {
    bool IsMuted() const override { return false; }
    void SetMuted(bool) override {}
    float Volume() const override { return 1; }
    void SetVolume(float) override {}
    void SetSoundsVolume(float) override {}
    void PlaySound(std::string_view name) override { played += std::string(name) + " "; }
    std::string played;
};

/// What the events of a button were called with.
struct Journal : Tracked {
    // Keeps the time and not just a count, as the test of the held button measures the pauses
    // between clicks. The clock must be set before the first click arrives.
    void OnClick() { clicks.push_back(clock->GameTime()); }
    void OnReleased() { ++releases; }
    void OnTab(int index) { tabs += std::to_string(index); }
    void OnToggled(bool) { ++toggles; }

    Clock* clock = nullptr;
    std::vector<float> clicks;
    int releases = 0;
    std::string tabs;
    int toggles = 0;
};

/// The screen is 540 pixels wide, an inch is 200 of them. Places are pixels from the middle of the screen.
class OlderButtonsTest : public EngineTest {
protected:
    OlderButtonsTest()
    {
        AddUiTypes(GetEngine().GetTypes());
        AddOlderTypes(GetEngine().GetTypes());
        GetEngine().GetContainer().Instance<Sounds, Music::ISoundService>(sounds);
        journal.clock = &GetEngine().GetClock();
    }
    // The sounds and the journal are members of this class and so die before the base class does.
    // Closing the engine here ends its use of them while they still exist.
    ~OlderButtonsTest() override { CloseEngine(); }

    template <class T>
    T& Start(const char* name)
    {
        T& button = Find<T>(name);
        // The button is initialized before the journal subscribes, so nothing that happens during
        // Initialize is counted.
        button.Initialize();
        button.onClick.Add({&journal, &Journal::OnClick});
        button.onClickReleased.Add({&journal, &Journal::OnReleased});
        return button;
    }
    Sounds sounds;
    Journal journal;
};

TEST_F(OlderButtonsTest, AButtonShrinksDarkensClicksAndSpringsBack)
{
    Open(R"({ "Canvas": {}, "children": [{ "name": "Button", "rect": { "size": [200, 200] }, "Image": {},
              "ButtonBase": { "_background": ".", "_changeColor": true, "_disabledColor": "#000000" } }] })");
    ButtonBase& button = Start<ButtonBase>("Button");
    const Image& image = Find<Image>("Button");
    Press({});
    // Long enough for the press animation to end: the scale goes from 1 to 0.9 and the colour from
    // 1 to 0.75. The click itself belongs to the lift, so none has been counted yet.
    Seconds(0.25);
    EXPECT_NEAR(button.Object().LocalScale().x, 0.9f, 0.001f);
    EXPECT_EQ(image.GetColor(), (Color{0.75f, 0.75f, 0.75f, 1}));
    EXPECT_TRUE(journal.clicks.empty());
    Lift({});
    EXPECT_EQ(journal.clicks.size(), 1u);
    EXPECT_EQ(sounds.played, "pressButton ");
    Seconds(0.25);
    EXPECT_EQ(button.Object().LocalScale().x, 1);
    EXPECT_EQ(image.GetColor(), Color{});
    EXPECT_EQ(journal.releases, 1);

    Press({});
    // The button reaches 100 to each side of the middle, so 400 is well beside it.
    Move({400, 0});
    Lift({400, 0});
    EXPECT_EQ(journal.clicks.size(), 1u) << "let go beside the button";
    Press({});
    // Switching the object off drops the press; switching it on again before the lift doesn't
    // bring the press back.
    button.Object().SetActive(false);
    button.Object().SetActive(true);
    Lift({});
    EXPECT_EQ(journal.clicks.size(), 1u) << "the button vanished under the finger";
    button.SetInteractable(false);
    Tap({});
    Seconds(0.2);
    EXPECT_EQ(journal.clicks.size(), 1u);
    EXPECT_EQ(image.GetColor(), (Color{0, 0, 0, 1}));
}

TEST_F(OlderButtonsTest, HalfAnInchOfMovementScrollsTheListInsteadOfClicking)
{
    Open(
        R"({ "Canvas": {}, "children": [{ "name": "List", "rect": { "size": [800, 800] }, "ScrollView": {}, "children": [
              { "name": "Content", "rect": { "anchor": "stretchTop", "size": [0, 4000] }, "children": [
                { "name": "Button", "Image": {}, "ButtonBase": {} }] }] }] })");
    Start<ButtonBase>("Button");
    const ScrollView& list = Find<ScrollView>("List");
    Press({});
    // A movement of 190 still ends as a click and leaves the list at 1. The later one reaches 300
    // in three steps; it moves the list and gives no click.
    Move({0, 190});
    Lift({0, 190});
    EXPECT_EQ(journal.clicks.size(), 1u);
    EXPECT_EQ(list.Position().y, 1);
    Press({});
    Move({0, 120});
    Move({0, 240});
    Move({0, 300});
    Lift({0, 300});
    EXPECT_EQ(journal.clicks.size(), 1u);
    EXPECT_LT(list.Position().y, 1);
    // Gives the list time to come to rest before the next touch.
    Seconds(2);
    Tap({});
    EXPECT_EQ(journal.clicks.size(), 2u) << "the next touch is a click again";
}

TEST_F(OlderButtonsTest, AHeldButtonClicksFasterAndFasterAndNotWhenLetGo)
{
    Open(R"({ "Canvas": {}, "children": [{ "name": "Button", "rect": { "size": [200, 200] }, "Image": {},
              "ButtonRepeatable": {} }] })");
    ButtonRepeatable& button = Start<ButtonRepeatable>("Button");
    Seconds(1);
    Press({});
    Seconds(6);
    // ASSERT stops the test here if there are too few clicks, since the loop below reads up to
    // clicks[39].
    ASSERT_GT(journal.clicks.size(), 40u);
    for (std::size_t i = 1; i < 40; ++i) {
        // The pauses shrink with the click number: 0.5 s, 0.2 s, then 0.182 s for i = 3 and 0.056
        // s for i = 24. From i = 25 on, 0.2 - 0.006 * 25 reaches the floor of 0.05 s.
        const float pause = i == 1   ? 0.5f
                            : i == 2 ? 0.2f
                                     : std::max(0.2f - 0.006f * static_cast<float>(i), 0.05f);
        // A click waits for its frame.
        EXPECT_NEAR(journal.clicks[i] - journal.clicks[i - 1], pause + 0.008f, 0.0095f) << i;
    }
    const std::size_t count = journal.clicks.size();
    Lift({});
    EXPECT_EQ(journal.clicks.size(), count);
    Press({});
    // Disabling a held button ends the hold. One click may still come from the new press itself,
    // but no row of repeats during the second that follows.
    button.SetInteractable(false);
    Seconds(1);
    EXPECT_FALSE(button.IsPressedDown());
    EXPECT_LE(journal.clicks.size(), count + 1);
}

class OlderTabsTest : public OlderButtonsTest {
protected:
    OlderTabsTest()
    {
        // Three tabs in a row at x = -200, 0 and 200, so a tap in the middle of the screen hits
        // Tab1. Doubled braces are how fmt writes a single one.
        std::string tabs;
        for (int i = 0; i < 3; ++i) {
            tabs += fmt::format(
                R"({}{{ "name": "Tab{}", "rect": {{ "size": [100, 100], "position": [{}, 0] }}, "Image": {{}},
                    "CanvasGroup": {{}}, "TabButton": {{ "_selectedArea": "On", "_nonSelectedArea": "Off",
                    "_resizableArea": ".", "_nonSelectedWidth": 100, "_selectedWidth": 150 }},
                    "children": [{{ "name": "On", "active": false, "CanvasGroup": {{ "alpha": 0 }} }},
                                 {{ "name": "Off", "CanvasGroup": {{}} }}] }})",
                i ? ", " : "", i, (i - 1) * 200);
        }
        GetEngine().GetTypes().Add<TabButton, TabButtonsGroup>();
        Open(R"({ "Canvas": {}, "children": [{ "name": "Row", "TabButtonsGroup": {}, "children": [)" + tabs +
             "] }] }");
        row = &Find<TabButtonsGroup>("Row");
        // Subscribed before Initialize, so that the selection of the first tab is recorded as
        // well; the journal therefore begins with "0".
        row->onTabSelected.Add({&journal, &Journal::OnTab});
        row->Initialize();
        Seconds(0.5);
    }
    /// The selected tabs, by flag and by looks.
    std::string Selected()
    {
        // Gives one character for each tab, its digit (name[3]) if selected and a dash if not:
        // "-1-" means that Tab1 alone is. Widths are compared exactly, so call this after the
        // resizing has ended.
        std::string selected;
        for (const char* name : {"Tab0", "Tab1", "Tab2"}) {
            const TabButton& tab = Find<TabButton>(name);
            const SceneObject& object = tab.Object();
            EXPECT_EQ(object.Child(0).IsActive(), tab.IsSelected()) << name;
            EXPECT_EQ(object.Rect()->Size().x, tab.IsSelected() ? 150 : 100) << name;
            selected += tab.IsSelected() ? name[3] : '-';
        }
        return selected;
    }
    TabButtonsGroup* row;
};

TEST_F(OlderTabsTest, ExactlyOneIsSelected)
{
    EXPECT_EQ(Selected(), "0--");
    Tap({});
    Seconds(0.5);
    EXPECT_EQ(Selected(), "-1-");
    // Tab1 is selected already, and 7 and -1 are no tabs of this row. None of the three may raise
    // an event, which is why the journal stays at "01".
    Tap({});
    row->Select(7);
    row->Select(-1);
    Seconds(0.5);
    EXPECT_EQ(journal.tabs, "01");
    EXPECT_EQ(row->SelectedTabButtonIndex(), 1);
    // The second call comes before the first has had a frame to animate. The last one wins, and
    // Tab2 must not keep its width or its selected area.
    row->Select(2);
    row->Select(0);
    Seconds(0.5);
    EXPECT_EQ(Selected(), "0--") << "two in one frame";
    Tap({200, 0});
    Seconds(0.5);
    EXPECT_EQ(Selected(), "--2") << "all take clicks again";
}

TEST_F(OlderTabsTest, ATabIsSelectedAlsoWhenTheFingerSlidesOffButNotByAMousePassingOver)
{
    Press({});
    // The tab is 100 to 150 wide, so the finger leaves it before it lifts. The tab is selected all
    // the same, but without the sound of a click.
    Move({0, 400});
    Lift({0, 400});
    Seconds(0.5);
    EXPECT_EQ(Selected(), "-1-");
    EXPECT_EQ(sounds.played, "") << "it is no click";
    GetEngine().GetInput().MoveMouse(Vec2{370, 480});
    Frames(1);
    GetEngine().GetInput().MoveMouse(Vec2{370, 800});
    Seconds(0.5);
    EXPECT_EQ(Selected(), "-1-");
}

TEST(TypesTest, TwoComponentsOfOneNameAreRefused)
{
    // A second class with the same short name, in another scope. Adding the very same class twice
    // is allowed; a different one under a taken name throws.
    struct Newer {
        class TabButton : public Component {};
    };
    Types types;
    types.Add<TabButton>();
    EXPECT_NO_THROW(types.Add<TabButton>());
    EXPECT_THROW(types.Add<Newer::TabButton>(), std::logic_error);
}

TEST_F(OlderButtonsTest, AToggleGrowsAndShowsItsNameWhileItIsOn)
{
    // A "." in a field points to the object itself, so the layout element and the image of the
    // button are the ones that change; "Name" is its child.
    Open(
        R"({ "Canvas": {}, "children": [{ "name": "Button", "rect": { "size": [200, 200] }, "Image": {}, "Toggle": {},
              "LayoutElement": { "preferredSize": [100, 100] },
              "ButtonToggle": { "_element": ".", "_background": ".", "_nameGroup": "Name", "_normalSize": [100, 100],
                                "_expandedSize": [300, 100], "_expandedBackgroundColor": "#FF0000" },
              "children": [{ "name": "Name", "CanvasGroup": { "alpha": 0 } }] }] })");
    ButtonToggle& button = Find<ButtonToggle>("Button");
    button.Initialize();
    button.onSelected.Add({&journal, &Journal::OnToggled});
    Frames(2);
    Tap({});
    EXPECT_EQ(journal.toggles, 1) << "although it subscribed twice";
    Seconds(0.3);
    EXPECT_EQ(Find<LayoutElement>("Button").PreferredSize().x, 300);
    EXPECT_EQ(Find<Image>("Button").GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(Find<CanvasGroup>("Name").Alpha(), 1);
    // Three changes within one frame: the last one counts, and size, colour and name must all end
    // where they began.
    button.Deselect();
    button.Select();
    button.Deselect();
    Seconds(0.3);
    EXPECT_FALSE(button.IsSelected());
    EXPECT_EQ(Find<LayoutElement>("Button").PreferredSize().x, 100);
    EXPECT_EQ(Find<Image>("Button").GetColor(), Color{});
    EXPECT_EQ(Find<CanvasGroup>("Name").Alpha(), 0);
}

} // namespace
} // namespace Velmora::Older
