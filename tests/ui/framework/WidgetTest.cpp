/*
 * Follows widgets through their life: initializing, subscribing, refreshing, ticking and
 * disposing, alone and as parts of a menu, as looks of a state, as badges and as copies in a pool.
 * The test widgets append each step to a string, kept by the widget itself or handed in through
 * the container or the model, and the tests compare it word for word. A widget that changes state,
 * an animator and a pool that follows a list build on these same steps.
 */
#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"
#include "support/MenuTest.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/StateAnimationData.h"
#include "ui/framework/ToggleButton.h"
#include "ui/framework/WidgetPool.h"

namespace Velmora::UI {
namespace {

class Source : public Component {
public:
    Event<> onChanged;
};

template <class MODEL>
class LoggedWidget : public ModelWidget<MODEL> {
public:
    void Heard() { calls += "heard "; }
    std::string calls;

protected:
    void InitializeInternal() override { calls += "initialize "; }
    void DisposeInternal() override { calls += "dispose "; }
    void SubscribeToEventsInternal(Subscriptions& on) override
    {
        calls += "subscribe ";
        // The base class depends on MODEL, so Object has to be reached through this, and Get needs
        // the word template to be read as one.
        on(Ref<Source>(this->Object().template Get<Source>()), &Source::onChanged,
           {this, &LoggedWidget::Heard});
    }
    void RefreshInternal() override { calls += "refresh "; }
};

class WidgetTest : public MenuTest {
protected:
    template <class T>
    T& Make()
    {
        SceneObject& object = Open(R"({ "name": "Top" })").AddObject("Widget");
        // Source comes first, since LoggedWidget looks it up on its own object when it subscribes.
        object.Add<Source>();
        return object.Add<T>();
    }
};

TEST_F(WidgetTest, AWidgetIsNeverSubscribedTwice)
{
    auto& widget = Make<LoggedWidget<int>>();
    Source& source = *widget.Object().Get<Source>();
    const auto take = [&] { return std::exchange(widget.calls, {}); };
    widget.Dispose();
    EXPECT_EQ(take(), "dispose ");
    widget.Initialize();
    widget.Tick(0.5f);
    widget.Initialize();
    // Initialize runs its hooks again each time, but the second call replaces the first
    // subscription: one onChanged gives a single "heard". It also sets the elapsed time back from
    // 0.5 to 0.
    EXPECT_EQ(take(), "initialize subscribe initialize subscribe ");
    EXPECT_EQ(widget.TimeElapsed(), 0);
    source.onChanged();
    EXPECT_EQ(take(), "heard ");
    widget.UnSubscribeToEvents();
    source.onChanged();
    widget.Dispose();
    widget.Dispose();
    // Nothing is heard after UnSubscribeToEvents. Dispose calls its hook each time, even when
    // repeated or before any Initialize, so DisposeInternal has to bear that.
    EXPECT_EQ(take(), "dispose dispose ");
    widget.Initialize();
    source.onChanged();
    EXPECT_EQ(take(), "initialize subscribe heard ");
}

/// Writes down what its owner does to it.
class Part : public BaseWidget {
public:
    void Inject(Container& container) override { container.Fill(_calls); }
    void Describe(Fields& fields) override { fields("_part", _part); }

protected:
    void InitializeInternal() override { Log(".initialize "); }
    void TickInternal(float) override { Log(".tick "); }
    void DisposeInternal() override { Log(".dispose "); }

private:
    void Log(const char* call) { *_calls += Object().Name() + call; }

    std::string* _calls = nullptr;
    // May lead back to a part that already has an owner: in the test below a names c and c names
    // a.
    Ref<Part> _part;
};

class MenuOfParts : public MenuView {
public:
    void Describe(Fields& fields) override
    {
        MenuView::Describe(fields);
        fields("_toggle", _toggle)("_parts", _parts);
    }

private:
    Ref<ToggleButton> _toggle;
    std::vector<Ref<Part>> _parts;
};

TEST_F(WidgetTest, WidgetsThatFieldsNameLiveWithTheirFirstOwner)
{
    std::string calls;
    GetEngine().GetContainer().Instance(calls);
    GetEngine().GetTypes().Add<MenuOfParts, Part>();
    Open(R"({ "name": "Menu", "MenuOfParts": { "_toggle": "Toggle", "_parts": ["a", "b", "c"] }, "children": [
        { "name": "Toggle", "ToggleButton": {} }, { "name": "BackButton", "ToggleButton": {} },
        { "name": "a", "Part": { "_part": "c" } }, { "name": "b", "Part": {} }, { "name": "c", "Part": { "_part": "a" } }] })");
    auto& menu = Find<MenuOfParts>("Menu");
    for (int i = 0; i < 2; ++i) {
        menu.Initialize();
        // The menu reaches a first, and a owns c through its field; that c names a again, and the
        // menu lists c as well, changes nothing. Owned parts are initialized before their owner,
        // hence c before a, but ticked and disposed after it, hence a before c. Each part appears
        // once.
        EXPECT_EQ(std::exchange(calls, {}), "c.initialize a.initialize b.initialize ");
        for (const char* name : {"Toggle", "BackButton"}) {
            auto& toggle = Find<ToggleButton>(name);
            const bool wasOn = toggle.IsOn();
            // A click has to flip the button exactly once; a second subscription left from the
            // first pass would flip it back.
            toggle.onClick();
            EXPECT_NE(toggle.IsOn(), wasOn) << name;
        }
        menu.Tick(1);
        EXPECT_EQ(std::exchange(calls, {}), "a.tick c.tick b.tick ");
        menu.Dispose();
        EXPECT_EQ(std::exchange(calls, {}), "a.dispose c.dispose b.dispose ");
    }
}

TEST_F(WidgetTest, OnlyAMissingModelIsNotShown)
{
    auto& numbered = Make<LoggedWidget<int>>();
    numbered.Refresh();
    // An int has no missing value, so it is refreshed even without SetData. A pointer is refreshed
    // once it is set, also when it points to 0.
    EXPECT_EQ(numbered.calls, "refresh ");
    auto& pointed = Make<LoggedWidget<const int*>>();
    pointed.Refresh();
    EXPECT_EQ(pointed.calls, "");
    const int model = 0;
    pointed.SetData(&model);
    pointed.Refresh();
    EXPECT_EQ(pointed.calls, "refresh ");
}

enum class eLook { SMALL, LARGE, NONE };
EnumNames NamesOf(eLook)
{
    // The numbers are the values of eLook in order; the names are what content files write and
    // what the log shows.
    static constexpr EnumName names[] = {{"SMALL", 0}, {"LARGE", 1}, {"NONE", 2}};
    return names;
}

/// Writes down what becomes of it in the log of its parent's model.
class Look : public StateWidget<eLook, std::string*> {
public:
    eLook State() const override { return state; }
    void Describe(Fields& fields) override { fields("state", state); }
    // Writes through _model unchecked, so the parent needs its model before it enters a state.
    void OnStateEnter() override { *_model += Object().Name() + ".enter "; }
    void OnStateExit() override { *_model += Object().Name() + ".exit "; }
    eLook state = eLook::SMALL;

protected:
    void RefreshInternal() override { *_model += Object().Name() + ".refresh "; }
    void TickInternal(float) override { *_model += Object().Name() + ".tick "; }
};

class WidgetWithLooks : public WidgetWithStates<eLook, Look, std::string*> {
public:
    eLook wanted = eLook::SMALL;

protected:
    eLook GetCurrentState() const override { return wanted; }
    // previous is null when no look was shown before, which is written as "none".
    void OnStateChangedInternal(Look* previous, Look& current) override
    {
        *_model += (previous ? previous->Object().Name() : "none") + ">" + current.Object().Name() + " ";
    }
};

TEST_F(WidgetTest, AWidgetShowsTheOneLookThatItsModelAsksFor)
{
    auto& widget = Make<WidgetWithLooks>();
    for (const auto& [name, state] : {std::pair("small", eLook::SMALL), std::pair("large", eLook::LARGE)}) {
        widget.Object().AddChild(name).Add<Look>().state = state;
    }
    std::string calls;
    const auto refresh = [&](eLook wanted) {
        widget.wanted = wanted;
        widget.Refresh();
        return std::exchange(calls, {});
    };
    // Before Initialize a state is refused with a line in the log, and the widget stays without a
    // look; so the Tick further down reaches none and adds nothing to calls.
    widget.SetState(eLook::SMALL);
    EXPECT_EQ(TakeLog(), "WidgetWithStates Widget has not been initialized\n");
    widget.Initialize();
    widget.SetData(&calls);
    widget.Tick(1);
    // The new look is entered and refreshed before OnStateChangedInternal hears of the change.
    // Asking for the same state again refreshes the look without entering it.
    EXPECT_EQ(refresh(eLook::SMALL), "small.enter small.refresh none>small ");
    EXPECT_EQ(refresh(eLook::SMALL), "small.refresh ");
    EXPECT_EQ(refresh(eLook::LARGE), "small.exit large.enter large.refresh small>large ");
    EXPECT_FALSE(widget.Object().FindBelow("small")->IsActive());
    widget.Tick(1);
    EXPECT_EQ(std::exchange(calls, {}), "large.tick ");
    EXPECT_EQ(refresh(eLook::NONE), "") << "the last look stays";
    EXPECT_EQ(TakeLog(), "State with name NONE could not be found\n");
    // Hiding the widget drops the current state, so the same look is entered again with no
    // previous one. No "large.exit" is written for it.
    widget.Object().SetActive(false);
    widget.Object().SetActive(true);
    EXPECT_EQ(refresh(eLook::LARGE), "large.enter large.refresh none>large ")
        << "a hidden widget forgets its state";
}

// State names are turned into animation names: SMALL plays "Small", and going from SMALL to LARGE
// pulls the trigger "ToLargeFromSmall", which leads to "Growing". No trigger exists for the way
// back, so that is logged and "Small" is played directly.
TEST_F(WidgetTest, AnAnimatorFollowsTheStatesByTheirNames)
{
    GetEngine().GetTypes().Add<Animator, Look, WidgetWithLooks>();
    Open(
        R"({ "name": "Lamp", "WidgetWithLooks": {}, "StateAnimationData": {},
             "Animator": { "states": { "Rest": {}, "Small": {}, "Large": {}, "Growing": { "when": "ToLargeFromSmall" } } },
             "children": [{ "Look": { "state": "SMALL" } }, { "Look": { "state": "LARGE" } }] })");
    auto& widget = Find<WidgetWithLooks>("Lamp");
    std::string calls;
    widget.Initialize();
    widget.SetData(&calls);
    const auto isIn = [&](eLook state, const char* animation) {
        widget.SetState(state);
        return widget.Object().Get<Animator>()->IsIn(animation);
    };
    EXPECT_TRUE(isIn(eLook::SMALL, "Small"));
    EXPECT_TRUE(isIn(eLook::LARGE, "Growing"));
    EXPECT_TRUE(isIn(eLook::SMALL, "Small")) << "there is no animation for the way back";
    EXPECT_EQ(TakeLog(), "State Transition from: LARGE to: SMALL could not be found\n");
}

TEST_F(WidgetTest, TablesNameAnimationsThatAreNotCalledLikeTheirStates)
{
    GetEngine().GetTypes().Add<Animator>();
    // Lamp renames its animations: SMALL plays "Dim", and the change to LARGE pulls "Boom", which
    // leads to "Flash". Hasty has a matching trigger too, but ignoreTransitions takes it straight
    // to "Large".
    Open(
        R"({ "name": "Lamp", "Animator": { "states": { "Rest": {}, "Dim": {}, "Large": {}, "Flash": { "when": "Boom" } } },
             "StateAnimationData": {
                "statesData": [{ "state": "SMALL", "animatorState": "Dim" }, { "state": "SMALL", "animatorState": "Rest" }],
                "transitionsData": [{ "prevState": "SMALL", "newState": "LARGE", "animatorTrigger": "Boom" }] } },
            { "name": "Hasty", "Animator": { "states": { "Rest": {}, "Large": {}, "Flash": { "when": "ToLargeFromSmall" } } },
              "StateAnimationData": { "ignoreTransitions": true } })");
    const auto isIn = [&](const char* object, const char* animation) {
        return Find<Animator>(object).IsIn(animation);
    };
    auto& lamp = Find<StateAnimationData>("Lamp");
    lamp.Play("SMALL");
    EXPECT_TRUE(isIn("Lamp", "Dim")) << "the first entry counts";
    lamp.PlayTransition("SMALL", "LARGE");
    EXPECT_TRUE(isIn("Lamp", "Flash"));
    lamp.Play("LARGE");
    EXPECT_TRUE(isIn("Lamp", "Large")) << "what isn't listed goes by its name";
    Find<StateAnimationData>("Hasty").PlayTransition("SMALL", "LARGE");
    EXPECT_TRUE(isIn("Hasty", "Large"));
    EXPECT_EQ(TakeLog(), "");
}

/// The test says whether something waits.
class RoomCondition : public IAlertIndicatorCondition {
public:
    // Keeps a pointer to the test's own bool, so a later change is seen at the next Refresh. The
    // bool has to be in the container before the badge is created.
    void Inject(Container& container) { container.Fill(_waits); }
    bool ShouldIndicatorBeVisible() const override { return *_waits; }

private:
    bool* _waits = nullptr;
};
class RoomBadge : public AlertIndicatorWidget<RoomCondition> {};

TEST_F(WidgetTest, BadgesFollowTheirConditionsAlsoWhileHidden)
{
    bool waits = false;
    GetEngine().GetContainer().Instance(waits);
    GetEngine().GetTypes().Add<RoomBadge>();
    Open(R"({ "name": "Bar", "AlertIndicatorsControllerWidget": {}, "children": [
        { "name": "Open", "RoomBadge": {} }, { "children": [{ "name": "Hidden", "active": false, "RoomBadge": {} }] }] })");
    auto& badges = Find<AlertIndicatorsControllerWidget>("Bar");
    const auto areSeen = [&](bool expected) {
        const SceneObject& bar = badges.Object();
        return bar.FindBelow("Open")->IsActive() == expected &&
               bar.FindBelow("Hidden")->IsActive() == expected;
    };
    // Before Initialize the controller has no say over its badges, so Refresh leaves Open as
    // content made it.
    badges.Refresh();
    EXPECT_TRUE(badges.Object().FindBelow("Open")->IsActive()) << "nobody knows yet";
    badges.Initialize();
    // The badge called Hidden starts inactive and one level deeper, yet has to come on and go off
    // together with Open.
    for (const bool isWaiting : {false, true, false}) {
        waits = isWaiting;
        badges.Refresh();
        EXPECT_TRUE(areSeen(isWaiting));
    }
}

class Entry : public ListenedWidget<int, NoListener> {};
class Entries : public WidgetPool<Entry> {};

TEST_F(WidgetTest, APoolShowsAWidgetForEachModelAndUsesThemAgain)
{
    GetEngine().GetTypes().Add<Entry, Entries>();
    Open(
        R"({ "name": "List", "Entries": { "_template": "Original", "_initialSize": 2 }, "children": [{ "name": "Placed", "Entry": {} }] },
            { "name": "Original", "Entry": {} })");
    Entries& entries = Find<Entries>("List");
    const Entry& original = Find<Entry>("Original");
    const auto models = [&] {
        std::string text;
        for (const Entry* entry : entries.Widgets()) {
            text += std::to_string(entry->Model()) + (entry->IsActive() ? " " : "? ");
        }
        return text;
    };
    entries.Initialize();
    // The widget called Placed is the first of the two that _initialSize asks for, so just one
    // copy is made.
    EXPECT_EQ(entries.Object().ChildCount(), 2u) << "what was placed there counts";
    entries.SpawnWidgets(std::vector{1, 2, 3});
    EXPECT_EQ(models(), "1 2 3 ");
    entries.Tick(1);
    EXPECT_EQ(entries.Widgets()[0]->TimeElapsed(), 1);
    EXPECT_EQ(original.TimeElapsed(), 0) << "it is only there to be copied";
    // The freed widget is taken for model 4 and moves to the end: the order becomes 1 3 4 while
    // the number of children stays at 3.
    entries.DespawnWidget(*entries.Widgets()[1]);
    entries.SpawnWidget(4);
    EXPECT_EQ(models(), "1 3 4 ");
    EXPECT_EQ(entries.Object().ChildCount(), 3u);
    entries.DespawnWidgets();
    // Given a number instead of models, the pool uses the places themselves, counted from 0.
    entries.SpawnWidgets(3);
    EXPECT_EQ(models(), "0 1 2 ") << "mere places";
    EXPECT_THROW(entries.SpawnWidgets(-1), std::invalid_argument);
    entries.Dispose();
    Frames(1);
    EXPECT_EQ(entries.Object().ChildCount(), 0u);
}

struct Guest {
    int seat;
    std::string name;
};
class GuestWidget : public ModelWidget<Guest> {
public:
    // Guests are matched by seat alone, so a changed name keeps the same widget.
    bool Shows(const Guest& guest) const { return guest.seat == _model.seat; }
    std::string shown;

protected:
    // Sets shown instead of adding to it, so a widget that is used again starts over with "new"
    // just like a fresh copy.
    void InitializeInternal() override { shown = "new "; }
    void RefreshInternal() override { shown += _model.name; }
};
class Guests : public WidgetPool<GuestWidget, Guest> {};

TEST_F(WidgetTest, APoolFollowsAListWhoseModelsComeGoAndChange)
{
    GetEngine().GetTypes().Add<Guests, GuestWidget>();
    Open(
        R"({ "name": "List", "Guests": { "_template": "Original" } }, { "name": "Original", "GuestWidget": {} })");
    Guests& guests = Find<Guests>("List");
    guests.Initialize();
    const auto sync = [&](const std::vector<Guest>& models) {
        guests.Sync(models);
        std::string text;
        for (GuestWidget* guest : guests.Widgets()) {
            // Empties shown while reading it, so the next result holds just what the next Sync
            // did.
            text += std::exchange(guest->shown, {}) + (guest->IsActive() ? "," : "?");
        }
        return text;
    };
    EXPECT_EQ(sync({{1, "Ida"}, {2, "Ben"}, {3, "Mo"}}), "new Ida,new Ben,new Mo,");
    EXPECT_EQ(sync({{1, "Ida"}, {2, "Ben"}, {3, "Mo"}}), "Ida,Ben,Mo,");
    // Seat 2 has a new name but keeps its widget, which is refreshed without "new". Ida's widget
    // drops out of the list.
    EXPECT_EQ(sync({{2, "Benjamin"}, {3, "Mo"}}), "Benjamin,Mo,") << "the first has gone";
    EXPECT_EQ(sync({{4, "Al"}, {2, "Ben"}, {3, "Mo"}}), "new Al,Ben,Mo,") << "another one in its place";
    // Mo and Ben trade places and keep their widgets; the seat 5 is unknown, so Jo's is
    // initialized.
    EXPECT_EQ(sync({{3, "Mo"}, {2, "Ben"}, {5, "Jo"}}), "Mo,Ben,new Jo,") << "in another order";
    EXPECT_EQ(sync({}), "");
    // Five different seats have come through the list, yet there are four children, so at least
    // one widget served two guests. An empty list leaves them in place for later use.
    EXPECT_EQ(guests.Object().ChildCount(), 4u) << "none is made while another is free";
}

} // namespace
} // namespace Velmora::UI
