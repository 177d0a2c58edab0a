/*
 * Checks a recycled list of a thousand rows and a dropdown, both built from JSON and driven
 * through whole frames. Numbers is the list's source: the list asks it for a count, a size and a
 * cell, and it names the cell after the data index it shows. The test can thus tell from a row's
 * name and place alone whether a reused row was filled for the right index.
 */
#include <fmt/format.h>

#include "engine/scene/RectTransform.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class NumberRow : public Component, public CellView {};

/// Numbers, a row each.
class Numbers : public Component, public ICellSource {
public:
    // Ties the field to the "row" entry of the scene, which there refers to the template written
    // by the fixture.
    void Describe(Fields& fields) override { fields("row", row); }
    std::int32_t GetNumberOfCells(RecycledList&) override { return count; }
    float GetCellViewSize(RecycledList&) override { return 100; }
    // A cell taken from the list may have shown another index before, so its name is set anew each
    // time.
    void GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t) override
    {
        list.TakeCell(*row).Object().SetName(fmt::format("Row{}", dataIndex));
    }

    Ref<NumberRow> row;
    std::int32_t count = 1000;
};

class ListsTest : public EngineTest {
protected:
    // The template file and the component types have to be in place before a test opens a scene
    // that names them.
    ListsTest()
    {
        UseAssets();
        Write("row.jsonc", R"({ "name": "Row", "rect": { "size": [0, 90] }, "NumberRow": {} })");
        AddUiTypes(GetEngine().GetTypes());
        GetEngine().GetTypes().Add<Numbers, NumberRow>();
    }
};

TEST_F(ListsTest, ALongListHasNoMoreRowsThanAreSeen)
{
    Open(R"({ "name": "Canvas", "Canvas": {}, "Numbers": { "row": { "template": "row" } }, "children": [
              { "name": "List", "rect": { "size": [600, 800] }, "RecycledList": {}, "children": [
                { "name": "Content", "rect": { "anchor": "stretchTop", "size": [0, 0] } } ] }] })");
    auto& list = Find<RecycledList>("List");
    auto& numbers = Find<Numbers>("Canvas");
    const SceneObject& content = *list.Object().FindBelow("Content");
    list.SetSource(numbers);
    list.ReloadData();
    // Jumps from end to end and to places between rows, so that rows are reused in both
    // directions.
    for (const float position : {1.0f, 0.5f, 0.123f, 0.0f, 0.9f}) {
        list.SetPosition({0, position});
        Frames(2);
        int seen = 0;
        for (std::size_t i = 0; i < content.ChildCount(); ++i) {
            const SceneObject& row = content.Child(i);
            const float top = row.LocalPosition().y;
            // Row n has its top at -100 × n. This holds for inactive rows as well, which are
            // checked along with the others.
            EXPECT_EQ(row.Name(), fmt::format("Row{}", std::lround(-top / 100)));
            seen += row.IsActive();
        }
        // A window of 800 shows eight rows of 100, or parts of nine when it stands between two. At
        // most ten may exist, however long the list is.
        EXPECT_GE(seen, 8);
        EXPECT_LE(content.ChildCount(), 10u);
    }
    // The list learns of a new count only through ReloadData; its content then shrinks to 2 × 100,
    // less than the window.
    numbers.count = 2;
    list.ReloadData();
    Frames(1);
    EXPECT_TRUE(content.FindBelow("Row0") && content.FindBelow("Row1"));
    EXPECT_EQ(list.Content()->Size().y, 200);
}

TEST_F(ListsTest, ADropdownTakesWhatIsTouched)
{
    Open(R"({ "Canvas": {}, "children": [
              { "name": "Dropdown", "rect": { "size": [400, 100] }, "Image": {}, "Dropdown": { "options": ["Hut", "House"] }, "children": [
                { "name": "Text", "Label": {} },
                { "name": "Options", "rect": { "anchor": "bottom", "pivot": [0.5, 1], "size": [400, 200] }, "VerticalLayout": {}, "children": [
                  { "name": "Option", "rect": { "size": [400, 100] }, "Image": {}, "DropdownOption": {}, "children": [{ "name": "Name", "Label": {} }] }] }] }] })");
    auto& dropdown = Find<Dropdown>("Dropdown");
    const Label& text = Find<Label>("Text");
    EXPECT_EQ(text.Text(), "Hut");
    // The options hang below the dropdown, from -50 to -250, a hundred for each, so -200 is the
    // middle of "House". While the dropdown is closed a tap there must do nothing.
    Tap({0, -200});
    EXPECT_EQ(text.Text(), "Hut") << "it is closed";
    Tap();
    Tap({0, -200});
    EXPECT_EQ(dropdown.SelectedText(), "House");
    EXPECT_EQ(text.Text(), "House");
    // Without options there is nothing selected, and the text asked for is empty rather than the
    // old one.
    dropdown.SetOptions({});
    EXPECT_EQ(dropdown.SelectedText(), "");
}

} // namespace
} // namespace Velmora
