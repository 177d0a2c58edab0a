/*
 * Translates names of game states into the states and triggers of an animator, and plays them.
 * Entries listed in the scene come first; otherwise the name is built by convention. A transition
 * that can't be triggered falls back to playing the new state directly.
 */
#include "ui/framework/StateAnimationData.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::UI {
namespace {

/// "LEVEL_2_UP": "Level2Up".
std::string PascalCase(std::string_view state)
{
    std::string name;
    bool isFirst = true;
    for (const char letter : state) {
        if (letter != '_') {
            // The first letter of each word is kept as it is, not raised: "level_UP" becomes
            // "levelUp".
            name += isFirst ? std::string(1, letter) : ToLower(std::string_view(&letter, 1));
        }
        isFirst = letter == '_';
    }
    return name;
}

} // namespace

void StateAnimationData::Describe(Fields& fields)
{
    fields("animator", _animator)("ignoreTransitions", _ignoreTransitions);
    fields("statesData", _statesData)("transitionsData", _transitionsData);
}

void StateAnimationData::OnCreated()
{
    if (!_animator) {
        _animator = Object().Get<Animator>();
    }
}

std::string StateAnimationData::AnimatorState(std::string_view state) const
{
    const auto listed = std::ranges::find(_statesData, state, &StateData::state);
    return listed != _statesData.end() ? listed->animatorState : PascalCase(state);
}

std::string StateAnimationData::AnimatorTrigger(std::string_view previousState,
                                                std::string_view newState) const
{
    const auto listed = std::ranges::find_if(_transitionsData, [&](const StateTransitionData& transition) {
        return transition.prevState == previousState && transition.newState == newState;
    });
    // From "CLOSED" to "WIDE_OPEN" the trigger is "ToWideOpenFromClosed".
    return listed != _transitionsData.end()
               ? listed->animatorTrigger
               : "To" + PascalCase(newState) + "From" + PascalCase(previousState);
}

void StateAnimationData::Play(std::string_view state)
{
    if (_animator) {
        _animator->Play(AnimatorState(state));
    } else {
        Log::Error("{} has no Animator to play {}", Object().Name(), state);
    }
}

// Both states matter only for the trigger. When transitions are ignored, or there is no animator,
// `Play` takes over, and it also reports the missing animator.
void StateAnimationData::PlayTransition(std::string_view previousState, std::string_view newState)
{
    if (_animator && !_ignoreTransitions) {
        const std::string trigger = AnimatorTrigger(previousState, newState);
        if (_animator->HasTrigger(trigger)) {
            _animator->SetTrigger(trigger);
            return;
        }
        // Logged, yet the new state is still played below, so the object doesn't stay in its old
        // look.
        Log::Error("State Transition from: {} to: {} could not be found", previousState, newState);
    }
    Play(newState);
}

} // namespace Velmora::UI
