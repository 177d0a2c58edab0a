#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class Container;
}

namespace Velmora::UI {

class UISystem;

/// Lets the player wait behind "LOADING" while something is asked for outside of the game.
class LoadingUseCases : public Tracked {
public:
    using Answer = Callback<void(bool hasSucceeded)>;

    void Inject(Container& container);
    /// Acts once "LOADING" stands, and hides it before the answer is handed on, whichever it is.
    void ActBehindLoading(const Callback<void(const Answer& answer)>& action, const Answer& onAnswer);

private:
    UISystem* _uiSystem = nullptr;
};

} // namespace Velmora::UI
