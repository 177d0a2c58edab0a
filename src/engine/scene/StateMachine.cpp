/*
 * Runs a machine of named states in which one is current at a time. Start and SendEvent lead to
 * SwitchTo, whose loop leaves the current state and enters the next one. Entering switches the
 * state's object on and begins its actions in order; leaving calls OnExit on them and switches the
 * object off. An action that calls Finish makes the machine look whether all are done, and if so
 * it sends itself the finished event. Requests made in the middle of a switch wait in _next, so
 * callbacks may start, stop or send events freely.
 */
#include "engine/scene/StateMachine.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {
namespace {

/// States that follow each other within one call. More means that they go round in a circle.
constexpr int mostStatesAtOnce = 1000;

// Names are compared exactly. When two states share one, the first in the list is taken.
MachineState* FindState(const std::vector<MachineState*>& states, std::string_view name)
{
    const auto found = std::find_if(states.begin(), states.end(), [name](const MachineState* state) {
        return state->Object().Name() == name;
    });
    return found == states.end() ? nullptr : *found;
}

} // namespace

void StateAction::Finish()
{
    // The flag has to be set first, because FinishState counts this action, too.
    _isFinished = true;
    Machine().FinishState();
}

StateMachine& StateAction::Machine() const
{
    return *Ref<StateMachine>(Object().GetUpwards<StateMachine>());
}

std::vector<StateAction*> MachineState::Actions() const
{
    // Inactive ones are included, since a state's object is off until Enter switches it on.
    return Object().GetAllBelow<StateAction>(Include::Inactive);
}

void MachineState::Check(const std::function<void(const std::string& problem)>& report) const
{
    const auto* machine = Object().GetUpwards<StateMachine>();
    if (!machine) {
        report("a state stands below a StateMachine");
        return;
    }
    const std::vector<MachineState*> states = machine->States();
    std::vector<std::string_view> names;
    for (const MachineState* state : states) {
        names.push_back(state->Object().Name());
    }
    // Only the targets of events are checked here; at run time a wrong one shows up when its event
    // arrives.
    for (const auto& [event, name] : _on) {
        if (!FindState(states, name)) {
            report(fmt::format("{}: there is no state \"{}\"{}", event, name, Suggestion(name, names)));
        }
    }
}

std::vector<MachineState*> StateMachine::States() const
{
    return Object().GetAllBelow<MachineState>(Include::Inactive);
}

void StateMachine::OnCreated()
{
    // All states begin switched off; from here on Enter and Leave decide which object is active.
    for (MachineState* state : States()) {
        state->Object().SetActive(false);
    }
}

void StateMachine::Start(MachineState& first)
{
    if (!IsActive()) {
        Log::Error("{} can't start: it is switched off", Object().Name());
        return;
    }
    SwitchTo(&first);
}

void StateMachine::Stop()
{
    // Clearing _next also drops a switch that was asked for but not yet begun, so that the loop in
    // SwitchTo ends after a Stop from a callback.
    _next = nullptr;
    Leave();
}

void StateMachine::SendEvent(std::string_view event)
{
    if (!_current) {
        return;
    }
    const auto next = _current->_on.find(std::string(event));
    if (next == _current->_on.end()) {
        return;
    }
    if (MachineState* found = FindState(States(), next->second)) {
        SwitchTo(found);
    } else {
        Log::Error("{}: there is no state \"{}\"", Object().Name(), next->second);
    }
}

void StateMachine::SwitchTo(MachineState* state)
{
    _next = state;
    // A call from inside OnEnter or OnExit only leaves its wish in _next, and the outer loop
    // fulfils it. When there are several, the last one counts.
    if (_isSwitching) {
        return;
    }
    _isSwitching = true;
    for (int count = 0; _next; ++count) {
        // Counts 0 to 999 each enter a state; if yet another is wanted after those 1000, the
        // machine stops instead of hanging the frame.
        if (count == mostStatesAtOnce) {
            Log::Error("{} goes round in circles at {}", Object().Name(), _next->Object().Name());
            Stop();
            break;
        }
        // Emptied before the callbacks run: whatever stands in _next afterwards was asked for by
        // them.
        MachineState& next = *std::exchange(_next, nullptr);
        Leave();
        Enter(next);
    }
    _isSwitching = false;
}

void StateMachine::Enter(MachineState& state)
{
    _current = &state;
    state.Object().SetActive(true);
    const std::vector<StateAction*> actions = state.Actions();
    // All flags are reset before the first OnEnter. Otherwise an action that finishes at once
    // would find the later ones still marked as finished and end the state before they began.
    for (StateAction* action : actions) {
        action->_isFinished = false;
    }
    for (StateAction* action : actions) {
        if (!(_current == &state) || _next) {
            return; // the one before has ended the state
        }
        try {
            action->OnEnter();
        } catch (const std::exception& exception) {
            Log::Exception(fmt::format("{} of {}", action->ClassName(), state.Object().Name()), exception);
            // An action that failed counts as finished, so that the state can still come to its
            // end.
            action->_isFinished = true;
        }
    }
    // Needed for a state without actions, and for one whose last open action threw: neither has
    // anyone left to call Finish.
    FinishState();
}

void StateMachine::Leave()
{
    // With _current empty before the callbacks, an event sent from OnExit finds no state and is
    // ignored.
    const Ref<MachineState> left = std::exchange(_current, nullptr);
    if (!left) {
        return;
    }
    // Each action gets OnExit, even one whose OnEnter never ran because an earlier action ended
    // the state.
    for (StateAction* action : left->Actions()) {
        try {
            action->OnExit();
        } catch (const std::exception& exception) {
            Log::Exception(fmt::format("{} of {}", action->ClassName(), left->Object().Name()), exception);
        }
    }
    left->Object().SetActive(false);
}

void StateMachine::FinishState()
{
    // Once a next state is set, the current one is already on its way out and must not send its
    // event again.
    if (!_current || _next) {
        return;
    }
    const std::vector<StateAction*> actions = _current->Actions();
    if (std::all_of(actions.begin(), actions.end(),
                    [](const auto* action) { return action->IsFinished(); })) {
        SendEvent(finished);
    }
}

} // namespace Velmora
