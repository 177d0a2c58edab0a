#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/scene/Component.h"

namespace Velmora {
class AudioSource;
class Label;
class ParticleAttractor;
class ParticleSystem;
class Random;
class Sound;
} // namespace Velmora
namespace Velmora::UI {
struct INumberFormatService;
struct IResourcesCacheService;
struct IWorldToUIService;
} // namespace Velmora::UI

namespace Velmora::ParticleAnimations {

/// One amount on its way. Its counter does without it until the icons arrive, each with its share.
class ParticleAnimation : public Component {
public:
    const std::string& CurrencyType() const { return _currencyType; }
    bool IsPlaying() const { return _isPlaying; }
    /// Needs both places.
    void Play(const ParticleAnimationCreateInfo& createInfo, int fragments);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;

private:
    void OnFragmentReachesTarget();
    void FollowTarget();
    Vec3 PlaceOnScreen(const SceneObject& object) const;
    void ShowAmount();
    void PlayStart();
    Routine Finish();

    std::string _currencyType;
    Ref<ParticleSystem> _particles;
    Ref<ParticleAttractor> _attractor;
    Ref<ParticleSystem> _reachTargetParticles;
    Ref<Label> _label;
    Ref<AudioSource> _explosionSound;
    /// One of them opens each flight; without any, the source's own clip.
    std::vector<std::shared_ptr<Sound>> _explosionClips;
    Ref<AudioSource> _tickSound;
    bool _limitTickSounds = false;
    int _maxPlaysTickSound = 10;

    Random* _random = nullptr;
    UI::INumberFormatService* _numberFormatService = nullptr;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    UI::IWorldToUIService* _worldToUIService = nullptr;

    ParticleAnimationCreateInfo _createInfo;
    Ref<const SceneObject> _source;
    Ref<const SceneObject> _target;
    bool _isPlaying = false;
    double _amount = 0; // what has not arrived yet
    int _fragments = 0;
    int _landed = 0;
};

} // namespace Velmora::ParticleAnimations
