#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::UI {

class BaseWidget;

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

} // namespace Velmora::UI
