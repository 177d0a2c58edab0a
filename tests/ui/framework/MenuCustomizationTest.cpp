/*
 * Applies one server variable at a time to a small menu and compares the title's text and colour
 * afterwards. The name of a variable holds the path to an object, a plus sign and the kind of
 * change, and its value holds the new look. The first test table covers values that work and
 * values that must leave the title alone, and the log is read at the end to see which mistakes are
 * reported.
 */
#include "data/player/GameDynamicModel.h"
#include "engine/files/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "support/MenuTest.h"
#include "ui/framework/MenuCustomization.h"

namespace Velmora::UI {
namespace {

/// Restyles a menu with one variable and tells how its title looks then.
class MenuCustomizationTest : public MenuTest {
protected:
    // Opens a new menu for each call, so that no change carries over to the next case. The result
    // is the text followed by red, green, blue and alpha from 0 to 255.
    std::string Restyle(const std::string& name, const std::string& value, const char* language = "Spanish")
    {
        SceneObject& scene =
            Open(R"({ "name": "Top", "Canvas": {}, "children": [{ "name": "Menu", "children": [
            { "name": "Header", "children": [{ "name": "Title", "Image": { "color": "#FFFFFF" }, "Label": { "text": "Old" } }] }] }] })")
                .Root(0);
        GameData::GameDynamicModel model;
        // The name is used twice, as the key and inside the entry. Both strings go into the JSON
        // as they are, so a quotation mark in them would break it.
        ReadJson(
            fmt::format(
                R"({{ "gameVariables": {{ "{0}": {{ "name": "{0}", "type": "string", "value": "{1}" }} }} }})",
                name, value),
            model);
        // The search starts at the root of the scene just opened, so menus left from earlier calls
        // aren't found instead.
        CustomizeMenu(*scene.FindBelow("Menu"), model, language);
        const SceneObject& title = *scene.FindBelow("Title");
        const Color color = title.Get<Image>()->GetColor();
        return fmt::format("{} {:.0f} {:.0f} {:.0f} {:.0f}", title.Get<Label>()->Text(), color.r * 255,
                           color.g * 255, color.b * 255, color.a * 255);
    }
};

TEST_F(MenuCustomizationTest, TheServerChangesWhatItNames)
{
    struct Case {
        const char *name, *value, *title;
    };
    // Texts are split by ";;" and each into language and words by "::". Without the player's
    // language the first English text is taken, and without English the old text stays. Colours
    // need eight hex digits with alpha last: FF000080 gives 255 0 0 128. The path must name each
    // step from the menu down, so leaving out Header finds nothing, and MenuBar doesn't pass for
    // Menu.
    for (const Case& test :
         {Case{"Menu.Header.Title+TMPText", "EN::Play;;ES::Jugar", "Jugar 255 255 255 255"},
          Case{"Menu.Header.Title+TMPText", "EN::A;;EN::B", "A 255 255 255 255"},
          Case{"Menu.Header.Title+TMPText", "DE::Los", "Old 255 255 255 255"},
          Case{"Menu.Header.Title+ImageColor", "FF000080", "Old 255 0 0 128"},
          Case{"Menu.Header.Title+ImageColor+more", "00FF00FF", "Old 0 255 0 255"},
          // What makes no sense changes nothing.
          Case{"Menu.Header.Title+ImageColor", "FF0000", "Old 255 255 255 255"},
          Case{"Menu.Header.Title+ImageColor", "FF00ZZ80", "Old 255 255 255 255"},
          Case{"Menu.Title+ImageColor", "FF000080", "Old 255 255 255 255"},
          Case{"MenuBar.Header.Title+ImageColor", "FF000080", "Old 255 255 255 255"},
          Case{"Menu+ImageColor", "FF000080", "Old 255 255 255 255"},
          Case{"Menu.Header.Title", "FF000080", "Old 255 255 255 255"}}) {
        EXPECT_EQ(Restyle(test.name, test.value), test.title) << test.name << " = " << test.value;
    }
    EXPECT_EQ(Restyle("Menu.Header.Title+TMPText", "EN::Play;;ES::Jugar", "German"), "Play 255 255 255 255");
    // None of the calls so far may have logged anything, not even those with a bad colour or a
    // path that leads nowhere.
    EXPECT_EQ(TakeLog(), "");
    // These two do get reported: the path is right, but Header has no image, and no customizer is
    // known for Shape.
    Restyle("Menu.Header+ImageColor", "FF000080");
    Restyle("Menu.Header.Title+Shape", "round");
    EXPECT_EQ(TakeLog(),
              "Unable to customize Color in Header, because I can't find the Image component\n"
              "I can't find customizer for Shape\n");
}

} // namespace
} // namespace Velmora::UI
