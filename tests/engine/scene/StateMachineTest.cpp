/*
 * Runs state machines built from JSON, in which each child of the machine is a state and its
 * actions are notes that write into a shared journal. A note writes its text on entering and a
 * minus on leaving, so the journal shows the order of both. When all actions of a state are done,
 * the machine follows the state's FINISHED event; other events are sent by hand or by a note.
 */
#include "engine/scene/StateMachine.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

std::string journal;

/// Writes down its text on entering, and a minus when it is left. May take frames, throw, or send an event.
class Note : public StateAction {
public:
    void Describe(Fields& fields) override
    {
        fields("text", text)("frames", frames)("event", event)("fails", fails);
    }

private:
    void OnEnter() override
    {
        journal += text + ' ';
        if (fails) {
            throw std::runtime_error("no pen");
        }
        if (!event.empty()) {
            Machine().SendEvent(event);
        }
        // With zero frames the routine finishes inside this call, so an action can be done before
        // its OnEnter has returned.
        StartRoutine(Work());
    }
    void OnExit() override { journal += "-"; }
    Routine Work()
    {
        for (int i = 0; i < frames; ++i) {
            co_await NextFrame{};
        }
        Finish();
    }

    std::string text, event;
    int frames = 0;
    bool fails = false;
};

class StateMachineTest : public EngineTest {
protected:
    StateMachineTest()
    {
        AddTypes<StateMachine, MachineState, Note>();
        journal.clear();
    }
    void Make(const std::string& states)
    {
        // The states become children of the machine in the order given, and Start below begins
        // with the first of them.
        Open(R"({ "name": "Machine", "StateMachine": {}, "children": [)" + states + "] }");
        machine = &Find<StateMachine>("Machine");
    }
    StateMachine& Machine() { return *machine; }
    void Start() { Machine().Start(*Machine().States().front()); }
    std::string Take() { return std::exchange(journal, {}); }
    // An empty text means that the machine stands in no state.
    std::string Current() { return Machine().Current() ? Machine().Current()->Object().Name() : ""; }

    StateMachine* machine = nullptr;
};

TEST_F(StateMachineTest, StatesFollowEachOtherAsTheirActionsFinish)
{
    Make(R"(
        { "name": "Begin", "MachineState": { "on": { "FINISHED": "Work" } } },
        { "name": "Work", "MachineState": { "on": { "FINISHED": "Rest", "stop": "Begin" } }, "Note": { "text": "a", "frames": 2 }, "children": [
            { "name": "Lamp", "Note": { "text": "b" } }, { "Note": { "text": "c", "fails": true } } ] },
        { "name": "Rest", "MachineState": { "on": { "wake": "Work" } } })");
    EXPECT_FALSE(GetEngine().GetScenes().Find("Lamp")) << "a state's things are there only while it lasts";
    Machine().SendEvent("wake");
    EXPECT_EQ(Current(), "") << "it stands still";
    Start();
    // Begin has no actions and is over at once, so the start leads straight into Work. The failing
    // note stops neither the others nor the machine.
    EXPECT_EQ(Take(), "a b c ");
    EXPECT_NE(TakeLog().find("no pen"), std::string::npos);
    EXPECT_TRUE(GetEngine().GetScenes().Find("Lamp"));
    Machine().SendEvent("wake");
    EXPECT_EQ(Current(), "Work") << "only Rest knows that event";
    Frames(3);
    // Note "a" takes two frames and holds the state that long. Note "c" threw before it could
    // finish, yet Work ends: a failed action counts as done.
    EXPECT_EQ(Take() + Current(), "---Rest");

    Machine().SendEvent("wake");
    EXPECT_EQ(Current(), "Work");
    Machine().Object().SetActive(false);
    EXPECT_EQ(Current(), "");
    Machine().Object().SetActive(true);
    Frames(3);
    EXPECT_EQ(Current(), "") << "what was switched off does not go on by itself";
    TakeLog();
}

TEST_F(StateMachineTest, AnActionMayLeaveItsStateAndCirclesEnd)
{
    Make(R"(
        { "name": "Leave", "MachineState": { "on": { "go": "There" } }, "Note": { "text": "a", "event": "go" }, "children": [{ "Note": { "text": "never" } }] },
        { "name": "There", "MachineState": { "on": { "FINISHED": "Back" } }, "Note": { "text": "b", "frames": 1 } },
        { "name": "Back", "MachineState": { "on": { "FINISHED": "Forth" } } },
        { "name": "Forth", "MachineState": { "on": { "FINISHED": "Back" } } })");
    Start();
    // The event leaves the state in the middle of entering it, so the child's text is not written.
    // Two minuses follow that one text, so they do not count the notes entered.
    EXPECT_EQ(Take() + Current(), "a --b There");
    Frames(2);
    // Back and Forth have no actions and would follow each other forever within one frame. The
    // machine notices that, stops in no state and logs it.
    EXPECT_EQ(Current(), "");
    EXPECT_NE(TakeLog().find("Machine goes round in circles"), std::string::npos);
}

} // namespace
} // namespace Velmora
