#include "ui/framework/StateAnimationData.h"

#include <string>

#include "engine/Fields.h"
#include "engine/InvariantText.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/animation/Animator.h"

namespace Velmora::UI {
namespace {

/// "LEVEL_2_UP": "Level2Up".
std::string PascalCase(std::string_view state)
{
    std::string name;
    bool isFirst = true;
    for (const char letter : state) {
        if (letter != '_') {
            name += isFirst ? std::string(1, letter) : ToLower(std::string_view(&letter, 1));
        }
        isFirst = letter == '_';
    }
    return name;
}

} // namespace

void StateAnimationData::Describe(Fields& fields)
{
    fields("_animator", _animator)("_ignoreTransitions", _ignoreTransitions);
}

void StateAnimationData::OnCreated()
{
    if (!_animator) {
        _animator = Object().Get<Animator>();
    }
}

void StateAnimationData::Play(std::string_view state)
{
    if (_animator) {
        _animator->Play(PascalCase(state));
    } else {
        Log::Error("{} has no Animator to play {}", Object().Name(), state);
    }
}

void StateAnimationData::PlayTransition(std::string_view previousState, std::string_view newState)
{
    if (_ignoreTransitions || !_animator ||
        !_animator->SetTrigger("To" + PascalCase(newState) + "From" + PascalCase(previousState))) {
        Play(newState);
    }
}

} // namespace Velmora::UI
