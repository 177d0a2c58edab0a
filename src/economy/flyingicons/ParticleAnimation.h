#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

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
    /// From a place in pixels to an object of the header, which may still be sliding in.
    void Play(double amount, int fragments, Vec3 origin, SceneObject& target, Callback<void()> onFinished);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;

private:
    void OnFragmentReachesTarget();
    void FollowTarget();
    static Routine Finish(Callback<void()> onFinished);

    std::string _currencyType;
    Ref<ParticleSystem> _particles;
    Ref<ParticleAttractor> _attractor;
    Ref<ParticleSystem> _reachTargetParticles;
    Ref<AudioSource> _explosionSound;
    Ref<AudioSource> _tickSound;
    Ref<SceneObject> _target;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    double _amount = 0; // what has not arrived yet
    int _fragments = 0;
    Callback<void()> _onFinished;
};

} // namespace Velmora::ParticleAnimations
