#pragma once

#include <vector>

#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/Component.h"

namespace Velmora::UI {
class OstUISystem;
struct IWorldToUIService;
} // namespace Velmora::UI

namespace Velmora::ParticleAnimations {

class ParticleAnimation;

class ParticleAnimationsSystem : public Component, public IParticleAnimationsSystem {
public:
    void ShowCurrencyReward(const std::string& currencyType, double amount,
                            const SceneObject& source) override;

    /// How many icons show an amount.
    static int CalculateFragments(double amount);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    /// One that rests, or a new copy; none for a currency without icons.
    ParticleAnimation* Spawn(const std::string& currencyType);

    std::vector<Ref<ParticleAnimation>> _animations;
    UI::OstUISystem* _uiSystem = nullptr;
    UI::IWorldToUIService* _worldToUIService = nullptr;
};

} // namespace Velmora::ParticleAnimations
