#pragma once

#include <string>
#include <vector>

#include "economy/flyingicons/CurrencyAnimationConfig.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/files/OrderedMap.h"
#include "engine/scene/Component.h"

namespace Velmora::UI {
class OstUISystem;
struct IResourcesCacheService;
} // namespace Velmora::UI

namespace Velmora::ParticleAnimations {

class ParticleAnimation;

class ParticleAnimationsSystem : public Component, public IParticleAnimationsSystem {
public:
    void ShowCurrencyReward(const ParticleAnimationCreateInfo& createInfo) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    /// One that rests, or a new copy; none for a currency without icons.
    ParticleAnimation* Spawn(const std::string& currencyType);

    const CurrencyAnimationConfig& ConfigOf(const std::string& currencyType) const;

    std::vector<Ref<ParticleAnimation>> _animations;
    OrderedMap<Ref<SceneObject>> _sources; // by currency; without one, the middle of the screen
    CurrencyAnimationConfig _defaultConfig;
    OrderedMap<CurrencyAnimationConfig> _configs; // by currency
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace Velmora::ParticleAnimations
