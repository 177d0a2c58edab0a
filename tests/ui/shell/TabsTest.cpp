/*
 * Checks a row of tabs: that one at a time is selected, that its looks, state and touchability
 * agree, and that a tab disappears together with its section. OpenThree builds the row from JSON
 * and listens to the group, Looks turns the row into a string such as "s--", and heard collects
 * the indices that the group reports.
 */
#include "engine/scene/SceneObject.h"
#include "support/MenuTest.h"
#include "ui/framework/ElementVisibilityComponent.h"
#include "ui/framework/TabButtonsGroup.h"
#include "ui/shell/widgets/BasicTabButton.h"

namespace Velmora::UI {
namespace {

// A condition that the test can switch; it is not met at first.
class Stock : public Component, public IElementVisibilityCondition {
public:
    bool MeetsCondition() const override { return hasGoods; }
    bool hasGoods = false;
};

class TabsTest : public MenuTest {
protected:
    // The types have to be known before a scene names them in its JSON.
    TabsTest() { GetEngine().GetTypes().Add<BasicTabButton, Stock>(); }

    // The tabs are 200 wide and stand at -300, 0 and 300, so a tap at a tab's centre hits no
    // other. Each has two children, "On" before "Off"; Looks relies on that order.
    TabButtonsGroup& OpenThree()
    {
        std::string tabs;
        for (int i = 0; i < 3; ++i) {
            tabs +=
                (i > 0 ? "," : "") +
                fmt::format(
                    R"({{ "name": "Tab{0}", "rect": {{ "size": [200, 200], "position": [{1}, 0] }}, "Image": {{}},
                      "BasicTabButton": {{ "_selectedElements": ["On{0}"], "_unselectedElements": ["Off{0}"] }}, "children": [
                      {{ "name": "On{0}" }}, {{ "name": "Off{0}" }}] }})",
                    i, (i - 1) * 300);
        }
        Open(
            R"({ "name": "Canvas", "Canvas": {}, "children": [{ "name": "Tabs", "TabButtonsGroup": {}, "children": [)" +
            tabs + "] }] }");
        TabButtonsGroup& group = Find<TabButtonsGroup>("Tabs");
        group.Initialize();
        group.onTabSelected.Add({this, &TabsTest::OnSelected});
        return group;
    }
    /// "s" for each tab that is selected and looks so, "-" for those that are not.
    static std::string Looks(const TabButtonsGroup& group)
    {
        std::string looks;
        for (const TabButton* tab : group.TabButtons()) {
            const bool looksSelected =
                tab->Object().Child(0).IsActive() && !tab->Object().Child(1).IsActive();
            // Three things have to agree: the visible child, IsSelected, and that just the
            // selected tab cannot be pressed. If one differs, the tab is written as "?".
            const bool isAsItLooks =
                looksSelected == tab->IsSelected() && looksSelected != tab->Interactable();
            looks += isAsItLooks ? (looksSelected ? "s" : "-") : "?";
        }
        return looks;
    }
    // Follows the positions in OpenThree: index 0 is at -300, 1 at 0 and 2 at 300.
    void TapTab(int index) { Tap({static_cast<float>(index - 1) * 300, 0}); }
    // Indices are appended, so two reports would show as two digits.
    void OnSelected(int index) { heard += std::to_string(index); }
    std::string heard;
};

TEST_F(TabsTest, ExactlyOneTabIsSelected)
{
    TabButtonsGroup& group = OpenThree();
    TapTab(1);
    Frames(2);
    EXPECT_EQ(std::exchange(heard, {}), "1") << "also when nobody had selected one before";
    group.SelectInstantly(0);
    EXPECT_EQ(Looks(group), "s--");
    // With three tabs only 0 to 2 exist; other indices are ignored and the selection stays.
    group.SelectInstantly(3);
    group.SelectInstantly(-1);
    EXPECT_EQ(Looks(group), "s--");
    EXPECT_EQ(heard, "") << "only the player's choice is told";

    TapTab(2);
    EXPECT_EQ(heard, "2");
    // Comes before the tapped tab has had its frames, so both selections are under way at once and
    // the later one has to win.
    group.SelectInstantly(1);
    Frames(2);
    EXPECT_EQ(Looks(group), "-s-") << "whoever selects last";
    EXPECT_EQ(group.CurrentTabButton()->Index(), 1);
    TapTab(1);
    EXPECT_EQ(heard, "2") << "the selected tab can't be pressed";
}

TEST_F(TabsTest, ATabHidesWithItsSection)
{
    auto* tab = static_cast<BasicTabButton*>(OpenThree().TabButtons()[0]);
    SceneObject& section = Open(R"({ "name": "Shop" })").AddObject("Section");
    tab->SetSection(section);
    tab->RefreshVisibility();
    EXPECT_TRUE(tab->IsActive()) << "a section without conditions is always there";
    auto& visibility = section.Add<ElementVisibilityComponent>();
    Stock& stock = section.Add<Stock>();
    for (const bool hasGoods : {false, true}) {
        stock.hasGoods = hasGoods;
        EXPECT_EQ(visibility.RefreshVisibility(), hasGoods);
        // The section is refreshed first, and the tab then follows it: both go while there are no
        // goods and both return with them.
        tab->RefreshVisibility();
        EXPECT_EQ(section.IsActive(), hasGoods);
        EXPECT_EQ(tab->Object().IsActive(), hasGoods);
    }
}

} // namespace
} // namespace Velmora::UI
