/*
 * Keeps one look of a widget visible at a time. Set leaves the old look, hides them all, shows and
 * enters the new one, then plays an animation named after the states. Initialize has to come
 * first, since Set refuses to work without it.
 */
#include "ui/framework/WidgetWithStates.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "ui/framework/StateAnimationData.h"

namespace Velmora::UI {

void WidgetStates::Initialize(std::vector<IWidgetState*> states)
{
    _current = nullptr;
    _isInitialized = true;
    _states = std::move(states);
    for (IWidgetState* state : _states) {
        state->Widget().Initialize();
    }
}

void WidgetStates::Dispose()
{
    _current = nullptr;
    for (IWidgetState* state : _states) {
        state->Widget().Dispose();
    }
}

bool WidgetStates::Set(int state, EnumNames names, const SceneObject& parent)
{
    if (!_isInitialized) {
        Log::Error("WidgetWithStates {} has not been initialized", parent.Name());
        return false;
    }
    // Asking for the shown state again only refreshes it and returns false: no exit, entry or
    // animation runs.
    if (_current && _current->StateNumber() == state) {
        _current->RefreshState();
        return false;
    }
    const auto target = std::find_if(_states.begin(), _states.end(), [state](const IWidgetState* look) {
        return look->StateNumber() == state;
    });
    if (target == _states.end()) {
        Log::Error("State with name {} could not be found", EnumText(names, state));
        return false;
    }
    if (_current) {
        _current->OnStateExit();
    }
    const IWidgetState* previous = std::exchange(_current, *target);
    // Hides every look, not just the previous one: after Forget, _current is null although a look
    // may still be active.
    for (IWidgetState* look : _states) {
        look->Widget().Object().SetActive(false);
    }
    _current->Widget().Object().SetActive(true);
    _current->OnStateEnter();
    _current->RefreshState();
    if (auto* animation = parent.Get<StateAnimationData>()) {
        // The first state after Initialize or Forget has no previous one, so it plays its own
        // animation.
        previous ? animation->PlayTransition(EnumText(names, previous->StateNumber()), EnumText(names, state))
                 : animation->Play(EnumText(names, state));
    }
    return true;
}

void WidgetStates::Tick(float deltaTime)
{
    if (_current) {
        _current->Widget().Tick(deltaTime);
    }
}

} // namespace Velmora::UI
