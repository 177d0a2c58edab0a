#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::ParticleAnimations {

/// An amount that shall fly. Its places stand in the building or in a menu.
struct ParticleAnimationCreateInfo {
    /// The currency.
    std::string Id;
    double Amount = 0;
    /// None: where icons of this currency come from when nobody says so.
    const SceneObject* Source = nullptr;
    /// None: the currency's counter.
    const SceneObject* Target = nullptr;
    /// Where no other number stands.
    bool ShowsAmount = false;
    /// The number stays with a source that moves.
    bool ShouldFollowSource = false;
    /// Whoever asks keeps the amount from its counter already, and leaves it to the flight.
    bool IsAppearanceDelayed = false;
    /// Above 0, so many icons, though never more than 25.
    int ForcedFragmentCount = 0;

    /// Called before the request returns, unless nothing flies.
    Callback<void()> OnAnimationStarted{};
    /// With the share of each icon.
    Callback<void(double)> OnAnimationFragmentsReachesTarget{};
    /// Half a second after the last icon; at once when nothing flies.
    Callback<void()> OnAnimationFinished{};
};

/// Lets icons of a currency fly to its counter, which rises as they arrive. Shows only: whoever grants the
/// amount does so itself, first.
struct IParticleAnimationsSystem {
    virtual ~IParticleAnimationsSystem() = default;
    virtual void ShowCurrencyReward(const ParticleAnimationCreateInfo& createInfo) = 0;
};

} // namespace Velmora::ParticleAnimations
