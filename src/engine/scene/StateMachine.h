#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Velmora {

class StateMachine;

/// One thing that happens in a state of a machine. It stands on the state's object or below it; the order
/// there is the order in which they begin.
class StateAction : public Component {
public:
    bool IsFinished() const { return _isFinished; }

protected:
    /// The state begins. The action calls `Finish` when it is done, at once or frames later.
    virtual void OnEnter() = 0;
    virtual void OnExit() {}
    void Finish();
    StateMachine& Machine() const;

private:
    friend class StateMachine;
    bool _isFinished = true;
};

/// A state of the machine above it. Its object is active only while the state lasts, with everything below
/// it.
class MachineState : public Component {
public:
    std::vector<StateAction*> Actions() const;

    void Describe(Fields& fields) override { fields("on", _on); }
    void Check(const std::function<void(const std::string& problem)>& report) const override;

private:
    friend class StateMachine;
    /// Which state follows on which event.
    OrderedMap<std::string> _on;
};

/// Does one thing after the other, as a content file says: each object below it with a `MachineState` is a
/// state.
///
///     { "name": "Wait", "MachineState": { "on": { "FINISHED": "Leave" } }, "SomeAction": {} }
///
/// An event that the state doesn't know changes nothing. It stops when it is switched off.
class StateMachine : public Component {
public:
    /// Sent when all actions of a state have finished; at once by a state without any.
    static constexpr const char* finished = "FINISHED";

    std::vector<MachineState*> States() const;
    /// None while it stands still.
    MachineState* Current() const { return _current.Get(); }

    /// Begins with this state, also when it runs already.
    void Start(MachineState& first);
    void Stop();
    void SendEvent(std::string_view event);

    void OnCreated() override;
    void OnDisabled() override { Stop(); }

private:
    friend class StateAction;

    void SwitchTo(MachineState* state);
    void Enter(MachineState& state);
    void Leave();
    void FinishState();

    Ref<MachineState> _current;
    Ref<MachineState> _next;
    /// States follow each other in a loop, not inside each other.
    bool _isSwitching = false;
};

} // namespace Velmora
