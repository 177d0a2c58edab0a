#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Container.h"
#include "engine/base/Tracked.h"

namespace Velmora::UI {

class UISystem;

/// Lets the player wait behind "LOADING" while something is asked for outside of the game.
class LoadingUseCases : public Tracked, public ITickable {
public:
    using Answer = Callback<void(bool hasSucceeded)>;

    void Inject(Container& container);
    /// Acts once "LOADING" stands, and hides it before the answer is handed on, whichever it is.
    void ActBehindLoading(const Callback<void(const Answer& answer)>& action, const Answer& onAnswer);
    void Tick(float deltaTime) override;

private:
    /// It has to go, but a menu that opened meanwhile lies above it.
    bool _isOver = false;
    UISystem* _uiSystem = nullptr;
};

} // namespace Velmora::UI
