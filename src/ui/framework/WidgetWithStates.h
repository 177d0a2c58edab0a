#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora::UI {

/// One look of a widget with states, whatever it shows.
struct IWidgetState {
    virtual ~IWidgetState() = default;
    virtual int StateNumber() const = 0;
    virtual BaseWidget& Widget() = 0;
    virtual void RefreshState() = 0;
    virtual void OnStateEnter() {}
    virtual void OnStateExit() {}
};

/// Shows one of several looks and hides the others. All live as long as their parent; only the one that is
/// seen ticks.
class WidgetStates {
public:
    void Initialize(std::vector<IWidgetState*> states);
    void Dispose();
    /// Refreshes the look that is there already; enters another one. True when that happened. The names are
    /// for the log, should no look stand for the state.
    bool Set(int state, EnumNames names, const SceneObject& parent);
    /// The next state is entered anew, whichever it is.
    void Forget() { _current = nullptr; }
    void Tick(float deltaTime);
    IWidgetState* Current() const { return _current; }

private:
    std::vector<IWidgetState*> _states;
    IWidgetState* _current = nullptr;
    bool _isInitialized = false;
};

/// For widgets that the player can only look at.
struct NoListener {};

/// The look of a widget in one of its states.
template <class STATE_ENUM, class MODEL, class LISTENER = NoListener>
class StateWidget : public ListenedWidget<MODEL, LISTENER>, public IWidgetState {
public:
    virtual STATE_ENUM State() const = 0;

private:
    int StateNumber() const final { return static_cast<int>(State()); }
    BaseWidget& Widget() final { return *this; }
    void RefreshState() final { this->Refresh(); }
};

/// Shows its model in one of several looks, which stand below it in the scene: locked, for sale, sold out.
/// All of them know the model and the listener.
template <class STATE_ENUM, class STATE_WIDGET, class MODEL, class LISTENER = NoListener>
class WidgetWithStates : public ListenedWidget<MODEL, LISTENER> {
public:
    STATE_WIDGET* CurrentState() const { return static_cast<STATE_WIDGET*>(_states.Current()); }
    void SetState(STATE_ENUM newState)
    {
        STATE_WIDGET* previous = CurrentState();
        if (_states.Set(static_cast<int>(newState), NamesOf(STATE_ENUM{}), this->Object())) {
            OnStateChangedInternal(previous, *CurrentState());
        }
    }

    void OnDisabled() override { _states.Forget(); }

protected:
    /// The state that the model is in.
    virtual STATE_ENUM GetCurrentState() const = 0;
    virtual void OnStateChangedInternal(STATE_WIDGET*, STATE_WIDGET&) {}

    void InitializeInternal() override
    {
        _widgets = this->Object().template GetAllBelow<STATE_WIDGET>(Include::Inactive);
        _states.Initialize({_widgets.begin(), _widgets.end()});
    }
    void DisposeInternal() override { _states.Dispose(); }
    void SetDataInternal(const MODEL& model) override
    {
        for (STATE_WIDGET* widget : _widgets) {
            widget->SetData(model);
        }
    }
    void SetListenerInternal(LISTENER* listener) override
    {
        for (STATE_WIDGET* widget : _widgets) {
            widget->SetListener(listener);
        }
    }
    void RefreshInternal() override { SetState(GetCurrentState()); }
    void TickInternal(float deltaTime) override { _states.Tick(deltaTime); }

private:
    std::vector<STATE_WIDGET*> _widgets;
    WidgetStates _states;
};

} // namespace Velmora::UI
