#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Fields.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Animator;
}

namespace Velmora::UI {

/// The animation of one state, where it isn't called like it.
struct StateData {
    std::string state;
    std::string animatorState;

    void Describe(Fields& fields) { fields("state", state)("animatorState", animatorState); }
};

/// The trigger of one change, where it isn't called like it.
struct StateTransitionData {
    std::string prevState;
    std::string newState;
    std::string animatorTrigger;

    void Describe(Fields& fields)
    {
        fields("prevState", prevState)("newState", newState)("animatorTrigger", animatorTrigger);
    }
};

/// Lets an animator accompany the states of the widget on the same object. It finds its way by their names:
/// "NO_ADS" plays the animator's state "NoAds", a change to it from "LOADING" its trigger
/// "ToNoAdsFromLoading". Its tables name the exceptions.
class StateAnimationData : public Component {
public:
    static constexpr bool isFlat = true;

    void Play(std::string_view state);
    /// Without such a trigger, plays the new state at once.
    void PlayTransition(std::string_view previousState, std::string_view newState);

    void Describe(Fields& fields) override;
    void OnCreated() override;

private:
    std::string AnimatorState(std::string_view state) const;
    std::string AnimatorTrigger(std::string_view previousState, std::string_view newState) const;

    /// The one on the same object, unless the scene names another.
    Ref<Animator> _animator;
    bool _ignoreTransitions = false;
    // The first entry that fits counts.
    std::vector<StateData> _statesData;
    std::vector<StateTransitionData> _transitionsData;
};

} // namespace Velmora::UI
