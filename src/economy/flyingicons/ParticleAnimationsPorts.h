#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::ParticleAnimations {

/// Lets icons of a currency fly to its counter, which rises as they arrive. Shows only: whoever grants the
/// amount does so itself, first.
struct IParticleAnimationsSystem {
    virtual ~IParticleAnimationsSystem() = default;
    /// The source stands in the world or in a menu. The callback comes half a second after the last icon.
    virtual void ShowCurrencyReward(const std::string& currencyType, double amount, const SceneObject& source,
                                    Callback<void()> onFinished = {}) = 0;
};

} // namespace Velmora::ParticleAnimations
