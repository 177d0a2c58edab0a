#pragma once

#include <string>

#include "engine/Component.h"

namespace Velmora {
class AudioSource;
class ParticleAttractor;
class ParticleSystem;
} // namespace Velmora
namespace Velmora::UI {
struct IResourcesCacheService;
}

namespace Velmora::ParticleAnimations {

/// One amount on its way. Its counter does without it until the icons arrive, each with its share.
class ParticleAnimation : public Component {
public:
    const std::string& CurrencyType() const { return _currencyType; }
    bool IsPlaying() const { return _fragments > 0; }
    /// Places are in pixels.
    void Play(double amount, int fragments, Vec3 origin, Vec3 target);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    void OnFragmentReachesTarget();

    std::string _currencyType;
    Ref<ParticleSystem> _particles;
    Ref<ParticleAttractor> _attractor;
    Ref<AudioSource> _tickSound;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    double _amount = 0; // what has not arrived yet
    int _fragments = 0;
};

} // namespace Velmora::ParticleAnimations
