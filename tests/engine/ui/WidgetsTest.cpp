/*
 * Drives the UI components as a player would: a scene is opened from JSON text, touches, letters
 * and the wheel are fed in, and the components are asked what came of it. A small counting
 * component receives the calls, both those named in a scene and those added in code. Places are
 * measured from the middle of the canvas, so an empty position is its centre. Component types must
 * be registered before a scene that names them is opened.
 */
#include "engine/scene/Operations.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiTypes.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class Counter : public Component {
public:
    // Count alone is offered by name, so a scene can call it; the other two take an event's
    // argument and are subscribed from code.
    void Offer(Operations& operations) override { operations("Count", this, &Counter::Count); }
    void Count() { ++count; }
    void CountValue(float) { ++count; }
    void CountPosition(Vec2) { ++count; }
    int count = 0;
};

class WidgetsTest : public EngineTest {
protected:
    WidgetsTest()
    {
        AddUiTypes(GetEngine().GetTypes());
        GetEngine().GetTypes().Add<Counter>();
    }
};

TEST_F(WidgetsTest, AButtonCallsWhatTheSceneAndTheCodeAskFor)
{
    // The second call names no operation: a tap still carries out the first and logs the second
    // with the nearest name.
    Open(R"({ "name": "Root", "Canvas": {}, "CanvasGroup": {}, "Counter": {}, "children": [
              { "name": "Button", "rect": { "size": [200, 200] }, "Image": {},
                "Button": { "onClick": [{ "object": "Root", "call": "Count" }, { "object": "Root", "call": "Cuont" }] } }] })");
    Counter& counter = Find<Counter>("Root");
    Button& button = Find<Button>("Button");
    Tap();
    EXPECT_EQ(counter.count, 1);
    EXPECT_EQ(TakeLog(), "Root has no operation \"Cuont\" (did you mean \"Count\"?)\n");

    const Delegate<void()> handler(&counter, &Counter::Count);
    button.onClick.Add(handler);
    Tap();
    EXPECT_EQ(counter.count, 3);
    SceneObject& copy = button.Object().Parent()->AddCopy(button.Object());
    // The copy lies over the original and takes the tap alone, adding its one scene call: 3 + 1 =
    // 4.
    Tap();
    EXPECT_EQ(counter.count, 4) << "a copy is wired like its original, without those who subscribed to that";
    copy.Destroy();
    Frames(1);
    button.onClick.Remove(handler);
    Tap();
    EXPECT_EQ(counter.count, 5);

    button.SetInteractable(false);
    Tap();
    button.SetInteractable(true);
    Find<CanvasGroup>("Root").SetInteractable(false);
    Tap();
    EXPECT_EQ(counter.count, 5);
    // The misspelled call is still wired, so later taps logged it again; this takes that away.
    TakeLog();
}

TEST_F(WidgetsTest, AButtonShrinksAtOnceAndOnlyWhileItIsPressed)
{
    Open(
        R"({ "Canvas": {}, "children": [{ "name": "Button", "rect": { "size": [200, 200] }, "scale": 2, "Image": {},
              "Button": {} }] })");
    SceneObject& button = Find<Button>("Button").Object();
    Press({});
    EXPECT_LT(button.LocalScale().x, 2);
    // At scale 2 the button reaches 200 from the centre, so the finger is now outside it but still
    // down.
    Move({400, 400});
    EXPECT_EQ(button.LocalScale().x, 2);
    Lift({400, 400});
    Press({});
    // No lift comes before the button is switched off, and yet it must get its full size back.
    button.SetActive(false);
    EXPECT_EQ(button.LocalScale().x, 2);
}

TEST_F(WidgetsTest, AToggleShowsItsMarkWhileItIsOn)
{
    Open(R"({ "Canvas": {}, "children": [{ "name": "Toggle", "rect": { "size": [200, 200] }, "Image": {},
              "Toggle": { "on": true }, "children": [{ "name": "Mark" }] }] })");
    Toggle& toggle = Find<Toggle>("Toggle");
    EXPECT_TRUE(toggle.Object().Child(0).IsActive());
    Tap();
    EXPECT_FALSE(toggle.IsOn() || toggle.Object().Child(0).IsActive());
}

TEST_F(WidgetsTest, ASliderStaysBetweenItsEnds)
{
    Open(R"({ "Canvas": {}, "Counter": {}, "name": "Root", "children": [
              { "name": "Slider", "rect": { "size": [400, 40] }, "Image": {}, "Slider": { "max": 10, "value": 4 },
                "children": [{ "name": "Fill" }, { "name": "Handle", "rect": { "size": [50, 50] } }] }] })");
    Slider& slider = Find<Slider>("Slider");
    EXPECT_EQ(slider.Object().FindBelow("Fill")->Rect()->Size(), (Vec2{160, 40}));
    slider.onChanged.Add({&Find<Counter>("Root"), &Counter::CountValue});
    // Starting from 4, the slider reads 10, 10, 0 and 0. The first and third settings change the
    // value and the others do not, so the handler has run twice at the end.
    for (const auto& [set, read] :
         {std::pair{25.0f, 10.0f}, {30.0f, 10.0f}, {-1.0f, 0.0f}, {std::nanf(""), 0.0f}}) {
        slider.SetValue(set);
        EXPECT_EQ(slider.Value(), read);
    }
    EXPECT_EQ(Find<Counter>("Root").count, 2);
    // The track runs from -200 to 200, so 100 is (100 + 200) / 400 = 0.75 of the way, or 7.5.
    Press({100, 0});
    EXPECT_NEAR(slider.Value(), 7.5f, 0.01f);
    Move({-400, 0});
    EXPECT_EQ(slider.Value(), 0);
    Lift({-400, 0});
    // With both ends equal the share would be 0 / 0; it has to read as 0.
    slider.SetRange(0, 0);
    EXPECT_EQ(slider.NormalizedValue(), 0);
}

TEST_F(WidgetsTest, ATextFieldTakesWhatIsTypedUntilAnotherPlaceIsTouched)
{
    Open(R"({ "Canvas": {}, "children": [{ "name": "Field", "rect": { "size": [200, 200] }, "Image": {},
              "TextField": { "text": "old" }, "children": [{ "name": "Chosen" }] }] })");
    TextField& field = Find<TextField>("Field");
    Input& input = GetEngine().GetInput();
    const auto type = [&](const char* text) {
        input.Type(text);
        Frames(1);
        return field.Text();
    };
    EXPECT_EQ(type("lost"), "old");
    Tap();
    EXPECT_TRUE(field.Object().Child(0).IsActive());
    EXPECT_EQ(type("n\xC3\xA9w"), "n\xC3\xA9w") << "a touch chooses all of it";
    // é is two bytes in UTF-8. The two backspaces take w and then both bytes of é; going byte by
    // byte would leave half a letter.
    EXPECT_EQ(type("\b\b"), "n") << "whole letters go";
    input.PressKey(Key::Digit1);
    input.PressKey(Key::Escape);
    Frames(1);
    EXPECT_FALSE(input.IsKeyDown(Key::Digit1) || input.IsKeyDown(Key::Escape) || field.IsFocused())
        << "keys are the field's alone";
    // The first tap brings back the focus and chooses the whole text. Without the second, "o"
    // would replace the "n" instead of following it.
    Tap();
    Tap();
    EXPECT_EQ(type("o"), "no") << "a second touch goes on at the end";
    Tap({400, 400});
    EXPECT_EQ(type("t"), "no");
    EXPECT_FALSE(input.IsTyping());
}

class SceneEventTest : public EngineTest {};

TEST_F(SceneEventTest, TheContentCheckFindsCallsThatNobodyAnswers)
{
    // Good must not show up in the report. Bad fails twice, by a name that Counter does not offer
    // and by a call without an object.
    Write("ui/menu.jsonc", R"({ "name": "Menu", "Counter": {}, "children": [
        { "name": "Good", "Button": { "onClick": [{ "object": "Menu", "call": "Count" }] } },
        { "name": "Bad", "Button": { "onClick": [{ "object": "Menu", "call": "Cuont" }, { "call": "Count" }] } }] })");
    AddUiTypes(GetEngine().GetTypes());
    GetEngine().GetTypes().Add<Counter>();
    std::string problems;
    GetEngine().GetAssets().SetReport([&](const std::string& problem) { problems += problem + '\n'; });
    GetEngine().GetAssets().Check();
    EXPECT_EQ(problems,
              "ui/menu.jsonc: Bad: onClick: Menu has no operation \"Cuont\" (did you mean \"Count\"?)\n"
              "ui/menu.jsonc: Bad: onClick: nobody is asked to \"Count\"\n");
}

class ScrollViewTest : public WidgetsTest {
protected:
    // The base constructor has already registered the types used here. The content is 1600 tall in
    // a view of 600, which leaves 1000 to scroll, and its bar is button and slider at once, so
    // both compete with the list for the finger.
    ScrollViewTest()
    {
        Open(R"({ "Canvas": {}, "Counter": {}, "name": "Root", "children": [
                  { "name": "List", "rect": { "size": [400, 600] }, "ScrollView": {}, "children": [
                    { "name": "Content", "rect": { "anchor": "stretchTop", "size": [0, 1600] }, "children": [
                      { "name": "Bar", "rect": { "anchor": "stretchTop", "size": [0, 800] }, "Image": {},
                        "Button": { "onClick": [{ "object": "Root", "call": "Count" }] }, "Slider": {} }] }] }] })");
        list = &Find<ScrollView>("List");
    }
    ScrollView* list;
};

TEST_F(ScrollViewTest, ItsPositionGoesFromTheLowerEndToTheUpperOne)
{
    EXPECT_EQ(list->Position(), (Vec2{0, 1}));
    list->onChanged.Add({&Find<Counter>("Root"), &Counter::CountPosition});
    list->SetPosition({0, 0});
    // Position 1 is the start and 0 the end, so 0 moves the content by the full 1600 - 600 = 1000.
    EXPECT_EQ(list->Content()->AnchoredPosition().y, 1000);
    list->SetPosition({0, 0.25f});
    Frames(3);
    EXPECT_NEAR(list->Position().y, 0.25f, 0.001f);
    EXPECT_EQ(Find<Counter>("Root").count, 1) << "told once for a frame";
    list->Content()->SetSize({400, 600});
    EXPECT_EQ(list->Position(), (Vec2{0, 0})) << "everything is seen";
}

TEST_F(ScrollViewTest, AFingerMovesItThroughButtonsAndProgressBars)
{
    Press({});
    for (int i = 1; i <= 10; ++i) {
        Move({0, static_cast<float>(i) * 20});
    }
    EXPECT_NEAR(list->Content()->AnchoredPosition().y, 200, 0.1f);
    Lift({0, 200});
    EXPECT_EQ(Find<Counter>("Root").count, 0) << "scrolling clicks nothing";
    Frames(5);
    const float rolling = list->Content()->AnchoredPosition().y;
    EXPECT_GT(rolling, 220) << "it rolls on";
    Press({});
    Frames(5);
    EXPECT_NEAR(list->Content()->AnchoredPosition().y, rolling, 30) << "a finger stops it";
    Lift({});
}

TEST_F(ScrollViewTest, TheWheelRollsWhatLiesUnderTheMouse)
{
    Input& input = GetEngine().GetInput();
    // The place outside, 400 against an edge at 300, has to come first: after a roll over the list
    // the content would already be past 100 and the case would fail.
    for (const auto& [place, isOver] : {std::pair(Vec2{0, 400}, false), {Vec2{}, true}}) {
        input.MoveMouse(Pixel(place));
        input.TurnWheel(-2); // towards the end
        Seconds(2);
        EXPECT_EQ(list->Content()->AnchoredPosition().y > 100, isOver);
    }
}

TEST_F(ScrollViewTest, SwitchedOffItStandsStillAndStillHidesWhatLiesOutside)
{
    list->SetEnabled(false);
    Press({});
    Move({0, 200});
    Lift({0, 200});
    EXPECT_EQ(list->Content()->AnchoredPosition().y, 0);
    PointerEvents* events = nullptr;
    GetEngine().GetContainer().Fill(events);
    // The bar reaches from 300 down to -500, but the list ends at -300, so at -310 there is only
    // its hidden part.
    EXPECT_TRUE(events->IsOverCanvas(Pixel({0, -290})));
    EXPECT_FALSE(events->IsOverCanvas(Pixel({0, -310})));
}

TEST_F(ScrollViewTest, BeyondItsEndItComesBack)
{
    Press({0, 100});
    Move({0, -200});
    // The finger goes down by 300 with the content already at its start, and the content follows
    // by less than 200.
    EXPECT_LT(list->Content()->AnchoredPosition().y, -50);
    EXPECT_GT(list->Content()->AnchoredPosition().y, -200);
    Lift({0, -200});
    Seconds(1);
    EXPECT_NEAR(list->Content()->AnchoredPosition().y, 0, 0.01f);
    EXPECT_EQ(list->Position().y, 1);
}

TEST(EventTest, HandlersMayComeAndGoWhileItIsCalled)
{
    struct Guest : Tracked {
        explicit Guest(Event<>& source) : event(source) {}
        void Leave()
        {
            ++count;
            event.Remove({this, &Guest::Leave});
            event.Add({this, &Guest::Stay});
        }
        void Stay() { ++count; }
        Event<>& event;
        int count = 0;
    };
    Event<> event;
    Guest first(event), second(event);
    event.Add({&first, &Guest::Leave});
    event.Add({&second, &Guest::Stay});
    event();
    // A handler added during a call waits for the next one, so Leave and Stay count one each and
    // not three together. In the second call both guests answer with Stay, which makes 4.
    EXPECT_EQ(first.count + second.count, 2);
    event();
    EXPECT_EQ(first.count + second.count, 4);
    event.Clear();
    event();
    EXPECT_EQ(first.count + second.count, 4);
}

} // namespace
} // namespace Velmora
