#pragma once

#include <string_view>

#include "engine/Component.h"

namespace Velmora {
class Animator;
}

namespace Velmora::UI {

/// Lets an animator accompany the states of the widget on the same object. It finds its way by their names:
/// "NO_ADS" plays the animator's state "NoAds", a change to it from "LOADING" its trigger
/// "ToNoAdsFromLoading".
class StateAnimationData : public Component {
public:
    static constexpr bool isFlat = true;

    void Play(std::string_view state);
    /// Without such a trigger, plays the new state at once.
    void PlayTransition(std::string_view previousState, std::string_view newState);

    void Describe(Fields& fields) override;
    void OnCreated() override;

private:
    /// The one on the same object, unless the scene names another.
    Ref<Animator> _animator;
    bool _ignoreTransitions = false;
};

} // namespace Velmora::UI
