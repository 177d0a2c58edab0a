/*
 * Starts a staged game in several screen shapes and languages, brings up its menus by name and
 * measures what they show. Inspect calls an operation, waits, and hands the top menu and the
 * header to Look, which sends labels to InspectText and buttons to InspectButton. What is wrong is
 * not asserted on the spot: Note adds a line to one shared string, and the tests compare that
 * string with an empty one at the end, so that one run lists all it found. The menus pointer has
 * to be set after Start and before the helpers are used, since most of them go through it.
 */
#include "debug/DeveloperProgram.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/drawing/Fonts.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/Localization.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/ScrollView.h"
#include "monetization/chests/ChestsPorts.h"
#include "support/GameTest.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/TextLocalize.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/GameElementsWidget.h"

namespace Velmora::UI {
namespace {

// The safe area is given as insets from the edges, not as the rectangle that is left; {} cuts
// nothing off.
struct Shape {
    Vec2Int size;
    Insets safeArea;
};

/// Walks through the real menus and notes what a player could not read or touch.
class LayoutTest : public GameTest {
protected:
    // One test calls this several times on the same fixture, so the menus are looked up anew after
    // each Start and no pointer from the start before is used again.
    void StartIn(const Shape& shape)
    {
        line.size = shape.size;
        line.safeArea = shape.safeArea;
        line.scene = "Menus";
        program = DeveloperProgram();
        Start();
        menus = engine->GetScenes().FindAny<OstUISystem>();
    }
    // Closed menus are inactive, so they have to be asked for explicitly. The ids are copied out
    // first, because the caller opens and closes menus while it walks through them; each id also
    // serves as the name of the operation that Inspect calls.
    std::vector<std::string> MenuIds() const
    {
        std::vector<std::string> ids;
        for (const auto* menu : menus->Object().GetAllBelow<MenuController>(Include::Inactive)) {
            if (menu != menus->MainMenu()) {
                ids.push_back(menu->Id());
            }
        }
        return ids;
    }
    void Call(const std::string& operation, const char* object = "Stage")
    {
        SceneCall call;
        call.object = engine->GetScenes().Find(object);
        call.call = operation;
        call.Invoke();
    }
    // The state is both the operation to call and the place named in the findings. If the
    // operation opens nothing, the main menu is on top and is measured instead.
    void Inspect(const std::string& state)
    {
        Call(state);
        // Gives the menu time to come to rest before it is measured; the wait below does the same
        // for its closing, so that the next state starts without it.
        player->Wait(0.4);
        const MenuController& menu = *menus->TopMostMenu();
        Look(menu.Object(), state);
        Look(menus->Header().Object(), state);
        // The main menu stays open, since the other menus are opened over it.
        if (&menu != menus->MainMenu()) {
            menus->HideTopMostMenu();
            player->Wait(0.4);
        }
    }
    /// What the player sees before there are menus.
    void InspectStart()
    {
        // Each state is closed before the next one opens, so that their buttons are not measured
        // on top of each other. The menus must exist even here, because InspectSize takes its
        // scale from their canvas.
        for (const char* state : {"Splash", "LoginError", "NewVersion", "ProgressNotLoaded"}) {
            Call(state, "Start");
            player->Wait(0.4);
            Look(*engine->GetScenes().Find("Start"), state);
            Call("Close", "Start");
            player->Wait(0.4);
        }
        // Eighteen tips take turns in one label, so each is measured against the same box.
        // InspectText lays the text out itself, so no frame has to pass in between. Place is not
        // set again: findings about tips appear under the last state, "ProgressNotLoaded".
        Label& tip = *engine->GetScenes().Find("TipText")->Get<Label>();
        for (int number = 1; number <= 18; ++number) {
            tip.SetText(engine->GetContainer().Get<Localization>().Text(fmt::format("UI_TIP_{}", number)));
            InspectText(tip);
        }
    }
    void Speak(std::string_view language)
    {
        // The switch decides what later lookups return; LocalizeAll then brings the texts that are
        // already in the scenes up to date.
        engine->GetContainer().Get<Localization>().SwitchTo(language);
        TextLocalize::LocalizeAll(engine->GetScenes());
    }
    // Place is set first because Note puts it before each finding. Buttons are recognized by
    // handling the release of a pointer, whatever their class.
    void Look(const SceneObject& menu, std::string description)
    {
        place = std::move(description);
        for (const Label* label : menu.GetAllBelow<Label>()) {
            InspectText(*label);
        }
        std::vector<const Component*> seen;
        for (const Component* button : menu.GetAllBelow<Component>()) {
            if (dynamic_cast<const IPointerUpHandler*>(button) && button->IsActive() &&
                !IsScrolledAway(*button)) {
                InspectButton(*button, seen);
                // Added only after its own inspection, so a button is not compared with itself and
                // a pair is reported once: of A, B and C, B is held against A, then C against A
                // and B.
                seen.push_back(button);
            }
        }
    }
    void Note(const Component& component, const std::string& fault)
    {
        faults += fmt::format("{} {}/{}: {}\n", place, component.Object().Parent()->Name(),
                              component.Object().Name(), fault);
    }
    // Checks a text in two ways at 60 % of its size: whether the whole of it fits the box, and
    // whether its longest word fits the width. The style is a copy, so the label itself stays as
    // it is.
    void InspectText(const Label& label)
    {
        ++textCount;
        // Texts shrink to fit, but no further than one can read.
        TextStyle style = label.Style();
        // A label of size 50 is measured at 30. Overflow is shown here so that the measured size
        // may exceed the box and reveal how much is missing.
        style.size *= 0.6f;
        style.overflow = TextOverflow::Show;
        const Vec2 box = label.Object().Rect()->Size();
        const Fonts& fonts = engine->GetContainer().Get<Fonts>();
        const Vec2 size = TextLayout(fonts, label.Text(), style, box).Size();
        // One unit of tolerance absorbs rounding: a box 200 wide accepts 201 but not 201.5.
        if (size.x > box.x + 1 || size.y > box.y + 1) {
            Note(label,
                 fmt::format("\"{}\" needs {}x{}, has {}x{}", label.Text(), size.x, size.y, box.x, box.y));
        }
        // A long word would be torn at that size, so it is written even smaller.
        style.overflow = TextOverflow::Shrink;
        const TextLayout shrunk(fonts, label.Text(), style, box);
        const float lineHeight = TextLayout(fonts, "x", style).Size().y;
        // If the text had kept its 60 %, its height would be about the line height times the
        // lines. With a line height of 30 and two lines the limit is 58.2, so a height of 50 shows
        // that it was shrunk further.
        if (shrunk.Size().y < 0.97f * lineHeight * static_cast<float>(shrunk.LineCount())) {
            Note(label, fmt::format("\"{}\" has a word too long for {}", label.Text(), box.x));
        }
        // A text that still begins like a key, such as UI_TIP_3, was not translated.
        if (label.Text().starts_with("UI_")) {
            Note(label, "shows the key " + label.Text());
        }
    }
    // Corners 0 and 2 are taken as opposite ones, the lower values first, which holds as long as
    // the button is not rotated or mirrored.
    Rect PixelsOf(const Component& button) const
    {
        Vec3 corners[4];
        button.Object().Rect()->WorldCorners(corners);
        return {{corners[0].x, corners[0].y}, {corners[2].x - corners[0].x, corners[2].y - corners[0].y}};
    }
    /// Fingers bring it back.
    bool IsScrolledAway(const Component& button) const
    {
        // Only up and down count, and a button that is partly outside counts as scrolled away: in
        // a window from 0 to 400, one from 380 to 420 is skipped. One that sticks out sideways is
        // still inspected.
        const auto* list = button.Object().GetUpwards<ScrollView>();
        if (!list) {
            return false;
        }
        const Rect window = PixelsOf(*list), rect = PixelsOf(button);
        return rect.min.y < window.min.y || rect.Max().y > window.Max().y;
    }
    void InspectSize(const Component& button)
    {
        const Rect rect = PixelsOf(button);
        const float scale = menus->Object().Get<Canvas>()->ScaleFactor();
        // The limit is in canvas units and is scaled to pixels: at a scale of 0.25 a button needs
        // 29.875 pixels each way. The message divides by the scale again, so it can be compared
        // with the layout.
        if (rect.size.x < 119.5f * scale || rect.size.y < 119.5f * scale) {
            Note(button, fmt::format("is only {}x{}", rect.size.x / scale, rect.size.y / scale));
        }
    }
    void InspectButton(const Component& button, const std::vector<const Component*>& others)
    {
        InspectSize(button);
        if (button.Object().Rect()->Size() == menus->Object().Rect()->Size()) {
            return; // all of the screen is one button
        }
        const Rect rect = PixelsOf(button);
        const Rect safe = engine->GetScreen().SafeArea();
        // A pixel of tolerance on each side: if the safe area begins at 26, a button may begin at
        // 25 but not at 24.
        if (rect.min.x < safe.min.x - 1 || rect.min.y < safe.min.y - 1 || rect.Max().x > safe.Max().x + 1 ||
            rect.Max().y > safe.Max().y + 1) {
            Note(button, "leaves the safe area");
        }
        for (const Component* other : others) {
            if (rect.Overlaps(PixelsOf(*other))) {
                Note(button, "overlaps " + other->Object().Name());
            }
        }
    }

    OstUISystem* menus = nullptr;
    std::string place;
    // One line for each finding; empty means that nothing was wrong.
    std::string faults;
    int textCount = 0;
};

/// A test for each language, since they take long.
struct MenusLayoutTest : LayoutTest, testing::WithParamInterface<std::string_view> {};

// The language becomes the end of the test's name, so a failure tells which one it was. GoogleTest
// wants these names unique and made of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, MenusLayoutTest, testing::ValuesIn(Localization::Languages()),
                         [](const auto& language) { return std::string(language.param); });

// Phone, long phone with a notch, tablet: a quarter as large as they are, since menus only know the shape.
TEST_P(MenusLayoutTest, EveryMenuCanBeReadAndTouchedInEveryShape)
{
    for (const Shape& shape :
         {Shape{{270, 480}, {}}, Shape{{281, 609}, {0, 26, 0, 33}}, Shape{{384, 512}, {}}}) {
        StartIn(shape);
        Speak(GetParam());
        for (const char* state : {"Ordinary", "Empty", "Huge", "Full"}) {
            Inspect(state);
        }
        for (const std::string& menu : MenuIds()) {
            Inspect(menu);
        }
        for (const char* state :
             {"FOREWOMAN", "JUDGE", "BANKER", "RECRUITER", "HomeCanRunItself", "HomeRunsItself"}) {
            Inspect(state);
        }
        for (const char* progress : {"Locked", "ApartmentsLeft", "ComingSoon"}) {
            // Call instead of Inspect, as the progress is only looked at through the three menus
            // below. Findings name the menu but not the progress it was opened with.
            Call(progress);
            for (const char* menu : {"APARTMENT", "CHECKPOINT", "END_LEVEL"}) {
                Inspect(menu);
            }
        }
        InspectStart();
        // Both exchanges reset the fixture for the next shape, so nothing is reported twice.
        EXPECT_EQ(std::exchange(faults, {}), "") << shape.size.x << "x" << shape.size.y;
        // Guards against a run that passes because it found hardly any text to measure.
        EXPECT_GT(std::exchange(textCount, 0), 300);
    }
}

TEST_F(LayoutTest, EveryBubbleOverTheBuildingCanBeReadAndTouchedInEveryLanguage)
{
    line.size = {270, 480};
    Start();
    menus = engine->GetScenes().FindAny<OstUISystem>();
    // Runs over a copy, so the system's own list may change while obstacles take damage.
    for (Obstacles::IObstacleController* obstacle :
         std::vector(Get<Obstacles::IObstaclesSystem>().Obstacles())) {
        obstacle->ApplyDamage(obstacle->Model().StaticModel->Type == eObstacleType::BASIC ? 1 : 1e9);
    }
    Get<GachaChests::IGachaChestsOpening>().LoadPersistentData({"GENERATOR_0_6"});
    Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked("OBSTACLE_0_6");
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(8, {4, 3})->SetWorkingOn("OBSTACLE_5_3");
    Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "money", 888.88e33, {2, 3}, "");
    Get<Overlay::IGameElementsWidgetService>().OnShowButtonClicked("GENERATOR_0_6");
    player->Wait(12); // until there is rent
    const auto& bubbles = *engine->GetScenes().FindAny<Overlay::GameElementsWidget>();
    for (const std::string_view language : Localization::Languages()) {
        Speak(language);
        Get<Overlay::IGameElementsWidget>().Refresh();
        player->Wait(0);
        // Set by hand because Look is not used here: bubbles are checked for their texts and
        // sizes, not for the safe area or overlaps.
        place = language;
        for (const Label* label : bubbles.Object().GetAllBelow<Label>()) {
            InspectText(*label);
        }
        for (const Component* button : bubbles.Object().GetAllBelow<BaseButton>()) {
            InspectSize(*button);
        }
    }
    // Gathered over all languages, unlike above; the place at the start of each line tells them
    // apart.
    EXPECT_EQ(faults, "");
    EXPECT_GT(textCount, 150);
}

} // namespace
} // namespace Velmora::UI
