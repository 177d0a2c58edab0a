#pragma once

#include <string>

#include "engine/Callback.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::ParticleAnimations {

/// An amount that flies to its counter in several pieces.
struct IParticleAnimation {
    virtual ~IParticleAnimation() = default;
    virtual const std::string& CurrencyType() const = 0;
    virtual double Amount() const = 0;
    virtual int FragmentsCount() const = 0;
    virtual double GetCurrencyAmountInFragment(int fragmentIndex) const = 0;
};

/// Hears how an animation goes on. Exactly as many fragments arrive as were sent.
struct IParticleAnimationEventsEmitter {
    virtual ~IParticleAnimationEventsEmitter() = default;
    virtual void OnAnimationStarted(IParticleAnimation& animation) = 0;
    virtual void OnAnimationFragmentsReachesTarget(IParticleAnimation& animation, int fragmentIndex) = 0;
    virtual void OnAnimationFinished(IParticleAnimation& animation) = 0;
};

/// What is to fly, and from where.
struct ParticleAnimationCreateInfo {
    std::string currencyType;
    double amount = 0;
    /// Stands in the world or in a menu.
    SceneObject* source = nullptr;
    /// The currency's own counter when there is none.
    SceneObject* target = nullptr;
    IParticleAnimationEventsEmitter* listener = nullptr;
    /// As many as the amount asks for when it is 0.
    int fragments = 0;
};

/// Lets icons of a currency fly. Shows only: whoever grants the amount does so itself.
struct IParticleAnimationsSystem {
    virtual ~IParticleAnimationsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void ShowCurrencyReward(const ParticleAnimationCreateInfo& info, Callback<void()> onComplete) = 0;
};

} // namespace Velmora::ParticleAnimations
