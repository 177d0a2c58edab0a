#pragma once

#include <string>

namespace Velmora {
class SceneObject;
}

namespace Velmora::ParticleAnimations {

/// Lets icons of a currency fly to its counter, which rises as they arrive. Shows only: whoever grants the
/// amount does so itself, first.
struct IParticleAnimationsSystem {
    virtual ~IParticleAnimationsSystem() = default;
    /// The source stands in the world or in a menu.
    virtual void ShowCurrencyReward(const std::string& currencyType, double amount,
                                    const SceneObject& source) = 0;
};

} // namespace Velmora::ParticleAnimations
